import { STANCE, toggleStance } from '../../packets/game/character/conduct';
import * as packets from '../../packets/game/pets/mounts';
import type { GameFamily } from '../GameClientCore';

/** Creatures to ride, the player's cart, and the seat behind its driver. */
export const mounts = {
  labels: [[0x7e2, 'mount']],
  events: {
    mount_state: packets.mountState,
    mount_riding: packets.mountRiding,
    cart_part_changed: packets.cartPartChanged,
    cart_fuel: packets.cartFuel,
    ride_request: packets.rideOffered,
    ride_accepted: packets.rideAccepted,
    ride_denied: packets.rideDenied,
    ride_ended: packets.rideEnded,
  },

  requests: {
    mountRequestState(): void {
      this.request(packets.mountRequestState, {});
    },

    /** 0 gets off. */
    mountRide(mountNpcId: number): void {
      this.request(packets.mountRide, { mountNpcId });
    },

    /** What another player rides; `mount_riding` answers. */
    queryMount(objectIdx: number): void {
      this.request(packets.queryMount, { objectIdx });
    },

    /** Gets into the cart, or out of it. */
    toggleMount(): void {
      this.request(toggleStance, { stance: STANCE.DRIVE });
    },

    /** Swaps a part of the cart with what is in the bag; bag slot 0 is any free one. */
    changeCart(cartSlot: number, bagSlot: number): void {
      this.request(packets.changeCart, { cartSlot, bagSlot });
    },

    /** Offers a ride on the own cart. */
    rideRequest(ownIdx: number, otherIdx: number): void {
      this.request(packets.rideRequest, { ownIdx, otherIdx });
    },

    rideReply(action: number, otherIdx: number, ownIdx: number): void {
      this.request(packets.rideReply, { action, otherIdx, ownIdx });
    },
  },
} satisfies GameFamily;
