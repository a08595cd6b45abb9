import type { Dialog } from '../../widgets/Dialog';

export const PATIENCE_MS = 4000;

/** A request that the next push answers. A refusal may be silence, so the wait also ends by itself. */
export class AwaitedAnswer {
  #timer: ReturnType<typeof setTimeout> | null = null;
  readonly #onSilence: () => void;

  constructor(window: Dialog, onSilence: () => void) {
    this.#onSilence = onSilence;
    window.atEnd(() => this.end());
  }

  get isAwaited(): boolean {
    return this.#timer !== null;
  }

  begin(): void {
    this.end();
    this.#timer = setTimeout(() => {
      this.#timer = null;
      this.#onSilence();
    }, PATIENCE_MS);
  }

  end(): void {
    clearTimeout(this.#timer ?? undefined);
    this.#timer = null;
  }
}
