/** Who rides what, what is in a cart's tank, and who sits behind whom. */

import { RIDE_ACTION_ACCEPT, RIDE_ACTION_DENY } from '#src/constants/serverCodes';
import { MountData } from '#src/gamedata/pets/MountData';
import { PENDING_BACK_SEATS } from '#src/objects/backSeats';
import { CharObject } from '#src/objects/CharObject';
import { playerAt } from '../actors';
import { askOnce, askToAcceptInZone } from '../questions';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { takeSpeed } from '../zone/movement';

/** Percent. */
const LOW_FUEL = 10;
/**
 * Anything below this counts as empty, so a tank at 0.6 is told as out of fuel.
 */
const LAST_DROP = 1;

/** It is asked for once the player has a body, which the news of the ride may have come before. */
export function onStable(state: ZoneEvents['mount_state'], { player }: Session): void {
  MountData.updateState(state);
  if (player.pawn) player.setMount(MountData.mountNpcId);
}

/**
 * Runs for anyone in the zone who mounts or dismounts, but only the player's own change is told in
 * the chat. A rider who is not known here is passed over.
 */
export function onRiding({ objectIdx, mountNpcId, moveSpeed }: ZoneEvents['mount_riding'], { player }: Session): void {
  const rider = playerAt(objectIdx);
  if (!rider) return;
  // Compared before `setMount` overwrites the old value. A repeated record for the same mount
  // still sets the speed but tells nothing.
  const isNews = rider.mountNpcId !== mountNpcId;
  rider.setMount(mountNpcId);
  // A speed of zero or less leaves the rider's speed as it was.
  if (moveSpeed > 0) takeSpeed(rider, moveSpeed, player);
  if (rider !== player || !isNews) return;
  GCM.system(mountNpcId ? `You climb onto your ${MountData.name(mountNpcId)}.` : 'You dismount.');
}

/** Each warning comes once, as the fuel sinks past its mark. */
export function onFuel({ slot, fuel }: ZoneEvents['cart_fuel'], { player }: Session): void {
  const { inventory } = player;
  const before = inventory.getCartFuel();
  inventory.setCartFuel(slot, fuel);
  // Read back through the same getter as `before`, so that the two can be compared whatever slot
  // the record was about.
  const after = inventory.getCartFuel();
  if (before === null || after === null || !player.driving) return;
  // From 12 to 9.5 the low mark is passed, and the line says 9%. From 9.5 to 8 nothing is said,
  // since `before` was already under the mark. From 12 to 0.5 both marks are passed, and only the
  // empty tank is told.
  if (after < LAST_DROP && before >= LAST_DROP) GCM.system('Your cart is out of fuel -- use Engine Fuel to refuel it.');
  else if (after <= LOW_FUEL && before > LOW_FUEL) GCM.system(`Your cart is low on fuel (${Math.floor(after)}%).`);
}

/** The player's own cart follows the bag. */
export function onCartPart({ objectIdx, cartSlot, itemNo }: ZoneEvents['cart_part_changed'], session: Session): void {
  const owner = playerAt(objectIdx);
  // An owner who is not in the zone's list is passed over.
  if (owner !== session.player) owner?.setCartPart(cartSlot, itemNo);
}

export function onOffer({ riderIdx }: ZoneEvents['ride_request'], { player }: Session): void {
  const answer = (action: number) => netGame?.rideReply(action, riderIdx, player.serverObjectIdx);
  const name = playerAt(riderIdx)?.name || 'A nearby player';
  const accept = () => {
    // The server would drop such a yes without a word.
    if (player.driving) GCM.system('Get out of your own cart first.');
    else if (player.mountNpcId) GCM.system('Dismount from your creature first.');
    // Accepting may still send a refusal: a player who drives or rides is told why, and the one
    // who offered gets an answer either way. The state is read when the button is pressed, not
    // when the offer came.
    answer(player.driving || player.mountNpcId ? RIDE_ACTION_DENY : RIDE_ACTION_ACCEPT);
  };
  // The key holds the driver's index, so a second offer from the same one opens no second box,
  // while another driver's does.
  askOnce(`ride ${riderIdx}`, () =>
    askToAcceptInZone(`${name} offers you a ride on their cart`, { accept, decline: () => answer(RIDE_ACTION_DENY) }),
  );
}

export function onDeclined({ passengerIdx }: ZoneEvents['ride_denied']): void {
  GCM.system(`${playerAt(passengerIdx)?.name || 'The player'} declined the ride.`);
}

export function onSeated({ driverIdx, passengerIdx }: ZoneEvents['ride_accepted'], { player }: Session): void {
  // Nothing is told unless the link was made.
  if (!CharObject.linkBackSeat(driverIdx, passengerIdx)) return;
  if (driverIdx === player.serverObjectIdx) GCM.system('They climbed onto your cart.');
  else if (passengerIdx === player.serverObjectIdx) GCM.system('You climb onto their cart.');
}

export function onRideEnded({ driverIdx, passengerIdx }: ZoneEvents['ride_ended'], { player }: Session): void {
  const passenger = playerAt(passengerIdx);
  // Done even when the passenger is not found, or a seat still pending would outlast the ride.
  PENDING_BACK_SEATS.delete(passengerIdx);
  passenger?.setBackSeatOf(null);
  // Only the two who shared the cart read a line; others just see the passenger leave the seat.
  if (passengerIdx === player.serverObjectIdx) {
    const name = playerAt(driverIdx)?.name;
    GCM.system(`You got off ${name ? `${name}'s` : 'the'} cart.`);
  } else if (driverIdx === player.serverObjectIdx) {
    GCM.system(`${passenger?.name || 'Your passenger'} got off your cart.`);
  }
}
