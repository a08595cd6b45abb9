/*
 * Turns ability codes and amounts into the words and signed figures that tooltips show. Names are
 * written down by key, then indexed by numeric code once at load, as item and skill tables speak
 * in codes. Attack speed is the one ability whose amount is converted before it is shown.
 */
import { ABILTYPE, BAG_CAPACITY } from '../../gamedata/character/ABILTYPE';

/** A point of attack speed makes a swing so many percent quicker. */
export const HASTE_PERCENT_PER_POINT = 0.3;

/**
 * Partial, so an ability may be left out here; it then shows under its bare number.
 */
const NAMES: Readonly<Partial<Record<keyof typeof ABILTYPE, string>>> = {
  SEX: 'Gender',
  CLASS: 'Class',
  UNION: 'Union',
  RANK: 'Rank',
  FAME: 'Fame',
  STR: 'Strength',
  DEX: 'Dexterity',
  INT: 'Intelligence',
  CON: 'Concentration',
  CHA: 'Charm',
  SEN: 'Sensibility',
  HP: 'HP',
  MP: 'MP',
  ATK: 'Attack Power',
  DEF: 'Defence',
  HIT: 'Accuracy',
  RES: 'Magic Defence',
  AVOID: 'Dodge',
  SPEED: 'Movement Speed',
  ATK_SPD: 'Attack Speed',
  WEIGHT: 'Carry Capacity',
  CRITICAL: 'Critical',
  RECOVER_HP: 'HP Recovery',
  RECOVER_MP: 'MP Recovery',
  SAVE_MP: 'MP Saving',
  EXP: 'Experience',
  LEVEL: 'Level',
  BONUSPOINT: 'Stat Points',
  SKILLPOINT: 'Skill Points',
  MAX_HP: 'Max HP',
  MAX_MP: 'Max MP',
  MONEY: 'Zivev',
  CRITICAL_DMG: 'Critical Damage',
  IGNORE_DEF: 'Ignore Defence',
  IGNORE_MDEF: 'Ignore Magic Defence',
  ENHANCED_DMG: 'Enhanced Damage',
  ENHANCE_DMG_REDUC: 'Damage Reduction',
  MAXHP_PERCENT: 'Max HP %',
  MAXMP_PERCENT: 'Max MP %',
  SKILL_POWER: 'Skill Power',
  HEAL_POWER: 'Heal Power',
  ATTACK_RANGE: 'Attack Distance',
  SKILL_RANGE: 'Cast Range',
  AOE_RADIUS: 'AOE Range',
  ALL_STATS: 'All Stats',
  REFLECT_ATTACK: 'Reflected Damage',
  MELEE_POWER: 'Melee Power',
  PSV_BUYING: 'Shop Discount',
  PSV_SELLING: 'Sale Price',
  SUMMON_MOB_CNT: 'Summon Gauge',
  BUFF_ENHANCE: 'Buff Power',
  SHIELD_MDEF: 'Shield Magic Defence',
  SHIELD_BLOCK_RATE: 'Block Rate',
  SHIELD_DEF: 'Shield Defence',
  CRAFT_TALENT: 'Craft Talent',
  DROP_RATE: 'Drop Rate',
  STAMINA: 'Stamina',
  FUEL: 'Fuel',
};

/**
 * Codes are the map's keys, so if two names shared a code, the later entry would win.
 */
const NAME_OF_CODE = new Map<number, string>(
  Object.entries(NAMES).map(([key, name]) => [ABILTYPE[key as keyof typeof ABILTYPE], name]),
);
// Set by hand, because this code is a constant of its own and NAMES takes only keys of ABILTYPE.
NAME_OF_CODE.set(BAG_CAPACITY, 'Bag Capacity');

export const _abilName = (code: number): string => NAME_OF_CODE.get(code) ?? `Ability ${code}`;

/**
 * A negative number brings its own minus; zero counts as positive and gives "+0".
 */
export const signed = (value: number): string => (value < 0 ? String(value) : `+${value}`);

/** "+8"; attack speed as the percent that its points are worth. */
export function _bonusValueText(code: number, value: number): string {
  if (code !== ABILTYPE.ATK_SPD) return signed(value);
  // Number drops the trailing zero that toFixed leaves: 10 points give "3.0" and show as "+3%",
  // while 7 points show as "+2.1%".
  return `${signed(Number((value * HASTE_PERCENT_PER_POINT).toFixed(1)))}%`;
}
