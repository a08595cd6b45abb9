/*
 * Checks that the two halves of an `Int64` combine into the right number and text, and that bits
 * don't leak between them.
 */
import { expect, test } from 'vitest';
import { Int64 } from './Int64';

// A high half of zero still prints one digit, hence nine in the first row. Bit 31 would come out
// negative without the constructor's unsigned shift.
test.each<[Int64, number, string]>([
  [new Int64(), 0, '000000000'],
  [new Int64(4294967295, 0), 4294967295, '0ffffffff'],
  [new Int64(0, 1), 4294967296, '100000000'],
  [new Int64(0x1234, 0xab), 0xab00001234, 'ab00001234'],
  [Int64.fromBit(31), 2 ** 31, '080000000'],
  [Int64.fromBit(63), 2 ** 63, '8000000000000000'],
])('%s has the halves of %d', (value, number, text) => {
  expect([value.toNumber(), `${value}`]).toEqual([number, text]);
});

test('bits of the two halves stay apart', () => {
  for (const bit of [0, 3, 31, 32, 35, 63]) {
    const value = Int64.fromBit(bit);
    // The same place in the other half: 3 becomes 35, and 35 becomes 3.
    const other = Int64.fromBit((bit + 32) % 64);
    expect([value.isBitSet(bit), other.isBitSet(bit)]).toEqual([true, false]);
    expect([value.hasBits(new Int64(value.lo, value.hi)), value.hasBits(other)]).toEqual([true, false]);
  }
});
