/** The system's preference, by which the style sheets switch their animations off too. */
export const wantsReducedMotion = (): boolean =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;
