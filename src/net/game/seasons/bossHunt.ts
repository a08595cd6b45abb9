import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/seasons/bossHunt';
import type { GameFamily } from '../GameClientCore';

/** The race for damage on the world's bosses. The server runs it; nobody asks. */
export const bossHunt = {
  labels: [[0x7fb, 'boss hunt']],
  events: {
    boss_hunt_state: from(packets.bossRoster, (roster) => ({
      minDamagePermille: roster.minDamagePercent * 10,
      levelGate: true,
      topN: 0,
      randomWinners: 0,
      randomPoints: 0,
      schedule: null,
      ...roster,
    })),
    boss_hunt_ranking: packets.bossRanking,
    boss_hunt_result: from(packets.bossResult, (result) => ({
      ...result,
      cappedOut: result.payReason === packets.PAY_CAPPED,
      underMinDamage: result.payReason === packets.PAY_UNDER_MINIMUM,
      missedDraw: result.payReason === packets.PAY_MISSED_DRAW,
    })),
    boss_hunt_rage: packets.bossRage,
  },
} satisfies GameFamily;
