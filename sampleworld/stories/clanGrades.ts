/** Dozudave raises a clan's grade: a trigger and a reply for each, of which a Master sees the one that is due. */
import { CHECK_OP, CONDITIONS } from '#src/constants/questCodes';
import { CLAN_RULES, RANK } from '#src/gamedata/company/clan/clanRules';
import type { StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { allOf, fire, passes } from './listings';
import type { Talk } from './types';

/**
 * Object keys come as strings, so the grade is made a number again for the `grade - 1` below.
 * Triggers and replies are both built from this list, which keeps the names that they share alike.
 */
const STEPS = Object.entries(CLAN_RULES.GRADE_COST).map(([grade, cost]) => ({
  name: `clan-grade-${grade}`,
  grade: Number(grade),
  cost,
}));

/**
 * The level must equal the grade below, so no two steps can pass together: the trigger for grade 3
 * needs a clan of exactly grade 2. `raiseClan` carries a cost but no target grade, so this check
 * is what ties each price to its grade.
 */
export const CLAN_GRADE_SCRIPTS: StoredQuestTrigger[][] = STEPS.map(({ name, grade, cost }) => [
  {
    name,
    conditions: [
      { type: CONDITIONS.CLAN_POS, op: CHECK_OP.EQUAL, pos: RANK.MASTER },
      { type: CONDITIONS.CLAN_LEVEL, op: CHECK_OP.EQUAL, grd: grade - 1 },
      { type: CONDITIONS.CLAN_POINTS, op: CHECK_OP.AT_LEAST, point: cost },
    ],
    actions: [{ type: 'raiseClan', cost }],
  },
]);

/**
 * A reply's `when` checks the same trigger that its `does` fires, so the offer and the deed hang
 * on one set of conditions.
 */
export const CLAN_OWNER_TALK: Talk = {
  start: {
    says: 'Every clan of the lake is in this book, <NAME>. Most of them in pencil.',
    replies: [
      ...STEPS.map(({ name, grade, cost }) => ({
        text: `Raise my clan to grade ${grade}, for ${cost} points.`,
        next: 'raised',
        when: allOf(passes(name)),
        does: fire(name),
      })),
      ['How does a clan rise?', 'how'],
      ['I will leave you to your book.'],
    ],
  },
  how: {
    says: 'Each beast that one of you brings down is a point, and a hundred earn a hundred more. Then send me your Master.',
    replies: [['I see. Thank you.']],
  },
  raised: { says: 'There. In ink.', replies: [['And the next?', 'start'], ['Thank you.']] },
};
