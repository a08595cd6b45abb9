import type { Timekeeper } from './Timekeeper';

/** What waits to be shown, in order of arrival, and the one timer that will show all of it. */
export class Backlog {
  readonly #time: Timekeeper;
  readonly #whenShown: (count: number) => void;
  #entries: { show: () => void; isVital: boolean }[] = [];
  #callOff: (() => void) | null = null;

  constructor(time: Timekeeper, whenShown: (count: number) => void) {
    this.#time = time;
    this.#whenShown = whenShown;
  }

  get length(): number {
    return this.#entries.length;
  }

  get isArmed(): boolean {
    return this.#callOff !== null;
  }

  add(show: () => void, isVital: boolean): void {
    this.#entries.push({ show, isVital });
  }

  /** Replaces the timer, if anything waits. */
  arm(delay: number, whenDue?: () => void): void {
    if (this.length === 0) return;
    this.#callOff?.();
    this.#callOff = this.#time.after(Math.max(0, delay), () => {
      whenDue?.();
      this.flush();
    });
  }

  flush(): void {
    this.#callOff?.();
    this.#callOff = null;
    if (this.length === 0) return;
    const due = this.#entries.splice(0);
    this.#whenShown(due.length);
    for (const { show } of due) {
      try {
        show();
      } catch (error) {
        console.error('A blow could not be shown', error);
      }
    }
  }

  /** Shows what is vital, and forgets the rest. */
  abandon(): void {
    this.#entries = this.#entries.filter(({ isVital }) => isVital);
    this.flush();
  }
}
