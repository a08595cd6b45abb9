import type { BinaryReader } from '../../util/BinaryReader';
import { noteDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { countPresent } from '../reading/readRecords';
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
    heights.map = readHeights(file, heights.width, heights.height);
    return heights;
  }
}

/** Whoever stood on a place without a height would be nowhere: it takes the height of the place north or west of it. */
function readHeights(file: BinaryReader, width: number, height: number): Float32Array {
  const count = width * height;
  const stored = file.readFloatArray(countPresent(file, count, Float32Array.BYTES_PER_ELEMENT));
  if (stored.length === count && stored.every(Number.isFinite)) return stored;

  const sound = stored.filter(Number.isFinite);
  if (sound.length < count / 2) throw new RangeError('most places have no height');
  noteDamage(file, 'some places have no height');
  const map = new Float32Array(count);
  for (let i = 0; i < count; i++) {
    map[i] = Number.isFinite(stored[i]) ? stored[i] : (map[i - width] ?? map[i - 1] ?? sound[0]);
  }
  return map;
}

declare global {
  var HeightmapData: typeof import('./HeightmapData').HeightmapData;
}
globalThis.HeightmapData = HeightmapData;
