/*
 * Describes the wire layout of the friend, private talk, clan, server and announcement messages,
 * with `request` for what the client asks and `push` for what the server sends. Friend messages
 * share command 0x7e1 and are told apart by a second number, which is counted separately for the
 * two directions: 0x01 adds a friend in a request but brings somebody's wish in a push.
 */
import { as, type Field, list, pad, str, text, u8, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

/**
 * Reading compares with this value alone, so a byte of 0x08, 0 or 9 gives false; writing false
 * gives 0x08.
 */
const ONLINE = 0x07;
const OFFLINE = 0x08;
const online = as(
  u8,
  (state) => state === ONLINE,
  (isOnline) => (isOnline ? ONLINE : OFFLINE),
);

// Friends

export const friendAdd = request(0x7e1, 0x01, { nick: str });
export const friendAccept = request(0x7e1, 0x02, { _zero: pad(2), nick: str });
export const friendRefuse = request(0x7e1, 0x03, { _zero: pad(2), nick: str });
export const friendDelete = request(0x7e1, 0x05, { friendCharId: u32 });

/** The name stands alone or behind a zero word, depending on what the server answers. */
const nameBehindZeros: Field<string> = {
  // An empty first string with bytes left means that zeros stood in front: one more byte is
  // skipped and the name read again. An empty string at the end is returned as it is.
  read(packet) {
    const name = packet.readString();
    if (name !== '' || packet.isReadEof()) return name;
    packet.skip(1);
    return packet.readString();
  },
  write: str.write,
};

export const friendRequest = push(0x7e1, 0x01, { _zero: pad(2), name: str });
export const friendAdded = push(0x7e1, 0x02, { id: u32, _byte: pad(1), name: str });
export const friendRefused = push(0x7e1, 0x03, { name: str });
export const friendNotFound = push(0x7e1, 0x04, { name: nameBehindZeros });
export const friendList = push(0x7e1, 0x06, { friends: list(u8, { id: u32, online, name: str }, 1) });
export const friendStatus = push(0x7e1, 0x08, { id: u32, online });

// Talk

/** A name of at most 30 characters, and always a zero byte behind it. */
const name = as(
  text(31),
  (value) => value,
  (value = '') => value.slice(0, 30),
);

export const messengerChat = request(0x7e2, { friendCharId: u32, fromName: name, message: str });
export const messengerChatLine = push(0x7e2, { senderId: u32, senderName: name, message: str });

export const chatClan = request(0x787, { message: str });
export const chatClanLine = push(0x787, { senderName: str, message: str });
export const chatServer = request(0x788, { message: str });
export const chatServerLine = push(0x788, { worldName: str, senderName: str, message: str });
export const announceWorld = push(0x789, { worldName: str, message: str });
