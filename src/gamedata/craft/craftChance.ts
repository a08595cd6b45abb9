import { ITEMTYPE } from '../../constants/items';
import { ABILTYPE } from '../character/ABILTYPE';
import type { McStats } from '../character/McStats';
import { CraftData } from './CraftData';
import { ItemModData } from './ItemModData';
import type { CraftMatch, CraftRecipe } from './types';

/** A part of a cart that is made with this material never fails. */
const SURE_CART_MATERIAL = 442;
/** The server's code of the stat, in the effects of skills. */
const CRAFT_TALENT = 70;
/** From here on only half of a difficulty counts. */
const HALVED_DIFFICULTY = 100;
/** So many points of an attribute, of level or of craft quality take one from the failure. */
const POINTS_PER_STEP = 20;
const WORST_FAILURE = 99;
/** A level that lies so far from the failure value moves it by so many percent. */
const LEVEL_GAPS = [20, 10, 5];

/** What a crafter brings along; statuses don't count. */
export interface Crafter {
  con: number;
  sen: number;
  level: number;
  talent: number;
  craftQuality: number;
}

export function crafterOf(stats: McStats): Crafter {
  const total = (invested: number, abilType: number) => {
    const worn = stats._eff(invested, abilType);
    return worn + stats.getPassiveBonus(abilType, worn - invested);
  };
  const effects = stats.object.skills?.effects ?? [];
  return {
    con: total(stats.con, ABILTYPE.CON),
    sen: total(stats.sen, ABILTYPE.SEN),
    level: stats.object.level ?? 0,
    talent: effects.reduce((sum, { stat, value }) => sum + (stat === CRAFT_TALENT ? value : 0), 0),
    craftQuality: stats.getCraftQuality(),
  };
}

/** Percent, for window and server alike. */
export function craftChance(crafter: Crafter, recipe: CraftRecipe, matches: readonly CraftMatch[]): number {
  const materials = matches.filter(({ item }) => item.itemType === ITEMTYPE.NATURAL);
  const isSure = materials.some(({ item }) => item.itemNo === SURE_CART_MATERIAL);
  if (isSure && recipe.itemType === ITEMTYPE.RIDE_PART) return 100;

  const chemical = materials.find(({ ingredient }) => CraftData.isChemicalSlot(ingredient))?.item;
  const lack = chemical
    ? CraftData.CHEM_TOP_QUALITY - ItemModData.getItemQuality(ITEMTYPE.NATURAL, chemical.itemNo)
    : 0;
  // Added last, so that no skill makes up for a poor chemical.
  const failure = failureOf(crafter, recipe.craftDifficult) + Math.max(lack, 0) * CraftData.CHEM_QUALITY_STEP;
  return Math.max(WORST_FAILURE - failure, 0);
}

function failureOf({ con, sen, level, talent, craftQuality }: Crafter, difficulty: number): number {
  let failure = difficulty >= HALVED_DIFFICULTY ? Math.ceil(difficulty / 2) : difficulty;
  for (const points of [con, sen, level, craftQuality]) failure -= Math.trunc(points / POINTS_PER_STEP);
  failure = Math.max(failure - talent, 1);
  const gap = level - failure;
  const percent = LEVEL_GAPS.find((each) => Math.abs(gap) > each) ?? 0;
  failure -= Math.sign(gap) * Math.trunc((failure * percent) / 100);
  return Math.min(Math.max(failure, 1), WORST_FAILURE);
}
