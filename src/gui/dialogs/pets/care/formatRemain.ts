/** Seconds as "1:05". Minutes aren't carried into hours. */
export const formatRemain = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
