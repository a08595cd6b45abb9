import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { SKILL_ACTION_TYPE } from './skillRules';
import type { LearnedSkill } from './types';

/** What can be said of a skill by its row. */

type Row = readonly string[];

/** Monsters, and players and teams that are enemies. */
const HOSTILE_TARGETS: ReadonlySet<number> = new Set([4, 5, 6, 10]);

/** Casts that go out at a target, when there is a suitable one. */
export const TARGETED_TYPES: ReadonlySet<number> = new Set([
  SKILL_ACTION_TYPE.ACTION_IMMEDIATE,
  SKILL_ACTION_TYPE.ACTION_FIRE_BULLET,
  SKILL_ACTION_TYPE.ACTION_TARGET_BOUND_DURATION,
  SKILL_ACTION_TYPE.ACTION_TARGET_BOUND,
  SKILL_ACTION_TYPE.ACTION_TARGET_STATE_DURATION,
  SKILL_ACTION_TYPE.ACTION_SELF_AND_TARGET,
  SKILL_ACTION_TYPE.ACTION_RESURRECTION,
]);

/** Attacks on many, casts that are no attack, and those that need a choice each time. */
const NEVER_AUTOMATIC: ReadonlySet<number> = new Set([
  SKILL_ACTION_TYPE.ACTION_AREA_TARGET,
  SKILL_ACTION_TYPE.ACTION_SELF_DAMAGE,
  SKILL_ACTION_TYPE.CREATE_WINDOW,
  SKILL_ACTION_TYPE.BASE_ACTION,
  SKILL_ACTION_TYPE.EMOTION_ACTION,
  SKILL_ACTION_TYPE.ACTION_PASSIVE,
  SKILL_ACTION_TYPE.ACTION_WARP,
  SKILL_ACTION_TYPE.ACTION_RESURRECTION,
  SKILL_ACTION_TYPE.ACTION_SUMMON_PET,
]);

/** Rows of the charms that cast one of the character's own skills on the whole party. */
const PARTY_CHARM_FIRST = 5557;
const PARTY_CHARM_LAST = 5564;

export const skillRow = (skillIdx: number | undefined): Row | null =>
  skillIdx === undefined ? null : (GDM.getIfLoaded('skill_data')?.getData(skillIdx) ?? null);

export const isTargetFriendly = (row: Row): boolean => !HOSTILE_TARGETS.has(cellNumbers(row)[SKILL.TARGET]);

/** Whether it is an attack on a target, with which the server is done at once. */
export const isQuickCast = (row: Row): boolean =>
  TARGETED_TYPES.has(cellNumbers(row)[SKILL.TYPE]) && !isTargetFriendly(row);

/** Whether the rotation may ever cast it: attacks on one target only. */
export function isAutoSkill(row: Row | null | undefined): boolean {
  if (!row || isTargetFriendly(row)) return false;
  const cells = cellNumbers(row);
  return !NEVER_AUTOMATIC.has(cells[SKILL.TYPE]) && !(cells[SKILL.AOE_RANGE] > 0);
}

/** What a party charm really casts: the character's own level of another skill, in the charm's own manner. */
export function partyCharmRow(skills: readonly LearnedSkill[], skillIdx: number): { idx: number; row: Row } | null {
  const charm = skillIdx >= PARTY_CHARM_FIRST && skillIdx <= PARTY_CHARM_LAST ? skillRow(skillIdx) : null;
  if (!charm) return null;
  const base = cellNumbers(charm)[SKILL.REQUIRE_SKILL1];
  for (const { skillIdx: idx } of skills) {
    const known = skillRow(idx);
    if (!known || cellNumbers(known)[SKILL.BASE_IDX] !== base) continue;
    const row = [...known];
    for (const column of [SKILL.TYPE, SKILL.RANGE, SKILL.TARGET, SKILL.AOE_RANGE]) row[column] = charm[column];
    return { idx, row };
  }
  return null;
}
