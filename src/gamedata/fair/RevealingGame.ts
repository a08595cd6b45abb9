import { EventEmitter } from '../../util/EventEmitter';

/**
 * A game whose result is known seconds before the player sees it. Its window begins a reveal while `result` is still
 * being emitted, so whatever would give the prize away waits until the wheel or the last reel stands.
 */
export class RevealingGame<Answer> extends EventEmitter<{ changed: []; result: [Answer] }> {
  #isRevealing = false;
  readonly #held: (() => void)[] = [];

  beginReveal(): void {
    this.#isRevealing = true;
  }

  whenRevealed(announce: () => void): void {
    if (this.#isRevealing) this.#held.push(announce);
    else announce();
  }

  endReveal(): void {
    this.#isRevealing = false;
    for (const announce of this.#held.splice(0)) announce();
  }
}
