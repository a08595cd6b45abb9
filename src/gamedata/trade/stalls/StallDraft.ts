import { ITMSTACKABLE, MAX_STACK_SIZE } from '#src/constants/items';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { EventEmitter } from '#src/util/EventEmitter';
import type { InventoryData } from '../../bag/InventoryData';
import { ItemRestrict } from '../../bag/items/ItemRestrict';
import { isSameItem, isSameKind } from '../../bag/items/isSameItem';
import { priceRange, VEND_MAX_ITEMS } from './stallRules';
import { CANNOT_BE_TRADED, VendShopData } from './VendShopData';

export interface Listing {
  item: Item;
  count: number;
  /** For one. */
  price: number;
}

/** What the server kept of the character's last stall. */
export interface SavedSetup {
  shopName: string;
  diamond: boolean;
  selling: readonly { slot: number; itemType: number; itemNo: number; count: number; price: number }[];
  buying: readonly { item: Item | null; count: number; price: number }[];
}

const clamp = (value: number, min: number, max: number): number => Math.max(min, Math.min(value, max));

/** How many of a kind a stall may want. */
export const mostWanted = ({ itemType }: Item): number => (ITMSTACKABLE[itemType] ? MAX_STACK_SIZE : 1);

/** The two lists of the player's own stall before it opens. Nothing leaves the bag for it. */
export class StallDraft extends EventEmitter<{ changed: [] }> {
  readonly diamond: boolean;
  readonly selling: (Listing & { slot: number })[] = [];
  readonly buying: Listing[] = [];
  readonly #inventory: InventoryData;

  constructor(inventory: InventoryData, diamond: boolean) {
    super();
    this.#inventory = inventory;
    this.diamond = diamond;
  }

  get isEmpty(): boolean {
    return this.selling.length + this.buying.length === 0;
  }

  isOnSale(item: PlacedItem): boolean {
    return this.selling.some(({ slot }) => slot === this.#inventory.indexOf(item));
  }

  isWanted(item: Item): boolean {
    return this.buying.some((wish) => isSameKind(wish.item, item));
  }

  /** Why this stall can't sell such an item; empty when it can. The server would discard the whole stall for it. */
  sellRefusal(item: Item): string {
    if (this.diamond) return VendShopData.diamondRefusal(item);
    return ItemRestrict.canTrade(item) ? '' : CANNOT_BE_TRADED;
  }

  buyRefusal(item: Item): string {
    return this.diamond ? VendShopData.diamondRefusal(item).replace('sold for', 'bought for') : '';
  }

  /** Unless the list is full or has it by now. Count and price are held to what can be. */
  sell(item: PlacedItem, count: number, price: number): void {
    if (this.selling.length >= VEND_MAX_ITEMS || this.isOnSale(item) || this.sellRefusal(item)) return;
    const most = Math.min(item.quantity, mostWanted(item));
    this.selling.push({ slot: this.#inventory.indexOf(item), ...this.#listing(item, clamp(count, 1, most), price) });
    this.emit('changed');
  }

  want(item: Item, count: number, price: number): void {
    if (this.buying.length >= VEND_MAX_ITEMS || this.isWanted(item) || this.buyRefusal(item)) return;
    this.buying.push(this.#listing(item, clamp(count, 1, mostWanted(item)), price));
    this.emit('changed');
  }

  remove(listing: Listing): void {
    for (const list of [this.selling, this.buying] as Listing[][]) {
      if (list.includes(listing)) list.splice(list.indexOf(listing), 1);
    }
    this.emit('changed');
  }

  /** False when it is left unread: it is in the other currency, or the player has begun a list meanwhile. */
  fillFrom({ diamond, selling, buying }: SavedSetup): boolean {
    if (!this.isEmpty || diamond !== this.diamond) return false;
    const bag = this.#inventory.inBag();
    for (const { slot, itemType, itemNo, count, price } of selling) {
      const item = bag.find((each) => this.#inventory.indexOf(each) === slot);
      if (item?.itemType === itemType && item.itemNo === itemNo) this.sell(item, count, price);
    }
    for (const { item, count, price } of buying) if (item) this.want(item, count, price);
    return true;
  }

  /** The server sells whatever lies in a slot, at the price meant for what lay there. True when anything was dropped. */
  dropWhatIsGone(): boolean {
    const gone = this.selling.filter(({ slot, item }) => {
      const there = this.#inventory.findBySlot(slot);
      return !there || !isSameItem(there, item);
    });
    for (const listing of gone) this.remove(listing);
    return gone.length > 0;
  }

  /** The mall's catalogue may have come since something was listed. */
  lateRefusal(): string {
    if (!this.diamond) return '';
    return [...this.selling, ...this.buying].map(({ item }) => this.sellRefusal(item)).find(Boolean) ?? '';
  }

  #listing(item: Item, count: number, price: number): Listing {
    const { min, max } = priceRange(this.diamond);
    return { item, count, price: clamp(price, min, max) };
  }
}
