import { ByteWriter } from '../ByteWriter';

/** Encodes a data table (STB). Rows may be shorter than the widest; what they lack is empty. */
export function encodeDataTable(
  rows: readonly (readonly (string | number)[])[],
  columnCount?: number,
): Uint8Array<ArrayBuffer> {
  const columns = columnCount ?? rows.reduce((widest, row) => Math.max(widest, row.length), 0);
  const out = new ByteWriter().text('STB1').u32(0, rows.length + 1, columns + 1, 20);
  out.setU32(4, out.length);
  for (const row of rows) {
    for (let column = 0; column < columns; column++) out.u16Str(String(row[column] ?? ''));
  }
  return out.toBytes();
}
