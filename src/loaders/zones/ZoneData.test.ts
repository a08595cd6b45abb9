/*
 * Checks with a small file built in memory that lists from repeated blocks are joined in file
 * order, and that an unknown block between them costs only a warning.
 */
import { expect, test, vi } from 'vitest';
import { type Block, writeBlocks } from '#sampleworld/formats/zones/writeBlocks';
import { BinaryReader } from '../../util/BinaryReader';
import { ZONE_BLOCK, ZoneData } from './ZoneData';

test('blocks may repeat, and one of an unknown kind is passed over', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const textures = (name: string): Block => [ZONE_BLOCK.TEXTURES, (out) => out.u32(1).u8(8).strLen(name, 8)];
  // Read as a count, the number in block 7 would ask for four billion records. B stands before A,
  // so a sorted list would fail too.
  const file = writeBlocks([textures('B'), [7, (out) => out.u32(4_000_000_000)], textures('A')]);
  expect(ZoneData._parse(new BinaryReader(file.buffer)).textures).toEqual(['B', 'A']);
  expect(warn.mock.calls).toEqual([['Encountered unknown QON block type:', 7]]);
});
