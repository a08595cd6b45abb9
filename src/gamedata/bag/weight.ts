/** What a character carries, and how much it can. */
import { ITEMTYPE, ITMSTACKABLE } from '../../constants/items';
import { ITEM_DATA } from '../../loaders/columns';
import type { Item } from '../../net/packets/values/packedItem';
import { ABILTYPE, BAG_CAPACITY } from '../character/ABILTYPE';
import type { McStats } from '../character/McStats';
import { itemCells } from './items/itemCells';

/** Above this percentage of its capacity a character can only walk. */
export const OVERWEIGHT_PCT = 100;

const CAPACITY_STATS: readonly number[] = [ABILTYPE.WEIGHT, BAG_CAPACITY];
/** Everybody carries as if of this level more, and so much for each level. */
const FREE_LEVELS = 220;
const CAPACITY_PER_LEVEL = 5;

type Weighed = Pick<Item, 'itemType' | 'itemNo' | 'quantity'>;

/** How many times an entry's weight counts. */
function weightUnits({ itemType, quantity }: Weighed): number {
  if (itemType < ITEMTYPE.FACE_ITEM || itemType > ITEMTYPE.RIDE_PART || itemType === ITEMTYPE.QUEST) return 0;
  return (ITMSTACKABLE[itemType] && quantity) || 1;
}

/** Of all that it holds, worn or not. */
export function carriedWeight(items: readonly (Weighed | null | undefined)[]): number {
  let sum = 0;
  for (const item of items) {
    const weight = item && itemCells(item.itemType, item.itemNo)?.[ITEM_DATA.WEIGHT];
    if (item && weight && weight > 0) sum += weight * weightUnits(item);
  }
  return sum;
}

/** What the gear and its gems add to the capacity; nothing in a cart. */
function equipWeightBonus(stats: McStats): number {
  return stats.object.driving ? 0 : CAPACITY_STATS.reduce((sum, stat) => sum + stats.getEquipBonus(stat), 0);
}

function passiveWeightBonus(stats: McStats): { flat: number; percent: number } {
  const bonus = { flat: 0, percent: 0 };
  for (const { passive, stat, value, percent } of stats.object.skills?.effects ?? []) {
    if (!passive || !CAPACITY_STATS.includes(stat)) continue;
    bonus.flat += value;
    bonus.percent += percent;
  }
  return bonus;
}

export function maxWeight(stats: McStats): number {
  const ofStrength = Math.floor(stats._eff(stats.str ?? 0, ABILTYPE.STR) * stats._jw().weight_str);
  const ofLevel = ((stats.object.level || 1) + FREE_LEVELS) * CAPACITY_PER_LEVEL;
  const { flat, percent } = passiveWeightBonus(stats);
  const capacity = ofStrength + ofLevel + equipWeightBonus(stats) + flat;
  return capacity + Math.floor((capacity * percent) / 100);
}

/** In whole percent of the capacity; null without any capacity. */
export function loadPercent(items: Parameters<typeof carriedWeight>[0], stats: McStats): number | null {
  const capacity = maxWeight(stats);
  return capacity > 0 ? Math.floor((carriedWeight(items) * 100) / capacity) : null;
}
