import { WISH_SLOTS } from '#src/net/packets/game/quests';
import type { ClaimEntry } from '#src/net/packets/game/trade/itemMall';
import type { Item } from '#src/net/packets/values/packedItem';
import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';
import { gemBuyerPayout, hasCap, type MallEntry } from './mallRules';

/**
 * What the server last said of the item mall: its catalogue, the account's claim box and balances, and the character's
 * wish list. It prices, debits and delivers nothing itself. It emits `changed`.
 */
export class ItemMallData extends EventEmitter<{ changed: [] }> {
  static readonly MAX_ITEMS = 48;
  static readonly WISH_SLOTS = WISH_SLOTS;

  catalog: readonly MallEntry[] = [];
  catalogLoaded = false;
  /** The claim box. */
  items: ClaimEntry[] = [];
  /** Stays false while the box is empty, for then the server sends no list. */
  loaded = false;
  /** Diamonds. Both balances are 0 until they are known. */
  points = 0;
  rewardPoints = 0;
  pointsKnown = false;
  rewardPointsKnown = false;
  wishList = wishSlots([]);

  setCatalog(catalog?: readonly MallEntry[] | null): void {
    this.catalog = catalog ?? [];
    this.catalogLoaded = true;
    this.emit('changed');
  }

  /** What is left out stays as it is. Silent unless a number moved: reply after reply brings the same ones. */
  setBalances(diamonds?: number | null, rewardPoints?: number | null): void {
    const moved = [this.#setBalance('points', diamonds), this.#setBalance('rewardPoints', rewardPoints)];
    if (moved.includes(true)) this.emit('changed');
  }

  isCapSpent(entry: Pick<MallEntry, 'capLeft'> | null | undefined): boolean {
    return Boolean(entry && hasCap(entry) && entry.capLeft <= 0);
  }

  /** Only a label: the server says what it paid. */
  gemBuyerPayout(itemNo: number): number {
    return gemBuyerPayout(this.catalog, itemNo);
  }

  /** 0 or less when the claim box is full. */
  freeSlotCount(): number {
    return ItemMallData.MAX_ITEMS - this.items.length;
  }

  setItems(entries?: readonly ClaimEntry[] | null): void {
    this.items = [...(entries ?? [])];
    this.loaded = true;
    this.emit('changed');
  }

  /** Takes what remains in a slot of the claim box. */
  updateSlot(slot: number, item: Item | null | undefined): void {
    const at = this.items.findLastIndex((entry) => entry.slot === slot);
    if (item) this.items[at < 0 ? this.items.length : at] = { slot, item };
    else if (at >= 0) this.items.splice(at, 1);
    this.emit('changed');
  }

  setWishList(list: readonly (Item | null)[]): void {
    this.wishList = wishSlots(list);
    this.emit('changed');
  }

  setWish(slot: number, item: Item | null): void {
    if (!(slot in this.wishList)) return;
    this.wishList[slot] = item;
    this.emit('changed');
  }

  /** -1 when all are filled. */
  firstFreeWishSlot(): number {
    return this.wishList.indexOf(null);
  }

  #setBalance(currency: 'points' | 'rewardPoints', stated: number | null | undefined): boolean {
    if (stated === undefined) return false;
    const amount = stated || 0;
    const moved = !this[`${currency}Known`] || amount !== this[currency];
    this[currency] = amount;
    this[`${currency}Known`] = true;
    return moved;
  }
}

function wishSlots(list: readonly (Item | null)[]): (Item | null)[] {
  return Array.from({ length: ItemMallData.WISH_SLOTS }, (_, slot) => list[slot] ?? null);
}

declare global {
  var ItemMallData: typeof import('./ItemMallData').ItemMallData;
  interface PlayerModels {
    itemMall: ItemMallData;
  }
}
globalThis.ItemMallData = ItemMallData;
addPlayerModel('itemMall', () => new ItemMallData());
