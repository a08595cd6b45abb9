import { VENDNOTIFY_OFFLINE, VENDNOTIFY_SETUP, VENDNOTIFY_SHOP_OPEN } from '#src/constants/serverCodes';
import {
  as,
  type Field,
  list,
  lists,
  n64,
  type Part,
  pad,
  restText,
  str,
  tail,
  u8,
  u16,
  u32,
  u64,
} from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { type Item, packedItem, packedSlot } from '../../values/packedItem';
import { slotUpdates } from '../../values/slotUpdates';

/** Stall notices that have no place among the game's constants. */
export const NOTIFY_DIAMOND = 0x05;
export const NOTIFY_OFFLINE_LOG = 0x06;
/** Type of a stall priced in Diamonds, in the stall broadcast and in the owner's spawn. */
export const SHOP_TYPE_DIAMOND = 0x80;

const DIAMOND_BIT = 0x80;
const ENTRY_SIZE = 19;

export interface StallEntry {
  /** On a list that is opened: the own bag slot, or the place in the buying list. */
  index: number;
  item: Item | null;
  /** For one. */
  price: number;
}

const stallEntry: Field<StallEntry> = {
  read: (packet) => ({ ...packedSlot.read(packet), price: packet.readUint32() }),
  write(packet, entry) {
    packedSlot.write(packet, entry);
    packet.addUint32(entry.price);
  },
};

const isOne: Field<boolean> = as(u8, (value) => value === 1, Number);

const lowBits: Field<number> = as(
  u8,
  (value) => value & ~DIAMOND_BIT,
  (value) => value,
);
/** Set in the first byte, above the count of what is for sale. */
const diamondBit: Field<boolean> = {
  read: (packet) => (packet.getUint8(0) & DIAMOND_BIT) !== 0,
  write: (packet, diamond) => packet.setUint8(0, packet.getUint8(0) | (diamond ? DIAMOND_BIT : 0)),
};

// What the player asks for

export const openShop = request(0x7c2, {
  _lists: lists({ selling: stallEntry, buying: stallEntry }, pad(0), lowBits),
  diamond: diamondBit,
  name: restText,
});
export const closeShop = request(0x7c3, {});
export const showShop = request(0x7c4, { vendorIdx: u16 });
/** `currency`: 1 for ruridu, 2 for Diamonds; the agreed price of one only counts for these. */
export const buyFromShop = request(0x7c5, {
  vendorIdx: u16,
  currency: u8,
  sellIndex: u8,
  diamondPrice: u32,
  count: u16,
});
export const sellToShop = request(0x7c6, {
  vendorIdx: u16,
  currency: u8,
  slot: u8,
  buyIndex: u8,
  diamondPrice: u32,
  count: u16,
});
export const stallSetupRequest = request(0x7e4, VENDNOTIFY_SETUP, {});
export const goOffline = request(0x7e4, VENDNOTIFY_OFFLINE, {});

// What the server tells

const stallLists = lists({ selling: stallEntry, buying: stallEntry });
/** The count of wanted items isn't reliable: there are as many as whole entries fit in front of the closing zero. */
const contents: Part<{ selling: StallEntry[]; buying: StallEntry[] }> = {
  readInto(packet, record) {
    const count = packet.readUint8();
    packet.skip(1);
    record.selling = Array.from({ length: count }, () => stallEntry.read(packet));
    const buying: StallEntry[] = [];
    while (packet.dataLength - packet.readPos > ENTRY_SIZE) buying.push(stallEntry.read(packet));
    record.buying = buying;
    packet.readPos = Math.max(packet.readPos, packet.dataLength);
  },
  writeFrom(packet, record) {
    stallLists.writeFrom(packet, record);
    packet.addUint8(0);
  },
};
export const shopContents = push(0x7c4, { _contents: contents });

export const stallOpened = push(0x7c2, { objectIdx: u16, shopType: u8, shopName: str });
export const stallClosed = push(0x7c3, { objectIdx: u16 });
/** `listType`: 5 for what is for sale, 7 for what is wanted. */
export const stallStock = push(0x7c6, { objectIdx: u16, listType: u8, slot: u8, item: packedItem });
export const stallSettlement = push(0x7c7, { money: u64, updates: slotUpdates });

const traded = { itemType: u16, itemNo: u16, count: u16, total: n64 };

export const stallSetup = push(0x7e4, VENDNOTIFY_SETUP, {
  shopName: str,
  _lists: lists({
    selling: { slot: u8, itemType: u16, itemNo: u16, count: u16, price: u32 },
    buying: { item: packedItem, count: u16, price: u32 },
  }),
  _currency: tail(1, { diamond: isOne }, { diamond: false }),
});
export const offlineAnswer = push(0x7e4, VENDNOTIFY_OFFLINE, { result: u8 });
export const diamondTrade = push(0x7e4, NOTIFY_DIAMOND, {
  what: u8,
  owner: isOne,
  otherName: str,
  ...traded,
  tax: n64,
  balance: as(
    u32,
    (value) => (value === 0xffffffff ? null : value),
    (value) => value ?? 0xffffffff,
  ),
});
export const offlineSales = push(0x7e4, NOTIFY_OFFLINE_LOG, {
  more: isOne,
  sales: list(u8, { what: u8, diamond: isOne, secondsAgo: u32, otherName: str, ...traded, tax: n64 }),
});
export const stallAnnounced = push(0x7e4, VENDNOTIFY_SHOP_OPEN, {
  otherName: str,
  shopName: str,
  mapId: u16,
  _currency: tail(1, { diamond: isOne }, { diamond: false }),
});
/** Tells the owner alone what the stall sold or bought for ruridu; the action says which. */
export const stallTrade = push(0x7e4, { action: u8, otherName: str, ...traded });
