import { buyPrice, discountOf, repairPrice, type SoldItem, sellBonusOf, sellPrice } from './prices';

/** The mall takes nothing back. Before its catalogue has come, nobody knows what is in it. */
function isMallItem(itemType: number, itemNo: number): boolean {
  const mall = MC?.itemMall;
  return mall?.catalogLoaded
    ? mall.catalog.some((entry) => entry.itemType === itemType && entry.itemNo === itemNo)
    : false;
}

const getDiscount = (): number => discountOf(MC?.skills?.effects ?? []);
const getSellBonus = (): number => sellBonusOf(MC?.skills?.effects ?? []);

/** What shops ask the player for one piece, pay for it, and take for its repair. Null means no price; 0 is one. */
export const ItemPrice = {
  /** Percent, from learned skills. */
  getDiscount,
  getSellBonus,
  getBuyPrice: (itemType: number, itemNo: number): number | null => buyPrice(itemType, itemNo, getDiscount()),

  getSellPrice(item: SoldItem | null | undefined): number | null {
    const price = item ? sellPrice(item, getSellBonus()) : null;
    return price !== null && isMallItem(item!.itemType, item!.itemNo) ? 0 : price;
  },

  /** To its full lifespan. */
  getRepairPrice: repairPrice,
  isMallItem,
} as const;

declare global {
  var ItemPrice: typeof import('./ItemPrice').ItemPrice;
}
globalThis.ItemPrice = ItemPrice;
