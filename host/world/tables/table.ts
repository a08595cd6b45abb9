/** A list goes on into the next columns. */
export type Cell = string | number | readonly (string | number)[];

export type Row = (string | number)[];

type Columns = Readonly<Record<string, number>>;

/** Rows by their numbers, each with its cells by name. */
type Records<Name extends PropertyKey> = Record<number, Partial<Record<Name, Cell>>>;

/** Lays rows out as a data table has them. What is left out stays empty. */
export function records<C extends Columns>(columns: C, rows: Readonly<Records<keyof C>>): Row[] {
  const width = 1 + Math.max(...Object.values(columns));
  const height = 1 + Math.max(...Object.keys(rows).map(Number));
  const grid = Array.from({ length: height }, (): Row => new Array(width).fill(''));
  for (const [number, cells] of Object.entries(rows)) {
    for (const [name, cell] of Object.entries(cells)) {
      [cell as Cell].flat().forEach((value, index) => {
        grid[Number(number)][columns[name] + index] = value;
      });
    }
  }
  return grid;
}

/** Names the cells of many short rows by one heading. */
export function named<Name extends PropertyKey>(
  heading: readonly Name[],
  rows: Readonly<Record<number, readonly Cell[]>>,
): Records<Name> {
  const result: Records<Name> = {};
  for (const [number, cells] of Object.entries(rows)) {
    if (cells.length !== heading.length) throw new RangeError(`Cells and heading don't match: ${cells.join(', ')}`);
    result[Number(number)] = Object.fromEntries(cells.map((cell, index) => [heading[index], cell])) as Partial<
      Record<Name, Cell>
    >;
  }
  return result;
}

export function table<C extends Columns>(
  columns: C,
  heading: readonly (keyof C)[],
  rows: Readonly<Record<number, readonly Cell[]>>,
): Row[] {
  return records(columns, named(heading, rows));
}
