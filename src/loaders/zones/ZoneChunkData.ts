/*
 * Turns the object list of one zone chunk into typed lists, one for each kind of thing that stands
 * there. `load` passes `_parse` to the record loader; `_parse` walks through the file's blocks,
 * and `readBlock` picks the list by the block's type. Nearly all kinds begin with the same common
 * part, which `loadMapObject` reads before the fields of their own. Reads must follow the order of
 * the file, since each one moves the reader on. Objects and buildings keep their places even when
 * one of them is broken, because lightmaps refer to them by number.
 */
import type * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import { hasSoundNumbers, withSoundNumbers } from '../reading/brokenNumbers';
import { loadRecord } from '../reading/loadRecord';
import { readBlocks } from '../reading/readBlocks';
import { readPosition } from '../reading/readPosition';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback } from '../types';

/** Blocks of a chunk's object list. */
export const CHUNK_BLOCK = {
  INFO: 0,
  OBJECT: 1,
  NPC: 2,
  BUILDING: 3,
  SOUND: 4,
  EFFECT: 5,
  ANIMATION: 6,
  WATER_PATCH: 7,
  MONSTER_SPAWN: 8,
  WATER_PLANE: 9,
  WARP_POINT: 10,
  COLLISION_OBJECT: 11,
  EVENT_OBJECT: 12,
} as const;

/** The `objectId` of a broken object, which stays in its list only for the numbers of those behind it. */
export const NO_MODEL = -1;

/** What stands on a chunk has this in common. */
export interface MapObject {
  name: string;
  /** The gate's number, for warp markers. */
  warpId: number;
  eventId: number;
  objectType: number;
  /** A model's or a morph animation's number in the list of its kind. */
  objectId: number;
  mapPosition: THREE.Vector2;
  rotation: THREE.Quaternion;
  /** Metres from the zone's root. */
  position: THREE.Vector3;
  scale: THREE.Vector3;
}

interface ChunkNpc extends MapObject {
  aiIndex: number;
  conFilePath: string;
}

interface ChunkSound extends MapObject {
  filePath: string;
  range: number;
  interval: number;
}

interface ChunkEffect extends MapObject {
  filePath: string;
}

export interface ChunkEvent extends MapObject {
  /** The trigger's name. */
  funcName: string;
  conFilePath: string;
}

export interface ChunkSpawn {
  name: string;
  monster: number;
  count: number;
}

/**
 * The two lists are counted separately in the file, and either has its own entries of monster and
 * count.
 */
interface ChunkMonsterSpawn extends MapObject {
  normal: ChunkSpawn[];
  tactical: ChunkSpawn[];
  interval: number;
  limit: number;
  range: number;
  tacticalPoints: number;
}

interface WaterPatch {
  hasWater: boolean;
  height: number;
  type: number;
  id: number;
  unknown: number;
}

/**
 * One patch for each cell of the grid, so `patches` is meant to hold `width` times `height`
 * entries. A patch's own `height` is a level, not a count.
 */
interface WaterPatches extends MapObject {
  width: number;
  height: number;
  patches: WaterPatch[];
}

/** Corners as stored, the height in `z`. */
interface WaterPlane {
  start: THREE.Vector3;
  end: THREE.Vector3;
}

/** What stands on a chunk of a zone. Places in the lists are the objects' numbers in the chunk's lightmaps. */
export class ZoneChunkData {
  /**
   * Gives code that has only the class, such as by its global name, the block numbers too.
   */
  static readonly BLOCK_TYPE = CHUNK_BLOCK;

  objects: MapObject[] = [];
  npcs: ChunkNpc[] = [];
  buildings: MapObject[] = [];
  sounds: ChunkSound[] = [];
  effects: ChunkEffect[] = [];
  animations: MapObject[] = [];
  monsterSpawns: ChunkMonsterSpawn[] = [];
  /**
   * Comes with the water planes. If that block repeats, the last size holds, while the planes of
   * all of them are kept.
   */
  waterSize = 0;
  waterPlanes: WaterPlane[] = [];
  warps: MapObject[] = [];
  collisions: MapObject[] = [];
  events: ChunkEvent[] = [];
  /**
   * Stays undefined for a chunk without such a block; a later block replaces an earlier one.
   */
  waterPatches?: WaterPatches;

  static load(path: string, callback: (chunk: ZoneChunkData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, ZoneChunkData._parse, callback, errorCallback);
  }

  /**
   * `load` hands this over as a bare function, so it names its class and must not use `this`.
   */
  static _parse(file: BinaryReader): ZoneChunkData {
    const chunk = new ZoneChunkData();
    readBlocks(file, (block, type) => readBlock(block, type, chunk));
    return chunk;
  }

  /** Fills in what all objects have in common. */
  static loadMapObject<T extends object>(file: BinaryReader, object: T): T & MapObject {
    // The properties are evaluated as they are written, and that is the order in the file: moving
    // one line would give wrong values to it and to those after it. The given object itself is
    // filled and returned.
    return Object.assign(object, {
      name: file.readUint8Str(),
      warpId: file.readUint16(),
      eventId: file.readUint16(),
      objectType: file.readUint32(),
      objectId: file.readUint32(),
      mapPosition: file.readIntVector2(),
      rotation: file.readQuat(),
      position: readPosition(file),
      scale: file.readVector3(),
    });
  }
}

/**
 * Reads one block into the chunk. Lists are added to rather than replaced, so a type may occur
 * more than once.
 */
function readBlock(file: BinaryReader, type: number, chunk: ZoneChunkData): void {
  /** Appends a counted list of objects with what their kind adds to the common part. */
  const readInto = <T extends object>(list: (MapObject & T)[], readOwn: () => T) => {
    // The common part is an argument evaluated first, so it is read first. A field of the kind's
    // own overwrites a common one of the same name.
    const read = () => Object.assign(ZoneChunkData.loadMapObject(file, {}), readOwn());
    // Lightmaps are keyed by place. Were the second of three buildings dropped, the third would
    // move from place 2 to 1 and take the light meant for the broken one.
    const keepsPlaces = type === CHUNK_BLOCK.OBJECT || type === CHUNK_BLOCK.BUILDING;
    for (const object of readRecords(file, file.readUint32(), read)) {
      // An object that fails is left out, or, where places count, goes in as a copy with
      // `NO_MODEL`. The copy still has its broken numbers, so `objectId` must be looked at before
      // its position or scale.
      if (hasSoundNumbers(file, object)) list.push(object);
      else if (keepsPlaces) list.push({ ...object, objectId: NO_MODEL });
    }
  };
  // For kinds that consist of the common part alone.
  const nothing = () => ({});
  switch (type) {
    // Known but not used; the case keeps it from being reported as an unknown type.
    case CHUNK_BLOCK.INFO:
      break;
    case CHUNK_BLOCK.OBJECT:
      readInto(chunk.objects, nothing);
      break;
    case CHUNK_BLOCK.BUILDING:
      readInto(chunk.buildings, nothing);
      break;
    case CHUNK_BLOCK.ANIMATION:
      readInto(chunk.animations, nothing);
      break;
    case CHUNK_BLOCK.WARP_POINT:
      readInto(chunk.warps, nothing);
      break;
    case CHUNK_BLOCK.COLLISION_OBJECT:
      readInto(chunk.collisions, nothing);
      break;
    case CHUNK_BLOCK.NPC:
      readInto(chunk.npcs, () => ({ aiIndex: file.readUint32(), conFilePath: file.readUint8Str() }));
      break;
    case CHUNK_BLOCK.SOUND:
      readInto(chunk.sounds, () => ({
        filePath: file.readUint8Str(),
        range: file.readUint32(),
        interval: file.readUint32(),
      }));
      break;
    case CHUNK_BLOCK.EFFECT:
      readInto(chunk.effects, () => ({ filePath: file.readUint8Str() }));
      break;
    case CHUNK_BLOCK.EVENT_OBJECT:
      readInto(chunk.events, () => ({ funcName: file.readUint8Str(), conFilePath: file.readUint8Str() }));
      break;
    // Both spawn lists lie between the name and the four numbers, and their lengths vary, so they
    // must be read even by someone who needs only the numbers.
    case CHUNK_BLOCK.MONSTER_SPAWN:
      readInto(chunk.monsterSpawns, () => ({
        // It takes the place of the object's name.
        name: file.readUint8Str(),
        normal: readSpawns(file),
        tactical: readSpawns(file),
        interval: file.readUint32(),
        limit: file.readUint32(),
        range: file.readUint32(),
        tacticalPoints: file.readUint32(),
      }));
      break;
    case CHUNK_BLOCK.WATER_PATCH:
      chunk.waterPatches = readWaterPatches(file);
      break;
    // The size stands once, before the count of planes.
    case CHUNK_BLOCK.WATER_PLANE:
      chunk.waterSize = file.readFloat();
      chunk.waterPlanes = chunk.waterPlanes.concat(
        withSoundNumbers(file, readRecords(file, file.readUint32(), readWaterPlane)),
      );
      break;
    // An unknown type is only reported, and adds nothing to the chunk.
    default:
      console.warn('Encountered unknown IFO block type:', type);
  }
}

/**
 * `readRecords` passes it the reader, whereas the closures in `readBlock` use the one that they
 * were made with.
 */
function readWaterPlane(file: BinaryReader): WaterPlane {
  return { start: file.readVector3xzy(), end: file.readVector3xzy() };
}

function readSpawns(file: BinaryReader): ChunkSpawn[] {
  return readRecords(file, file.readUint32(), () => ({
    name: file.readUint8Str(),
    monster: file.readUint32(),
    count: file.readUint32(),
  }));
}

/**
 * The common part comes first, then the grid's size, then the patches: a grid of 4 by 3 asks for
 * 12 of them. Unlike the objects in `readInto`, this one is not checked for broken numbers here.
 */
function readWaterPatches(file: BinaryReader): WaterPatches {
  const object = ZoneChunkData.loadMapObject(file, {});
  const width = file.readUint32();
  const height = file.readUint32();
  const patches = readRecords(file, width * height, () => ({
    hasWater: file.readUint8() !== 0,
    height: file.readFloat(),
    type: file.readUint32(),
    id: file.readUint32(),
    unknown: file.readUint32(),
  }));
  return { ...object, width, height, patches };
}

declare global {
  var ZoneChunkData: typeof import('./ZoneChunkData').ZoneChunkData;
}
// Scripts that use the class without an import find it here, once this module has run.
globalThis.ZoneChunkData = ZoneChunkData;
