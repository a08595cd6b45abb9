/*
 * Checks the byte layout and edge cases of TorvPacket, mostly by writing values and reading them
 * back from the same packet. Writes move `dataLength` and reads move `readPos`, so neither
 * disturbs the other. The item test plants raw bytes instead.
 */
import { expect, test } from 'vitest';
import { Int64 } from '../types/Int64';
import { TorvPacket } from './TorvPacket';

test('numbers go out cut to their width, and texts can never end early', () => {
  const packet = new TorvPacket(0x1234);
  packet.addUint8(300);
  packet.addInt8(200);
  packet.addInt16(-12345.7);
  packet.addUint16(Number.NaN);
  packet.addUint64(new Int64(1, 2));
  // The low byte of both special letters is zero
  packet.addString('aĀ一é');
  packet.addString('', true);
  // 300 keeps its low byte 0x2c, 200 becomes 0xc8, and -12345 is 0xcfc7, lowest byte first.
  expect(packet.toString(4)).toBe('2c c8 c7 cf');
  expect(packet.toBuffer().slice(0, 4)).toEqual(new Uint8Array([25, 0, 0x34, 0x12]));

  packet.skip(6);
  expect(packet.getUint32(6)).toBe(1);
  expect(packet.readUint64()).toEqual(new Int64(1, 2));
  expect(packet.readString()).toBe('a??é');
  expect(packet.isReadEof()).toBe(true);
});

test('a float that is no number reads as one', () => {
  const packet = new TorvPacket(1);
  for (const value of [Number.NaN, Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY]) packet.addFloat(value);
  const read = [packet.readFloat(), packet.readFloat(), packet.readFloat()];
  // NaN falls to 0, the infinities to the largest finite floats.
  expect(read.map((value) => Number.isFinite(value) && Math.sign(value))).toEqual([0, 1, -1]);
});

test('a write past the capacity fails and leaves the packet as it was', () => {
  const packet = new TorvPacket(1, 5);
  packet.addUint32(1);
  // 4 + 2 passes 5, and the check runs before a byte is written.
  expect(() => packet.addUint16(1)).toThrow(RangeError);
  expect(packet.dataLength).toBe(4);
});

test('an item on the ground has its fixed layout and lies in metres', () => {
  const packet = new TorvPacket(1, 86);
  // Byte n holds n, so a value spells its own offset: 0x5352 comes from bytes 82 and 83.
  packet.data.set([...packet.data.keys()]);
  packet.setFloat(0, 250);
  packet.setFloat(4, -100);
  const drop = packet.readDropItem();
  expect(packet.readPos).toBe(86);
  expect(drop.position).toMatchObject({ x: 2.5, y: -1 });
  expect(drop).toMatchObject({ objectIdx: 0x5352, ownerObjectIdx: 0x5554 });
  expect(drop.item).toMatchObject({ itemType: 0x0908, color: 0x19181716, location: 51, money: 0x51504f4e });
});
