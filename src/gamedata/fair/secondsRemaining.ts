/** What is left of a countdown that came at a moment of this machine's clock, which may therefore be wrong. */
export const secondsRemaining = (seconds: number, cameAt: number): number =>
  seconds && Math.max(0, seconds - Math.floor((Date.now() - cameAt) / 1000));
