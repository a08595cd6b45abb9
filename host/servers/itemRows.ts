import { ITEM_LIFESPAN_MAX, ITEMTYPE, ITMPARTTOTYPE } from '#src/constants/items';
import { ammoSlotForItem } from '#src/gamedata/bag/items/ammunition';
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import { EQUIP_DATA, ITEM_DATA } from '#src/loaders/columns';
import {
  decodePackedItem,
  encodePackedItem,
  type Item,
  type ItemKind,
  isStackable,
} from '#src/net/packets/values/packedItem';

/** A cell of the item's row; 0 for an item that the world doesn't know. */
export const numberOf = ({ itemType, itemNo }: ItemKind, column: number): number =>
  itemCells(itemType, itemNo)?.[column] ?? 0;

/** A new item as a shop sells it; nothing for a kind that the world doesn't know. */
export function makeItem(itemType: number, itemNo: number, quantity = 1): Item | null {
  const kind = { itemType, itemNo };
  if (!GDM.getNow('item_data').getData(itemType, itemNo)?.[ITEM_DATA.NAME]) return null;
  const durability = isStackable(itemType) ? 0 : numberOf(kind, EQUIP_DATA.DURABILITY);
  return decodePackedItem(
    ...encodePackedItem({ ...kind, quantity, appraised: true, lifespan: ITEM_LIFESPAN_MAX, durability }),
  );
}

/** An item by its number in shops' stocks and recipes, where the kind stands in the thousands. */
export const itemOfCell = (cell: number, quantity = 1): Item | null =>
  makeItem(Math.floor(cell / 1000), cell % 1000, quantity);

export const FIRST_BAG_SLOT = 12;
export const FIRST_AMMO_SLOT = 132;
export const FIRST_CART_SLOT = 135;

export const isBagSlot = (slot: number): boolean => slot >= FIRST_BAG_SLOT && slot < FIRST_AMMO_SLOT;

/** Whether an item may lie in a slot of the item array; an empty place may be any but the money's. */
export function fits(item: Item | null, slot: number): boolean {
  if (!item) return slot > 0;
  if (slot < FIRST_BAG_SLOT) return ITMPARTTOTYPE[slot] === item.itemType;
  if (slot < FIRST_AMMO_SLOT) return true;
  if (slot >= FIRST_CART_SLOT) return item.itemType === ITEMTYPE.RIDE_PART;
  return ammoSlotForItem(item) === slot - FIRST_AMMO_SLOT;
}
