import { bool, type Field, given, i16, is, list, pad, str, u8, u16, u32 } from '../../fields';
import { push, request } from '../../PacketType';

export interface CharacterPart {
  itemNo: number;
  refine?: number;
}

const EQUIPMENT = 8;

/** What a listed character wears, by `AVTBODYPART`: the face, the hair, then the equipment with its refine words. */
const parts: Field<CharacterPart[]> = {
  read(packet) {
    const face = { itemNo: packet.readUint32() };
    const hair = { itemNo: packet.readUint32() };
    const worn = Array.from({ length: EQUIPMENT }, () => ({
      itemNo: packet.readUint16(),
      refine: packet.readUint16(),
    }));
    return [face, hair, ...worn];
  },
  write(packet, value = []) {
    packet.addUint32(value[0]?.itemNo ?? 0);
    packet.addUint32(value[1]?.itemNo ?? 0);
    for (let i = 2; i < 2 + EQUIPMENT; i++) {
      packet.addUint16(value[i]?.itemNo ?? 0);
      packet.addUint16(value[i]?.refine ?? 0);
    }
  },
};

export const characterList = request(0x712, {});
export const characterListReply = push(0x712, {
  characters: list(u8, {
    name: str,
    gender: u8,
    level: i16,
    job: i16,
    /** Seconds until the character is deleted; 0 when nobody asked for that. */
    remainTime: u32,
    _platinum: u8,
    parts,
    zoneNo: given(() => 0),
  }),
});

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
