import type { BinaryReader } from '../../util/BinaryReader';
import { ENDS_EARLY, noteDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { checkCount, countPresent } from '../reading/readRecords';
import type { FailureCallback } from '../types';

const LANGUAGE = {
  KOREAN: 0,
  ENGLISH: 1,
  JAPANESE: 2,
  CHINESE_TRADITIONAL: 3,
  CHINESE_SIMPLIFIED: 4,
} as const;

/** Which strings an entry has; a bit set. */
const FORMAT = { STL_TEXT: 1, STL_COMMENT: 2, STL_QUEST: 4 } as const;

const FORMATS = new Map<string, number>([
  ['NRST01', FORMAT.STL_TEXT],
  ['ITST01', FORMAT.STL_TEXT | FORMAT.STL_COMMENT],
  ['QEST01', FORMAT.STL_TEXT | FORMAT.STL_COMMENT | FORMAT.STL_QUEST],
]);

/** The fourth kind: one string for each entry, in one language, all in a row. */
const SEQUENTIAL = 'I_NUM';

const SMALLEST_KEY = 5;

/** A name, with a description or a quest's two objectives where the table has them. */
export interface Entry {
  text: string;
  comment?: string;
  quest1?: string;
  quest2?: string;
}

/** Names and texts by key or number (STL). Every lookup decodes its own entry from the file. */
export class StringTable {
  static readonly LANGUAGE = LANGUAGE;
  static readonly FORMAT = FORMAT;

  readonly rh: BinaryReader;
  readonly format: number;
  readonly keys = new Map<string, number>();
  /** For each language, where each entry's strings begin. */
  readonly offsets: ArrayLike<number>[] = [];
  readonly useLanguage: number = LANGUAGE.ENGLISH;
  /** Everything that begins somewhere, sorted: no entry reaches beyond the next one. */
  readonly bounds: Uint32Array;
  readonly fileEnd: number;

  constructor(rh: BinaryReader, path: string) {
    this.rh = rh;
    this.fileEnd = rh.buffer.length;
    const magic = rh.readVarLengthStr();
    const sequential = magic === SEQUENTIAL;
    const format = sequential ? FORMAT.STL_TEXT : FORMATS.get(magic);
    if (format === undefined) throw new Error(`Unsupported STL magic header ${magic} in ${path}`);
    this.format = format;

    const count = checkCount(rh, rh.readUint32(), SMALLEST_KEY);
    for (let entry = 0; entry < count; entry++) {
      this.keys.set(rh.readVarLengthStr(), entry);
      rh.skip(4);
    }
    this.bounds = sequential ? this.#walkStrings(count) : this.#readLanguages(count);
    if (count > 0 && this.offsets.some((starts) => starts[count - 1] >= this.fileEnd)) noteDamage(rh, ENDS_EARLY);
  }

  static load(path: string, callback: (table: StringTable) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (rh) => new StringTable(rh, path), callback, errorCallback);
  }

  /** The strings of an entry, all empty where the table lacks it. */
  getById(id: number): Entry {
    const start = this.offsets[this.useLanguage]?.[id] ?? this.fileEnd;
    const end = this.#endOf(start);
    this.rh.seek(start);
    const entry: Entry = { text: this.#readString(end) };
    if (this.format & FORMAT.STL_COMMENT) entry.comment = this.#readString(end);
    if (this.format & FORMAT.STL_QUEST) {
      entry.quest1 = this.#readString(end);
      entry.quest2 = this.#readString(end);
    }
    return entry;
  }

  getByKey(key: string): Entry {
    return this.getById(this.keys.get(key) ?? -1);
  }

  #readLanguages(count: number): Uint32Array {
    const { rh } = this;
    const languages = checkCount(rh, rh.readUint32(), 4);
    if (languages * count > this.fileEnd) throw new RangeError(`${languages} languages don't fit into the file`);
    const bounds = new Uint32Array(languages * (count + 1));
    for (let language = 0; language < languages; language++) {
      const table = rh.readUint32();
      const next = rh.tell();
      rh.seek(table);
      const present = countPresent(rh, count, 4);
      const offsets = present > 0 ? rh.readUint32Array(present) : new Uint32Array();
      rh.seek(next);
      this.offsets.push(offsets);
      bounds.set(offsets, language * (count + 1));
      bounds[language * (count + 1) + count] = table;
    }
    return bounds.sort();
  }

  #walkStrings(count: number): Uint32Array {
    const bounds = new Uint32Array(count + 1).fill(this.fileEnd);
    for (let entry = 0; entry < count; entry++) {
      bounds[entry] = this.rh.tell();
      this.rh.skip(this.#readLength(this.fileEnd));
    }
    this.offsets[LANGUAGE.ENGLISH] = bounds.subarray(0, count);
    return bounds;
  }

  /** The smallest bound after the start. */
  #endOf(start: number): number {
    let low = 0;
    let high = this.bounds.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (this.bounds[middle] > start) high = middle;
      else low = middle + 1;
    }
    return Math.min(this.bounds[low] ?? this.fileEnd, this.fileEnd);
  }

  #readString(end: number): string {
    const text = this.rh.readStrLen(this.#readLength(end));
    // Some tables were rewritten with one length byte only; the other one then stands in front of the text.
    let start = 0;
    while (text.charCodeAt(start) >= 1 && text.charCodeAt(start) <= 4) start++;
    return start === 0 ? text : text.slice(start);
  }

  /**
   * Lengths from 128 on take two bytes, seven bits in each. In rewritten tables they take one, so the second byte
   * counts only while it can't be a letter, and no string passes the end of its entry.
   */
  #readLength(end: number): number {
    const { rh } = this;
    if (rh.tell() >= end) return 0;
    let length = rh.readUint8();
    if (length >= 0x80 && rh.tell() < end && rh.buffer[rh.tell()] < 0x20) {
      length = length - 0x80 + 128 * rh.readUint8();
    }
    return Math.min(length, end - rh.tell());
  }
}

declare global {
  var StringTable: typeof import('./StringTable').StringTable;
}
globalThis.StringTable = StringTable;
