/*
 * Turns gained experience into levels, and judges whether a character may learn a skill. A gain is
 * announced to the player first, then each level it brings is told to the whole zone. The
 * judgement on skills changes nothing; it returns the first reason against learning, or that there
 * is none.
 */
import { LIST_CLASS } from '#sampleworld/tables/rules';
import { missingSkill } from '#src/gamedata/skills/learning';
import { SKILL, SKILL_TABLE } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { SKILL_LEARN } from '#src/net/packets/game/arena/training';
import { expUpdate, levelUp } from '#src/net/packets/game/character/character';
import { SKILL_ROWS } from '../rules';
import type { Player } from './Player';

const HIGHEST_LEVEL = 250;
const STAT_POINTS = 12;
const SKILL_POINTS = 1;

/** Experience counts from the level's beginning; what is too much goes into the next one. */
export function gainExp(player: Player, amount: number, fromObjectIdx = 0): void {
  const { character, objectIdx, zones } = player;
  character.exp += amount;
  player.push(expUpdate, { xp: character.exp, stamina: character.stamina, fromObjectIdx });
  // One gain may bring several levels, so the need is read anew each round. With 192 experience
  // and a need of 184, the level rises and 8 remain.
  for (;;) {
    const need = player.reckoned.stats.getNeedRawExp();
    // At the highest level experience still adds up, but is no longer turned into anything.
    if (character.exp < need || character.level >= HIGHEST_LEVEL) return;
    character.exp -= need;
    character.level++;
    character.statPoints += STAT_POINTS;
    character.skillPoints += SKILL_POINTS;
    // Read after the level has gone up; each new level also refills health and mana.
    character.hp = player.reckoned.maxHp;
    character.mp = player.reckoned.maxMp;
    const { level, exp: xp, statPoints, skillPoints } = character;
    zones.tell(player.zoneNo, levelUp, { objectIdx, level, xp, statPoints, skillPoints });
  }
}

/** Why a character can't learn a skill, or that it can. */
export function mayLearn({ character }: Player, skillIdx: number): number {
  const row = SKILL_ROWS[skillIdx];
  if (!row?.[SKILL_TABLE.NAME]) return SKILL_LEARN.NOT_LEARNABLE;
  const cells = cellNumbers(row);
  // Compared by base skill, so knowing any skill with the same base counts as knowing this one.
  if (character.skills.skills.some((known) => baseOf(known.skillIdx) === cells[SKILL.BASE_IDX])) {
    return SKILL_LEARN.ALREADY_KNOWN;
  }
  // The first cell of a class row isn't a job. A requirement without a row leaves no jobs, which
  // refuses everybody, while a requirement of 0 admits all.
  const jobs = LIST_CLASS[cells[SKILL.REQUIRE_JOB]]?.slice(1) ?? [];
  if (cells[SKILL.REQUIRE_JOB] && !jobs.includes(character.job)) return SKILL_LEARN.WRONG_CLASS;
  if (character.level < cells[SKILL.REQUIRE_LEVEL]) return SKILL_LEARN.LEVEL_TOO_LOW;
  // The skill table must have been loaded by now.
  const table = GDM.getIfLoaded('skill_data')!;
  if (missingSkill(character, table, row)) return SKILL_LEARN.SKILL_MISSING;
  return character.skillPoints < cells[SKILL.SP_COST] ? SKILL_LEARN.NO_POINTS : SKILL_LEARN.OK;
}

/**
 * The skill must have a row; there is no check for a missing one here.
 */
export const baseOf = (skillIdx: number): number => cellNumbers(SKILL_ROWS[skillIdx])[SKILL.BASE_IDX];
