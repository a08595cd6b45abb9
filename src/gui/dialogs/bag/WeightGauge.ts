/*
 * Writes a character's load as text, bar and note. Its elements are looked up once in the window,
 * while the figures are read afresh from the character at each call of show.
 */
import { MyCharacter } from '#src/objects/MyCharacter';
import type { Dialog } from '../../widgets/Dialog';

/** The bag's row that tells how much is carried, and what too much costs. */
export class WeightGauge {
  readonly #row: HTMLElement;
  readonly #fill: HTMLElement;
  readonly #text: HTMLElement;
  readonly #note: HTMLElement;

  constructor(window: Dialog) {
    this.#row = window.find('.weight');
    this.#fill = window.find('.weight .bar');
    this.#text = window.find('.weight-text');
    this.#note = window.find('.weight-note');
  }

  show(character: MyCharacter): void {
    const { weightPct: percent, driving } = character;
    const [carried, capacity] = [character.getCarryWeight(), character.getMaxWeight()];
    // A load of exactly OVERWEIGHT_PCT isn't over yet. As isNear rules out isOver, the row never
    // carries both classes.
    const isOver = percent > MyCharacter.OVERWEIGHT_PCT;
    const isNear = !isOver && percent >= MyCharacter.WEIGHT_WARN_PCT;
    this.#text.textContent = `${carried.toLocaleString()} / ${capacity.toLocaleString()}  (${percent}%)`;
    // The bar stops at its ends while the text tells the true figure: at 130% it is full and the
    // text says 130%.
    this.#fill.style.width = `${Math.min(Math.max(percent, 0), 100)}%`;
    this.#row.classList.toggle('overloaded', isOver);
    this.#row.classList.toggle('warning', isNear);
    // Riding is asked first, because the plain overload text would also match and tell a rider
    // that they can only walk.
    if (isOver && driving) this.#note.textContent = 'Overloaded -- your cart is carrying it. Get off and you walk.';
    else if (isOver) this.#note.textContent = 'Overloaded -- you can only walk. Sell, store or drop something.';
    else this.#note.textContent = isNear ? 'Nearly overloaded -- past 100% you can only walk.' : '';
  }
}
