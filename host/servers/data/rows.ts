/** Rows of the world's tables. What a table lacks has no cells, whatever number a client names. */
import type { TABLE_PATHS } from '#src/datamanagers/dataPaths';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';

type TableKey = keyof typeof TABLE_PATHS;

const NO_CELLS: readonly string[] = [];

export const rowOf = (table: TableKey, row: number): readonly string[] => GDM.getIfLoaded(table)?.row(row) ?? NO_CELLS;

export const numberAt = (table: TableKey, row: number, column: number): number =>
  cellNumbers(rowOf(table, row))[column] ?? 0;

export const skillRow = (skillIdx: number): readonly string[] => GDM.getNow('skill_data').getData(skillIdx) ?? NO_CELLS;

export const skillCells = (skillIdx: number): readonly number[] => cellNumbers(skillRow(skillIdx));
