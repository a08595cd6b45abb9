/*
 * Compares DataTable, first just opening a table and then also reading its rows, with splitting
 * the same cells out of one long string.
 */
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { DataTable } from '#src/loaders/tables/DataTable';
import { BinaryReader } from '#src/util/BinaryReader';
import type { Comparison } from './measure';

const ROWS = 5000;
const COLUMNS = 40;

/**
 * 200,000 cells, a quarter of them words: row 3 holds "item 12" in column 4 and "15" in column 5.
 */
const CELLS = Array.from({ length: ROWS }, (_, row) =>
  Array.from({ length: COLUMNS }, (_, column) =>
    column % 4 === 0 ? `item ${row * column}` : `${(row * column) % 90}`,
  ),
);

export default [
  {
    name: `open a table of ${ROWS} rows / split its bytes into texts`,
    limit: 2,
    prepare() {
      const file = encodeDataTable(CELLS).buffer;
      // No cell contains a zero character, so splitting at it gives back exactly these cells.
      const plain = Buffer.from(CELLS.flat().join('\0'), 'latin1');
      return {
        ours: () => new DataTable(new BinaryReader(file), 'BENCH.STB'),
        other: () => plain.toString('latin1').split('\0'),
      };
    },
  },
  {
    name: 'read every row of a table / split its bytes into texts',
    limit: 4,
    prepare() {
      const file = encodeDataTable(CELLS).buffer;
      const plain = Buffer.from(CELLS.flat().join('\0'), 'latin1');
      return {
        // Opening is part of the timed work, since a table may put off work until its rows are
        // read.
        ours() {
          const table = new DataTable(new BinaryReader(file), 'BENCH.STB');
          let cells = 0;
          for (let row = 0; row < ROWS; row++) cells += table.row(row).length;
          return cells;
        },
        other: () => plain.toString('latin1').split('\0'),
      };
    },
  },
] satisfies Comparison[];
