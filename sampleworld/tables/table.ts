type Value = string | number;

/** A row of a data table, column by column. */
export type Row = Value[];

/** A list goes on into the next columns. */
export type Cell = Value | readonly Value[];

/** Rows by their numbers, each with its cells by name. */
export type Rows = Record<number, Readonly<Record<string, Cell>>>;

/**
 * Reads rows that are written as a table: a heading, then a line a row, which begins with the row's number.
 *
 * Two blanks or more part the cells, and `-` leaves one empty. Names of codes stand for their numbers, and `LEVEL/3`
 * fills two columns. A line in quotes is the description of the row above.
 */
export function rows(text: string, codes: Readonly<Record<string, number>> = {}): Rows {
  const [heading, ...lines] = text.trim().split(/\s*\n\s*/);
  const names = heading.split(/\s{2,}/).slice(1);
  const code = (word: string): Value => codes[word] ?? (/^-?\d+$/.test(word) ? Number(word) : word);
  const result: Rows = {};
  let last = 0;
  for (const line of lines) {
    if (line.startsWith('"')) {
      result[last] = { ...result[last], DESCRIPTION: line.slice(1, -1) };
      continue;
    }
    const [number, ...cells] = line.split(/\s{2,}/);
    if (cells.length !== names.length) throw new RangeError(`${names.length} cells expected: ${line}`);
    last = Number(number);
    result[last] = Object.fromEntries(
      cells.map((cell, index) => {
        const parts = cell.split('/').map(code);
        const list = parts.length > 1 && parts.every((part) => typeof part === 'number');
        return [names[index], cell === '-' ? '' : list ? parts : code(cell)];
      }),
    );
  }
  return result;
}

/** Lays rows out in a data table's columns. What is left out stays empty. */
export function layOut(columns: Readonly<Record<string, number>>, rows: Readonly<Rows>): Row[] {
  const width = 1 + Math.max(...Object.values(columns));
  const height = 1 + Math.max(...Object.keys(rows).map(Number));
  const grid = Array.from({ length: height }, (): Row => new Array(width).fill(''));
  for (const [number, cells] of Object.entries(rows)) {
    for (const [name, cell] of Object.entries(cells)) {
      if (columns[name] === undefined) throw new RangeError(`Row ${number} fills ${name}, which is no column`);
      [cell].flat().forEach((value, index) => {
        grid[Number(number)][columns[name] + index] = value;
      });
    }
  }
  return grid;
}

/** A data table of rows that are laid out already. */
export function byNumber(rows: Readonly<Record<number, Row>>): Row[] {
  const height = 1 + Math.max(...Object.keys(rows).map(Number));
  return Array.from({ length: height }, (_, number) => rows[number] ?? []);
}
