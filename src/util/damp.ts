/** Moves a value towards its goal by a share of the rest, at a rate per second. */
export const damp = (value: number, goal: number, rate: number, delta: number): number =>
  value + (goal - value) * Math.min(1, rate * delta);
