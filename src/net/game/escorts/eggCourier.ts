import * as packets from '../../packets/game/escorts/eggCourier';
import type { GameFamily } from '../GameClientCore';

/** The Dragon Egg Delivery: one player walks an egg to its nest, and back for the pay. */
export const eggCourier = {
  labels: [[0x832, 'Dragon Egg Delivery']],
  events: {
    courier_state: packets.courierState,
    courier_offer: packets.courierOffer,
    courier_fx: packets.courierFx,
    courier_peers: packets.courierPeers,
    courier_carry: packets.courierCarry,
    courier_ground: packets.courierGround,
    courier_result: packets.courierPaid,
    courier_refuse: packets.courierRefused,
  },

  requests: {
    courierAsk(): void {
      this.request(packets.courierAsk, {});
    },

    courierAccept(): void {
      this.request(packets.courierAccept, {});
    },

    courierPutDown(): void {
      this.request(packets.courierPutDown, {});
    },

    courierPickUp(): void {
      this.request(packets.courierPickUp, {});
    },

    courierAbandon(): void {
      this.request(packets.courierAbandon, {});
    },

    courierClaim(): void {
      this.request(packets.courierClaim, {});
    },

    /** Asks for the own run, and for all eggs on this map. */
    courierSync(): void {
      this.request(packets.courierSync, {});
    },
  },
} satisfies GameFamily;
