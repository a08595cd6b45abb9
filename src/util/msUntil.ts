/** Milliseconds until a moment of the wall clock; 0 once it has passed, and without one. */
export const msUntil = (moment = 0): number => Math.max(0, moment - Date.now());
