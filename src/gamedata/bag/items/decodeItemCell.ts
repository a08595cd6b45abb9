import { ITEMTYPE } from '#src/constants/items';
import type { ItemKind } from '#src/net/packets/values/packedItem';

/** The plain form, two short ones, and two wide ones for numbers above 999. The order is the server's. */
const DIVISORS = [1000, 100, 10, 100_000, 1_000_000];

/** The item that a cell of a shop's stock or of a recipe names: its type in front, its number behind. */
export function decodeItemCell(cell: string | number | undefined): ItemKind | null {
  const value = Number.parseInt(String(cell), 10);
  for (const divisor of DIVISORS) {
    const itemType = Math.floor(value / divisor);
    if (itemType >= ITEMTYPE.FACE_ITEM && itemType <= ITEMTYPE.RIDE_PART) return { itemType, itemNo: value % divisor };
  }
  return null;
}
