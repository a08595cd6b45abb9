/*
 * Writes a zone as five blocks, each a type paired with a function for its body, and leaves the
 * directory and the offsets to writeBlocks. Blocks lie in the order of this list, and the lists of
 * spawns, textures and tiles each start with their count.
 */
import { ZONE_BLOCK, type ZoneData } from '#src/loaders/zones/ZoneData';
import { writeBlocks } from './writeBlocks';

/** Encodes a zone's description (QON). */
export function encodeZone(zone: Pick<ZoneData, keyof ZoneData>): Uint8Array<ArrayBuffer> {
  return writeBlocks([
    [
      ZONE_BLOCK.INFO,
      (out) =>
        out.u32(zone.type, zone.width, zone.height, zone.gridCount).f32(zone.gridSize).u32(zone.startX, zone.startY),
    ],
    [
      ZONE_BLOCK.SPAWN_POINTS,
      (out) => {
        out.u32(zone.spawns.length);
        for (const { position, name } of zone.spawns) out.position(position).u8Str(name);
      },
    ],
    [
      ZONE_BLOCK.TEXTURES,
      (out) => {
        out.u32(zone.textures.length);
        for (const path of zone.textures) out.u8Str(path);
      },
    ],
    [
      ZONE_BLOCK.TILES,
      (out) => {
        out.u32(zone.tiles.length);
        // Seven 32-bit numbers, so 28 bytes a tile, with the blend flag as 1 or 0.
        for (const { layer1, layer2, offset1, offset2, blend, rotation, type } of zone.tiles) {
          out.u32(layer1, layer2, offset1, offset2, Number(blend), rotation, type);
        }
      },
    ],
    [
      ZONE_BLOCK.ECONOMY,
      (out) => {
        out.u8Str(zone.name).u32(Number(zone.underground));
        out.u8Str(zone.backgroundMusicPath).u8Str(zone.skyPath);
      },
    ],
  ]);
}
