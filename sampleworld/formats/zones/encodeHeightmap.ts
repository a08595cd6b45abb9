/*
 * Writes the grid's dimensions and patch size, then the heights as floats in the order in which
 * the map holds them, without a count.
 */
import type { HeightmapData } from '#src/loaders/zones/HeightmapData';
import { ByteWriter } from '../ByteWriter';

/** Encodes a chunk's heights (HIM). */
export function encodeHeightmap(heights: Pick<HeightmapData, keyof HeightmapData>): Uint8Array<ArrayBuffer> {
  const { width, height, gridCount, patchSize, map } = heights;
  const out = new ByteWriter().u32(width, height, gridCount).f32(patchSize);
  for (let i = 0; i < map.length; i++) out.f32(map[i]);
  return out.toBytes();
}
