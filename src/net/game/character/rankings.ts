import * as packets from '../../packets/game/character/rankings';
import type { GameFamily } from '../GameClientCore';

/** The leaderboards, one at a time. */
export const rankings = {
  events: { rankings_board: packets.rankingsBoard },

  requests: {
    /** `view`: 0 this season, 1 all time. */
    rankingsFetch(board: number, metric: number, view: number): void {
      this.request(packets.rankingsFetch, { board, metric, view });
    },
  },
} satisfies GameFamily;
