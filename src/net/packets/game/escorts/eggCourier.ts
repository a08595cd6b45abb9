import { bool, list, point, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

// What the player asks for. A refusal repeats the action.

export const courierAsk = request(0x832, 0x10, {});
export const courierAccept = request(0x832, 0x11, {});
export const courierPutDown = request(0x832, 0x12, {});
export const courierPickUp = request(0x832, 0x13, {});
export const courierAbandon = request(0x832, 0x14, {});
export const courierSync = request(0x832, 0x15, {});
export const courierClaim = request(0x832, 0x16, {});

// What the server tells

export const STATE = { NONE: 255, CARRIED: 0, GROUND: 1, RETURN: 2 } as const;
export const FX = { TAKE: 1, PUTDOWN: 2, SHATTER: 3, CRACK: 4, PICKUP: 5, LOST: 6, DELIVERED: 7 } as const;
export const ACT = { PUTDOWN: 0x12, PICKUP: 0x13, ABANDON: 0x14, CLAIM: 0x16 } as const;
/** Why the Master gives no egg. */
export const DENY = { CLOSED: 1, NO_UNION: 2, RUNNING: 3, DEAD: 4, RIDING: 5, TOO_FAR: 6, BUSY: 7, LEVEL: 8 } as const;
export const REFUSAL = {
  NO_RUN: 1,
  TOO_FAR: 2,
  SETTLING: 3,
  OTHER_MAP: 4,
  DEAD: 5,
  IN_HANDS: 6,
  HANDS_FULL: 7,
  IN_NEST: 8,
  NOT_IN_NEST: 9,
  NOT_AT_MASTER: 10,
} as const;
export const MAX_CRACKS = 3;
/** Metres. */
export const PICKUP_REACH = 5;

export const courierState = push(0x832, 0x01, {
  state: u8,
  cracks: u8,
  maxCracks: u8,
  leg: u8,
  canLift: bool,
  eggMap: u16,
  eggPos: point,
  waypoint: point,
  nestMap: u16,
  nest: point,
  rewardTokens: u16,
});
/** `deny` is 0 when the player may take an egg. */
export const courierOffer = push(0x832, 0x02, { deny: u8, rewardTokens: u16, minLevel: u16 });
export const courierFx = push(0x832, 0x03, { kind: u8, objectIdx: u16, pos: point, value: u32 });
/** All eggs on the map, the player's own too. The owner of one on the ground is a character id. */
export const courierPeers = push(0x832, 0x04, {
  carried: list(u8, { objectIdx: u16, cracks: u8 }),
  ground: list(u8, { ownerId: u32, cracks: u8, pos: point }),
});
export const courierCarry = push(0x832, 0x05, { objectIdx: u16, carrying: bool, cracks: u8 });
export const courierGround = push(0x832, 0x06, { ownerId: u32, present: bool, cracks: u8, pos: point });
export const courierPaid = push(0x832, 0x07, { paid: u16, balance: u32 });
export const courierRefused = push(0x832, 0x08, { request: u8, reason: u8 });
