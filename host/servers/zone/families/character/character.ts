/*
 * Sends a player the whole character on greeting and the day's events on joining, then keeps
 * health current from the tick. Within a tick, statuses end first, recovery follows, and the
 * reports come last, so they carry the recovered values.
 */
import { PvmPolicy } from '#src/gamedata/combat/PvmPolicy';
import * as packets from '#src/net/packets/game/character/character';
import { pvmPolicy } from '#src/net/packets/game/combat/combat';
import { summonGaugeUsedBy } from '../../rules/combat/flames';
import { endStatuses } from '../../rules/combat/statuses';
import { todayIn } from '../../rules/events/Today';
import { isDead } from '../../rules/presence';
import { UNION_ID } from '../../rules/union';
import type { Player, ZoneFamily, Zones } from '../../types';

const SECOND = 1000;
const RECOVERY_MS = 5000;
/** How much better wounds heal while one sits. */
const REST = 3;

function tellSelf(player: Player): void {
  const { hp, mp } = player.character;
  const summonGauge = summonGaugeUsedBy(player);
  // Health below zero is told as 0.
  player.push(packets.hpmpInfo, { curHp: Math.max(0, hp), curMp: mp, summonGauge, ...player.reckoned.told });
}

function tellHealth(zones: Zones, { zoneNo, objectIdx, character, reckoned }: Player): void {
  zones.tell(zoneNo, packets.hpUpdate, { objectIdx, hp: character.hp, mp: character.mp, maxMp: reckoned.maxMp });
}

/**
 * Adds one step and stops at the maximum. With maxHp 100, hp 95 and hpRecovery 4, standing gives
 * 99, while sitting gives 95 + 12, cut to 100.
 */
function recover({ character, reckoned, isSitting }: Player): void {
  const { maxHp, maxMp, hpRecovery, mpRecovery } = reckoned.told;
  const rest = isSitting ? REST : 1;
  character.hp = Math.min(maxHp, character.hp + hpRecovery * rest);
  character.mp = Math.min(maxMp, character.mp + mpRecovery * rest);
}

/** The player's character: told whole at the beginning, and how it fares every second. */
export const character: ZoneFamily = {
  greet(player) {
    // Takes out the fields that travel under another name or in another shape; the rest is spread
    // as it is.
    const { id, position, exp, statPoints, skillPoints, skills, ...character } = player.character;
    player.push(packets.characterData, {
      ...character,
      posStart: position,
      exp,
      uniqueTag: id,
      bonusPoint: statPoints,
      skillPoint: skillPoints,
      skills: skills.skills,
      union: UNION_ID,
      unionPoints: [player.account.vault.unionPoints],
      unionTokens: player.account.vault.unionTokens,
    });
    player.push(pvmPolicy, PvmPolicy);
  },

  join: (player) => player.push(packets.dailyEvents, todayIn(player.zones)?.snapshot ?? {}),

  tick(zones) {
    for (const player of zones.players) {
      if (player.objectIdx === 0) continue;
      endStatuses(zones, player);
      // The remainder tests need a clock that lands exactly on multiples of 5000 and 1000. Whoever
      // has a foe does not recover.
      if (zones.now % RECOVERY_MS === 0 && !isDead(player) && !player.foe) recover(player);
      if (zones.now % SECOND !== 0) continue;
      tellSelf(player);
      tellHealth(zones, player);
    }
  },

  answers: [],
};
