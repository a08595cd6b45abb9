/*
 * Spends stat points on stats and skill points on skill levels, one step for each request. Both
 * handlers finish their checks before they take any points, then push the new figure.
 */
import { skillCells } from '#host/servers/data/rows';
import { serve } from '#host/servers/PacketServer';
import { raisingCost } from '#src/gamedata/character/planStatSpend';
import { SKILL } from '#src/loaders/columns';
import * as packets from '#src/net/packets/game/character/training';
import { baseOf } from '../../rules/character/learning';
import type { ZoneFamily } from '../../types';

const HIGHEST_STAT = 300;
/** Spending stat and skill points. Refusals go without an answer. */
export const training: ZoneFamily = {
  answers: [
    serve(packets.raiseStat, (player, { statId }) => {
      const { character } = player;
      const key = packets.STAT_KEYS[statId];
      const value = character.stats[key];
      const cost = raisingCost(value);
      // An unknown statId has no key and ends here, before anything is spent. A stat of 299 can
      // still reach 300.
      if (!key || cost > character.statPoints || value >= HIGHEST_STAT) return;
      character.statPoints -= cost;
      character.stats[key]++;
      player.push(packets.statRaised, { statId, value: character.stats[key] });
    }),

    serve(packets.raiseSkill, (player, { slot, skillIdx }) => {
      const { character } = player;
      const known = character.skills.findBySlot(slot);
      // What everybody can do has neither levels nor a first row
      const base = known && baseOf(known.skillIdx);
      // Only the next id will do, and it must share the base, since the id after a skill's last
      // level may belong to another skill.
      if (!base || skillIdx !== known.skillIdx + 1 || baseOf(skillIdx) !== base) return;
      // The level and the price come from the row about to be learned, not from the one already
      // known.
      const cells = skillCells(skillIdx);
      if (character.level < cells[SKILL.REQUIRE_LEVEL] || character.skillPoints < cells[SKILL.SP_COST]) return;
      character.skillPoints -= cells[SKILL.SP_COST];
      character.skills.updateSkill(slot, skillIdx);
      player.push(packets.skillRaised, { slot, skillIdx, skillPoints: character.skillPoints });
    }),
  ],
};
