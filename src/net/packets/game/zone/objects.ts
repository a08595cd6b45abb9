import { REPLY_GET_FIELDITEM_REPLY_OK } from '#src/constants/serverCodes';
import {
  as,
  f32,
  given,
  height,
  i16,
  i32,
  metres,
  type Part,
  pad,
  point,
  skipRest,
  str,
  tail,
  u8,
  u16,
  u32,
  when,
} from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { type FoundItem, foundItem, isMoney } from '../../values/foundItem';
import { sighting, statuses } from '../../values/sighting';

// What the player does

/** Target 0: just to the point. */
export const moveTo = request(0x79a, { targetObjectIdx: u16, x: metres, y: metres, z: height });
/** Where the player came to rest: it also ends a fight. */
export const haltReport = request(0x771, { x: metres, y: metres });
export const pickUp = request(0x7a7, { objectIdx: u16 });

// What comes into view

/** This one keeps a gate, and says whether it is open. */
export const CLAN_FIELD_KEEPER = 1115;

/** A negative number of its kind hides an object. */
export const npcSpawn = push(0x791, {
  ...sighting,
  moveMode: u8,
  hp: u16,
  maxHp: u16,
  teamNo: u16,
  ...statuses,
  _third: pad(2),
  charIdx: i16,
  eventIdx: i16,
  /** Degrees. */
  modelDir: f32,
  eventStatuses: given((): number[] => []),
  _gate: when('charIdx', CLAN_FIELD_KEEPER, { cfMode: u8, _pad: pad(1) }),
  _event: {
    readInto(packet, record) {
      if (record.charIdx !== CLAN_FIELD_KEEPER && !packet.isReadEof()) record.eventStatuses = [packet.readInt16()];
      skipRest.read(packet);
    },
    writeFrom(packet, { charIdx, eventStatuses }) {
      const [status] = (eventStatuses ?? []) as number[];
      if (charIdx !== CLAN_FIELD_KEEPER && status !== undefined) packet.addInt16(status);
    },
  } as Part<unknown>,
});

/** Monsters, summons and pets. What newer servers append begins with a flag each. */
export const mobSpawn = push(0x792, {
  ...sighting,
  isSummon: as(u8, Boolean, Number),
  hp: i32,
  /** By `TEAM`. */
  teamNo: i32,
  ...statuses,
  charIdx: i16,
  _pad: pad(2),
  _summon: when('isSummon', { summonOwnerIdx: u16, summonSkillIdx: u16 }),
  bossMaxHp: given(() => 0),
  clanWarOwner: given(() => 0),
  clanWarMaxHp: given(() => 0),
  clanWarName: given(() => ''),
  bossRageSpeedPct: given(() => 0),
  /** 1: a boss of an event; 2: only strong. */
  _boss: tail(1, { bossKind: u8, _health: when('bossKind', { _left: tail(1, { bossMaxHp: u32 }) }) }),
  _war: tail(1, {
    isCrystal: u8,
    _crystal: when('isCrystal', { _left: tail(1, { clanWarOwner: u32, clanWarMaxHp: u32, clanWarName: str }) }),
  }),
  _rage: tail(1, { rage: u8, _speed: when('rage', { _left: tail(1, { bossRageSpeedPct: u16 }) }) }),
});

/** The owner is a tag of who may take it: the first hitter's character id, cut to 16 bits. */
export const drop = push(0x7a6, { objectIdx: u16, ownerObjectIdx: u16, position: point, item: foundItem });

// What happens to it there

export const objectGone = push(0x794, { objectIdx: u16 });
/** The server's word on where an object stands still. */
export const objectStop = push(0x770, { objectIdx: u16, posTo: point });

const move = { objectIdx: u16, targetObjectIdx: u16, serverDist: u16, posTo: point, posZ: height };
export const playerMove = push(0x79a, move);
/** Here the distance is the mover's speed, in centimetres per second. */
export const mobMove = push(0x797, { ...move, moveMove: u8 });

/** One variable of an NPC's event. */
export const npcVariable = push(COMMAND.eventStatus, { objectIdx: u16, id: u16, value: i16 });

/** The slot as it is now. Behind an item newer servers say how many of them are new. */
const pickedUp: Part<{ slotNo: number; item: FoundItem; pickedQuantity?: number }> = {
  readInto(packet, record) {
    record.slotNo = packet.readUint8();
    packet.skip(1);
    const item = foundItem.read(packet);
    record.item = item;
    if (isMoney(item)) return;
    if (packet.dataLength - packet.readPos >= 4) {
      const units = packet.readUint32();
      if (units > 0) record.pickedQuantity = units;
    }
    if (packet.dataLength - packet.readPos >= 2) packet.skip(2);
  },
  writeFrom(packet, { slotNo, item, pickedQuantity }) {
    packet.addUint16((slotNo ?? 0) as number);
    foundItem.write(packet, (item ?? null) as FoundItem);
    if (pickedQuantity !== undefined) packet.addUint32(pickedQuantity as number);
  },
};
/** By the `REPLY_GET_FIELDITEM` codes. */
export const pickUpReply = push(0x7a7, {
  objectIdx: u16,
  result: u8,
  _gain: when('result', REPLY_GET_FIELDITEM_REPLY_OK, { _item: pickedUp }),
});
