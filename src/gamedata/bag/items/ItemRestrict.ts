import { ITEMTYPE, isEquipment } from '#src/constants/items';
import { ITEM_DATA } from '#src/loaders/columns';
import type { Item } from '#src/net/packets/values/packedItem';
import { itemCells } from './itemCells';

type Restricted = Pick<Item, 'itemType' | 'itemNo' | 'gem'>;

const NO_TRADE = 0x02;
const NO_DROP = 0x04;
const NO_STORE = 0x10;

const flags = (itemType: number, itemNo: number): number => itemCells(itemType, itemNo)?.[ITEM_DATA.RESTRICTION] ?? 0;

function gemFlags(item: Restricted | null | undefined): number {
  return item?.gem && isEquipment(item.itemType) ? flags(ITEMTYPE.GEM, item.gem) : 0;
}

const itemFlags = (item: Restricted | null | undefined): number =>
  item ? flags(item.itemType, item.itemNo) | gemFlags(item) : 0;

/**
 * What may become of an item. A gem in its socket lends it the gem's own restrictions, or it could be handed on inside.
 * An item without a row may do anything: the server decides.
 */
export const ItemRestrict = {
  COLUMN: ITEM_DATA.RESTRICTION,
  NO_TRADE,
  NO_DROP,
  NO_STORE,
  /** The types that can hold a gem. */
  EQUIP_TYPE_MIN: ITEMTYPE.FACE_ITEM,
  EQUIP_TYPE_MAX: ITEMTYPE.SHIELD,

  /** Of a kind of item. */
  flags,
  /** What the gem alone lends. */
  gemFlags,
  itemFlags,

  /** To another player, by hand or in a stall. */
  canTrade: (item: Restricted | null | undefined): boolean => (itemFlags(item) & NO_TRADE) === 0,
  canDrop: (item: Restricted | null | undefined): boolean => (itemFlags(item) & NO_DROP) === 0,
  /** In the storage, which all characters of the account share. */
  canStore: (item: Restricted | null | undefined): boolean => (itemFlags(item) & NO_STORE) === 0,
} as const;

declare global {
  var ItemRestrict: typeof import('./ItemRestrict').ItemRestrict;
}
globalThis.ItemRestrict = ItemRestrict;
