/*
 * Finds the first reason why a character can't use a consumable, as a sentence to show, or null.
 * The row's own requirement comes first; for a skill book the skill's conditions follow, read from
 * the skill table. Values that the user lacks count as 0, so they fail any requirement above that.
 */
import { SKILL, USE_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { counted } from '../../util/text/counted';
import { classMayLearn, JOB_CODE, type Learner, missingSkill } from '../skills/learning';
import { USE_REQ_JOB, USE_REQ_LEVEL, USE_REQ_STAMINA, USE_REQ_STAMINA_OLD, USE_TYPE_SKILLBOOK } from './useTypes';

interface User extends Learner {
  readonly stamina?: number;
}

/** Why somebody can't use a consumable of this row; null when nothing is in the way. The server decides. */
export function useRefusal(user: User, cells: readonly number[]): string | null {
  // For other types the skill number is ignored, and 0 skips the check of the skill.
  const skillIdx = cells[USE_DATA.TYPE] === USE_TYPE_SKILLBOOK ? cells[USE_DATA.SKILL_NUMBER] : 0;
  return unmetRequirement(user, cells) ?? (skillIdx > 0 ? learnRefusal(user, skillIdx) : null);
}

/** Of all consumables: the zone server asks the same. */
export function unmetRequirement({ job = 0, level, stamina = 0 }: User, cells: readonly number[]): string | null {
  const amount = cells[USE_DATA.REQUIRE_AMOUNT];
  switch (cells[USE_DATA.REQUIRE_STAT]) {
    // The amount is a class code here, so it must match exactly; for level and stamina it is a
    // minimum.
    case USE_REQ_JOB:
      // Other than with skills, a second job doesn't count as its first.
      return (JOB_CODE[job] ?? 0) === amount ? null : 'Your class cannot use this item.';
    case USE_REQ_LEVEL:
      return level >= amount ? null : `You must be level ${amount} to use this item.`;
    case USE_REQ_STAMINA:
    case USE_REQ_STAMINA_OLD:
      return stamina >= amount ? null : 'You do not have enough stamina to use this item.';
    default:
      return null;
  }
}

function learnRefusal(learner: Learner, skillIdx: number): string | null {
  const { level, skillPoints = 0, skills } = learner;
  // Needs no table, so it answers even while the skill data is loading.
  if (skills?.hasSkillIdx(skillIdx)) return 'You have already learned this skill.';
  const table = GDM.getIfLoaded('skill_data');
  const row = table?.getData(skillIdx);
  // Without the skill's row nothing can be checked, so nothing is refused.
  if (!table || !row) return null;
  const cells = cellNumbers(row);
  if (!classMayLearn(learner, row)) return 'Your class cannot learn this skill.';
  const requiredLevel = cells[SKILL.REQUIRE_LEVEL];
  if (level < requiredLevel) return `You must be level ${requiredLevel} to learn this skill.`;
  const cost = cells[SKILL.SP_COST];
  if (skillPoints < cost) {
    return `You need ${counted(cost, 'skill point')} to learn this skill (you have ${skillPoints}).`;
  }
  // Comes last, so a missing skill is named only once class, level and points suffice.
  const missing = missingSkill(learner, table, row);
  return missing ? `You must learn ${missing.name} to level ${missing.level} first.` : null;
}
