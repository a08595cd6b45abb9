/** What stalls may ask and take. The zone server reckons with the same. */

import type { Item } from '#src/net/packets/values/packedItem';
import { isSameKind } from '../../bag/items/isSameItem';

/** In each of a stall's two lists. */
export const VEND_MAX_ITEMS = 30;
export const VEND_MAX_PRICE = 999_999_999;
/** The least that leaves the one who is paid something after the tax. */
export const MIN_DIAMOND_PRICE = 2;
export const MAX_DIAMOND_PRICE = 1_000_000;
export const TAX_PCT = 10;

/** What news of a stall's stock call its lists. */
export const STALL_LIST = { SELLING: 5, BUYING: 7 } as const;

/** For one piece. */
export const priceRange = (diamond: boolean): { min: number; max: number } =>
  diamond ? { min: MIN_DIAMOND_PRICE, max: MAX_DIAMOND_PRICE } : { min: 1, max: VEND_MAX_PRICE };

/** Of a Diamond trade, out of the share of whoever is paid. In whole numbers: times 0.1, 110 would come to 12. */
export const taxFor = (total: number): number => Math.ceil((total * TAX_PCT) / 100);

/** A Diamond stall buys only the very thing that it shows. */
export const isExactMatch = (a: Item, b: Item): boolean =>
  isSameKind(a, b) && a.refine === b.refine && a.gem === b.gem && a.socketed === b.socketed;

/** Which of the player's items goes to a stall that wants its kind: the very thing for Diamonds, else the plainest. */
export function pickToSell<Own extends Item>(bag: readonly Own[], wanted: Item, diamond: boolean): Own | undefined {
  const ofKind = bag.filter((item) => isSameKind(item, wanted));
  const exact = diamond ? ofKind.find((item) => isExactMatch(item, wanted)) : undefined;
  const extras = ({ gem, socketed, statsOpt }: Item) => Number(gem > 0) + Number(socketed) + Number(statsOpt > 0);
  return exact ?? ofKind.sort((a, b) => a.refine - b.refine || extras(a) - extras(b))[0];
}
