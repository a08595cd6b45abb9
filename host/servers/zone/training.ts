/*
 * Turns stat and skill points into higher stats and skills. The two handlers raise what a
 * character already has, while learn adds a new skill for callers elsewhere. All three check
 * first, then change the character, and push the new figures last, so the client is told what is
 * left after the cost.
 */
import { cellNumbers } from '../../../src/loaders/cellNumbers';
import { SKILL } from '../../../src/loaders/columns';
import * as packets from '../../../src/net/packets/game/training';
import { serve } from '../PacketServer';
import { SKILL_ROWS } from '../rules';
import { baseOf, mayLearn } from './growth';
import type { Player } from './Player';
import type { ZoneFamily } from './Zones';

const HIGHEST_STAT = 300;
/** Slots of the skills that classes learn. */
const CLASS_SLOTS = 80;

/** Whether the skill was learned; the player hears of it in any case. */
export function learn(player: Player, skillIdx: number): boolean {
  const { character } = player;
  const result = mayLearn(player, skillIdx);
  const isLearned = result === packets.SKILL_LEARN.OK;
  const slots = Array.from({ length: CLASS_SLOTS }, (_, slot) => slot);
  // The lowest free slot wins: with 0 and 1 taken and 2 free, it is 2.
  const slot = slots.find((each) => !character.skills.findBySlot(each)) ?? 0;
  if (isLearned) {
    character.skills.updateSkill(slot, skillIdx);
    character.skillPoints -= cellNumbers(SKILL_ROWS[skillIdx])[SKILL.SP_COST];
  }
  player.push(packets.skillLearned, { result, slot, skillIdx, skillPoints: character.skillPoints });
  return isLearned;
}

/** Spending stat and skill points. Refusals go without an answer. */
export const training: ZoneFamily = {
  answers: [
    serve(packets.raiseStat, (player: Player, { statId }) => {
      const { character } = player;
      // A statId without a key makes the value undefined and the cost NaN. Comparisons with NaN or
      // undefined are false, so only `!key` stops such a request.
      const key = packets.STAT_KEYS[statId];
      const value = character.stats[key];
      // A stat of 47 costs 9 points, and one below 5 costs none. The last raise goes from 299 to
      // 300, for 59.
      const cost = Math.floor(value / 5);
      if (!key || cost > character.statPoints || value >= HIGHEST_STAT) return;
      character.statPoints -= cost;
      character.stats[key]++;
      player.push(packets.statRaised, { statId, value: character.stats[key] });
    }),

    serve(packets.raiseSkill, (player: Player, { slot, skillIdx }) => {
      const { character } = player;
      const known = character.skills.findBySlot(slot);
      // The next row may already belong to another skill, so being one higher isn't enough: both
      // rows must share their base.
      if (!known || skillIdx !== known.skillIdx + 1 || baseOf(skillIdx) !== baseOf(known.skillIdx)) return;
      // Level and cost are read from the row being bought, not from the one already known.
      const cells = cellNumbers(SKILL_ROWS[skillIdx]);
      if (character.level < cells[SKILL.REQUIRE_LEVEL] || character.skillPoints < cells[SKILL.SP_COST]) return;
      character.skillPoints -= cells[SKILL.SP_COST];
      character.skills.updateSkill(slot, skillIdx);
      player.push(packets.skillRaised, { slot, skillIdx, skillPoints: character.skillPoints });
    }),
  ],
};
