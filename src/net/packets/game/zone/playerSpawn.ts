/*
 * Describes the packet that brings a player into view. The fields up to the name are declared in
 * wire order, while everything behind the name goes to a hand-written reader and writer, because
 * its layout depends on values that come earlier. The reader takes visibility, alive and
 * statusFlags from the half-filled record, so those fields must stay ahead of the tail. Reader and
 * writer share the same buff count, and a change to one side's order or sizes has to be made on
 * the other as well.
 */
import type { Loose } from '#src/net/fieldLoops';
import { as, given, i16, type Part, pad, str, times, u8, u16, u32 } from '#src/net/fields';
import { push } from '#src/net/PacketType';
import { NEWER_SERVER } from '#src/net/protocol';
import type { TorvPacket } from '#src/net/TorvPacket';
import { bodyParts } from '../../values/bodyParts';
import { sighting, statuses } from '../../values/sighting';

export const IS_ALIVE = 0xea7b;
/** How a player shows to the one who is told. */
export const VISIBILITY = { SEEN: 0, HIDDEN: 1, KEEPS_STALL: 2 } as const;

/**
 * The ammo words lose their five low bits when read and get zeros there when written: 2465 is read
 * as 77 and goes out as 2464. Cart parts keep only the low 16 bits of their word.
 */
export const playerSpawn = push(0x793, {
  ...sighting,
  moveMode: u8,
  /** Below zero for the dead. */
  hp: i16,
  maxHp: u16,
  pvpId: u32,
  ...statuses,
  statusValues: given((): Record<number, number> => ({})),
  gender: u8,
  /** Centimetres per second. */
  runSpeed: u16,
  _pad1: pad(3),
  parts: bodyParts,
  ammoItemNos: times(
    3,
    as(
      u16,
      (word) => word >> 5,
      (itemNo) => itemNo << 5,
    ),
  ),
  job: u16,
  level: u8,
  cartParts: times(
    5,
    as(
      u32,
      (words) => words & 0xffff,
      (itemNo) => itemNo,
    ),
  ),
  alive: u16,
  visibility: u8,
  _pad2: pad(2),
  _fairy: pad(1),
  name: str,
  _tail: { readInto: readPlayerTail, writeFrom: writePlayerTail } as Part<PlayerTail>,
});

interface PlayerTail {
  shopType?: number;
  shopName?: string;
  clanId?: number;
  clanBack?: number;
  clanLogo?: number;
  clanGrade?: number;
  clanName: string;
  mp?: number;
  maxMp?: number;
  accessLevel: number;
}

/** Marker, MP, maximum MP and access level. */
const EXTENSION_BYTES = 8;
/** Health, dash and haste bring a word each, which nobody reads. */
const VALUED_BUFFS = [0x10, 0x40, 0x100];

/** What stands behind the name is read from both ends: newer servers put a marker and three words at the very end. */
function readPlayerTail(packet: TorvPacket, record: Loose): void {
  // Marks where the stall and clan data must stop; it moves down once the extension has been
  // recognised.
  let end = packet.dataLength;
  record.accessLevel = 0;
  // The 2 extra bytes are the zero word that the writer puts before the marker.
  if (end - packet.readPos >= EXTENSION_BYTES + 2 && packet.getUint16(end - EXTENSION_BYTES) === NEWER_SERVER) {
    record.mp = packet.getUint16(end - 6);
    record.maxMp = packet.getUint16(end - 4);
    record.accessLevel = packet.getUint16(end - 2);
    end -= EXTENSION_BYTES;
  }
  // The values from the end of the packet are already in the record here, so a failure in the
  // middle part doesn't cost them.
  try {
    readStallAndClan(packet, record, end);
  } catch {
    record.clanName = '';
  }
  // Leaves nothing unread, whether the middle part was understood, cut off early or failed.
  packet.readPos = packet.dataLength;
}

function readStallAndClan(packet: TorvPacket, record: Loose, end: number): void {
  record.clanName = '';
  if (record.visibility === VISIBILITY.KEEPS_STALL) {
    record.shopType = packet.readUint8();
    packet.skip(1);
    record.shopName = packet.readString();
  }
  packet.skip(2 * countValuedBuffs(record));
  // Without a clan only the closing zero word is left, which is exactly 2 bytes.
  if (end - packet.readPos <= 2) return;
  record.clanId = packet.readUint32();
  record.clanBack = packet.readUint16();
  record.clanLogo = packet.readUint16();
  record.clanGrade = packet.readUint8();
  packet.skip(1);
  const name = packet.readString();
  // A name that ran past the end has eaten into the extension, so the clan name stays empty.
  if (packet.readPos <= end) record.clanName = name;
}

function writePlayerTail(packet: TorvPacket, record: Loose): void {
  const tail = record as Partial<PlayerTail>;
  if (record.visibility === VISIBILITY.KEEPS_STALL) {
    packet.addUint16(tail.shopType ?? 0);
    packet.addString(tail.shopName ?? '');
  }
  for (let i = countValuedBuffs(record); i > 0; i--) packet.addUint16(0);
  // The clan id alone decides whether a clan is written; a clan name without it is dropped.
  if (tail.clanId !== undefined) {
    packet.addUint32(tail.clanId);
    packet.addUint16(tail.clanBack ?? 0);
    packet.addUint16(tail.clanLogo ?? 0);
    packet.addUint16(tail.clanGrade ?? 0);
    packet.addString(tail.clanName ?? '');
  }
  // Written with or without a clan, since the reader counts on this word in both of its length
  // checks.
  packet.addUint16(0);
  // The maximum MP decides on the whole extension: without it neither MP nor access level goes
  // out.
  if (tail.maxMp === undefined) return;
  for (const word of [NEWER_SERVER, tail.mp, tail.maxMp, tail.accessLevel]) packet.addUint16(word ?? 0);
}

/** The dead have lost theirs. */
function countValuedBuffs({ alive, statusFlags }: Loose): number {
  // With 0x50 as the low half, two of the three bits match, so two words, 4 bytes, are skipped or
  // written.
  const bits = (statusFlags as { lo: number } | undefined)?.lo ?? 0;
  return alive ? VALUED_BUFFS.filter((bit) => bits & bit).length : 0;
}
