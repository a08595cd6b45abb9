import type { LightmapData } from '#src/loaders/zones/LightmapData';
import { ByteWriter } from '../ByteWriter';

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
