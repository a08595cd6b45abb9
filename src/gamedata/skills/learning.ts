import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { LearnedSkill } from './types';

/** What learning a skill takes. The server decides by the same rules. */

/** Classes have codes in the tables of skills and items, and characters have a job: from the one to the other. */
export const C_CLASS_TO_RCLASS: Readonly<Record<number, number>> = {
  41: 111,
  42: 211,
  43: 311,
  44: 411,
  61: 121,
  62: 122,
  63: 221,
  64: 222,
  65: 321,
  66: 322,
  67: 421,
  68: 422,
};

export const JOB_CODE: Readonly<Record<number, number>> = Object.fromEntries(
  Object.entries(C_CLASS_TO_RCLASS).map(([code, job]) => [job, Number(code)]),
);

/** The first job of each second one. */
const FIRST_JOB: Readonly<Record<number, number>> = {
  121: 111,
  122: 111,
  221: 211,
  222: 211,
  321: 311,
  322: 311,
  421: 411,
  422: 411,
};

/** Second jobs still learn and use the skills of their first. */
export function skillClassCompatible(requiredJob: number, job: number): boolean {
  return requiredJob === 0 || requiredJob === job || FIRST_JOB[job] === requiredJob;
}

export interface RequiredSkill {
  /** The first row of the skill. */
  skillId: number;
  name: string;
  /** The least level of it. */
  level: number;
}

const REQUIRED_SKILLS = [
  [SKILL.REQUIRE_SKILL1, SKILL.REQUIRE_SKILL_LEVEL1],
  [SKILL.REQUIRE_SKILL2, SKILL.REQUIRE_SKILL_LEVEL2],
  [SKILL.REQUIRE_SKILL3, SKILL.REQUIRE_SKILL_LEVEL3],
];

type SkillTable = NonNullable<ReturnType<typeof GDM.getIfLoaded<'skill_data'>>>;

/** What has to be known before a skill of this row. */
export function requiredSkills(table: SkillTable, row: readonly string[]): RequiredSkill[] {
  const cells = cellNumbers(row);
  return REQUIRED_SKILLS.filter(([skillAt]) => cells[skillAt]).map(([skillAt, levelAt]) => {
    const skillId = cells[skillAt];
    return { skillId, name: table.getName(skillId) || `Skill ${skillId}`, level: cells[levelAt] || 1 };
  });
}

/** Whether the player, or who knows those skills, has a skill, named by its first row, at that level or above. */
export function _hasSkillAtLeast(
  table: SkillTable,
  baseIdx: number,
  level: number,
  skills: readonly LearnedSkill[] = MC?.skills?.skills ?? [],
): boolean {
  return skills.some(({ skillIdx }) => {
    const row = table.getData(skillIdx);
    const cells = row && cellNumbers(row);
    return cells !== null && cells[SKILL.BASE_IDX] === baseIdx && cells[SKILL.LEVEL] >= level;
  });
}
