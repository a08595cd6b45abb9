import { ByteWriter } from '../ByteWriter';

/** Encodes a language table (LTB): for each row, one text or none for each language. */
export function encodeLangTable(rows: readonly (readonly (string | null)[])[]): Uint8Array<ArrayBuffer> {
  const columns = rows.reduce((widest, row) => Math.max(widest, row.length), 0);
  const out = new ByteWriter().u32(columns, rows.length);
  const cells = out.length;
  out.zeros(6 * columns * rows.length);
  rows.forEach((row, rowIndex) => {
    row.forEach((text, column) => {
      if (text === null) return;
      const cell = cells + 6 * (rowIndex * columns + column);
      out.setU32(cell, out.length).setU16(cell + 4, text.length);
      for (let unit = 0; unit < text.length; unit++) out.u16(text.charCodeAt(unit));
    });
  });
  return out.toBytes();
}
