/** Metres above the root at which plate, balloon and sticker are anchored. */
export const NAMEPLATE_LOCAL_Z = 2;
/** Metres; a rider whose head is higher lifts them by the difference. */
export const NAMEPLATE_STANDING_HEAD_Z = 1.36;

/** Moves a value towards its goal by a share of the rest, at a rate per second. */
export const damp = (value: number, goal: number, rate: number, delta: number): number =>
  value + (goal - value) * Math.min(1, rate * delta);
