import * as packets from '../../packets/game/fair/luckySpin';
import type { GameFamily } from '../GameClientCore';

/** A wheel to spin for free now and then, and for Diamonds in between. */
export const luckySpin = {
  labels: [[0x7e6, 'lucky spin']],
  events: { luckyspin_state: packets.luckySpinState, luckyspin_result: packets.luckySpinResult },

  requests: {
    luckySpinRequestState(): void {
      this.request(packets.luckySpinRequestState, {});
    },

    luckySpin(): void {
      this.request(packets.luckySpin, {});
    },

    luckySpinPaid(): void {
      this.request(packets.luckySpinPaid, {});
    },
  },
} satisfies GameFamily;
