import type { Item } from '#src/net/packets/values/packedItem';
import { createElement, setText } from '#src/platform/dom';

/** Words, and the class that colours them. */
export interface Note {
  text: string;
  tone?: 'good' | 'fair' | 'warn' | 'bad' | 'dim';
}

export interface CellLook {
  item?: Item | null;
  note?: Note | null;
  /** Greyed out; it still tells what it is. */
  locked?: boolean;
  picked?: boolean;
  /** What a click or a tap does. */
  press?: (() => void) | null;
}

export function writeNote(element: HTMLElement, note: Note | null | undefined): void {
  setText(element, note?.text ?? '');
  element.dataset.tone = note?.tone ?? '';
}

/** An item with words beside or under it. It stays through repaints, and so does a press that is under way on it. */
export class ItemCell {
  readonly element = createElement('div', 'item-cell');
  readonly #slot = ui.iconslot().lookOnly();
  readonly #note = createElement('div', 'note');
  #press: CellLook['press'];

  constructor() {
    // Of a double-click only the first half acts.
    const press = (event?: MouseEvent) => (event?.detail ?? 1) <= 1 && this.#press?.();
    this.#slot.onClick(press);
    this.#note.addEventListener('click', press);
    this.element.append(this.#slot._element, this.#note);
  }

  show({ item, note, locked = false, picked = false, press }: CellLook): void {
    this.#slot.showItem(item);
    this.#press = press;
    writeNote(this.#note, note);
    const marks = { locked, picked, pressable: Boolean(press) };
    for (const [mark, isOn] of Object.entries(marks)) this.element.classList.toggle(mark, isOn);
  }

  dispose(): void {
    this.#slot.dispose();
    this.element.remove();
  }
}

/** As many cells as there are things to show. */
export class ItemCells {
  readonly cells: ItemCell[] = [];
  readonly element: HTMLElement;
  readonly #whenEmpty = createElement('div', 'nothing');

  constructor(element: HTMLElement) {
    this.element = element;
    element.append(this.#whenEmpty);
  }

  fill(looks: readonly CellLook[], whenEmpty = ''): void {
    for (const cell of this.cells.splice(looks.length)) cell.dispose();
    for (const [i, look] of looks.entries()) {
      this.cells[i] ??= new ItemCell();
      if (!this.cells[i].element.parentNode) this.element.append(this.cells[i].element);
      this.cells[i].show(look);
    }
    setText(this.#whenEmpty, looks.length > 0 ? '' : whenEmpty);
  }
}
