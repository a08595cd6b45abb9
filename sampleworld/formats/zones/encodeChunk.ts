/*
 * Collects the parts of a map chunk as blocks, each a type and a function that writes its body,
 * and hands them to writeBlocks together. Most kinds are lists of placed objects: writeObject puts
 * down the common fields and returns the writer, so that the fields special to a kind can be
 * chained on. Water planes and water patches have layouts of their own.
 */
import type { Vector3 } from 'three';
import { CHUNK_BLOCK, type ChunkSpawn, type MapObject, type ZoneChunkData } from '#src/loaders/zones/ZoneChunkData';
import type { ByteWriter } from '../ByteWriter';
import { type Block, writeBlocks } from './writeBlocks';

/** Encodes a chunk's object list (IFO). Lists that are empty get no block. */
export function encodeChunk(chunk: Partial<ZoneChunkData>): Uint8Array<ArrayBuffer> {
  const blocks: Block[] = [];
  // Queues a block and writes nothing yet; the body runs when its function is called with a
  // writer.
  const list = <T>(type: number, records: readonly T[] | undefined, write: (out: ByteWriter, record: T) => unknown) => {
    if (!records?.length) return;
    blocks.push([
      type,
      (out) => {
        // The water size belongs to the whole list and comes once, before the count.
        if (type === CHUNK_BLOCK.WATER_PLANE) out.f32(chunk.waterSize ?? 0);
        out.u32(records.length);
        for (const record of records) write(out, record);
      },
    ]);
  };
  list(CHUNK_BLOCK.OBJECT, chunk.objects, writeObject);
  list(CHUNK_BLOCK.BUILDING, chunk.buildings, writeObject);
  list(CHUNK_BLOCK.ANIMATION, chunk.animations, writeObject);
  list(CHUNK_BLOCK.WARP_POINT, chunk.warps, writeObject);
  list(CHUNK_BLOCK.COLLISION_OBJECT, chunk.collisions, writeObject);
  list(CHUNK_BLOCK.NPC, chunk.npcs, (out, npc) => writeObject(out, npc).u32(npc.aiIndex).u8Str(npc.conFilePath));
  list(CHUNK_BLOCK.SOUND, chunk.sounds, (out, sound) =>
    writeObject(out, sound).u8Str(sound.filePath).u32(sound.range, sound.interval),
  );
  list(CHUNK_BLOCK.EFFECT, chunk.effects, (out, effect) => writeObject(out, effect).u8Str(effect.filePath));
  list(CHUNK_BLOCK.EVENT_OBJECT, chunk.events, (out, event) =>
    writeObject(out, event).u8Str(event.funcName).u8Str(event.conFilePath),
  );
  list(CHUNK_BLOCK.MONSTER_SPAWN, chunk.monsterSpawns, (out, spawn) => {
    writeObject(out, spawn).u8Str(spawn.name);
    writeSpawns(out, spawn.normal);
    writeSpawns(out, spawn.tactical);
    out.u32(spawn.interval, spawn.limit, spawn.range, spawn.tacticalPoints);
  });
  // A water plane has no common object fields, just two corners of three floats each.
  list(CHUNK_BLOCK.WATER_PLANE, chunk.waterPlanes, (out, { start, end }) => out.f32(...xzy(start), ...xzy(end)));
  const { waterPatches } = chunk;
  // The patches are a single object with a grid, not a list, so no count of records comes first
  // and an empty grid still gets its block.
  if (waterPatches) {
    const write = (out: ByteWriter) => {
      writeObject(out, waterPatches).u32(waterPatches.width, waterPatches.height);
      for (const { hasWater, height, type, id, unknown } of waterPatches.patches) {
        out.u8(Number(hasWater)).f32(height).u32(type, id, unknown);
      }
    };
    blocks.push([CHUNK_BLOCK.WATER_PATCH, write]);
  }
  return writeBlocks(blocks);
}

function writeObject(out: ByteWriter, object: MapObject): ByteWriter {
  const { mapPosition, rotation, position, scale } = object;
  out.u8Str(object.name).u16(object.warpId, object.eventId).u32(object.objectType, object.objectId);
  // The shift makes the coordinates unsigned 32-bit integers: -1 becomes 4294967295, and a
  // fraction is dropped.
  out.u32(mapPosition.x >>> 0, mapPosition.y >>> 0);
  // Here w comes last.
  out.f32(rotation.x, rotation.y, rotation.z, rotation.w);
  return out.position(position).f32(...scale.toArray());
}

function writeSpawns(out: ByteWriter, spawns: readonly ChunkSpawn[]): void {
  out.u32(spawns.length);
  for (const { name, monster, count } of spawns) out.u8Str(name).u32(monster, count);
}

/**
 * Swaps the second and third coordinates, so (1, 2, 3) goes out as 1, 3, 2.
 */
function xzy({ x, y, z }: Vector3): number[] {
  return [x, z, y];
}
