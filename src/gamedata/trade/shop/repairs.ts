import { ITEM_LIFESPAN_MAX, isEquipment } from '#src/constants/items';
import type { Item } from '#src/net/packets/values/packedItem';
import { repairPrice } from './prices';

/** What a smith mends: gear that is worn down, and no part of a cart. The zone server asks the same. */
export const isRepairable = (item: Item | null): item is Item =>
  item !== null && isEquipment(item.itemType) && item.lifespan < ITEM_LIFESPAN_MAX;

export const repairQuote = ({ itemType, itemNo, lifespan }: Item): number | null =>
  repairPrice(itemType, itemNo, lifespan);

/** For all at once; null when a piece has no quote, for a sum without it isn't what will be charged. */
export function repairBill(pieces: readonly Item[]): number | null {
  let bill = 0;
  for (const piece of pieces) {
    const quote = repairQuote(piece);
    if (quote === null) return null;
    bill += quote;
  }
  return bill;
}
