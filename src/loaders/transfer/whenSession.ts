/** Runs the callback once the data session is open; at once on a page without the gate, as in tests and showrooms. */
export function whenSession(run: () => void): void {
  if (typeof __tbWhenSession === 'function') __tbWhenSession(run);
  else run();
}
