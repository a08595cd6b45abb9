import * as packets from '../../packets/game/fair/tugOfWar';
import type { GameClientCore } from '../GameClientCore';

/** Two teams push one boss along a lane. */
export const tugOfWar = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = {
      tow_state: packets.tugState,
      tow_push: packets.tugPush,
      tow_modifier: packets.tugModifier,
      tow_result: packets.tugResult,
      tow_denied: packets.tugDenied,
      _tow_unused: packets.tugUnused,
      tow_position: packets.tugSnap,
      tow_combat_stop: packets.tugCombatStop,
    };

    towJoin(): void {
      this.request(packets.towJoin, {});
    }

    towRequestState(): void {
      this.request(packets.towRequestState, {});
    }
  };
