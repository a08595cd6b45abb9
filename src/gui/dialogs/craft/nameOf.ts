import { itemName } from '#src/gamedata/bag/items/itemName';
import type { ItemKind } from '#src/net/packets/values/packedItem';

/** Never empty: an item that the tables lack goes by its numbers. */
export const nameOf = (item: ItemKind): string => itemName(item) || `${item.itemType}::${item.itemNo}`;
