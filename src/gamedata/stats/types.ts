import type { Item } from '../../net/packedItem';

/**
 * How a worn piece enters the sums of the stats. Its table row brings two flat bonuses; on top of them it carries either
 * a gem (`gem`) or a rolled stat option (`statsOpt`), which the gem table explains.
 */
export type WornItem = Pick<Item, 'itemType' | 'itemNo' | 'gem' | 'statsOpt' | 'durability'>;

/** What the stats ask of the character's items, many times for each figure: the look-up must not search the bag. */
export interface WornGear {
  findByLocSlot(location: number, slotNo: number): WornItem | null | undefined;
}

/** What the stats ask of the gem table; codes are those of `ABILTYPE`. */
export interface GearBonuses {
  /** Percents are of the wearer's own invested points. */
  getBonus(gem: number, abilType: number): { value: number; percent: number } | null;
  /** Only what the server applies. */
  getStatOptionFlatBonus(option: number, abilType: number): number;
  /** Whatever the option says. */
  getStatOptionRawBonus(option: number, abilType: number): number;
}
