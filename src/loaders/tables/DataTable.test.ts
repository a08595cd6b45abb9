/*
 * Encodes small grids in memory and checks what a DataTable gives back for sound, shifted, cut and
 * randomly damaged bytes. `open` parses bytes directly, while the damage run goes through
 * `DataTable.load`. Both rely on one rule: a lacking row reads as empty texts in full width.
 */
import { expect, test } from 'vitest';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { DataTable } from './DataTable';

const open = (bytes: Uint8Array) => new DataTable(new BinaryReader(bytes.slice().buffer), 'LIST_TEST.STB');

test('gives the rows back, and empty texts for what it lacks', () => {
  const table = open(encodeDataTable([['1', 'Caf\xe9'], ['ab\0cd', 'next'], []]));
  expect([table.rowCount, table.columnCount]).toEqual([3, 2]);
  expect([0, 1, 2, 3, -1].map((row) => table.row(row))).toEqual([
    ['1', 'Caf\xe9'],
    ['ab', 'next'],
    ['', ''],
    ['', ''],
    ['', ''],
  ]);
  // The same array must come back, since `cellNumbers` keys its results by the row object.
  expect(table.row(1)).toBe(table.row(1));
  expect(table.item(0, 2)).toBe('');
  expect(open(encodeDataTable([])).rowCount).toBe(0);
});

test('skips whatever lies before the data', () => {
  const file = encodeDataTable([['here']]);
  const moved = new Uint8Array([...file.slice(0, 20), 9, 9, 9, ...file.slice(20)]);
  // Byte 4 is the low byte of the data offset, which must grow by the three bytes put in behind
  // the 20 header bytes.
  moved[4] += 3;
  expect(open(moved).item(0, 0)).toBe('here');
});

test('a table that lost its tail still opens, and none damages more than itself', () => {
  const rows = Array.from({ length: 40 }, (_, row) => [`${row}`, 'name'.repeat(row % 5), '']);
  const file = encodeDataTable(rows);
  const cut = open(file.slice(0, file.length >> 1));
  expect([cut.rowCount, cut.item(3, 1), cut.item(39, 0)]).toEqual([40, 'namenamename', '']);
  // Both rows begin past the cut, so they share the one absent row.
  expect(cut.row(39)).toBe(cut.row(38));

  checkDamagedFiles<DataTable>({
    file,
    load: (path, callback, errorCallback) => DataTable.load(path, callback, errorCallback),
    use: (table) => {
      for (const row of [0, 1, 20, table.rowCount - 1, table.rowCount]) {
        if (table.row(row).length !== table.columnCount) throw new TypeError(`row ${row} has lost cells`);
      }
    },
  });
  expect(() => open(encodeDataTable([]).fill(88, 0, 4))).toThrow('Unsupported STB magic header XXXX in LIST_TEST.STB');
});
