import { ITEM_LIFESPAN_MAX, ITEMLOC, ITEMTYPE, ITMSTACKABLE } from '#src/constants/items';
import { isGemRow } from '#src/gamedata/craft/isGemRow';
import type { Field } from '../../fields';
import type { TorvPacket } from '../../TorvPacket';

/** An item as bag, shops, storage, stalls and trades hold it. */
export interface Item {
  itemType: number;
  itemNo: number;
  quantity: number;
  /** The refine grade times 16. */
  refine: number;
  appraised: boolean;
  socketed: boolean;
  /** Percent. */
  lifespan: number;
  durability: number;
  /** The gem or the rolled stat, as it arrived. */
  gemOpt: number;
  gem: number;
  statsOpt: number;
  gemOption1: number;
  gemOption2: number;
  gemOption3: number;
}

/** What names an item's row in the tables. */
export type ItemKind = Pick<Item, 'itemType' | 'itemNo'>;

/** A place for an item, and what is there now. */
export interface SlotUpdate {
  location: number;
  slotNo: number;
  item: Item | null;
}

type PackedFields = ItemKind & Partial<Item>;

export const isStackable = (type: number): boolean => ITMSTACKABLE[type] === true;

/** An item from its two words; nothing for an empty slot. */
export function decodePackedItem(head: number, data: number): Item | null {
  const itemType = head & 0x1f;
  const itemNo = head >>> 5;
  if (itemType === 0 || itemNo === 0) return null;
  const item: Item = {
    itemType,
    itemNo,
    quantity: 1,
    refine: 0,
    appraised: true,
    socketed: false,
    lifespan: 0,
    durability: 0,
    gemOpt: 0,
    gem: 0,
    statsOpt: 0,
    gemOption1: 0,
    gemOption2: 0,
    gemOption3: 0,
  };
  if (isStackable(itemType)) {
    item.quantity = data >>> 0;
    return item;
  }
  const grade = data >>> 28;
  item.appraised = ((data >>> 27) & 1) === 1;
  item.socketed = ((data >>> 26) & 1) === 1;
  if (itemType === ITEMTYPE.RIDE_PART) {
    item.refine = grade * 16;
    item.lifespan = Math.floor(((data >>> 16) & 0x3ff) / 10);
  } else {
    item.refine = (grade + 16 * ((data >>> 23) & 7)) * 16;
    item.lifespan = (data >>> 16) & 0x7f;
  }
  item.durability = (data >>> 9) & 0x7f;
  item.gemOpt = data & 0x1ff;
  if (isGemRow(item.gemOpt)) item.gem = item.gemOpt;
  else item.statsOpt = item.gemOpt;
  return item;
}

/** The two words of an item; both 0 for none. */
export function encodePackedItem(item: PackedFields | null | undefined): [head: number, data: number] {
  if (!item?.itemType || !item.itemNo) return [0, 0];
  const { itemType, itemNo, quantity = 0, refine = 0, lifespan = 0, durability = 0 } = item;
  const head = ((itemType & 0x1f) | (itemNo << 5)) >>> 0;
  if (isStackable(itemType)) return [head, quantity >>> 0];

  const grade = Math.floor(refine / 16);
  const flags = (Number(item.appraised ?? false) << 27) | (Number(item.socketed ?? false) << 26);
  const worn =
    itemType === ITEMTYPE.RIDE_PART
      ? (lifespan * 10) << 16
      : (((grade >> 4) & 7) << 23) | (Math.min(lifespan, ITEM_LIFESPAN_MAX) << 16);
  return [head, (((grade & 15) << 28) | flags | worn | (durability << 9) | (item.gem || item.statsOpt || 0)) >>> 0];
}

/** First index of each run of the servers' one item array, the last run first. */
const RUNS = [
  { from: 140, location: null },
  { from: 135, location: ITEMLOC.EQUIPPED_PAT },
  { from: 132, location: ITEMLOC.EQUIPPED_AMMO },
  { from: 12, location: ITEMLOC.INVENTORY },
  { from: 1, location: ITEMLOC.EQUIPPED_EQUIP },
] as const;

/** Where an index of the servers' item array is for the client; nothing for the money slot and past the end. */
export function packedSlotToLocation(index: number): { location: number; slotNo: number } | null {
  const run = RUNS.find(({ from }) => index >= from);
  if (!run || run.location === null) return null;
  return { location: run.location, slotNo: run.location === ITEMLOC.EQUIPPED_EQUIP ? index : index - run.from };
}

/** The index in the servers' item array of a place in the client's terms; 0 for one that isn't in it. */
export function locationToPackedSlot(location: number, slotNo: number): number {
  if (location === ITEMLOC.EQUIPPED_EQUIP) return slotNo;
  const run = RUNS.find((each) => each.location === location);
  return run ? run.from + slotNo : 0;
}

/** Reads a slot element; nothing when its index is no place. Its bytes are used up in any case. */
export function readPackedSlot(packet: TorvPacket): SlotUpdate | null {
  const { index, item } = packedSlot.read(packet);
  const place = packedSlotToLocation(index);
  return place && { ...place, item };
}

// As fields of a packet

/** An item in its two words. */
export const packedItem: Field<Item | null> = {
  read(packet) {
    const head = packet.readUint32();
    return decodePackedItem(head, packet.readUint32());
  },
  write(packet, item) {
    for (const word of encodePackedItem(item)) packet.addUint32(word);
  },
};

export const PACKED_SLOT_SIZE = 15;

/** One slot. What the index counts is up to the packet: the item array, a storage, a stall's list. */
export const packedSlot: Field<{ index: number; item: Item | null }> = {
  read(packet) {
    const index = packet.readUint8();
    const item = packedItem.read(packet);
    packet.skip(6);
    return { index, item };
  },
  write(packet, slot) {
    packet.addUint8(slot?.index ?? 0);
    packedItem.write(packet, slot?.item ?? null);
    packet.addUint32(0);
    packet.addUint16(0);
  },
};
