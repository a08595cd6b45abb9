import * as packets from '../../packets/game/fair/luckySpin';
import type { GameClientCore } from '../GameClientCore';

/** A wheel to spin for free now and then, and for Diamonds in between. */
export const luckySpin = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = { luckyspin_state: packets.luckySpinState, luckyspin_result: packets.luckySpinResult };

    luckySpinRequestState(): void {
      this.request(packets.luckySpinRequestState, {});
    }

    luckySpin(): void {
      this.request(packets.luckySpin, {});
    }

    luckySpinPaid(): void {
      this.request(packets.luckySpinPaid, {});
    }
  };
