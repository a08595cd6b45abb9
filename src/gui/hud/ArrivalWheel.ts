import '../../gamedata/fair/LuckySpinData';

/** Opens the prize wheel for a player who arrives with a free spin, once in a stay. */
export class ArrivalWheel {
  #isWaiting = false;

  /** If the server hasn't told of its wheel yet, its first word decides. */
  offer(): void {
    if (LuckySpinData.isCurrent) this.#greet();
    else if (!this.#isWaiting) {
      this.#isWaiting = true;
      LuckySpinData.on('changed', this.#onState);
    }
  }

  dispose(): void {
    this.#stopWaiting();
    LuckySpinData.greeted = LuckySpinData.isCurrent = false;
  }

  // Later, since a listener that leaves in the middle of an emit makes the next one miss it.
  readonly #onState = () =>
    queueMicrotask(() => {
      if (!this.#isWaiting) return;
      this.#stopWaiting();
      this.#greet();
    });

  #stopWaiting(): void {
    this.#isWaiting = false;
    LuckySpinData.removeEventListener('changed', this.#onState);
  }

  #greet(): void {
    if (LuckySpinData.greeted || !LuckySpinData.canSpin()) return;
    LuckySpinData.greeted = true;
    ui.safeOpen('The Lucky Spin', () => ui.luckySpinDialog());
  }
}
