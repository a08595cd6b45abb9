/** What the item mall sells. No merchant stocks any of it, for they pay nothing for the mall's goods. */

import { ITEMTYPE } from '#src/constants/items';
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import { PetItems } from '#src/gamedata/pets/PetItems';
import { MALL_MIN_LEVEL, type MallEntry } from '#src/gamedata/trade/mall/mallRules';
import type { ItemKind } from '#src/net/packets/values/packedItem';
import { isStaff } from '../../rules/forStaff';
import type { Player } from '../../types';

const { HELMET, ARMOR, ARMS, BOOTS, BACK, USE, GEM, RIDE_PART, SET } = ITEMTYPE;

/**
 * The fields left out are not fixed for a row: the index follows from its position when sent, and
 * the cap from the buyer's account.
 */
export interface MallRow extends Omit<MallEntry, 'index' | 'capLeft' | 'capResetAt'> {
  /** Reward Points buy only so many of these in a week, of all such rows together. */
  isRationed?: boolean;
}

/**
 * `more` is spread last and so overrides the defaults. Left at 0, rewardPrice means that Reward
 * Points cannot buy the row.
 */
function row(itemType: number, itemNo: number, price: number, more: Partial<MallRow> = {}): MallRow {
  return { itemType, itemNo, price, quantity: 1, rewardPrice: 0, isBox: false, setItems: [], ...more };
}

const box = (itemNo: number, price: number, setItems: ItemKind[]) => row(USE, itemNo, price, { isBox: true, setItems });
/**
 * The four pieces of an outfit share one number: outfit(101) is helmet, armor, arms and boots 101.
 */
const outfit = (itemNo: number) => [HELMET, ARMOR, ARMS, BOOTS].map((itemType) => ({ itemType, itemNo }));
/**
 * Counts up from `first`: numbers(309, 20, 10) gives 309, 319 and so on up to 499.
 */
const numbers = (first: number, count: number, step = 1) => Array.from({ length: count }, (_, i) => first + step * i);

/**
 * The order matters, as clients buy by position among the rows on sale. Mounts are priced by
 * level: level 5 costs 200 Diamonds or 2000 Reward Points, and from level 10 the reward price is
 * 0, which leaves Diamonds alone.
 */
export const MALL_CATALOG: readonly MallRow[] = [
  box(1700, 120, outfit(101)),
  box(1701, 240, [...outfit(102), { itemType: BACK, itemNo: 101 }]),
  box(1702, 180, outfit(103)),
  box(1703, 160, outfit(104)),
  box(
    1709,
    150,
    [1, 2, 3, 601].map((itemNo) => ({ itemType: RIDE_PART, itemNo })),
  ),
  ...numbers(101, 4).flatMap((itemNo) => [row(HELMET, itemNo, 40), row(ARMOR, itemNo, 90)]),
  ...numbers(101, 4).map((itemNo) => row(BACK, itemNo, 110)),
  ...[4, 5, 6, 7].map((itemNo) => row(RIDE_PART, itemNo, 90)),
  row(SET, 1, 200),
  row(SET, 2, 600),
  ...MOUNTS.map(({ item, level }) => row(USE, item, 100 + 20 * level, { rewardPrice: level < 10 ? 400 * level : 0 })),
  ...numbers(PetItems.ACCE_FIRST, PetItems.ACCE_COUNT).map((itemNo) => row(USE, itemNo, 15, { rewardPrice: 40 })),
  ...numbers(PetItems.CLOTH_FIRST, PetItems.CLOTH_COUNT).map((itemNo) => row(USE, itemNo, 25, { rewardPrice: 70 })),
  ...numbers(309, 20, 10).map((itemNo) => row(GEM, itemNo, 60, { rewardPrice: 150, isRationed: true })),
  row(USE, 1710, 10, { quantity: 20, rewardPrice: 20 }),
  row(USE, 1711, 10, { quantity: 20, rewardPrice: 20 }),
  row(USE, 1712, 0),
];

/** The staff may look around at any level. */
export const mayUseMall = (player: Player): boolean => player.character.level >= MALL_MIN_LEVEL || isStaff(player);

/**
 * Compares type and number, since the same number occurs under several types. Should two rows ever
 * match, the first one counts.
 */
const rowOf = ({ itemType, itemNo }: ItemKind) =>
  MALL_CATALOG.find((each) => each.itemType === itemType && each.itemNo === itemNo);

/**
 * Asks the whole catalogue, so a row counts here even when the world lacks its item and the mall
 * does not show it.
 */
export const isMallItem = (item: ItemKind): boolean => rowOf(item) !== undefined;

/** Nothing for what is no set box. */
export const contentsOf = (item: ItemKind): readonly ItemKind[] => rowOf(item)?.setItems ?? [];
