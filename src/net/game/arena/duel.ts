/*
 * Ties duel packets to client events and adds the requests that challenge, accept and decline. The
 * requests run with the client as `this`, whose `request` takes a packet kind and its record.
 */
import * as packets from '../../packets/game/arena/duel';
import type { GameFamily } from '../GameClientCore';

/** Two players fight for a stake. */
export const duel = {
  labels: [[0x7ff, 'duel']],
  events: {
    duel_state: packets.duelState,
    duel_invite: packets.duelInvite,
    duel_result: packets.duelResult,
    duel_denied: packets.duelDenied,
  },

  requests: {
    duelChallenge(targetIdx: number, stake: number): void {
      this.request(packets.duelChallenge, { targetIdx, stake });
    },

    // Names only the challenger; the stake isn't sent again.
    duelAccept(fromIdx: number): void {
      this.request(packets.duelAccept, { fromIdx });
    },

    duelDecline(fromIdx: number): void {
      this.request(packets.duelDecline, { fromIdx });
    },
  },
} satisfies GameFamily;
