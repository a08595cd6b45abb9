/*
 * Links the tug-of-war packets to their events and sends two requests, one to join and one for the
 * current state. Neither carries fields or returns anything, so callers follow the game through
 * the events.
 */
import * as packets from '../../packets/game/fair/tugOfWar';
import type { GameFamily } from '../GameClientCore';

/** Two teams push one boss along a lane. */
export const tugOfWar = {
  labels: [[0x7e9, 'Tug-of-War']],
  events: {
    tow_state: packets.tugState,
    tow_push: packets.tugPush,
    tow_modifier: packets.tugModifier,
    tow_result: packets.tugResult,
    tow_denied: packets.tugDenied,
    _tow_unused: packets.tugUnused,
    tow_position: packets.tugSnap,
    tow_combat_stop: packets.tugCombatStop,
  },

  requests: {
    towJoin(): void {
      this.request(packets.towJoin, {});
    },

    towRequestState(): void {
      this.request(packets.towRequestState, {});
    },
  },
} satisfies GameFamily;
