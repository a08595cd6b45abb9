/*
 * Pins down how `BinaryReader` decodes bytes, where each read leaves the position, and what
 * happens at the end of the data. Small in-memory buffers feed it, so the expected values can be
 * worked out by hand from the bytes.
 */
import { expect, test } from 'vitest';
import { BinaryReader } from './BinaryReader';

const bytes = (...values: number[]) => new BinaryReader(new Uint8Array(values).buffer);
const text = (letters: string) => new BinaryReader(Uint8Array.from(letters, (letter) => letter.charCodeAt(0)).buffer);

// The last column is the position afterwards, which may lie beyond the data: a 16-bit read of one
// byte ends at 2, and text without its zero still counts one. A fixed field takes its full width,
// wherever its text stops.
test.each<[string, BinaryReader, (reader: BinaryReader) => unknown, result: unknown, pos: number]>([
  ['unsigned 32', bytes(255, 255, 255, 255), (r) => r.readUint32(), 4294967295, 4],
  ['signed 32', bytes(255, 255, 255, 255), (r) => r.readInt32(), -1, 4],
  ['24 bits', bytes(1, 2, 3), (r) => r.readUint24(), 0x030201, 3],
  ['half a word at the end', bytes(7), (r) => r.readUint16(), 7, 2],
  ['zero-ended text', text('abc\0d'), (r) => r.readStr(), 'abc', 4],
  ['text without its zero', text('abc'), (r) => r.readStr(), 'abc', 4],
  ['a field cut by a zero', text('abc\0\0\0\0\0'), (r) => r.readStrLen(8), 'abc', 8],
  ['a full field', text('abcdefgh'), (r) => r.readStrLen(8), 'abcdefgh', 8],
  ['a field that passes the end', text('ab'), (r) => r.readStrLen(8), 'ab', 8],
  ['text of no length', bytes(0, 0, 9), (r) => r.readUint16Str(), '', 2],
  ['one character a byte', bytes(2, 0x80, 0xe9), (r) => r.readUint8Str(), '\x80\xe9', 3],
  ['a long text', text('x'.repeat(200_000)), (r) => r.readStr().length, 200_000, 200_001],
  ['a position from the end', new BinaryReader(new ArrayBuffer(100)), (r) => r.seek(-8), undefined, 92],
])('reads %s', (_, reader, read, result, pos) => {
  expect(read(reader)).toEqual(result);
  expect(reader.tell()).toBe(pos);
});

test('shares aligned arrays and copies others', () => {
  const reader = bytes(1, 0, 2, 0, 3, 0, 4);
  const shared = reader.readUint16Array(3);
  // A `Uint16Array` can't view an odd offset, so this read has to copy. From here the pairs are 0
  // and 2, 0 and 3, 0 and 4, low byte first.
  reader.seek(1);
  const copy = reader.readUint16Array(3);
  expect([[...shared], [...copy]]).toEqual([
    [1, 2, 3],
    [0x200, 0x300, 0x400],
  ]);
  reader.buffer[0] = 9;
  // Byte 2 is the high half of the copy's first value, which would turn into 0x900 if it shared
  // the memory.
  reader.buffer[2] = 9;
  expect([shared[0], copy[0]]).toEqual([9, 0x200]);
});

test('reads composite values in their stored order', () => {
  const reader = new BinaryReader(new Float32Array([1, 2, 3, 4]).buffer);
  // Rewinds first, so that every composite is read from the same four floats.
  const read = <T>(value: () => T): T => {
    reader.seek(0);
    return value();
  };
  expect(read(() => reader.readVector3xzy())).toMatchObject({ x: 1, y: 3, z: 2 });
  // The stored 1 is w, which `toArray` puts last.
  expect(read(() => reader.readQuatwxyz()).toArray()).toEqual([2, 3, 4, 1]);
  expect(read(() => reader.readColor4())).toEqual({ r: 1, g: 2, b: 3, a: 4 });
});

test.each<[string, (reader: BinaryReader) => unknown]>([
  ['signed bytes', (r) => r.readInt8()],
  ['floats', (r) => r.readFloat()],
  ['aligned arrays', (r) => r.readUint32Array(1)],
  ['shared bytes', (r) => r.readUint8Array(1)],
])('refuses %s past the end, where unsigned numbers are zero', (_, read) => {
  const reader = bytes(1, 2, 3, 4);
  // Exactly at the end, where even a single byte is too many.
  reader.seek(4);
  expect(() => read(reader)).toThrow(RangeError);
  // The failed read before it doesn't keep the reader from being used again.
  expect(reader.readUint8()).toBe(0);
});
