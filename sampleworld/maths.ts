/** Radians once around. */
export const TURN = 2 * Math.PI;

/** Keeps a share between 0 and 1. */
export const clamp = (share: number): number => Math.min(1, Math.max(0, share));

export const mix = (from: number, to: number, part: number): number => from + (to - from) * part;

/** From 0 to 1 while the value goes from one border to the other, without a corner. */
export function ease(from: number, to: number, value: number): number {
  const part = clamp((value - from) / (to - from));
  return part * part * (3 - 2 * part);
}
