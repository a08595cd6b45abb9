/**
 * What can go wrong with a transfer: a refusal, half a file and then silence, or half a file that passes for the whole.
 */
export type Fault = { status: 404 | 429 | 503; retryAfter?: number } | 'stall' | 'truncate';

/** Lets a test make the data route misbehave. */
export class Faults {
  private list: { path: RegExp; fault: Fault; left: number }[] = [];

  /** The next `times` requests whose path below `/data/` matches meet the fault. */
  set(path: RegExp, fault: Fault, times = Number.POSITIVE_INFINITY): void {
    this.list.push({ path, fault, left: times });
  }

  clear(): void {
    this.list = [];
  }

  take(path: string): Fault | undefined {
    const hit = this.list.find((each) => each.left > 0 && each.path.test(path));
    if (hit) hit.left--;
    return hit?.fault;
  }
}
