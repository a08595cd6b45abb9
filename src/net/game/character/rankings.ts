import * as packets from '../../packets/game/character/rankings';
import type { GameClientCore } from '../GameClientCore';

/** The leaderboards, one at a time. */
export const rankings = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = { rankings_board: packets.rankingsBoard };

    /** `view`: 0 this season, 1 all time. */
    rankingsFetch(board: number, metric: number, view: number): void {
      this.request(packets.rankingsFetch, { board, metric, view });
    }
  };
