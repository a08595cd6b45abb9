/*
 * Writes the kind, the keys and then the texts of a string table. Except for I_NUM, the texts are
 * reached through two levels of offsets, from language to entry to text, which are reserved as
 * zeros and filled in while the texts are appended. A caller can pass its own writeString to
 * change how a single text is stored.
 */
import { ByteWriter } from '../ByteWriter';

/**
 * The fields of each kind, in the order in which they are written.
 */
const STRINGS = {
  NRST01: ['text'],
  ITST01: ['text', 'comment'],
  QEST01: ['text', 'comment', 'quest1', 'quest2'],
  I_NUM: ['text'],
} as const;

export type StringTableKind = keyof typeof STRINGS;

export interface StringTableEntry {
  key: string;
  text: string;
  comment?: string;
  quest1?: string;
  quest2?: string;
}

/** The client reads English, the second language of a table. */
const LANGUAGES = 2;

/** Encodes a string table (STL), with the same strings for each language. */
export function encodeStringTable(
  kind: StringTableKind,
  entries: readonly StringTableEntry[],
  writeString = writeCounted,
): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u8Str(kind).u32(entries.length);
  for (const { key } of entries) out.u8Str(key).u32(0);
  const writeEntry = (entry: StringTableEntry) => {
    for (const field of STRINGS[kind]) writeString(out, entry[field] ?? '');
  };
  // This kind has no languages and no offsets: the texts follow the keys directly.
  if (kind === 'I_NUM') {
    entries.forEach(writeEntry);
    return out.toBytes();
  }

  const languages = out.u32(LANGUAGES).length;
  const tables = out.zeros(4 * LANGUAGES).length;
  out.zeros(4 * LANGUAGES * entries.length);
  for (let language = 0; language < LANGUAGES; language++) {
    // Each language has its own row of offsets. With 3 entries the second row begins 12 bytes
    // after the first.
    const table = tables + 4 * language * entries.length;
    out.setU32(languages + 4 * language, table);
    entries.forEach((entry, index) => {
      out.setU32(table + 4 * index, out.length);
      writeEntry(entry);
    });
  }
  return out.toBytes();
}

/** Seven bits of the length in each byte. */
function writeCounted(out: ByteWriter, text: string): void {
  if (text.length > 0xfff) throw new RangeError(`"${text.slice(0, 40)}…" is longer than 4095 bytes: shorten it`);
  // The high bit says that a second byte follows. A length of 300 becomes 172 (128 + 44) and 2, as
  // 2 * 128 + 44 = 300.
  if (text.length < 0x80) out.u8(text.length);
  else out.u8(0x80 | (text.length & 0x7f)).u8(text.length >> 7);
  out.text(text);
}
