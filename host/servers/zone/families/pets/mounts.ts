import { FIRST_CART_SLOT } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { RIDE_ACTION_ACCEPT, RIDE_ACTION_DENY, RIDE_ACTION_GETOFF } from '#src/constants/serverCodes';
import * as packets from '#src/net/packets/game/pets/mounts';
import { tellSlots } from '../../rules/tellSlots';
import type { Player, ZoneFamily } from '../../types';

const CART_SLOTS = 5;

/** Whom a driver has offered the back seat. */
const offers = new WeakMap<Player, Player>();
/** Who sits behind a driver. */
const passengers = new WeakMap<Player, Player>();

const tellMounts = (player: Player) => player.push(packets.mountState, {});

const pairOf = (driver: Player, passenger: Player) => ({
  driverIdx: driver.objectIdx,
  passengerIdx: passenger.objectIdx,
});

function getOff(driver: Player | undefined): void {
  const passenger = driver && passengers.get(driver);
  if (!passenger) return;
  passengers.delete(driver);
  driver.tellAll(packets.rideEnded, pairOf(driver, passenger));
}

const driverOf = (passenger: Player): Player | undefined =>
  [...passenger.zones.players].find((driver) => passengers.get(driver) === passenger);

/** Only a driver with a free seat can take somebody along, and only somebody on foot. */
const canRide = (driver: Player, passenger: Player): boolean =>
  driver.isDriving && !passengers.has(driver) && !passenger.isDriving && !driverOf(passenger);

/** No stable yet, but carts whose parts can be changed, and rides on their back seat. */
export const mounts: ZoneFamily = {
  /** Whoever arrives sees who sits behind whom. */
  join(player) {
    for (const driver of player.zones.in(player.zoneNo)) {
      const passenger = passengers.get(driver);
      if (passenger) player.push(packets.rideAccepted, pairOf(driver, passenger));
    }
  },
  tick(zones) {
    for (const driver of zones.players) {
      const passenger = passengers.get(driver);
      if (!passenger) continue;
      if (driver.isDriving && !passenger.isDriving) passenger.position.copy(driver.position);
      else getOff(driver);
    }
  },
  leave(player) {
    getOff(player);
    getOff(driverOf(player));
    offers.delete(player);
  },

  answers: [
    serve(packets.mountRequestState, tellMounts),
    serve(packets.mountRide, tellMounts),
    serve(packets.queryMount, (player: Player, { objectIdx }) => player.push(packets.mountRiding, { objectIdx })),

    serve(packets.changeCart, (player: Player, { cartSlot, bagSlot }) => {
      const { bag } = player.character;
      const place = FIRST_CART_SLOT + cartSlot;
      const slot = bagSlot || bag.freeSlot(bag.at(place));
      if (cartSlot >= CART_SLOTS || !(bag.swap(slot, place) || bag.swap(place, slot))) return;
      tellSlots(player, place, slot);
      const itemNo = bag.at(place)?.itemNo;
      player.tellAll(packets.cartPartChanged, { objectIdx: player.objectIdx, cartSlot, itemNo });
    }),

    serve(packets.rideRequest, (player: Player, { otherIdx }) => {
      const other = player.zones.playerNear(player, otherIdx);
      if (!other || !canRide(player, other)) return;
      offers.set(player, other);
      other.push(packets.rideOffered, { riderIdx: player.objectIdx, passengerIdx: otherIdx });
    }),

    serve(packets.rideReply, (player: Player, { action, otherIdx }) => {
      if (action === RIDE_ACTION_GETOFF) return getOff(passengers.has(player) ? player : driverOf(player));
      const driver = player.zones.playerNear(player, otherIdx);
      if (!driver || offers.get(driver) !== player) return;
      offers.delete(driver);
      if (action === RIDE_ACTION_DENY) driver.push(packets.rideDenied, pairOf(driver, player));
      if (action !== RIDE_ACTION_ACCEPT || !canRide(driver, player)) return;
      passengers.set(driver, player);
      driver.tellAll(packets.rideAccepted, pairOf(driver, player));
    }),
  ],
};
