import type { ItemKind } from '#src/net/packets/values/packedItem';

/** What an item is called; empty while the tables are on their way, and for one that they lack. */
export const itemName = ({ itemType, itemNo }: ItemKind): string =>
  GDM.getIfLoaded('item_data')?.getName(itemType, itemNo) ?? '';
