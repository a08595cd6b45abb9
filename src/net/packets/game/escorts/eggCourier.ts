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

/** The courier's state when the player is on no run. */
export const NO_DELIVERY = 255;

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
/** All other eggs on the map. The owner of one on the ground is a character id. */
export const courierPeers = push(0x832, 0x04, {
  carried: list(u8, { objectIdx: u16, cracks: u8 }),
  ground: list(u8, { ownerId: u32, cracks: u8, pos: point }),
});
export const courierCarry = push(0x832, 0x05, { objectIdx: u16, carrying: bool, cracks: u8 });
export const courierGround = push(0x832, 0x06, { ownerId: u32, present: bool, cracks: u8, pos: point });
export const courierPaid = push(0x832, 0x07, { paid: u16, balance: u32 });
export const courierRefused = push(0x832, 0x08, { request: u8, reason: u8 });
