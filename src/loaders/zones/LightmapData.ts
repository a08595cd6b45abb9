import type { BinaryReader } from '../../util/BinaryReader';
import { refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback } from '../types';

/** Where a part of an object finds its light: in one cell of a square grid over a lightmap texture. */
interface LightmapPart {
  name: string;
  filePath: string;
  lightmapIndex: number;
  pixelsPerObject: number;
  /** Cells of the texture across and down. */
  objectsPerRow: number;
  /** The part's cell, row by row from the top left. */
  objectIndex: number;
}

export interface LightmapObject {
  /** By the part's number in its model. */
  parts: Map<number, LightmapPart>;
}

/** The baked light of a chunk's buildings or decorations. */
export class LightmapData {
  /** By the object's place in the chunk's list of its kind. */
  objects = new Map<number, LightmapObject>();
  /** Paths. */
  textures: string[] = [];

  static load(path: string, callback: (light: LightmapData) => void, errorCallback?: FailureCallback | null): void {
    loadRecord(path, (file) => LightmapData._parse(file, path), callback, errorCallback);
  }

  static _parse(file: BinaryReader, path: string): LightmapData {
    const folder = path.slice(0, path.lastIndexOf('/') + 1);
    const light = new LightmapData();
    readRecords(file, file.readUint32(), () => {
      const partCount = file.readUint32();
      const number = file.readUint32();
      const parts = new Map<number, LightmapPart>();
      readRecords(file, partCount, () => readPart(file, parts));
      light.objects.set(number - 1, { parts });
    });
    light.textures = readRecords(file, file.readUint32(), () => folder + file.readUint8Str());
    if (light.textures.length === 0) refuseDamage(file);
    return light;
  }
}

function readPart(file: BinaryReader, parts: Map<number, LightmapPart>): void {
  const name = file.readUint8Str();
  const number = file.readUint32();
  const part = {
    name,
    filePath: file.readUint8Str(),
    lightmapIndex: file.readUint32(),
    pixelsPerObject: file.readUint32(),
    objectsPerRow: file.readUint32(),
    objectIndex: file.readUint32(),
  };
  // Without cells there is no place to look at, and the part is lit like one that the file doesn't list.
  if (part.objectsPerRow > 0) parts.set(number, part);
}

declare global {
  var LightmapData: typeof import('./LightmapData').LightmapData;
}
globalThis.LightmapData = LightmapData;
