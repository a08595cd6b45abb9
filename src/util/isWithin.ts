/** Whether fewer milliseconds have passed since that moment. A clock that was set back makes nobody wait. */
export function isWithin(ms: number, since: number): boolean {
  const elapsed = Date.now() - since;
  return elapsed >= 0 && elapsed < ms;
}
