import { list, str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';

// What the player asks for, in the constants' `PARTY_REQ_` and `PARTY_REPLY_` codes

/** The argument is an object index, but a character id for a kick and 0 for leaving. */
export const partyRequest = request(0x7d0, { request: u8, argument: u32 });
export const partyReply = request(COMMAND.partyReply, { reply: u8, objectIdx: u16 });
export const partyOption = request(0x7d7, { rule: u8 });

// What the server tells

/** One of the other members: nobody is told of themselves. */
const condition = {
  /** The character's id, which stays the same in every zone. */
  serverTag: u32,
  serverIdx: u16,
  maxHP: u16,
  hp: u16,
  maxMP: u16,
  mp: u16,
  /** Buffs, as bits. */
  status: u32,
};

export const partyInvitation = push(COMMAND.partyRequest, { request: u8, objectIdx: u16 });
/** The object index names a player for some replies, the character id (`objectTag`) for others. */
export const partyAnswer = push(0x7d1, { reply: u8, objectIdx: u16, objectTag: u32 });
/** Either members, the leader first, or one who left and who leads now. */
export const partyRoster = push(0x7d2, {
  rule: u8,
  leaverTag: u32,
  newLeaderTag: u32,
  members: list(u8, { ...condition, name: str }),
});
export const partyLevel = push(0x7d4, { level: u16, xp: u32 });
export const partyCondition = push(0x7d6, { members: list(u8, condition) });
export const partyRule = push(0x7d7, { rule: u8 });
export const partyLoot = push(COMMAND.partyItem, { objectIdx: u16, itemType: u8, itemNo: u16, quantity: u32 });
