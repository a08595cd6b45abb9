/*
 * Tests the two-word form of an item and the mapping from the servers' single index to the
 * client's places. Unpacking is checked field by field, packing by returning to the same words,
 * and a slot element by the bytes it uses up.
 */
import { expect, test } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { TorvPacket } from '../../TorvPacket';
import { decodePackedItem, encodePackedItem, packedSlot, packedSlotToLocation, readPackedSlot } from './packedItem';

/**
 * Multiplying by 32 puts the number above the five type bits without the sign trouble of a shift:
 * 0x7ffffff would come out negative with <<.
 */
const head = (type: number, no = 77) => type + no * 32;

// With every bit set the grade is 15 + 16 * 7 = 127, stored times 16 as 2032. The cart part has
// only the upper four bits, 3 * 16 = 48, and its 995 tenths are floored to 99 percent.
test.each([
  ['no type', head(0), 5, null],
  ['no number', head(8, 0), 5, null],
  [
    'every bit set',
    head(ITEMTYPE.WEAPON),
    0xffffffff,
    { refine: 2032, lifespan: 127, durability: 127, gem: 511, statsOpt: 0 },
  ],
  ['a rolled stat', head(ITEMTYPE.WEAPON), 300, { appraised: false, gem: 0, statsOpt: 300 }],
  ['a gem', head(ITEMTYPE.WEAPON), 301, { gem: 301, statsOpt: 0, gemOpt: 301 }],
  [
    'a cart part',
    head(ITEMTYPE.RIDE_PART),
    (3 << 28) + (995 << 16) + (7 << 9),
    { refine: 48, lifespan: 99, durability: 7 },
  ],
  ['a stack', head(ITEMTYPE.USE, 0x7ffffff), 4_000_000_000, { itemNo: 0x7ffffff, quantity: 4_000_000_000, refine: 0 }],
])('an item is unpacked: %s', (_what, headWord, data, expected) => {
  const item = decodePackedItem(headWord, data);
  if (expected) expect(item).toMatchObject(expected);
  else expect(item).toBeNull();
});

test('an item packs back into the words it came in', () => {
  // Shifting 0xf by 28 gives a negative number, which >>> 0 below turns back into the unsigned
  // word that the encoder returns.
  for (const data of [(0xf << 28) + (5 << 23) + (1 << 26) + (88 << 16) + (9 << 9) + 410, (1 << 27) + (12 << 16) + 77]) {
    // Armour is taken apart and put together again, while the stackable type carries the whole
    // word as its quantity.
    for (const type of [ITEMTYPE.ARMOR, ITEMTYPE.USE]) {
      const words = [head(type), data >>> 0] as const;
      expect(encodePackedItem(decodePackedItem(...words))).toEqual(words);
    }
  }
  // More than a full lifespan can't be stored, and a cart part keeps whole percents
  expect(encodePackedItem({ itemType: ITEMTYPE.BOOTS, itemNo: 1, lifespan: 120 })[1]).toBe(99 << 16);
  expect(encodePackedItem({ itemType: ITEMTYPE.RIDE_PART, itemNo: 1, lifespan: 99 })[1]).toBe(990 << 16);
  expect(encodePackedItem(null)).toEqual([0, 0]);
});

test('the one index of the servers is a place for the client', () => {
  // The indexes sit on both sides of the run borders. Equipment keeps its index, the others count
  // from their run's start: 131 - 12 = 119 and 139 - 135 = 4.
  const places = [-1, 0, 11, 12, 131, 132, 139, 140].map(packedSlotToLocation);
  expect(places).toEqual([
    null,
    null,
    { location: ITEMLOC.EQUIPPED_EQUIP, slotNo: 11 },
    { location: ITEMLOC.INVENTORY, slotNo: 0 },
    { location: ITEMLOC.INVENTORY, slotNo: 119 },
    { location: ITEMLOC.EQUIPPED_AMMO, slotNo: 0 },
    { location: ITEMLOC.EQUIPPED_PAT, slotNo: 4 },
    null,
  ]);

  // Index 200 is no place, yet its 15 bytes must be consumed, or the second slot would be read
  // from the wrong position. Index 20 becomes bag slot 20 - 12 = 8.
  const packet = new TorvPacket(1);
  packedSlot.write(packet, { index: 200, item: null });
  packedSlot.write(packet, { index: 20, item: decodePackedItem(head(ITEMTYPE.USE), 3) });
  expect(readPackedSlot(packet)).toBeNull();
  expect(readPackedSlot(packet)).toMatchObject({ location: ITEMLOC.INVENTORY, slotNo: 8, item: { quantity: 3 } });
  expect(packet.readPos).toBe(30);
});
