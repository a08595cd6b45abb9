import type { BinaryReader } from '../../util/BinaryReader';
import { ENDS_EARLY, isPastEnd, noteDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import type { FailureCallback } from '../types';

/** A grid of short texts (STB): the game's rules and content. A row is decoded when it is first asked for. */
export class DataTable {
  readonly reader: BinaryReader;
  readonly rowCount: number;
  readonly columnCount: number;
  readonly rowHeight: number;
  /** Where each row's first cell begins. */
  readonly offsets: Uint32Array;
  readonly rowCache = new Map<number, readonly string[]>();
  readonly #absentRow: readonly string[];

  constructor(reader: BinaryReader, path: string) {
    const magic = reader.readStrLen(4);
    if (magic !== 'STB1') throw new Error(`Unsupported STB magic header ${magic} in ${path}`);
    const dataOffset = reader.readUint32();
    this.reader = reader;
    // The file counts its heading row and column too.
    this.rowCount = Math.max(reader.readUint32() - 1, 0);
    this.columnCount = Math.max(reader.readUint32() - 1, 0);
    this.rowHeight = reader.readUint32();

    const size = reader.buffer.length;
    if (this.rowCount > size || this.columnCount > size) {
      throw new Error(`${this.rowCount} rows of ${this.columnCount} cells can't lie in the ${size} bytes of ${path}`);
    }
    this.offsets = findRows(reader, dataOffset, this.rowCount, this.columnCount);
    this.#absentRow = new Array(this.columnCount).fill('');
  }

  static load(path: string, callback: (table: DataTable) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (reader) => new DataTable(reader, path), callback, errorCallback);
  }

  /** The cells of a row; of a row that the table lacks, empty ones. */
  row(index: number): readonly string[] {
    const known = this.rowCache.get(index);
    if (known) return known;
    const offset = this.offsets[index];
    // What a damaged file lacks shares one list too: it may claim more and wider rows than memory has room for.
    if (!(offset < this.reader.buffer.length)) return this.#absentRow;

    this.reader.seek(offset);
    const cells: string[] = [];
    for (let column = 0; column < this.columnCount; column++) {
      const cell = this.reader.readUint16Str();
      // Half of a number would be another number.
      cells.push(isPastEnd(this.reader) ? '' : cell);
    }
    this.rowCache.set(index, cells);
    return cells;
  }

  item(row: number, column: number): string {
    return this.row(row)[column] ?? '';
  }
}

/** Walks the cells' lengths alone. Rows that a cut file has lost all begin at its end, so their cells read as empty. */
function findRows(reader: BinaryReader, start: number, rowCount: number, columnCount: number): Uint32Array {
  const bytes = reader.buffer;
  let cellsLeft = rowCount * columnCount;
  const offsets = new Uint32Array(rowCount).fill(bytes.length);
  let pos = start;
  for (let row = 0; row < rowCount && pos < bytes.length; row++) {
    offsets[row] = pos;
    for (let column = 0; column < columnCount && pos < bytes.length; column++) {
      pos += 2 + (bytes[pos] | (bytes[pos + 1] << 8));
      cellsLeft--;
    }
  }
  if (cellsLeft > 0 || pos > bytes.length) noteDamage(reader, ENDS_EARLY);
  return offsets;
}

declare global {
  var DataTable: typeof import('./DataTable').DataTable;
}
globalThis.DataTable = DataTable;
