import type { BinaryReader } from '../../util/BinaryReader';
import { ENDS_EARLY, isPastEnd, noteDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import type { FailureCallback } from '../types';

/** The column of the language that the client shows. */
const LANG_EN = 2;

/** Texts by row and language (LTB), several megabytes of them: only the one that is asked for is decoded. */
export class LangTable {
  static readonly LANG_EN = LANG_EN;

  readonly columns: number;
  readonly rows: number;
  readonly _offsets: Uint32Array;
  /** In UTF-16 units. */
  readonly _sizes: Uint16Array;
  readonly _dataStart: number;
  readonly _view: DataView;

  constructor(reader: BinaryReader) {
    this.columns = reader.readUint32();
    this.rows = reader.readUint32();
    const cells = this.columns * this.rows;
    const size = reader.buffer.length;
    // A table that lost its tail still opens, so this refuses only what no file of this size has ever held.
    if (cells > size) throw new RangeError(`${this.rows} rows of ${this.columns} texts can't lie in ${size} bytes`);
    this._offsets = new Uint32Array(cells);
    this._sizes = new Uint16Array(cells);
    for (let cell = 0; cell < cells; cell++) {
      this._offsets[cell] = reader.readUint32();
      this._sizes[cell] = reader.readUint16();
      if (this._sizes[cell] > 0 && this._offsets[cell] + 2 * this._sizes[cell] > size) noteDamage(reader, ENDS_EARLY);
    }
    if (isPastEnd(reader)) noteDamage(reader, ENDS_EARLY);
    this._dataStart = reader.tell();
    this._view = reader.view;
  }

  static load(path: string, callback: (table: LangTable) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (reader) => new LangTable(reader), callback, errorCallback);
  }

  /** The text of a cell; null where the table has none. */
  getString(row: number, column = LANG_EN): string | null {
    if (!(row >= 0 && row < this.rows && column >= 0 && column < this.columns)) return null;
    const cell = row * this.columns + column;
    const start = this._offsets[cell];
    if (this._sizes[cell] === 0 || start < this._dataStart) return null;

    let text = '';
    const end = Math.min(start + 2 * this._sizes[cell], this._view.byteLength - 1);
    for (let at = start; at < end; at += 2) {
      const unit = this._view.getUint16(at, true);
      if (unit === 0) break;
      text += String.fromCharCode(unit);
    }
    return text;
  }
}

declare global {
  var LangTable: typeof import('./LangTable').LangTable;
}
globalThis.LangTable = LangTable;
