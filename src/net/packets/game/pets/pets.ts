import {
  as,
  bool,
  byNumber,
  type Field,
  flags,
  list,
  n64,
  type Part,
  pad,
  record,
  str,
  tail,
  times,
  u8,
  u16,
  u32,
} from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { type Item, PACKED_SLOT_SIZE, packedItem } from '../../values/packedItem';

// What the player asks for

export const petRequestState = request(0x7fe, 0x01, {});
export const petEmote = request(0x7fe, 0x02, { emoteIdx: u8 });
export const petSelect = request(0x7fe, 0x03, { npcIdx: u16 });
export const petToggle = request(0x7fe, 0x04, {});
export const petRename = request(0x7fe, 0x05, { name: str });
/** A place of the servers' item array. */
export const petWear = request(0x7fe, 0x06, { bagSlot: u8 });
/** 1 head, 2 back, 3 accessory, 4 outfit. */
export const petUnwear = request(0x7fe, 0x07, { wearSlot: u8 });
export const petQueryCosmetic = request(0x7fe, 0x08, { objectIdx: u16 });

export const petBag = request(0x7fe, 0x10, {});
export const petPouchTake = request(0x7fe, 0x11, { slotNo: u16 });
export const petBagTakeAll = request(0x7fe, 0x12, {});
export const petAutoLoot = request(0x7fe, 0x13, { on: bool });
export const petLootFilter = request(0x7fe, 0x14, { lootActive: u8 });

export const petShopOpen = request(0x7fe, 0x20, {});
/** `payment`: 0 when the pet has one price, 1 Reward Points, 2 Diamonds. */
export const petShopBuyPet = request(0x7fe, 0x21, { npcIdx: u16, payment: u8 });
export const petShopBuyCostume = request(0x7fe, 0x22, { itemNo: u16 });

// What the server tells

/** Head, back, accessory and outfit; 0 for nothing. */
const worn = times(4, u16);

/** `loot` and `flags` are bits, `storage` the pouch's size, `claimWait` the seconds between claims. */
const ability = { tier: u8, loot: u8, flags: u8, rangeMult: u8, storage: u16, claimWait: u32 };

export const petState = push(0x7fe, 0x01, {
  owned: bool,
  npcIdx: u16,
  colour: u8,
  level: u16,
  familiarity: u32,
  summoned: bool,
  objectIdx: u16,
  exploreRemain: u32,
  worn,
  name: str,
  _roster: tail(
    7,
    {
      exploreNpc: u16,
      tripRemain: u32,
      roster: list(u8, { npcIdx: u16, level: u16, familiarity: u32, ...ability, name: str }, 19),
    },
    { exploreNpc: 0, tripRemain: 0, roster: [] },
  ),
});
export const petEmotePlayed = push(0x7fe, 0x02, { objectIdx: u16, emoteIdx: u16 });
export const petExploreResult = push(0x7fe, 0x03, { itemType: u16, itemIdx: u16, quantity: u16 });
export const petCosmetic = push(0x7fe, 0x04, { objectIdx: u16, worn });
export const petAccess = push(0x7fe, 0x05, { accessLevel: u16 });

interface Found {
  itemType: number;
  itemNo: number;
  quantity: number;
}

const FOUND_SIZE = 6;
const found = record({ itemType: u16, itemNo: u16, quantity: u16 });
/** What the pet just picked up. Whoever counts the entries before it relies on its bytes, so it always goes out. */
const pickedUpLast: Field<Found | null> = {
  read(packet) {
    if (packet.dataLength - packet.readPos < FOUND_SIZE) return null;
    const item = found.read(packet);
    return item.itemType ? item : null;
  },
  write: (packet, item) => found.write(packet, item ?? { itemType: 0, itemNo: 0, quantity: 0 }),
};
export const petItems = push(0x7fe, 0x06, {
  autoLoot: bool,
  items: list(u8, { slotNo: u8, item: packedItem, _zeros: pad(6) }, PACKED_SLOT_SIZE + FOUND_SIZE),
  pickedUp: pickedUpLast,
});

export const petPouch = push(0x7fe, 0x08, {
  autoLoot: bool,
  tier: u8,
  lootCan: u8,
  lootActive: u8,
  _abilities: flags({ smart: 1, autoClaim: 2, store: 4, hold: 8 }),
  rangeMult: u8,
  storage: u16,
  claimWait: u32,
  claimRemain: u32,
  heldRuze: n64,
  slots: list(u16, { slotNo: u16, item: packedItem }, 10),
  /** Seconds until a held item is gone, by slot. */
  _held: tail(2, { holdRemain: byNumber(u16, u16, u32, 6) }, { holdRemain: {} }),
});

const NO_SLOT = 0xffff;
const PICKED_ITEM = 1;
const PICKED_MONEY = 2;

type PickedUp = Found | { ruze: number } | null;
const pickedUp: Field<PickedUp> = as(
  record({ kind: u8, itemType: u16, itemNo: u16, quantity: u32 }),
  ({ kind, ...item }) => {
    if (kind === PICKED_ITEM) return item;
    return kind === PICKED_MONEY ? { ruze: item.quantity } : null;
  },
  (item) => {
    if (!item) return { kind: 0, itemType: 0, itemNo: 0, quantity: 0 };
    if ('ruze' in item) return { kind: PICKED_MONEY, itemType: 0, itemNo: 0, quantity: item.ruze };
    return { kind: PICKED_ITEM, ...item };
  },
);
const pouchSlot: Part<{ slotNo: number; item: Item | null }> = {
  readInto(packet, record) {
    record.slotNo = packet.readUint16();
    const item = packedItem.read(packet);
    record.item = record.slotNo === NO_SLOT ? null : item;
  },
  writeFrom(packet, { slotNo = NO_SLOT, item = null }) {
    packet.addUint16(slotNo as number);
    packedItem.write(packet, item as Item | null);
  },
};
/** One slot of the pouch, or none when only its money or a find is told of. */
export const petPouchSlot = push(0x7fe, 0x09, {
  _slot: pouchSlot,
  heldRuze: n64,
  pickedUp,
  _held: tail(4, { holdRemain: u32 }, { holdRemain: 0 }),
});

/** The catalogue of older servers. */
export const petFoodShop = push(0x7fe, 0x07, {
  ownsPet: bool,
  pets: list(u8, { npcIdx: u16, price: u32 }),
  foods: list(u8, { itemNo: u16, price: u32, familiarity: u16 }),
});
export const petShop = push(0x7fe, 0x0a, {
  /** A bit for each colour that the character owns. */
  ownedMask: u16,
  rp: u32,
  diamonds: u32,
  pets: list(u8, { npcIdx: u16, ruze: u32, rp: u32, diamonds: u32, ...ability }),
  costumes: list(u8, { itemNo: u16, diamonds: u32 }, 6),
});
