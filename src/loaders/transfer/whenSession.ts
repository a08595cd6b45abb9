/** How often a refused request is made again, each time with a newer token. */
export const MAX_SESSION_RETRIES = 3;

/** Runs the callback once the data session is open; at once on a page without the gate, as in tests and showrooms. */
export function whenSession(run: () => void): void {
  if (typeof __tbWhenSession === 'function') __tbWhenSession(run);
  else run();
}
