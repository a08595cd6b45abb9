/*
 * Reads the file that describes a zone as a whole into one `ZoneData`. `load` gives `_parse` to
 * the record loader, and `_parse` fills a fresh zone block by block, choosing the fields by the
 * block's type. Lists grow with each block of their type, while single values are overwritten by
 * the last one. What no block fills keeps its default.
 */
import type * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import { withSoundNumbers } from '../reading/brokenNumbers';
import { loadRecord } from '../reading/loadRecord';
import { readBlocks } from '../reading/readBlocks';
import { readPosition } from '../reading/readPosition';
import { readRecords } from '../reading/readRecords';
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
  /**
   * Stored as read, without a check against `TILE_ROTATION`, so other numbers can occur.
   */
  rotation: number;
  type: number;
}

/** What a zone is as a whole: its grid, its spawn points, and what its ground is made of. */
export class ZoneData {
  static readonly BLOCK = ZONE_BLOCK;
  static readonly TILE_ROTATION = TILE_ROTATION;

  /**
   * Comes from the `ECONOMY` block, together with `underground` and the two paths; without that
   * block the name stays empty and the zone counts as above ground.
   */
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
  /**
   * The ground tiles of a chunk refer to these by place, so their order must stay that of the
   * file.
   */
  tiles: ZoneTile[] = [];

  static load(path: string, callback: (zone: ZoneData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, ZoneData._parse, callback, errorCallback);
  }

  /**
   * Passed on as a bare function, so it can't rely on `this`. Within the callback everything is
   * read from `block`, not from `file`.
   */
  static _parse(file: BinaryReader): ZoneData {
    const zone = new ZoneData();
    readBlocks(file, (block, type) => {
      switch (type) {
        case ZONE_BLOCK.INFO:
          // These seven values lie one behind the other, so each read depends on those before it.
          zone.type = block.readUint32();
          zone.width = block.readUint32();
          zone.height = block.readUint32();
          zone.gridCount = block.readUint32();
          zone.gridSize = block.readFloat();
          zone.startX = block.readUint32();
          zone.startY = block.readUint32();
          break;
        case ZONE_BLOCK.SPAWN_POINTS:
          zone.spawns = zone.spawns.concat(
            withSoundNumbers(block, readRecords(block, block.readUint32(), readSpawnPoint)),
          );
          break;
        case ZONE_BLOCK.TEXTURES:
          // Tiles find their textures by place: the paths are joined in file order and none is
          // filtered out. A block with B and a later one with A give B, A.
          zone.textures = zone.textures.concat(readRecords(block, block.readUint32(), () => block.readUint8Str()));
          break;
        case ZONE_BLOCK.TILES:
          zone.tiles = zone.tiles.concat(readRecords(block, block.readUint32(), readTile));
          break;
        case ZONE_BLOCK.ECONOMY:
          zone.name = block.readUint8Str();
          // Takes four bytes for a yes or no; any number but 0 means yes.
          zone.underground = block.readUint32() !== 0;
          zone.backgroundMusicPath = block.readUint8Str();
          zone.skyPath = block.readUint8Str();
          break;
        // The type is reported and the zone left as it is; the blocks behind it are still read.
        default:
          console.warn('Encountered unknown QON block type:', type);
      }
    });
    return zone;
  }
}

function readSpawnPoint(file: BinaryReader): SpawnPoint {
  return { position: readPosition(file), name: file.readUint8Str() };
}

/**
 * Seven numbers of four bytes each, 28 bytes a tile, read in the order of these properties.
 */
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
// Makes the class reachable by its bare name for code that doesn't import it.
globalThis.ZoneData = ZoneData;
