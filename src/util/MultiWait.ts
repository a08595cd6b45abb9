/** Joins parallel tasks: each takes a token from `one()` and calls it when done; `wait` hears when all have. */
export class MultiWait {
  count = 0;
  callback: (() => void) | null = null;

  readonly waitFn = () => {
    this.count--;
    if (this.count === 0) this.callback?.();
  };

  one(): () => void {
    this.count++;
    return this.waitFn;
  }

  /** Calls back at once when nothing is open. */
  wait(callback?: (() => void) | null): void {
    if (this.count === 0) callback?.();
    else this.callback = callback ?? null;
  }
}

declare global {
  var MultiWait: typeof import('./MultiWait').MultiWait;
}
globalThis.MultiWait = MultiWait;
