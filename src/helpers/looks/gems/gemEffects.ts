/** Which glow a gem has: its group names an element, and a tier within it. */
import { GemData } from '#src/gamedata/craft/GemData';
import { GEM_DATA } from '#src/loaders/columns';

export const JEM_GROUP_COL = GEM_DATA.GROUP;
export const GROUPS_PER_ELEMENT = 5;
/** Rows of the effect file table. Seven elements lie in a grid, with three glows each; the eighth has four elsewhere. */
export const JEM_EFFECT_BASE = 1151;
export const JEM_ONYX_EFFECTS: readonly number[] = [37, 38, 39, 40];
export const WEAPON_GEM_EFFECT_FALLBACK = JEM_EFFECT_BASE;
const GRID_ELEMENTS = 7;
const GRID_TIERS = 3;

/** The Enchanted stones. */
export const GEM_DUST_GROUP = 40;
export const GEM_DUST_FIRST = 500;
export const GEM_DUST_LAST = 511;

/** Not a number for a gem without a row. */
export function gemGroup(gem: number): number {
  return Number.parseInt(GemData.getRow(gem)?.[JEM_GROUP_COL] ?? '', 10);
}

export function gemIsDust(gem: number): boolean {
  return gem >= GEM_DUST_FIRST && gem <= GEM_DUST_LAST && gemGroup(gem) === GEM_DUST_GROUP;
}

/** A row of the effect file table, or -1 for no glow. */
export function gemEffectIdx(gem?: number): number {
  return gem ? groupEffectIdx(gemGroup(gem)) : -1;
}

export function groupEffectIdx(group: number): number {
  const element = Math.floor((group - 1) / GROUPS_PER_ELEMENT);
  const tier = (group - 1) % GROUPS_PER_ELEMENT;
  if (element === GRID_ELEMENTS) return JEM_ONYX_EFFECTS[tier] ?? -1;
  if (!(element >= 0 && element < GRID_ELEMENTS)) return WEAPON_GEM_EFFECT_FALLBACK;
  return JEM_EFFECT_BASE + GROUPS_PER_ELEMENT * element + Math.min(tier, GRID_TIERS - 1);
}
