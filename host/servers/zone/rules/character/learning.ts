import { rowOf, skillCells, skillRow } from '#host/servers/data/rows';
import { FIRST_STATS } from '#host/servers/makeCharacter';
import { raisingCost } from '#src/gamedata/character/planStatSpend';
import { missingSkill } from '#src/gamedata/skills/learning';
import { SKILL, SKILL_TABLE } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import * as packets from '#src/net/packets/game/character/training';
import type { Player } from '../../types';

/** Slots of the skills that classes learn. */
const CLASS_SLOTS = 80;

/** Why a character can't learn a skill, or that it can. */
function mayLearn({ character }: Player, skillIdx: number): number {
  const row = skillRow(skillIdx);
  if (!row[SKILL_TABLE.NAME]) return packets.SKILL_LEARN.NOT_LEARNABLE;
  const cells = cellNumbers(row);
  if (character.skills.skills.some((known) => baseOf(known.skillIdx) === cells[SKILL.BASE_IDX])) {
    return packets.SKILL_LEARN.ALREADY_KNOWN;
  }
  // As texts: an empty cell is not job 0
  const jobs = rowOf('list_class', cells[SKILL.REQUIRE_JOB]).slice(1);
  if (cells[SKILL.REQUIRE_JOB] && !jobs.includes(String(character.job))) return packets.SKILL_LEARN.WRONG_CLASS;
  if (character.level < cells[SKILL.REQUIRE_LEVEL]) return packets.SKILL_LEARN.LEVEL_TOO_LOW;
  const table = GDM.getNow('skill_data');
  if (missingSkill(character, table, row)) return packets.SKILL_LEARN.SKILL_MISSING;
  return character.skillPoints < cells[SKILL.SP_COST] ? packets.SKILL_LEARN.NO_POINTS : packets.SKILL_LEARN.OK;
}

export const baseOf = (skillIdx: number): number => skillCells(skillIdx)[SKILL.BASE_IDX];

/** Whether the skill was learned; the player hears of it in any case. */
export function learn(player: Player, skillIdx: number): boolean {
  const { character } = player;
  const result = mayLearn(player, skillIdx);
  const isLearned = result === packets.SKILL_LEARN.OK;
  const slots = Array.from({ length: CLASS_SLOTS }, (_, slot) => slot);
  const slot = slots.find((each) => !character.skills.findBySlot(each)) ?? 0;
  if (isLearned) {
    character.skills.updateSkill(slot, skillIdx);
    character.skillPoints -= skillCells(skillIdx)[SKILL.SP_COST];
  }
  player.push(packets.skillLearned, { result, slot, skillIdx, skillPoints: character.skillPoints });
  return isLearned;
}

/** Gives back all points that were spent on stats, or on what the class has taught. */
export function unlearn(player: Player, what: 'stats' | 'skills'): void {
  const { character } = player;
  const { stats, skills } = character;
  if (what === 'stats') {
    for (const key of packets.STAT_KEYS) {
      while (stats[key] > FIRST_STATS[key]) character.statPoints += raisingCost(--stats[key]);
    }
    player.push(packets.resetDone, { kind: 0, stats, statPoints: character.statPoints });
    return;
  }
  for (const { slot, skillIdx } of skills.skills) {
    if (slot >= CLASS_SLOTS) continue;
    // Each level was paid for, and has a row of its own.
    for (let row = baseOf(skillIdx); row <= skillIdx; row++) {
      character.skillPoints += skillCells(row)[SKILL.SP_COST];
    }
  }
  skills.removeSlotRange(0, CLASS_SLOTS);
  const { skillPoints } = character;
  player.push(packets.resetDone, { kind: 1, slotFrom: 0, slotTo: CLASS_SLOTS, skillPoints });
}
