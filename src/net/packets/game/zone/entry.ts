/*
 * Describes the messages for joining a zone, leaving the game and passing a warp gate; each
 * request shares its code with a push.
 */
import { ending, i16, pad, point, tail, times, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { NEWER_SERVER } from '#src/net/protocol';

export const joinZone = request(0x753, { posZ: i16 });
/**
 * The reserved bytes must stay where they are: without them townRate, mapTime and all behind them
 * would be read too early.
 */
export const joinZoneReply = push(0x753, {
  objectIdx: u16,
  curHp: u16,
  curMp: u16,
  curExp: u32,
  penalExp: u32,
  worldRate: i16,
  _reserved1: pad(4),
  townRate: u16,
  itemRate: times(12, u8),
  pvpFlag: u16,
  _reserved2: pad(2),
  mapTime: u32,
  pvpId: u16,
  _closing: tail(2, { _zero: pad(2) }),
  _newer: ending(4, NEWER_SERVER, { accessLevel: u16 }, { accessLevel: 0 }),
});

export const exitGame = request(0x707, {});
export const exitNotice = push(0x707, {});

export const warpGate = request(0x7a8, { warpId: u16 });
export const teleport = push(0x7a8, { zoneNo: u16, position: point, moveSpeed: u16 });
