/** What the item mall's window and its server both go by. */

import { ITEMTYPE } from '#src/constants/items';
import type { ItemKind } from '#src/net/packets/values/packedItem';

/** The level at which the mall opens. */
export const MALL_MIN_LEVEL = 50;
export const MALL_CURRENCY = { DIAMONDS: 0, REWARD_POINTS: 1 } as const;
export type MallCurrency = (typeof MALL_CURRENCY)[keyof typeof MALL_CURRENCY];

export const MALL_RESULT = { OK: 0, NO_POINTS: 1, BOX_FULL: 2, NO_ENTRY: 3, ONLY_DIAMONDS: 4, CAP_SPENT: 5 } as const;
export const GEM_RESULT = { OK: 0, NOT_TAKEN: 1, BAD_COUNT: 2, BUSY: 3, CLOSED: 4, RETURNED: 5 } as const;

/** As `capLeft`: the row has no allowance. */
export const NO_CAP = 0xff;

/** A row of the catalogue. Names, icons and figures come from the item tables. */
export interface MallEntry extends ItemKind {
  /** All that a purchase names. */
  index: number;
  /** Pieces that one purchase delivers. */
  quantity: number;
  /** In Diamonds; 0 is a giveaway. */
  price: number;
  /** 0 where Reward Points don't buy it. */
  rewardPrice: number;
  /** Purchases with Reward Points that the account has left; rows may share one allowance. */
  capLeft?: number;
  /** When a spent allowance refills, in seconds of unix time; else 0. */
  capResetAt: number;
  isBox: boolean;
  setItems: readonly ItemKind[];
}

export const hasCap = (entry: Pick<MallEntry, 'capLeft'>): entry is { capLeft: number } =>
  entry.capLeft !== undefined && entry.capLeft !== NO_CAP;

/** What a set box holds; nothing for any other row, and for a box that is empty. */
export const boxContents = ({ isBox, setItems }: Partial<MallEntry>): readonly ItemKind[] => (isBox && setItems) || [];

const TOP_GEMS = { first: 309, last: 499, grade: 9 };
const GRADES = 10;
/** The gem buyer keeps a fifth. */
const TAX_DIVISOR = 5;

const isTopGem = (itemNo: number): boolean =>
  itemNo >= TOP_GEMS.first && itemNo <= TOP_GEMS.last && itemNo % GRADES === TOP_GEMS.grade;

/** Reward Points for one gem; 0 unless it is of the top grade, and sold singly for Reward Points. */
export function gemBuyerPayout(catalog: readonly (ItemKind & Partial<MallEntry>)[], gemNo: number): number {
  if (!isTopGem(gemNo)) return 0;
  const price =
    catalog.find(
      ({ itemType, itemNo, quantity = 1, rewardPrice }) =>
        itemType === ITEMTYPE.GEM && itemNo === gemNo && quantity === 1 && rewardPrice,
    )?.rewardPrice ?? 0;
  return price - Math.ceil(price / TAX_DIVISOR);
}
