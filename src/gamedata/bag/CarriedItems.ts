import { ITEMLOC } from '../../constants/items';
import { type FoundMoney, isMoney } from '../../net/packets/values/foundItem';
import { locationToPackedSlot, packedSlotToLocation, type SlotUpdate } from '../../net/packets/values/packedItem';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import type { Int64 } from '../../types/Int64';
import { EventEmitter } from '../../util/EventEmitter';

/** The client alone numbers the costume slots behind the server's item array. */
export const FIRST_COSTUME_INDEX = 140;

/** The parts of the cart. Nobody drives without the first three. */
export const CART_SLOT = { FRAME: 0, ENGINE: 1, WHEELS: 2, WEAPON: 3, ABILITY: 4, MAX: 5 } as const;

export type CarriedEvents = { changed: [change: unknown] };

/**
 * All that the character holds, as the server last stated it: bag, worn gear, ammunition, cart parts, costumes and purse.
 * Nothing here moves by itself.
 */
export class CarriedItems<Events extends CarriedEvents = CarriedEvents> extends EventEmitter<Events> {
  /** One at most for each place. What changes keeps its place in the list, so that a picker doesn't move it away. */
  items: PlacedItem[] = [];
  /** A plain number once money was picked up; null before the server has told it. */
  money: Int64 | number | null = null;
  /** The same items by location and slot, since the character's figures ask for them many times. */
  #places: (PlacedItem | undefined)[][] = [];

  setItems(items: readonly PlacedItem[]): void {
    this.items = [];
    this.#places = [];
    this.appendItems(items);
  }

  appendItems(items: readonly PlacedItem[]): void {
    for (const item of items) this.#put(item);
    this.emit('changed', items);
  }

  setMoney(money: Int64 | number): void {
    this.money = money;
    this.emit('changed', money);
  }

  /** The purse as a plain number. */
  balance(): number {
    const held = this.money ?? 0;
    return typeof held === 'number' ? held : held.toNumber();
  }

  /** What was picked up. Money comes as the amount found, not as the new balance. */
  addItem(item: PlacedItem | FoundMoney): void {
    if (isMoney(item)) {
      this.setMoney(this.balance() + item.quantity);
    } else {
      this.#put(item);
      this.emit('changed', [item]);
    }
  }

  updateSlots(updates: readonly SlotUpdate[]): void {
    for (const { location, slotNo, item } of updates) {
      if (item) this.#put(Object.assign(item, { location, slotNo }));
      else this.#clear(location, slotNo);
    }
    this.emit('changed', updates);
  }

  setCartFuel(cartSlot: number, fuel: number): void {
    const part = this.findByLocSlot(ITEMLOC.EQUIPPED_PAT, cartSlot);
    if (part) part.lifespan = fuel;
    this.emit('changed', part);
  }

  /** What the item is worth has been found out. */
  setAppraised(index: number): void {
    const item = index < FIRST_COSTUME_INDEX ? this.findBySlot(index) : undefined;
    if (item) item.appraised = true;
    this.emit('changed', item);
  }

  /** What is neither worn nor fitted. */
  inBag(): PlacedItem[] {
    return this.items.filter(({ location }) => location === ITEMLOC.INVENTORY);
  }

  findByLocSlot(location: number, slotNo: number): PlacedItem | undefined {
    return this.#places[location]?.[slotNo];
  }

  /** By an index of the server's item array. */
  findBySlot(index: number): PlacedItem | undefined {
    if (index >= FIRST_COSTUME_INDEX) throw new Error(`Find by slot ${index}`);
    const place = packedSlotToLocation(index);
    return place ? this.findByLocSlot(place.location, place.slotNo) : undefined;
  }

  /** The index of a place in the server's item array; requests for costumes take the costume slot itself. */
  getSlotFromLocSlot(location: number, slotNo: number): number {
    if (location === ITEMLOC.EQUIPPED_EQUIP) return slotNo;
    if (location === ITEMLOC.EQUIPPED_COSTUME) return FIRST_COSTUME_INDEX + slotNo;
    const index = locationToPackedSlot(location, slotNo);
    if (index === 0) throw new Error(`getSlotFromLocSlot ${location} ${slotNo}`);
    return index;
  }

  /** The same, for an item. */
  indexOf({ location, slotNo }: Pick<PlacedItem, 'location' | 'slotNo'>): number {
    return this.getSlotFromLocSlot(location, slotNo);
  }

  /** Percent; null without an engine. */
  getCartFuel(): number | null {
    const engine = this.findByLocSlot(ITEMLOC.EQUIPPED_PAT, CART_SLOT.ENGINE);
    return engine ? Math.min(engine.lifespan, 100) : null;
  }

  #put(item: PlacedItem): void {
    const old = this.findByLocSlot(item.location, item.slotNo);
    if (old) this.items[this.items.indexOf(old)] = item;
    else this.items.push(item);
    (this.#places[item.location] ??= [])[item.slotNo] = item;
  }

  #clear(location: number, slotNo: number): void {
    const old = this.findByLocSlot(location, slotNo);
    if (!old) return;
    this.items.splice(this.items.indexOf(old), 1);
    this.#places[location][slotNo] = undefined;
  }
}
