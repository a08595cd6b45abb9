const RETRY_EVERY_MS = 1000;

/**
 * The time in which no request reaches the host. A player whose session outlasts it must not come back to a land without
 * houses, which would return one by one. So a transfer keeps its slot and tries on, and the others wait.
 */
export class Outage {
  /** How long one is sat out; outside a session not at all. */
  patienceMs = 0;
  #since: number | null = null;

  /** A request got no answer. Tells whether it is made again. */
  sitOut(retry: () => void): boolean {
    const now = performance.now();
    if (this.patienceMs === 0 || now - (this.#since ??= now) >= this.patienceMs) return false;
    setTimeout(retry, RETRY_EVERY_MS);
    return true;
  }

  /** The host has answered, whatever it said. */
  end(): void {
    this.#since = null;
  }
}
