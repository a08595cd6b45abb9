/*
 * Declares the packets of a clan's storage, its wave event, clan wars and the founding of a clan.
 * `request` builds what the client sends and `push` what the server sends. Storage, event and war
 * each have an opcode, 0x7f6, 0x7f7 and 0x7f8, and the second number tells their messages apart.
 * The keys of a record stand in the order of its bytes, so moving one changes the format.
 */
import { as, bool, type Field, list, pad, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { type Item, PACKED_SLOT_SIZE, packedItem } from '../../values/packedItem';

// What the player asks for

export const clanStorageOpen = request(0x7f6, 0x00, {});
/** A place of the servers' item array; a stack moves whole. */
export const clanStorageDeposit = request(0x7f6, 0x01, { bagSlot: u8 });
export const clanStorageWithdraw = request(0x7f6, 0x02, { slotNo: u8 });

export const clanEventStatus = request(0x7f7, 0x20, {});
export const clanEventStart = request(0x7f7, 0x21, { startWave: u16 });
export const clanEventStop = request(0x7f7, 0x22, {});

export const clanWarRequestState = request(0x7f8, 0x00, {});
export const clanWarRaid = request(0x7f8, 0x01, { clanId: u32 });

export const createClan = request(COMMAND.createClan, { mark1: u16, mark2: u16, name: str, slogan: str });

// What the server tells

interface ChestItem {
  slotNo: number;
  item: Item;
}

/**
 * Empty slots are dropped on reading, so a row's index says nothing about its slot: with slot 2
 * empty and slot 5 filled, `items` has one entry, whose `slotNo` is 5. Writing passes the rows
 * through unfiltered.
 */
export const clanStorageList = push(0x7f6, 0x10, {
  canWithdraw: bool,
  items: as(
    list(u8, { slotNo: u8, item: packedItem, _zeros: pad(6) }, PACKED_SLOT_SIZE),
    (rows) => rows.filter((row): row is ChestItem => row.item !== null),
    (rows) => rows,
  ),
});
export const clanStorageDenied = push(0x7f6, 0x11, { reason: u8 });

/** On every arrival in a clan house: whose it is. */
export const clanHouseOwner = push(0x7f7, 0x14, { clanId: u32 });
/** `phase`: 0 idle, 1 countdown, 2 fight, 3 break between waves. */
export const clanEventState = push(0x7f7, 0x30, {
  phase: u8,
  wave: u16,
  topWave: u16,
  alive: u16,
  total: u16,
  secondsLeft: u16,
  canControl: bool,
  bestCleared: u16,
  level: u16,
  _record: tail(1, { clanBest: u16 }, { clanBest: 0 }),
});
export const clanEventDenied = push(0x7f7, 0x31, { reason: u8 });
export const clanEventEnded = push(0x7f7, 0x32, { reason: u8, bestCleared: u16 });

export interface WarringClan {
  clanId: number;
  name: string;
  crystals: number;
}

/** A row cut short is left out. */
const warringClans: Field<WarringClan[]> = {
  read(packet) {
    const clans: WarringClan[] = [];
    // The count may promise more rows than the packet holds, so the end of the data stops the loop
    // too: a count of 3 with bytes for two rows gives two clans.
    for (let left = packet.readUint8(); left > 0 && !packet.isReadEof(); left--) {
      const clan = { clanId: packet.readUint32(), name: packet.readString() };
      // The id and name are already consumed, so if nothing follows them the crystals byte is
      // missing, and the row must go before it reaches the list.
      if (packet.isReadEof()) break;
      clans.push({ ...clan, crystals: packet.readUint8() });
    }
    return clans;
  },
  write: list(u8, { clanId: u32, name: str, crystals: u8 }).write,
};
export const clanWarState = push(0x7f8, 0x10, { active: bool, secondsLeft: u32, clans: warringClans });
export const clanWarDenied = push(0x7f8, 0x11, { reason: u8 });
export const clanWarCombatStop = push(0x7f8, 0x12, { objectIdx: u16 });
