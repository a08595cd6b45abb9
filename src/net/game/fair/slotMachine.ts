import * as packets from '../../packets/game/fair/slotMachine';
import type { GameClientCore } from '../GameClientCore';

/** Three reels for Reward Points or Diamonds. */
export const slotMachine = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = { slotmachine_state: packets.slotMachineState, slotmachine_result: packets.slotMachineResult };

    slotMachineRequestState(): void {
      this.request(packets.slotMachineRequestState, {});
    }

    /** Repeating a spin under its nonce is safe; the server takes 0 for no nonce. */
    slotMachineSpin(payment: number, nonce: number): void {
      this.request(packets.slotMachineSpin, { payment, nonce: nonce >>> 0 || 1 });
    }
  };
