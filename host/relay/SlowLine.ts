/** How bad a line the relay pretends to be, in milliseconds. It may be changed at any time. */
export interface Lag {
  delayMs: number;
  /** Up to so much more, by chance. */
  jitterMs: number;
}

/** Lets things through late, but in their order, as a far and busy network does. */
export class SlowLine {
  readonly #lag: Lag;
  readonly #waiting: { dueAt: number; deliver(): void }[] = [];

  constructor(lag: Lag) {
    this.#lag = lag;
  }

  carry(deliver: () => void): void {
    const lateBy = this.#lag.delayMs + Math.random() * this.#lag.jitterMs;
    if (this.#waiting.push({ dueAt: Date.now() + lateBy, deliver }) === 1) this.#deliverDue();
  }

  #deliverDue(): void {
    const waiting = this.#waiting;
    while (waiting.length > 0 && waiting[0].dueAt <= Date.now()) waiting.shift()!.deliver();
    if (waiting.length > 0) setTimeout(() => this.#deliverDue(), waiting[0].dueAt - Date.now()).unref();
  }
}
