/*
 * Shows what waits in the claim box and asks the server to hand it over. Cells and model entries
 * are tied by position alone, so repaint(), filter() and the activation all rely on the order of
 * mall.items. Taking an entry removes nothing here: the grid follows when the model changes.
 */
import type { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { ClaimEntry } from '#src/net/packets/game/trade/itemMall';
import type { Item } from '#src/net/packets/values/packedItem';
import { askCount, mostOf } from '../../questions/askCount';
import { mallItemName } from '../fitting/mallEntries';
import type { MallTab } from './MallTab';

/** The claim box, out of which purchases are taken into the bag. */
export class StorageTab implements MallTab {
  readonly #mall: ItemMallData;
  readonly #note: HTMLElement;
  readonly #grid: ItemGrid<Item>;

  constructor(panel: HTMLElement, mall: ItemMallData) {
    this.#mall = mall;
    this.#note = panel.querySelector('.tab-note')!;
    this.#grid = new ItemGrid(panel.querySelector('.item-grid')!, {
      whenEmpty: 'Nothing to claim right now. Anything you buy in the Shop tab arrives here.',
    });
    this.#grid.on('activate', (_item, index) => this.#claim(mall.items[index]));
  }

  repaint(): void {
    this.#note.hidden = this.#mall.items.length === 0;
    this.#grid.fill(this.#mall.items.map(({ item }) => item));
  }

  filter(search: string): void {
    for (const [i, { item }] of this.#mall.items.entries()) {
      // Needs a cell for each entry, so repaint() must have filled the grid from this same list
      // before.
      this.#grid.cells[i]._element.hidden = !mallItemName(item).toLowerCase().includes(search);
    }
  }

  #claim(entry: ClaimEntry): void {
    const max = mostOf(entry.item);
    if (max === 1) netGame?.itemMallTake(entry.slot, 1);
    else askCount({ message: 'How many do you want to take?', verb: 'Take', max }, (count) => this.#take(entry, count));
  }

  /** Each new list may number the box anew, also while the player is asked. */
  #take({ slot, item: { itemType, itemNo } }: ClaimEntry, count: number): void {
    // The old slot is kept if it still holds the same kind of item, else the first entry alike is
    // used. Asked for 5 from slot 3, with the item now in slot 2 as a stack of 4, this takes 4
    // from slot 2.
    const alike = this.#mall.items.filter(({ item }) => item.itemType === itemType && item.itemNo === itemNo);
    const there = alike.find((entry) => entry.slot === slot) ?? alike.at(0);
    if (there) netGame?.itemMallTake(there.slot, Math.min(count, there.item.quantity));
    else GCM.system('That item is no longer there.');
  }
}
