import * as packets from '../../packets/game/escorts/dragonEgg';
import type { GameFamily } from '../GameClientCore';

/** The Dragon Egg Escort: a party carries an egg along its route. */
export const dragonEgg = {
  labels: [[0x830, 'Dragon Egg']],
  events: {
    egg_state: packets.eggState,
    egg_layout: packets.eggLayout,
    egg_fx: packets.eggFx,
    egg_result: packets.eggResult,
    egg_denied: packets.eggDenied,
    egg_position: packets.eggSnap,
    egg_stop: packets.eggStop,
    egg_refuse: packets.eggRefused,
  },

  requests: {
    eggJoin(): void {
      this.request(packets.eggJoin, {});
    },

    eggRequestState(): void {
      this.request(packets.eggRequestState, {});
    },

    eggRequestLayout(): void {
      this.request(packets.eggRequestLayout, {});
    },

    eggPickup(): void {
      this.request(packets.eggPickup, {});
    },

    /** The switch's place in the layout's list. */
    eggSwitch(index: number): void {
      this.request(packets.eggSwitch, { index });
    },

    /** The fruit's place in the layout's list. */
    eggLure(index: number): void {
      this.request(packets.eggLure, { index });
    },

    eggPutDown(): void {
      this.request(packets.eggPutDown, {});
    },
  },
} satisfies GameFamily;
