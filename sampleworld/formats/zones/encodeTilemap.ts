/*
 * Writes width and height, then seven bytes for each entry of the map in its own order, with no
 * count before them.
 */
import type { TilemapData } from '#src/loaders/zones/TilemapData';
import { ByteWriter } from '../ByteWriter';

/** Encodes a chunk's ground tiles (TIL). */
export function encodeTilemap({ width, height, map }: Pick<TilemapData, keyof TilemapData>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32(width, height);
  for (const { brush, index, set, number } of map) out.u8(brush).u8(index).u8(set).u32(number);
  return out.toBytes();
}
