/*
 * Checks which cells of an encoded 3 by 3 LangTable yield text and which yield null, first in
 * sound bytes, then with a misplaced offset, a cut and random damage.
 */
import { expect, test } from 'vitest';
import { encodeLangTable } from '#sampleworld/formats/tables/encodeLangTable';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { LangTable } from './LangTable';

const ROWS = [
  ['', '', 'Good morning, \u{1f41f} seller'],
  [null, '호수', 'ab\0cd'],
  ['only this one', null, null],
];

test('gives English unless told otherwise, and null where there is no text', () => {
  const file = encodeLangTable(ROWS);
  const open = (bytes: Uint8Array) => new LangTable(new BinaryReader(bytes.slice().buffer));
  const table = open(file);
  const cells: [row: number, column: number | undefined, text: string | null][] = [
    [0, undefined, ROWS[0][2]],
    [1, 1, '호수'],
    [1, 2, 'ab'],
    [0, 0, null],
    [2, 2, null],
    [3, 0, null],
    [-1, 0, null],
    [0, 3, null],
    [0, -1, null],
  ];
  for (const [row, column, text] of cells)
    expect([row, column, table.getString(row, column)]).toEqual([row, column, text]);

  const intoHeader = file.slice();
  // The header takes 8 bytes and each cell's entry 6, so byte 20 holds the offset of cell 2, which
  // `getString(0)` reads. An offset of 8 lies before the texts, which start at 62, and must give
  // null.
  intoHeader.set([8, 0, 0, 0], 8 + 6 * 2);
  expect(open(intoHeader).getString(0)).toBeNull();
  // Nine cells still pass the size check against 40 bytes, but the entry of cell 6 would begin at
  // byte 44.
  expect(open(file.slice(0, 40)).getString(2, 0)).toBeNull();
});

test('damage ends in an error or in texts of the file', () => {
  checkDamagedFiles<LangTable>({
    file: encodeLangTable(ROWS),
    load: (path, callback, errorCallback) => LangTable.load(path, callback, errorCallback),
    use: (table) => {
      for (let row = 0; row < 4; row++) for (let column = 0; column < 4; column++) table.getString(row, column);
    },
  });
});
