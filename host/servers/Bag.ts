import { COSTUMESLOT, ITEMTYPE, MAX_STACK_SIZE } from '#src/constants/items';
import { type Item, isStackable, packedSlotToLocation, type SlotUpdate } from '#src/net/packets/values/packedItem';
import { Int64 } from '#src/types/Int64';
import { FIRST_AMMO_SLOT, FIRST_BAG_SLOT, fits, isBagSlot, makeItem } from './itemRows';

const SLOTS = 140;
const PAGE_SLOTS = 30;
/** The bag's page for each type of item. What is worn has the first. */
const PAGE_OF: Readonly<Record<number, number>> = {
  [ITEMTYPE.USE]: 1,
  [ITEMTYPE.GEM]: 2,
  [ITEMTYPE.NATURAL]: 2,
  [ITEMTYPE.QUEST]: 2,
  [ITEMTYPE.RIDE_PART]: 3,
  [ITEMTYPE.MOUNT]: 3,
};

/** Amounts of money as they travel. */
export const int64 = (amount: number): Int64 => new Int64(amount, Math.floor(amount / 2 ** 32));

export const canGrow = (stack: Item | null, { itemType, itemNo, quantity }: Item): boolean =>
  stack?.itemType === itemType && stack.itemNo === itemNo && stack.quantity + quantity <= MAX_STACK_SIZE;

/** All that a character carries: one array of items, worn ones first, then the bag from 12 on; and the costumes. */
export class Bag {
  money = 5000;
  readonly slots: (Item | null)[] = new Array(SLOTS).fill(null);
  readonly costumes: (Item | null)[] = new Array(COSTUMESLOT.MAX).fill(null);

  get purse(): Int64 {
    return int64(this.money);
  }

  /** What lies in a slot; nothing in one that there isn't. Clients may name any number, so slots are read only here. */
  at(slot: number): Item | null {
    return this.slots[slot] ?? null;
  }

  /** What new characters bring along, as kind, number and quantity, as far as the world has it. */
  fill(items: readonly (readonly [itemType: number, itemNo: number, quantity?: number])[]): this {
    for (const [itemType, itemNo, quantity] of items) {
      const item = makeItem(itemType, itemNo, quantity);
      if (item) this.add(item);
    }
    return this;
  }

  /** Puts an item onto its stack or into a free slot, and names that slot; 0 when the bag is full. */
  add(item: Item): number {
    const slot = this.#placeFor(item);
    if (slot === 0) return 0;
    this.slots[slot] = { ...item, quantity: item.quantity + (this.at(slot)?.quantity ?? 0) };
    return slot;
  }

  /** Names the slot of each; nothing, and none is added, unless all find room. One goes out of each `spent` slot first. */
  addAll(items: readonly Item[], ...spent: number[]): number[] | null {
    const slots: number[] = [];
    const fit = allOrNothing([this], () => {
      for (const slot of spent) this.take(slot);
      for (const item of items) slots.push(this.add(item));
      return !slots.includes(0);
    });
    return fit ? slots : null;
  }

  /** Whether an item would find a place once one was taken out of each of these slots. */
  hasRoomFor(item: Item, ...spent: number[]): boolean {
    return this.#placeFor(item) > 0 || spent.some((slot) => isBagSlot(slot) && this.at(slot)?.quantity === 1);
  }

  /** On the page of its kind while that has room; 0 when the bag is full. */
  freeSlot(newcomer?: Item | null): number {
    const isFree = (item: Item | null) => item === null;
    return (
      this.#find(isFree, FIRST_BAG_SLOT + PAGE_SLOTS * (PAGE_OF[newcomer?.itemType ?? 0] ?? 0)) || this.#find(isFree)
    );
  }

  /** Takes so many out of a slot; nothing when there are fewer. */
  take(slot: number, count = 1): Item | null {
    const item = this.at(slot);
    if (!item || count < 1 || item.quantity < count) return null;
    this.slots[slot] = item.quantity > count ? { ...item, quantity: item.quantity - count } : null;
    return { ...item, quantity: count };
  }

  /** Fetches so many out of a chest or box, and names the slot they lie in now; 0 when that can't be. */
  fetch(box: (Item | null)[], place: number, count: number): number {
    const item = box[place];
    if (!item || count < 1 || count > item.quantity) return 0;
    const slot = this.add({ ...item, quantity: count });
    if (slot > 0) box[place] = item.quantity > count ? { ...item, quantity: item.quantity - count } : null;
    return slot;
  }

  /** Swaps two slots, if either item may lie where the other did. */
  swap(from: number, to: number): boolean {
    const [one, other] = [this.at(from), this.at(to)];
    if (!one || to >= SLOTS || !fits(one, to) || !fits(other, from)) return false;
    this.slots[from] = other;
    this.slots[to] = one;
    return true;
  }

  pay(amount: number): boolean {
    if (amount > this.money) return false;
    this.money -= amount;
    return true;
  }

  /** What is in these slots now, for the client. */
  now(...slots: number[]): SlotUpdate[] {
    return slots.flatMap((slot) => {
      const place = packedSlotToLocation(slot);
      return place ? [{ ...place, item: this.at(slot) }] : [];
    });
  }

  #placeFor(item: Item): number {
    const stack = isStackable(item.itemType) ? this.#find((other) => canGrow(other, item)) : 0;
    return stack || this.freeSlot(item);
  }

  #find(wanted: (item: Item | null) => boolean, first = FIRST_BAG_SLOT): number {
    for (let slot = first; slot < FIRST_AMMO_SLOT; slot++) if (wanted(this.at(slot))) return slot;
    return 0;
  }
}

/** A deal of several steps. Unless it answers true, these bags are put back as they were. */
export function allOrNothing(bags: readonly Bag[], deal: () => boolean): boolean {
  const before = bags.map((bag) => ({ bag, slots: [...bag.slots], money: bag.money }));
  if (deal()) return true;
  for (const { bag, slots, money } of before) {
    bag.money = money;
    bag.slots.splice(0, slots.length, ...slots);
  }
  return false;
}
