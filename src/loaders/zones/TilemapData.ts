import type { BinaryReader } from '../../util/BinaryReader';
import { refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback } from '../types';

/** Which tile covers a block of the ground: `number` is the tile's place in the zone's list. */
interface GroundTile {
  brush: number;
  index: number;
  set: number;
  number: number;
}

/** The tiles of a chunk's ground, one for each block, row by row from its north-west corner. */
export class TilemapData {
  width = 0;
  height = 0;
  map: GroundTile[] = [];

  static load(path: string, callback: (tiles: TilemapData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, TilemapData._parse, callback, errorCallback);
  }

  static _parse(file: BinaryReader): TilemapData {
    const tiles = new TilemapData();
    tiles.width = file.readUint32();
    tiles.height = file.readUint32();
    tiles.map = readRecords(file, tiles.width * tiles.height, () => ({
      brush: file.readUint8(),
      index: file.readUint8(),
      set: file.readUint8(),
      number: file.readUint32(),
    }));
    if (tiles.map.length === 0) refuseDamage(file);
    return tiles;
  }
}

declare global {
  var TilemapData: typeof import('./TilemapData').TilemapData;
}
globalThis.TilemapData = TilemapData;
