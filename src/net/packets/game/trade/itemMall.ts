/*
 * Describes the messages of the item mall and of the union shop, requests first and pushes after
 * them. Items waiting in the mall are told by position, which the claim box turns into slot
 * numbers and back. The catalogue, a purchase and a gem sale each bring both balances along, so a
 * client can take them from whichever push came last.
 */
import { as, bool, type Field, list, pad, skipRest, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { type Item, packedItem, packedSlot } from '../../values/packedItem';
import { slotUpdate } from '../../values/slotUpdates';

// What the player asks for

export const mallList = request(0x7d9, 0x01, {});
export const mallTake = request(0x7d9, 0x03, { slot: u8, quantity: u32 });
export const mallCatalog = request(0x7d9, 0x10, {});
/** `currency`: 0 for Diamonds, 1 for Reward Points. */
export const mallBuy = request(0x7d9, 0x11, { index: u16, currency: u8 });
export const mallSellGem = request(0x7d9, 0x13, { bagSlot: u8, quantity: u16 });
export const addWishList = request(0x7bf, { slot: u8, item: packedItem });

export const unionCatalogRequest = request(COMMAND.unionShop, 0x01, {});
export const unionBuy = request(COMMAND.unionShop, 0x02, { index: u16, count: u16 });

// What the server tells

export interface ClaimEntry {
  /**
   * Counted from 0, with the empty slots included.
   */
  slot: number;
  item: Item;
}

const SIGNATURE_SIZE = 15;
/**
 * Takes the place of a plain count in front of the list: one byte of count and 15 bytes that are
 * skipped on reading and padded on writing. Entries therefore start 16 bytes in, and without the
 * skip the first item would be read from the wrong place.
 */
const signedCount: Field<number> = {
  read(packet) {
    const count = packet.readUint8();
    packet.skip(SIGNATURE_SIZE);
    return count;
  },
  write(packet, count) {
    packet.addUint8(count);
    pad(SIGNATURE_SIZE).write(packet);
  },
};
/** An entry's position is its slot, and empty slots are sent too. */
const claimBox: Field<ClaimEntry[]> = as(
  list(signedCount, { item: packedItem, _zeros: pad(7) }),
  (entries) => entries.flatMap(({ item }, slot) => (item ? [{ slot, item }] : [])),
  (entries = []) => {
    // The highest slot sets the length, not the number of entries: items in slots 0 and 3 give 4.
    // The leading 0 covers an empty box, for which Math.max alone would give -Infinity.
    const length = Math.max(0, ...entries.map(({ slot }) => slot + 1));
    // In that example slots 1 and 2 go out as null, which holds slot 3 at its position. If two
    // entries name the same slot, the first wins.
    return Array.from({ length }, (_, i) => ({ item: entries.find(({ slot }) => slot === i)?.item ?? null }));
  },
);

export const mallListStart = push(0x7d9, 0x08, { _marker: skipRest });
export const mallListReply = push(0x7d9, 0x09, { items: claimBox });
export const mallListEnd = push(0x7d9, 0x0a, { _marker: skipRest });
export const mallTaken = push(0x7d9, 0x04, { mallSlot: u8, update: slotUpdate, left: packedSlot });

/**
 * Two of the three pushes that spread these have more fields behind them, so a field added here
 * would shift those.
 */
const balances = { points: u32, rewardPoints: u32 };

/** The catalogue comes in chunks; a row's number is its place in the whole. */
export const mallCatalogChunk = push(0x7d9, 0x10, {
  chunk: u8,
  last: bool,
  ...balances,
  firstIndex: u16,
  rows: list(u16, {
    itemNo: u16,
    itemType: u8,
    quantity: u16,
    price: u32,
    rewardPrice: u32,
    capLeft: u8,
    capResetAt: u32,
    isBox: bool,
    setItems: list(u8, { itemType: u8, itemNo: u16 }),
  }),
});
export const mallBought = push(0x7d9, 0x11, { result: u8, ...balances });
export const mallLocked = push(0x7d9, 0x12, { minLevel: u16 });
export const mallGemSold = push(0x7d9, 0x13, { result: u8, ...balances, sold: u16, paid: u32 });

/**
 * Rows bring their own index, unlike those of the mall, which are counted from firstIndex.
 */
export const unionCatalog = push(COMMAND.unionShop, 0x01, {
  unionId: u8,
  points: u32,
  catalog: list(u16, { index: u16, itemNo: u16, itemType: u8, price: u32 }),
});
export const unionBought = push(COMMAND.unionShop, 0x02, { result: u8, points: u32 });
