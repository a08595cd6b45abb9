import './ItemGrid.css';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createElement } from '#src/platform/dom';
import type { EventEmitter, EventsOf } from '#src/util/EventEmitter';
import { Widget } from '../Widget';
import type { IconSlot } from './IconSlot';

interface ItemGridOptions {
  /** So many cells are always there, empty or not. Beyond them, it has one for each item that it is shown. */
  cells?: number;
  /** A cell for each, with the words under it. */
  labels?: readonly string[];
  /** What each cell is called as a drop target, such as `storage-slot-3`. Only named cells can be dragged. */
  name?(index: number): string;
  /** Stands in the place of an empty list. */
  whenEmpty?: string;
  /** One click or tap is all that its cells know, and emits `click`. */
  clicks?: boolean;
}

/**
 * Cells of items, for every window that shows some. A cell whose item looks as before is left alone, so that a drag, a
 * tooltip or a double tap outlasts the changes around it. Give `fill` to the window's `whenSeen`.
 *
 * It uses and moves nothing by itself. It emits `activate` and `context` with the item and its index, and `swap` with
 * the item and the target's name; never for an empty or a locked cell.
 */
export class ItemGrid<Shown extends Item = PlacedItem> extends Widget<{
  activate: [item: Shown, index: number];
  context: [item: Shown, index: number];
  click: [item: Shown, index: number];
  swap: [item: Shown, target: string];
}> {
  readonly cells: IconSlot[] = [];
  readonly #options: ItemGridOptions;
  readonly #least: number;
  readonly #note = createElement('div', 'note');

  /** The element has the class `item-grid`; the style's `--columns` fixes their number. */
  constructor(element: HTMLElement, options: ItemGridOptions = {}) {
    super(element);
    this.#options = options;
    this.#least = options.labels?.length ?? options.cells ?? 0;
    this.#note.textContent = options.whenEmpty ?? '';
    element.append(this.#note);
    this.fill([]);
  }

  /** Item by item into the cells. A locked one is greyed out, and only tells what it is. */
  fill(items: readonly (Shown | undefined)[], isLocked?: (index: number) => boolean): void {
    const count = Math.max(this.#least, items.length);
    while (this.cells.length < count) this.#addCell(this.cells.length);
    for (const cell of this.cells.splice(count)) {
      cell.dispose();
      cell._element.remove();
    }
    for (const [i, cell] of this.cells.entries()) {
      cell.showItem(items[i]);
      cell._element.classList.toggle('locked', isLocked?.(i) ?? false);
    }
    this.#note.hidden = count > 0;
  }

  /** Dims and frames the cells whose item the window would refuse. They still take a click, which says why. */
  markRestricted(isRestricted: (item: Shown) => boolean): void {
    for (const cell of this.cells) {
      const item = cell.icon() as Shown | null;
      cell._element.classList.toggle('restricted', item !== null && isRestricted(item));
    }
  }

  #addCell(index: number): void {
    const { name, labels } = this.#options;
    const cell = ui.iconslot(name ? `.${name(index)}` : '');
    cell._usable = false;
    cell.dragEnabled(Boolean(name));
    cell.acceptsItem(Boolean(name));
    const tell = (event: keyof EventsOf<ItemGrid>, detail: number | string) => {
      if (cell.icon() && !cell._element.classList.contains('locked')) {
        (this as EventEmitter).emit(event, cell.icon(), detail);
      }
    };
    cell.on('activate', () => tell('activate', index));
    if (this.#options.clicks) cell.onClick((event) => (event?.detail ?? 1) <= 1 && tell('click', index));
    cell.on('context', () => tell('context', index));
    cell.on('swap', (target) => tell('swap', target));
    this.cells.push(cell);
    this._element.append(labels?.[index] === undefined ? cell._element : labelled(cell, labels[index]));
  }
}

function labelled(cell: IconSlot, label: string): HTMLElement {
  const entry = createElement('div', 'entry');
  entry.append(cell._element, label);
  return entry;
}
