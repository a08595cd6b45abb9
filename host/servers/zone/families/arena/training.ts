import { FIRST_STATS } from '#host/servers/Character';
import { serve } from '#host/servers/PacketServer';
import { SKILL_ROWS } from '#host/servers/rules';
import { SKILL } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import * as packets from '#src/net/packets/game/arena/training';
import { baseOf, mayLearn } from '../../growth';
import type { Player } from '../../Player';
import type { ZoneFamily } from '../../Zones';

const HIGHEST_STAT = 300;
/** Slots of the skills that classes learn. */
const CLASS_SLOTS = 80;

const raisingCost = (value: number): number => Math.floor(value / 5);

/** Whether the skill was learned; the player hears of it in any case. */
export function learn(player: Player, skillIdx: number): boolean {
  const { character } = player;
  const result = mayLearn(player, skillIdx);
  const isLearned = result === packets.SKILL_LEARN.OK;
  const slots = Array.from({ length: CLASS_SLOTS }, (_, slot) => slot);
  const slot = slots.find((each) => !character.skills.findBySlot(each)) ?? 0;
  if (isLearned) {
    character.skills.updateSkill(slot, skillIdx);
    character.skillPoints -= cellNumbers(SKILL_ROWS[skillIdx])[SKILL.SP_COST];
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
      character.skillPoints += cellNumbers(SKILL_ROWS[row])[SKILL.SP_COST];
    }
  }
  skills.removeSlotRange(0, CLASS_SLOTS);
  const { skillPoints } = character;
  player.push(packets.resetDone, { kind: 1, slotFrom: 0, slotTo: CLASS_SLOTS, skillPoints });
}

/** Spending stat and skill points. Refusals go without an answer. */
export const training: ZoneFamily = {
  answers: [
    serve(packets.raiseStat, (player: Player, { statId }) => {
      const { character } = player;
      const key = packets.STAT_KEYS[statId];
      const value = character.stats[key];
      const cost = raisingCost(value);
      if (!key || cost > character.statPoints || value >= HIGHEST_STAT) return;
      character.statPoints -= cost;
      character.stats[key]++;
      player.push(packets.statRaised, { statId, value: character.stats[key] });
    }),

    serve(packets.raiseSkill, (player: Player, { slot, skillIdx }) => {
      const { character } = player;
      const known = character.skills.findBySlot(slot);
      // What everybody can do has neither levels nor a first row
      const base = known && baseOf(known.skillIdx);
      if (!base || skillIdx !== known.skillIdx + 1 || baseOf(skillIdx) !== base) return;
      const cells = cellNumbers(SKILL_ROWS[skillIdx]);
      if (character.level < cells[SKILL.REQUIRE_LEVEL] || character.skillPoints < cells[SKILL.SP_COST]) return;
      character.skillPoints -= cells[SKILL.SP_COST];
      character.skills.updateSkill(slot, skillIdx);
      player.push(packets.skillRaised, { slot, skillIdx, skillPoints: character.skillPoints });
    }),
  ],
};
