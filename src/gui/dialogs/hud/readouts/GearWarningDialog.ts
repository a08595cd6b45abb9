/*
 * Lists the equipped pieces that are nearly worn out and tells the chat when one enters another
 * band. Each change of the bag is filtered and sorted once, and the same pieces go to `#render`,
 * which rebuilds the rows, and to `#announce`, which compares them with what was told before.
 * Folding is independent of this: it lives as a class on the element, and its stored copy is read
 * back when the window is built.
 */
import './gearwarning.css';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createElement, createText } from '#src/platform/dom';
import { readStored, store } from '#src/platform/storage';

ui.loadTemplateFile('gearwarning');

/** A worn piece is listed from this lifespan down. */
const GEAR_WARN_PCT = 10;
const GEAR_COLLAPSE_KEY = 'gearwarn_collapsed';

interface Piece {
  item: PlacedItem;
  lifespan: number;
}

/**
 * `low` is above 0 and up to the warning limit, `out` is 0 or less.
 */
type Band = 'low' | 'out';

/** The worn gear that is about to wear out, worst first. It emits `layout-changed` when its box may have changed. */
export class GearWarningDialog extends Dialog<{ 'layout-changed': [] }> {
  static lifespanOf(item: { lifespan?: number; itemLife?: number }): number {
    // With `??` a lifespan of 0 counts as worn out and isn't passed over for `itemLife`. An item
    // with neither figure counts as whole and stays off the list.
    return item.lifespan ?? item.itemLife ?? 100;
  }

  readonly #header = this.find('.gw-header');
  readonly #list = this.find('.gw-list');
  readonly #count = ui.label(this, '.gw-count')!;
  readonly #fold = ui.button(this, '.button')!;
  /** What the chat was last told, by worn slot. */
  #announced = new Map<number, Band>();

  constructor(inventory: InventoryData) {
    super('gearwarning');
    // The button's click arrives here too.
    this.#header.addEventListener('click', () => this.toggleCollapse());
    // Anything but a stored `1`, including nothing at all, leaves the list open.
    this.#setCollapsed(readStored(GEAR_COLLAPSE_KEY) === '1');
    this.listen(inventory, 'changed', () => this.#update(inventory));
    // Nothing has been announced yet, so pieces that are already low are told to the chat right
    // here.
    this.#update(inventory);
  }

  toggleCollapse(): void {
    this.#setCollapsed(!this.isCollapsed());
    // Storing happens here and not in `#setCollapsed`, so restoring the state at the start writes
    // nothing back.
    store(GEAR_COLLAPSE_KEY, this.isCollapsed() ? '1' : '0');
  }

  #setCollapsed(folded: boolean): void {
    this._element.classList.toggle('collapsed', folded);
    this.#fold.text(folded ? '▲' : '▼');
    this.#header.title = folded ? 'Show worn gear' : 'Hide worn gear';
    this.emit('layout-changed');
  }

  #update({ items }: InventoryData): void {
    // `filter` makes a new array, so the sort doesn't disturb the order of the bag's own items.
    const pieces = items
      .filter(isWornGear)
      .map((item) => ({ item, lifespan: GearWarningDialog.lifespanOf(item) }))
      .filter(({ lifespan }) => lifespan <= GEAR_WARN_PCT)
      .sort((a, b) => a.lifespan - b.lifespan);
    this.#render(pieces);
    this.#announce(pieces);
  }

  /** Wear changes the bag often in a fight: only another number of rows moves the box, and nothing is measured. */
  #render(pieces: Piece[]): void {
    // Has to be read before the rows are replaced, or the comparison at the end would find no
    // difference.
    const rowsBefore = this.#list.childElementCount;
    this.#list.replaceChildren(...pieces.map(rowOf));
    this.#count.text(pieces.length > 1 ? `${pieces.length} pieces` : '');
    this._element.classList.toggle('empty', pieces.length === 0);
    if (pieces.length !== rowsBefore) this.emit('layout-changed');
  }

  /** Once for each band. A piece that was mended or taken off is forgotten. */
  #announce(pieces: Piece[]): void {
    const before = this.#announced;
    // Starting from an empty map is what forgets: a piece repaired to 50% isn't in `pieces`, so it
    // is announced again when it next drops to 10%.
    this.#announced = new Map();
    for (const { item, lifespan } of pieces) {
      const band = lifespan > 0 ? 'low' : 'out';
      // Noted before the check below, or a piece that was already told would be forgotten and told
      // again at the next change but one. From 10% to 9% the chat stays silent, and at 0 it hears
      // the second message.
      this.#announced.set(item.slotNo, band);
      if (before.get(item.slotNo) === band) continue;
      const name = nameOf(item) || 'A piece of your equipment';
      GCM.system(
        band === 'out'
          ? `${name} has worn out and lost a point of durability. Repair it at a smith or with a Repair Hammer.`
          : `${name} is down to ${lifespan}% -- repair it before it wears out.`,
      );
    }
  }
}

function isWornGear({ location, itemType }: PlacedItem): boolean {
  // The range relies on the numeric order of `ITEMTYPE`: a type numbered between these two counts
  // as gear, both ends included.
  return location === ITEMLOC.EQUIPPED_EQUIP && itemType >= ITEMTYPE.FACE_ITEM && itemType <= ITEMTYPE.SHIELD;
}

function nameOf({ itemType, itemNo }: PlacedItem): string {
  // Empty while the item table isn't loaded, so both callers bring a substitute. A row drawn by
  // then keeps its number until the bag changes again.
  return GDM.getIfLoaded('item_data')?.getName(itemType, itemNo) ?? '';
}

function rowOf({ item, lifespan }: Piece): HTMLElement {
  // The row's class and its text switch at the same point as the band in `#announce`, at 0.
  const row = createElement('div', lifespan > 0 ? 'gw-row' : 'gw-row out');
  row.append(createText('span', 'gw-name', nameOf(item) || `Item ${item.itemNo}`));
  row.append(createText('span', 'gw-life', lifespan > 0 ? `${lifespan}%` : 'WORN OUT'));
  return row;
}

declare global {
  interface UI {
    GearWarningDialog: typeof GearWarningDialog;
    gearWarningDialog: (inventory: InventoryData) => GearWarningDialog;
  }
}
ui.GearWarningDialog = GearWarningDialog;
ui.gearWarningDialog = (inventory) => new GearWarningDialog(inventory);
