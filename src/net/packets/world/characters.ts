/*
 * Declares the packets for listing, choosing, deleting and creating characters. Choosing one is
 * answered with the address, port and two transfer keys for the game server.
 */
import { bool, given, i16, is, list, pad, str, u8, u16, u32 } from '../../fields';
import { push, type Read, request } from '../../PacketType';
import { wornParts } from '../values/bodyParts';

export const characterList = request(0x712, {});
/**
 * The parts keep their refine word undivided here, unlike in the player spawn packet. The zone
 * number isn't read from the packet but starts at 0.
 */
export const characterListReply = push(0x712, {
  characters: list(u8, {
    name: str,
    gender: u8,
    level: i16,
    job: i16,
    /** Seconds until the character is deleted; 0 when nobody asked for that. */
    remainTime: u32,
    _platinum: u8,
    /** Face, hair and equipment, by `AVTBODYPART`. */
    parts: wornParts,
    zoneNo: given(() => 0),
  }),
});
/**
 * Derived from the reply, so a field added to the list above appears here too.
 */
export type CharacterRecord = Read<typeof characterListReply>['characters'][number];

export const selectCharacter = request(0x715, { _a: is(u8, 0x00), _b: is(u8, 0x6d), _c: is(u8, 0x16), name: str });
export const selectCharacterReply = push(0x711, { gamePort: u16, transferKey1: u32, transferKey2: u32, gameIp: str });

export const deleteCharacter = request(0x714, { index: u8, doDelete: bool, name: str });
export const deleteCharacterReply = push(0x714, { remainTime: u32, name: str });

export const createCharacter = request(0x713, {
  gender: u8,
  _zero: is(u8, 0),
  hairStyle: u8,
  face: u8,
  _zeros: pad(3),
  name: str,
});
export const createCharacterReply = push(0x713, { result: u16 });
