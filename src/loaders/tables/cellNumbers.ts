const known = new WeakMap<readonly string[], readonly number[]>();

/**
 * The cells of a data table's row as whole numbers: the digits that each begins with, or 0. A row is read once, however
 * often its numbers are asked for.
 */
export function cellNumbers(row: readonly string[]): readonly number[] {
  let numbers = known.get(row);
  if (!numbers) {
    numbers = row.map((cell) => Number.parseInt(cell, 10) || 0);
    known.set(row, numbers);
  }
  return numbers;
}
