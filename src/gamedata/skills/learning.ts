import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { SkillList } from './SkillList';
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

/** Whoever wants to learn. */
export interface Learner {
  readonly job?: number;
  readonly level: number;
  readonly skillPoints?: number;
  readonly skills?: Pick<SkillList, 'skills' | 'hasSkillIdx'> | null;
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

export type SkillTable = NonNullable<ReturnType<typeof GDM.getIfLoaded<'skill_data'>>>;

/** What has to be known before a skill of this row. */
export function requiredSkills(table: SkillTable, row: readonly string[]): RequiredSkill[] {
  const cells = cellNumbers(row);
  return REQUIRED_SKILLS.filter(([skillAt]) => cells[skillAt]).map(([skillAt, levelAt]) => {
    const skillId = cells[skillAt];
    return { skillId, name: table.getName(skillId) || `Skill ${skillId}`, level: cells[levelAt] || 1 };
  });
}

/** Whether one of these skills is that of this first row, at that level or above. */
export function hasSkillAtLeast(
  skills: readonly LearnedSkill[],
  table: SkillTable,
  baseIdx: number,
  level: number,
): boolean {
  return skills.some(({ skillIdx }) => {
    const row = table.getData(skillIdx);
    const cells = row && cellNumbers(row);
    return cells !== null && cells[SKILL.BASE_IDX] === baseIdx && cells[SKILL.LEVEL] >= level;
  });
}

/** The first of the skills that this row builds on which the learner lacks. */
export function missingSkill(
  { skills }: Learner,
  table: SkillTable,
  row: readonly string[],
): RequiredSkill | undefined {
  const known = skills?.skills ?? [];
  return requiredSkills(table, row).find(({ skillId, level }) => !hasSkillAtLeast(known, table, skillId, level));
}

/** Whether the learner's class may ever learn a skill of this row. */
export function classMayLearn({ job = 0 }: Learner, row: readonly string[]): boolean {
  return skillClassCompatible(C_CLASS_TO_RCLASS[cellNumbers(row)[SKILL.REQUIRE_JOB]] ?? 0, job);
}
