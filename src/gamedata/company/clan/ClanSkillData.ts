/**
 * Lists the clan skills as fixed rows and words their bonuses for display. A row's `bonusType` is
 * one of four codes that also key the labels, and `describe` joins the two.
 */
const [BONUS_MAXHP, BONUS_MAXMP, BONUS_XPRATE, BONUS_DROPRATE] = [1, 2, 3, 4];

/**
 * A new bonus code needs a label here too, or `describe` would print "undefined" after the
 * percentage.
 */
const BONUS_LABELS = {
  [BONUS_MAXHP]: 'Max HP',
  [BONUS_MAXMP]: 'Max MP',
  [BONUS_XPRATE]: 'EXP gain',
  [BONUS_DROPRATE]: 'Item drop rate',
};

export interface ClanSkill {
  id: number;
  name: string;
  requiredGrade: number;
  cpCost: number;
  bonusType: number;
  /** Percent. */
  bonusValue: number;
}

/**
 * Each tier is a row with its own id, grade and cost, and its `bonusValue` is that row's alone:
 * Vitality III says 5, not a total of 15.
 */
const SKILLS: readonly ClanSkill[] = [
  { id: 1, name: 'Vitality I', requiredGrade: 2, cpCost: 300, bonusType: BONUS_MAXHP, bonusValue: 5 },
  { id: 2, name: 'Vitality II', requiredGrade: 4, cpCost: 600, bonusType: BONUS_MAXHP, bonusValue: 5 },
  { id: 3, name: 'Vitality III', requiredGrade: 7, cpCost: 1200, bonusType: BONUS_MAXHP, bonusValue: 5 },
  { id: 4, name: 'Focus I', requiredGrade: 2, cpCost: 300, bonusType: BONUS_MAXMP, bonusValue: 5 },
  { id: 5, name: 'Focus II', requiredGrade: 5, cpCost: 700, bonusType: BONUS_MAXMP, bonusValue: 5 },
  { id: 6, name: 'Wisdom I', requiredGrade: 3, cpCost: 500, bonusType: BONUS_XPRATE, bonusValue: 5 },
  { id: 7, name: 'Wisdom II', requiredGrade: 6, cpCost: 1000, bonusType: BONUS_XPRATE, bonusValue: 5 },
  { id: 8, name: 'Fortune', requiredGrade: 4, cpCost: 800, bonusType: BONUS_DROPRATE, bonusValue: 10 },
];

/** The skills that a clan can buy for all its members. No data file holds them. */
export const ClanSkillData = {
  BONUS_MAXHP,
  BONUS_MAXMP,
  BONUS_XPRATE,
  BONUS_DROPRATE,
  SKILLS,
  // Fortune has type 4 and value 10, which gives "+10% Item drop rate".
  describe: ({ bonusType, bonusValue }: ClanSkill): string => `+${bonusValue}% ${BONUS_LABELS[bonusType]}`,
} as const;

declare global {
  var ClanSkillData: typeof import('./ClanSkillData').ClanSkillData;
}
globalThis.ClanSkillData = ClanSkillData;
