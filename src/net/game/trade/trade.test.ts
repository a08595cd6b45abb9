/*
 * Checks the exact bytes of outgoing requests and the records made from incoming packets, all
 * through one offline client. `asked` gives each sent packet as its command number followed by its
 * payload, and `hear` gives pairs of event name and record. The first table covers what is sent
 * and the second what is heard. The last two tests cover results that depend on several packets:
 * the catalogue in chunks, and the exit that follows an accepted offline stall.
 */
import { expect, test } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { Int64 } from '#src/types/Int64';
import { costumeInventory } from '../../packets/game/bag';
import * as mall from '../../packets/game/trade/itemMall';
import { storageList } from '../../packets/game/trade/shops';
import * as stalls from '../../packets/game/trade/stalls';
import { exitNotice } from '../../packets/game/zone/entry';
import { encodePackedItem } from '../../packets/values/packedItem';
import { raw, u16, u32 } from '../../testing/bytes';
import { offlineClient } from '../../testing/offlineClient';

const { client, hear, send, asked } = offlineClient();

const HELMET = { itemType: ITEMTYPE.HELMET, itemNo: 3 };
/**
 * The stack of 250 is larger than the counts offered and wished for below, so a stack size sent by
 * mistake would show.
 */
const ARROWS = { itemType: ITEMTYPE.NATURAL, itemNo: 7, quantity: 250 };
/**
 * Builds one slot as it travels: its index, the packed item as 32-bit words, then six zero bytes.
 * Without an item it stands for an empty slot.
 */
const slot = (index: number, item = {}) => [index, ...u32(...encodePackedItem(item as never)), 0, 0, 0, 0, 0, 0];

// Each row holds a title, the call, the expected command number and the payload after it. The
// money of 5e9 is split into two words, low one first: 1 × 2^32 + 705032704. In the stall row the
// empty name goes out as "Shop", and the 250 arrows go as 40 for sale and 1 wished for. Trades
// with no Diamond price carry currency 1, the others 2.
test.each([
  ['a pile of money on the ground', (c) => c.dropItem(0, 70000), 0x7a4, [0, ...u32(70000)]],
  ['equipment into any free bag slot', (c) => c.equipItem(7, 0), 0x7a5, u16(7, 0)],
  [
    'one purchase',
    (c) => c.npcTrade(9, [{ tabId: 2, itemId: 5, count: 20 }]),
    0x7a1,
    [9, 0, 1, 0, 0, 0, 0, 0, 2, 5, 20, 0],
  ],
  ['one sale', (c) => c.npcTrade(9, undefined, [{ slot: 40, count: 3 }]), 0x7a1, [9, 0, 0, 1, 0, 0, 0, 0, 40, 3, 0]],
  ['more money than 32 bits hold', (c) => c.storageRuze(true, 5e9), 0x7da, [0x10, ...u32(705032704, 1)]],
  ['a lock', (c) => c.tradeReply(codes.TRADE_ACTION_LOCK, 0x1234), 0x7c0, [4, 0x34, 0x12]],
  ['a cleared trade slot', (c) => c.tradeAddItem(3, 0, 0), 0x7c1, [3, 0, 0, 0, 0, 0, 0]],
  ['a cleared wish', (c) => c.addWishList(4, null), 0x7bf, [4, 0, 0, 0, 0, 0, 0, 0, 0]],
  ['a deposit', (c) => c.storageDeposit(20), 0x7c8, [0, 20, 0, 0, 0, 0, 1, 0]],
  ['a Diamond purchase', (c) => c.buyFromShop(9, 2, 1, 50), 0x7c5, [9, 0, 2, 2, ...u32(50), 1, 0]],
  ['a sale for ruridu', (c) => c.sellToShop(9, 30, 1, 8), 0x7c6, [9, 0, 1, 30, 1, 0, 0, 0, 0, 8, 0]],
  [
    'a stall with 40 of 250 arrows, a helmet and a wish, for Diamonds',
    (c) =>
      c.openShop(
        '',
        [
          { slot: 13, item: ARROWS as never, count: 40, price: 2 },
          { slot: 14, item: HELMET as never, price: 900 },
        ],
        [{ item: ARROWS as never, price: 1 }],
        true,
      ),
    0x7c2,
    [
      0x82,
      1,
      ...slot(13, { ...ARROWS, quantity: 40 }),
      ...u32(2),
      ...slot(14, HELMET),
      ...u32(900),
      ...slot(0, { ...ARROWS, quantity: 1 }),
      ...u32(1),
      ...Buffer.from('Shop'),
    ],
  ],
  ['the losses of a whole server', (c) => c.itemTrackSuspicious(), 0x7fa, [4]],
  ['the losses of an item 0', (c) => c.itemTrackSuspicious({ itemType: 0, itemNo: 0 }), 0x7fa, [4, 2, 0, 0, 0, 0]],
  [
    'the losses of a character',
    (c) => c.itemTrackSuspicious({ charName: 'Ann' }),
    0x7fa,
    [4, 1, ...Buffer.from('Ann')],
  ],
  ['the richest in Diamonds', (c) => c.pointsTrackTop(true), 0x7fc, [3]],
] as [string, Parameters<typeof send>[0], number, number[]][])('asks for %s', (_name, ask, cmd, bytes) => {
  // The outer list has one element, so a call that sent a second packet would fail as well.
  expect(asked(ask)).toEqual([[cmd, ...bytes]]);
});

const BAG = ITEMLOC.INVENTORY;
const COSTUME = ITEMLOC.EQUIPPED_COSTUME;
/**
 * Matches on type and number only, since a decoded item may carry further fields.
 */
const helmet = expect.objectContaining(HELMET);
const stored = (place: number) => ({ slotNo: place, item: helmet });
/**
 * Low word 5 and high word 1, the same order as `u32(5, 1)` in the storage packets, which makes
 * 2^32 + 5.
 */
const money = new Int64(5, 1);
/**
 * A stall entry is a slot followed by its price; `wanted` below is what `entry(0)` should be read
 * as.
 */
const entry = (index: number) => [...slot(index, HELMET), ...u32(900)];
const wanted = { index: 0, item: helmet, price: 900 };

// Several rows are malformed or short on purpose of their title, and what can be read must
// survive. A costume in slot 9 turns up in bag slot 8, while one in slot 20 is dropped. The
// storage announces 5 entries but holds three, of which the empty one is skipped; its capacity is
// 0 when the packet ends after the money. The stall announces 5 wishes and yields the one present.
// An empty costume slot is reported as null after a leading 1, but left out after a leading 2.
test.each([
  [
    'costumes as the zone is joined',
    raw(costumeInventory, 2, ...slot(3, HELMET), ...slot(0)),
    { updates: [{ location: COSTUME, slotNo: 3, item: helmet }] },
  ],
  [
    'a costume slot that does not exist',
    raw(costumeInventory, 2, ...slot(9, HELMET), ...slot(20, HELMET)),
    { updates: [{ location: BAG, slotNo: 8, item: helmet }] },
  ],
  [
    'a costume that came off',
    raw(costumeInventory, 1, ...slot(5)),
    { updates: [{ location: COSTUME, slotNo: 5, item: null }] },
  ],
  [
    'a storage whose count is wrong',
    raw(storageList, 0, 5, ...slot(1, HELMET), ...slot(2), ...slot(240, HELMET), ...u32(5, 1), ...u16(250)),
    { items: [stored(1), stored(240)], ruridu: money, capacity: 250 },
  ],
  [
    "an older server's storage",
    raw(storageList, 0, 1, ...slot(1, HELMET), ...u32(5, 1)),
    { items: [stored(1)], ruridu: money, capacity: 0 },
  ],
  [
    'a stall with fewer wishes than announced',
    raw(stalls.shopContents, 2, 5, ...entry(0), ...entry(1), ...entry(0), 0),
    { selling: [wanted, { ...wanted, index: 1 }], buying: [wanted] },
  ],
  [
    'a stall with stray bytes',
    raw(stalls.shopContents, 0, 1, ...new Array(10).fill(1), 0),
    { selling: [], buying: [] },
  ],
  [
    "an older server's stall set-up, with a wish for nothing",
    raw(stalls.stallSetup, codes.VENDNOTIFY_SETUP, 65, 0, 0, 1, ...new Array(14).fill(0)),
    { action: codes.VENDNOTIFY_SETUP, shopName: 'A', selling: [], buying: [], diamond: false },
  ],
  [
    'a Diamond trade without a balance',
    stalls.diamondTrade.build({ what: 1, owner: true, total: 2 ** 40, tax: 3 }),
    expect.objectContaining({ owner: true, total: 2 ** 40, tax: 3, balance: null }),
  ],
  [
    'a claim box with an empty slot',
    mall.mallListReply.build({ items: [0, 2].map((place) => ({ slot: place, item: HELMET as never })) }),
    expect.objectContaining({ items: [0, 2].map((place) => ({ slot: place, item: helmet })) }),
  ],
  [
    'the last of a claim',
    mall.mallTaken.build({ mallSlot: 4, update: { location: BAG, slotNo: 1, item: HELMET as never } }),
    { action: 4, mallSlot: 4, updates: [{ location: BAG, slotNo: 1, item: helmet }], mallItem: null },
  ],
])('hears of %s', (_name, packet, record) => {
  // Each packet must raise exactly one event; its name is left open and only the record is
  // compared.
  expect(hear(packet)).toEqual([[expect.any(String), record]]);
});

test("the mall's catalogue is put together from its chunks", () => {
  // The chunk number doubles as the points. The rows are one shared object, which works because
  // the handler copies each row before numbering it.
  const chunk = (number: number, firstIndex: number, length: number, last = false) =>
    mall.mallCatalogChunk.build(
      { chunk: number, last, firstIndex, points: number, rows: new Array(length).fill({ setItems: [] }) },
      10_000,
    );
  // Reduces catalogue events to the row indexes, one list for each event.
  const indexes = (events: [string, unknown][]) =>
    events.map(([, data]) => (data as { catalog: { index: number }[] }).catalog.map(({ index }) => index));

  expect(hear(chunk(1, 120, 90, true)), 'without its start').toEqual([]);
  // The second chunk 0 starts over and discards the five rows of the first, leaving 120 + 90 = 210
  // rows in a single event.
  const started = [chunk(0, 0, 5), chunk(0, 0, 120), chunk(1, 120, 90, true)];
  expect(indexes(hear(...started))).toEqual([Array.from({ length: 210 }, (_, i) => i)]);
  // A finished catalogue is closed, so a further chunk 1 has nothing to continue.
  expect(hear(chunk(1, 0, 1, true)), 'after its end').toEqual([]);
  // A chunk that is both first and last makes a catalogue by itself.
  expect(hear(chunk(0, 0, 1, true))).toMatchObject([['itemmall_catalog', { action: 0x10 }]]);
});

test('leaving the stall standing counts as an exit that was asked for', () => {
  // A result other than 0 leaves the exit flags untouched, and the answer raises no event in
  // either case.
  expect(hear(stalls.offlineAnswer.build({ result: 1 }))).toEqual([]);
  expect(client._exitRequested).toBe(false);
  expect(hear(stalls.offlineAnswer.build({ result: 0 }))).toEqual([]);
  // The accepted answer only set flags on the client; they become visible in the exit event that
  // comes after it.
  expect(hear(exitNotice.build({}))).toEqual([['exit', { requested: true, switchServer: false, offlineShop: true }]]);
});
