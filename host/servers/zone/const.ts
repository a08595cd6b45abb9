/** The step in which time passes in the zones. */
export const TICK_MS = 50;
