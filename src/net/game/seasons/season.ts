import * as packets from '../../packets/game/seasons/season';
import type { GameFamily } from '../GameClientCore';

/** Events of the time of year, which pay points of their own. */
export const season = {
  labels: [[0x835, 'Season Event']],
  events: {
    season_state: packets.seasonState,
    season_points: packets.seasonPoints,
    season_quest: packets.seasonQuestState,
    season_exchange: packets.seasonRewards,
    season_board: packets.seasonRanks,
  },

  requests: {
    seasonRequestState(): void {
      this.request(packets.seasonRequestState, {});
    },

    /** `op`: 0 ask, 1 accept, 2 hand in. */
    seasonQuest(eventId: number, op: number): void {
      this.request(packets.seasonQuest, { eventId, op });
    },

    /** `op`: 0 list, 1 buy. */
    seasonExchange(eventId: number, op: number, itemNo = 0): void {
      this.request(packets.seasonExchange, { eventId, op, itemNo: itemNo || undefined });
    },

    seasonBoard(eventId: number): void {
      this.request(packets.seasonBoard, { eventId });
    },
  },
} satisfies GameFamily;
