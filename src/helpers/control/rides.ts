/** Taking another player along in the back seat. */
import { RIDE_ACTION_GETOFF } from '../../constants/serverCodes';
import { CART_SLOT } from '../../gamedata/bag/CarriedItems';
import { CartData } from '../../gamedata/pets/CartData';
import type { ZoneObject } from '../../objects/ZoneObject';
import { refuse } from './refusals';

/** Metres. */
const RIDE_OFFER_RANGE = 5;

/** Empty if the ride may be offered. */
export function rideOfferRefusal(target: ZoneObject | null): string {
  // The first check that fails gives the answer, and the player's own side is tested before the
  // target. Without a cart the player hears about the cart, even with nobody selected.
  if (!MC?.driving) return 'You need to be driving a cart to offer a ride.';
  const parts = MC.getCartParts();
  if (!CartData.isCarFrame(parts[CART_SLOT.FRAME])) return 'Only a car can carry a passenger.';
  if (!CartData.hasPassengerSeat(parts)) {
    return 'Fit a back seat (like the Steel Backseat) to your cart to carry a passenger.';
  }
  if (MC.getBackSeatRider()) return 'Your back seat is already taken.';
  // Null fails this test too, so the lines below may read the target's fields.
  if (target?.type !== 'char') return 'Select a player to offer a ride.';

  const name = target.name || 'That player';
  if (target.driving) return `${name} is driving a cart of their own.`;
  if (target.mountNpcId) return `${name} is riding a creature.`;
  if (target.backSeatOf) return `${name} is already riding with someone.`;
  // Exactly 5 m is still near enough, since only a greater distance refuses.
  const isFar = MC.position.distanceTo(target.position) > RIDE_OFFER_RANGE;
  return isFar ? `${name} is too far away -- get within ${RIDE_OFFER_RANGE} m.` : '';
}

/** True if the offer went out. */
export function offerRide(target: ZoneObject | null): boolean {
  const refusal = rideOfferRefusal(target);
  // An empty refusal already implies a character and a target; the two extra tests only narrow the
  // types for the calls below.
  if (refusal || !MC || !target) return refuse(true, refusal);
  netGame?.rideRequest(MC.serverObjectIdx, target.serverObjectIdx);
  GCM.system(`Offered ${target.name || 'the player'} a ride.`);
  return true;
}

/** For driver and passenger alike; false without a ride. */
export function endRide(): boolean {
  // For a passenger the partner is the driver, for a driver whoever sits behind. The reply names
  // the partner first and the player second in both roles.
  const partner = MC?.backSeatOf ?? MC?.getBackSeatRider();
  if (!MC || !partner) return false;
  netGame?.rideReply(RIDE_ACTION_GETOFF, partner.serverObjectIdx, MC.serverObjectIdx);
  return true;
}
