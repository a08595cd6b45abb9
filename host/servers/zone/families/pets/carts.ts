/*
 * Handles carts: changing parts, burning fuel while driving, and carrying a passenger. A ride
 * takes an offer from the driver and an acceptance from the other player; the pair then stands in
 * the shared passengers map until one gets off, leaves or dies, or the cart loses its back seat.
 * Each tick first drives the cart and then moves the passenger along with it.
 */
import { FIRST_CART_SLOT } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { RIDE_ACTION_ACCEPT, RIDE_ACTION_DENY, RIDE_ACTION_GETOFF } from '#src/constants/serverCodes';
import { CartData } from '#src/gamedata/pets/CartData';
import * as packets from '#src/net/packets/game/pets/mounts';
import { objectStop } from '#src/net/packets/game/zone/objects';
import { TICK_MS } from '../../const';
import { tellSlots } from '../../rules/belongings';
import { stopFight } from '../../rules/combat/fighting';
import { isKeptOnFoot } from '../../rules/events/eventRules';
import { notice } from '../../rules/notices';
import { isDead } from '../../rules/presence';
import { cartOf, changeFuel, driverOf, fuelOf, isRiding, passengers } from '../../rules/riding';
import type { Player, ZoneFamily } from '../../types';
import { tellStance } from '../character/conduct';

/** Milliseconds on the road that burn one percent of a tank. */
const FUEL_MS = 4000;

/** Whom a driver has offered the back seat. */
const offers = new WeakMap<Player, WeakSet<Player>>();
/** Milliseconds driven on the present percent. */
const driven = new WeakMap<Player, number>();

const pairOf = (driver: Player, passenger: Player) => ({
  driverIdx: driver.objectIdx,
  passengerIdx: passenger.objectIdx,
});

/**
 * Does nothing without a driver or a passenger, so callers may pass whatever driverOf finds.
 */
function getOff(driver: Player | undefined): void {
  const passenger = driver && passengers.get(driver);
  if (!passenger) return;
  passengers.delete(driver);
  driver.tellAll(packets.rideEnded, pairOf(driver, passenger));
}

/**
 * Empty part slots are passed as 0, which keeps the list's places in order.
 */
const hasBackSeat = (driver: Player): boolean =>
  driver.isDriving && CartData.canCarryPassenger(cartOf(driver).map((part) => part?.itemNo ?? 0));

const isAfoot = (player: Player): boolean =>
  !(isRiding(player) || player.isSitting || isDead(player) || player.stallSign) && !isKeptOnFoot(player);

/**
 * Checked when the ride is offered and again when it is accepted, as either player may have
 * changed in between.
 */
const canRide = (driver: Player, passenger: Player): boolean =>
  hasBackSeat(driver) && !passengers.has(driver) && isAfoot(passenger);

function drive(driver: Player): void {
  if (isDead(driver)) {
    driver.isDriving = false;
    tellStance(driver);
  }
  // A cart that is going nowhere burns nothing.
  if (!driver.goal) return;
  const spent = (driven.get(driver) ?? 0) + TICK_MS;
  // The remainder is carried over, so no driving time is lost: 4100 milliseconds burn one percent
  // and leave 100 for the next.
  driven.set(driver, spent % FUEL_MS);
  if (spent >= FUEL_MS) changeFuel(driver, -1);
  // Looked at after burning, so the tick that empties the tank also stops the cart.
  if (fuelOf(driver) > 0) return;
  stopFight(driver);
  driver.goal = null;
  driver.tellAll(objectStop, { objectIdx: driver.objectIdx, posTo: driver.position });
}

function carry(driver: Player, passenger: Player): void {
  if (!hasBackSeat(driver) || isDead(passenger)) getOff(driver);
  // The passenger must not walk by itself while seated; its place follows the driver's each tick.
  passenger.goal = null;
  passenger.position.copy(driver.position);
}

/** Carts: their parts, their fuel, and rides on their back seat. */
export const carts: ZoneFamily = {
  /** Whoever arrives sees who sits behind whom. */
  join(player) {
    // Rides already under way were announced before this player came, so they are told again to
    // the newcomer alone.
    for (const driver of player.zones.in(player.zoneNo)) {
      const passenger = passengers.get(driver);
      if (passenger) player.push(packets.rideAccepted, pairOf(driver, passenger));
    }
    if (player.isDriving) tellStance(player);
  },
  tick(zones) {
    for (const driver of zones.players) {
      // Comes before carry: a driver found dead stops driving here, so carry sees no back seat and
      // ends the ride in the same tick.
      if (driver.isDriving) drive(driver);
      const passenger = passengers.get(driver);
      if (passenger) carry(driver, passenger);
    }
  },
  leave(player) {
    // The one leaving may be the driver or the passenger, so the ride is looked up from both ends.
    getOff(player);
    getOff(driverOf(player));
    offers.delete(player);
  },

  answers: [
    serve(packets.changeCart, (player, { cartSlot, bagSlot }) => {
      const { bag } = player.character;
      const place = FIRST_CART_SLOT + cartSlot;
      // A bagSlot of 0 means taking the part off, into a free slot suited to it.
      const slot = bagSlot || bag.freeSlot(bag.at(place));
      if (cartSlot >= CartData.SLOT.MAX || CartData.isLocked(cartSlot, player.isDriving)) return;
      const comes = bag.at(slot)?.itemNo;
      // A part being put on must fit this very slot and the family of the cart's other parts.
      // Taking one off brings no item and skips the test.
      if (comes && (CartData.slotForPart(comes) !== cartSlot || !CartData.matchesFamily(cartOf(player), comes))) return;
      // The swap is tried in both directions, and nothing is announced unless one of them
      // succeeds.
      if (!(bag.swap(slot, place) || bag.swap(place, slot))) return;
      tellSlots(player, place, slot);
      const itemNo = bag.at(place)?.itemNo;
      player.tellAll(packets.cartPartChanged, { objectIdx: player.objectIdx, cartSlot, itemNo });
    }),

    serve(packets.rideRequest, (player, { otherIdx }) => {
      const other = player.zones.playerNear(player, otherIdx);
      if (!other || !canRide(player, other)) return;
      // A driver may have offers open to several players; the first to accept takes the seat, and
      // canRide then turns down the rest.
      offers.set(player, (offers.get(player) ?? new WeakSet()).add(other));
      other.push(packets.rideOffered, { riderIdx: player.objectIdx, passengerIdx: otherIdx });
    }),

    serve(packets.rideReply, (player, { action, otherIdx }) => {
      // Works for both: a driver with a passenger puts that one off, and anyone else is looked up
      // as a passenger.
      if (action === RIDE_ACTION_GETOFF) return getOff(passengers.has(player) ? player : driverOf(player));
      const driver = player.zones.playerNear(player, otherIdx);
      // Deleting uses the offer up, so any reply other than getting off spends it, and a second
      // acceptance needs a new offer.
      const isOffered = driver !== undefined && offers.get(driver)?.delete(player);
      if (isOffered && action === RIDE_ACTION_DENY) driver.push(packets.rideDenied, pairOf(driver, player));
      if (action !== RIDE_ACTION_ACCEPT) return;
      if (!isOffered || !canRide(driver, player)) return notice(player, 'You cannot get on that cart now.');
      stopFight(player);
      passengers.set(driver, player);
      driver.tellAll(packets.rideAccepted, pairOf(driver, player));
    }),
  ],
};
