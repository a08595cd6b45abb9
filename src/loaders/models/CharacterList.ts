import type { BinaryReader } from '../../util/BinaryReader';
import { loadRecord } from '../reading/loadRecord';
import { readRecords } from '../reading/readRecords';
import type { FailureCallback } from '../types';

/** An effect that hangs on a bone: an index into the list's effect paths. */
export interface Effect {
  boneIdx: number;
  effectIdx: number;
}

/** What a character looks like. Indices point into the list's paths, model numbers into the NPC model list. */
export interface Character {
  skeletonIdx: number;
  name: string;
  models: number[];
  /** From motion slot to index into the motion paths. */
  animations: Map<number, number>;
  effects: Effect[];
}

/** The looks of all characters by number (CHR). An index beyond its list means that there is no such file. */
export class CharacterList {
  readonly skeletons: string[];
  readonly animations: string[];
  readonly effects: string[];
  /** Null where a number is not taken. */
  readonly characters: (Character | null)[];

  constructor(reader: BinaryReader) {
    this.skeletons = readList(reader, readPath);
    this.animations = readList(reader, readPath);
    this.effects = readList(reader, readPath);
    this.characters = readList(reader, readCharacter);
  }

  static load(path: string, callback: (list: CharacterList) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (reader) => new CharacterList(reader), callback, errorCallback);
  }
}

function readList<T>(reader: BinaryReader, readItem: (reader: BinaryReader) => T): T[] {
  return readRecords(reader, reader.readUint16(), readItem);
}

const readPath = (reader: BinaryReader) => reader.readStr();
const readNumber = (reader: BinaryReader) => reader.readUint16();
const readPair = (reader: BinaryReader): [number, number] => [reader.readUint16(), reader.readUint16()];

function readCharacter(reader: BinaryReader): Character | null {
  if (reader.readUint8() === 0) return null;
  return {
    skeletonIdx: reader.readUint16(),
    name: reader.readStr(),
    models: readList(reader, readNumber),
    animations: new Map(readList(reader, readPair)),
    effects: readList(reader, readPair).map(([boneIdx, effectIdx]) => ({ boneIdx, effectIdx })),
  };
}

declare global {
  var CharacterList: typeof import('./CharacterList').CharacterList;
}
globalThis.CharacterList = CharacterList;
