import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { Item } from '#src/net/packets/values/packedItem';
import type { MallTab } from './MallTab';

const { WISH_SLOTS } = ItemMallData;

/** The kinds of items that the player wants, chosen from the bag. */
export class WishListTab implements MallTab {
  readonly showsBag = true;
  readonly #mall: ItemMallData;
  readonly #bag: InventoryData;
  readonly #note: HTMLElement;
  readonly #wishes: ItemGrid<Item>;
  readonly #carried: ItemGrid;
  /** Of the wishes that are shown, without the gaps between them. */
  #slots: number[] = [];

  constructor(panel: HTMLElement, mall: ItemMallData, bag: InventoryData) {
    this.#mall = mall;
    this.#bag = bag;
    this.#note = panel.querySelector('.wish-count')!;
    this.#wishes = new ItemGrid(panel.querySelector('.wishes')!, { whenEmpty: 'Your wish list is empty.' });
    this.#carried = new ItemGrid(panel.querySelector('.carried')!, { whenEmpty: 'Your bag is empty.' });
    this.#wishes.on('activate', (_item, index) => this.#write(this.#slots[index], null));
    this.#carried.on('activate', (item: Item) => this.#add(item));
  }

  repaint(): void {
    const { wishList } = this.#mall;
    this.#slots = wishList.flatMap((wish, slot) => (wish ? [slot] : []));
    this.#note.textContent = `Wish list (${this.#slots.length}/${WISH_SLOTS}) -- double-click to remove:`;
    this.#wishes.fill(wishList.filter((wish) => wish !== null));
    this.#carried.fill(
      this.#bag.items.filter(({ location, itemType }) => location === ITEMLOC.INVENTORY && itemType !== ITEMTYPE.MONEY),
    );
  }

  #add(item: Item): void {
    const slot = this.#mall.firstFreeWishSlot();
    // A copy: the bag's own record changes with its stack.
    if (slot >= 0) this.#write(slot, { ...item });
    else GCM.system(`Your wish list is full (${WISH_SLOTS} items).`);
  }

  /** The server never answers this, so the model is told at once. */
  #write(slot: number, item: Item | null): void {
    netGame?.addWishList(slot, item);
    this.#mall.setWish(slot, item);
  }
}
