import type * as THREE from 'three';
import { QQ_SCALE_IN } from '../../constants/units';
import type { BinaryReader } from '../../util/BinaryReader';
import { loadRecord } from '../loadRecord';
import { readBlocks } from '../readBlocks';
import { readRecords } from '../readRecords';
import type { FailureCallback } from '../types';

/** Blocks of a zone's file. */
export const ZONE_BLOCK = { INFO: 0, SPAWN_POINTS: 1, TEXTURES: 2, TILES: 3, ECONOMY: 4 } as const;

/** How a tile's second texture is turned. Any other number leaves it as it is. */
export const TILE_ROTATION = {
  NONE: 0,
  FLIP_HORIZONTAL: 2,
  FLIP_VERTICAL: 3,
  FLIP_BOTH: 4,
  CLOCKWISE_90: 5,
  COUNTER_CLOCKWISE_90: 6,
} as const;

interface SpawnPoint {
  /** Metres. */
  position: THREE.Vector3;
  name: string;
}

/** Two ground textures, one over the other: each is the sum of its layer and its offset in the list of textures. */
export interface ZoneTile {
  layer1: number;
  layer2: number;
  offset1: number;
  offset2: number;
  blend: boolean;
  rotation: number;
  type: number;
}

/** What a zone is as a whole: its grid, its spawn points, and what its ground is made of. */
export class ZoneData {
  static readonly BLOCK = ZONE_BLOCK;
  static readonly TILE_ROTATION = TILE_ROTATION;

  name = '';
  type = 0;
  width = 0;
  height = 0;
  gridCount = 0;
  gridSize = 0;
  startX = 0;
  startY = 0;
  underground = false;
  backgroundMusicPath = '';
  skyPath = '';
  spawns: SpawnPoint[] = [];
  /** Paths of the ground's textures. */
  textures: string[] = [];
  tiles: ZoneTile[] = [];

  static load(path: string, callback: (zone: ZoneData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, ZoneData._parse, callback, errorCallback);
  }

  static _parse(file: BinaryReader): ZoneData {
    const zone = new ZoneData();
    readBlocks(file, (type) => {
      switch (type) {
        case ZONE_BLOCK.INFO:
          zone.type = file.readUint32();
          zone.width = file.readUint32();
          zone.height = file.readUint32();
          zone.gridCount = file.readUint32();
          zone.gridSize = file.readFloat();
          zone.startX = file.readUint32();
          zone.startY = file.readUint32();
          break;
        case ZONE_BLOCK.SPAWN_POINTS:
          zone.spawns = zone.spawns.concat(readRecords(file, file.readUint32(), 13, readSpawnPoint));
          break;
        case ZONE_BLOCK.TEXTURES:
          zone.textures = zone.textures.concat(readRecords(file, file.readUint32(), 1, () => file.readUint8Str()));
          break;
        case ZONE_BLOCK.TILES:
          zone.tiles = zone.tiles.concat(readRecords(file, file.readUint32(), 28, readTile));
          break;
        case ZONE_BLOCK.ECONOMY:
          zone.name = file.readUint8Str();
          zone.underground = file.readUint32() !== 0;
          zone.backgroundMusicPath = file.readUint8Str();
          zone.skyPath = file.readUint8Str();
          break;
        default:
          console.warn('Encountered unknown QON block type:', type);
      }
    });
    return zone;
  }
}

function readSpawnPoint(file: BinaryReader): SpawnPoint {
  return { position: file.readVector3().multiplyScalar(QQ_SCALE_IN), name: file.readUint8Str() };
}

function readTile(file: BinaryReader): ZoneTile {
  return {
    layer1: file.readUint32(),
    layer2: file.readUint32(),
    offset1: file.readUint32(),
    offset2: file.readUint32(),
    blend: file.readUint32() !== 0,
    rotation: file.readUint32(),
    type: file.readUint32(),
  };
}

declare global {
  var ZoneData: typeof import('./ZoneData').ZoneData;
}
globalThis.ZoneData = ZoneData;
