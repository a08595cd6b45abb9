import {
  RIDE_ACTION_ACCEPT,
  RIDE_ACTION_DENY,
  RIDE_ACTION_GETOFF,
  RIDE_ACTION_REQUEST,
} from '#src/constants/serverCodes';
import { asMany, pad, skipRest, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';

// Creatures to ride

export const mountRequestState = request(0x7e2, 0x01, {});
/** 0 to get off. */
export const mountRide = request(0x7e2, 0x02, { mountNpcId: u16 });
export const queryMount = request(COMMAND.queryMount, { objectIdx: u16 });

/** `owned` has a bit for each of the `count` mounts of the roster; `speeds` follow the same order. */
export const mountState = push(0x7e2, 0x01, {
  count: u8,
  owned: u32,
  mountNpcId: u16,
  _speeds: asMany('count', 'speeds', u16),
});
export const mountRiding = push(0x7e2, 0x02, { objectIdx: u16, mountNpcId: u16, moveSpeed: u16 });

// The player's cart. Its slots are 0 frame, 1 engine, 2 wheels, 3 weapon, 4 ability.

/** Swaps a part with what is in the bag; bag slot 0 is any free one. */
export const changeCart = request(0x7ca, { cartSlot: u8, bagSlot: u8 });

export const cartPartChanged = push(0x7ca, {
  objectIdx: u16,
  cartSlot: u16,
  itemNo: u16,
  _unused: pad(2),
  _speed: tail(1, { runSpeedBase: u16 }),
});
/** Percent of a full engine. */
export const cartFuel = push(0x7ce, { slot: u8, fuel: u16.over(10) });

// The back seat. Who asks is the driver, who accepts the passenger.

export const rideRequest = request(0x7dd, RIDE_ACTION_REQUEST, { ownIdx: u16, otherIdx: u16 });
export const rideReply = request(0x7dd, { action: u8, otherIdx: u16, ownIdx: u16 });

/** Some servers add where the driver stands. */
export const rideOffered = push(0x7dd, RIDE_ACTION_REQUEST, { riderIdx: u16, passengerIdx: u16, _place: skipRest });
const pair = { driverIdx: u16, passengerIdx: u16 };
export const rideAccepted = push(0x7dd, RIDE_ACTION_ACCEPT, pair);
export const rideDenied = push(0x7dd, RIDE_ACTION_DENY, pair);
export const rideEnded = push(0x7dd, RIDE_ACTION_GETOFF, pair);
