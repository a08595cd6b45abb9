import * as packets from '../../packets/game/fair/slotMachine';
import type { GameFamily } from '../GameClientCore';

/** Three reels for Reward Points or Diamonds. */
export const slotMachine = {
  labels: [[0x7e8, 'slot machine']],
  events: { slotmachine_state: packets.slotMachineState, slotmachine_result: packets.slotMachineResult },

  requests: {
    slotMachineRequestState(): void {
      this.request(packets.slotMachineRequestState, {});
    },

    /** Repeating a spin under its nonce is safe; the server takes 0 for no nonce. */
    slotMachineSpin(payment: number, nonce: number): void {
      this.request(packets.slotMachineSpin, { payment, nonce: nonce >>> 0 || 1 });
    },
  },
} satisfies GameFamily;
