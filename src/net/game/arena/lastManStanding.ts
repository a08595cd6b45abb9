/*
 * Ties the tournament's five server events to their packets and sends a join request without
 * fields; the method returns nothing, so callers learn the outcome from the events.
 */
import * as packets from '../../packets/game/arena/lastManStanding';
import type { GameFamily } from '../GameClientCore';

/** The Last Man Standing tournament. */
export const lastManStanding = {
  labels: [[0x7fd, 'Last Man Standing']],
  events: {
    lms_state: packets.tournamentState,
    lms_result: packets.tournamentResult,
    lms_denied: packets.tournamentDenied,
    lms_crown: packets.tournamentCrown,
    lms_combat_stop: packets.tournamentCombatStop,
  },

  requests: {
    lmsJoin(): void {
      this.request(packets.lmsJoin, {});
    },
  },
} satisfies GameFamily;
