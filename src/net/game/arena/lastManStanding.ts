import * as packets from '../../packets/game/arena/lastManStanding';
import type { GameClientCore } from '../GameClientCore';

/** The Last Man Standing tournament. */
export const lastManStanding = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = {
      lms_state: packets.tournamentState,
      lms_result: packets.tournamentResult,
      lms_denied: packets.tournamentDenied,
      lms_crown: packets.tournamentCrown,
      lms_combat_stop: packets.tournamentCombatStop,
    };

    lmsJoin(): void {
      this.request(packets.lmsJoin, {});
    }
  };
