import type { BinaryReader } from '../../util/BinaryReader';
import { loadRecord } from '../loadRecord';
import type { FailureCallback } from '../types';

/** Ground heights on a regular grid over a chunk, row by row from its north-west corner. */
export class HeightmapData {
  width = 0;
  height = 0;
  gridCount = 0;
  patchSize = 0;
  /** Centimetres. */
  map: ArrayLike<number> = [];

  static load(path: string, callback: (heights: HeightmapData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, HeightmapData._parse, callback, errorCallback);
  }

  static _parse(file: BinaryReader): HeightmapData {
    const heights = new HeightmapData();
    heights.width = file.readUint32();
    heights.height = file.readUint32();
    heights.gridCount = file.readUint32();
    heights.patchSize = file.readFloat();
    const map = file.readFloatArray(heights.width * heights.height);
    // Whoever stood there would be nowhere.
    if (!map.every(Number.isFinite)) throw new RangeError('some places have no height');
    heights.map = map;
    return heights;
  }
}

declare global {
  var HeightmapData: typeof import('./HeightmapData').HeightmapData;
}
globalThis.HeightmapData = HeightmapData;
