import type { HeightmapData } from '../../../src/loaders/HeightmapData';
import type { LightmapData } from '../../../src/loaders/LightmapData';
import type { TilemapData } from '../../../src/loaders/TilemapData';
import { ByteWriter } from './ByteWriter';

/** Encodes a chunk's heights (HIM). */
export function encodeHeightmap(heights: Pick<HeightmapData, keyof HeightmapData>): Uint8Array<ArrayBuffer> {
  const { width, height, gridCount, patchSize, map } = heights;
  const out = new ByteWriter().u32(width, height, gridCount).f32(patchSize);
  for (let i = 0; i < map.length; i++) out.f32(map[i]);
  return out.toBytes();
}

/** Encodes a chunk's ground tiles (TIL). */
export function encodeTilemap({ width, height, map }: Pick<TilemapData, keyof TilemapData>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32(width, height);
  for (const { brush, index, set, number } of map) out.u8(brush).u8(index).u8(set).u32(number);
  return out.toBytes();
}

/** Encodes the places of a chunk's baked light (LIT). Textures lie in the file's own folder and are named without it. */
export function encodeLightmap({ objects, textures }: Pick<LightmapData, keyof LightmapData>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32(objects.size);
  for (const [place, { parts }] of objects) {
    out.u32(parts.size, place + 1);
    for (const [number, part] of parts) {
      out.u8Str(part.name).u32(number).u8Str(part.filePath);
      out.u32(part.lightmapIndex, part.pixelsPerObject, part.objectsPerRow, part.objectIndex);
    }
  }
  out.u32(textures.length);
  for (const name of textures) out.u8Str(name);
  return out.toBytes();
}
