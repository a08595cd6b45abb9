/** Measures the time between its readings, in seconds. */
export class Clock {
  #last: number | undefined;

  getDelta(): number {
    const now = performance.now();
    const delta = this.#last === undefined ? 0 : (now - this.#last) / 1000;
    this.#last = now;
    return delta;
  }
}
