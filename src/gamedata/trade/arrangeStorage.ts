import { ITEMTYPE, isEquipment } from '../../constants/items';
import type { StoredItem } from '../../net/packets/game/trade/shops';
import { itemName } from '../bag/items/itemName';
import { rankOfType } from './shop/shelves';

export const SORT_MODES = ['slot', 'type', 'name'] as const;
export const FILTER_MODES = ['all', 'equip', 'use', 'gem', 'mat', 'other'] as const;

type Category = (typeof FILTER_MODES)[number];

const CATEGORY_OF: Readonly<Record<number, Category>> = {
  [ITEMTYPE.USE]: 'use',
  [ITEMTYPE.GEM]: 'gem',
  [ITEMTYPE.NATURAL]: 'mat',
};

const categoryOf = (itemType: number): Category =>
  isEquipment(itemType) ? 'equip' : (CATEGORY_OF[itemType] ?? 'other');

type Order = (a: StoredItem, b: StoredItem) => number;

const ORDERS: Readonly<Record<string, Order | undefined>> = {
  type: ({ item: a }, { item: b }) => rankOfType(a.itemType) - rankOfType(b.itemType) || a.itemNo - b.itemNo,
  name: (a, b) => itemName(a.item).localeCompare(itemName(b.item)),
};

/** Leaves nothing open, so that a list that is sent again never reorders a page. */
const breakTie: Order = (a, b) =>
  b.item.refine - a.item.refine || b.item.quantity - a.item.quantity || a.slotNo - b.slotNo;

/** The entries of a category whose names hold the search text, which is in lower case, in the chosen order. */
export function arrangeStorage(
  entries: readonly StoredItem[],
  { sort, category, search }: { sort: string; category: Category; search: string },
): StoredItem[] {
  const shown = entries.filter(
    ({ item }) =>
      (category === 'all' || category === categoryOf(item.itemType)) && itemName(item).toLowerCase().includes(search),
  );
  const order = ORDERS[sort];
  return order ? shown.sort((a, b) => order(a, b) || breakTie(a, b)) : shown;
}
