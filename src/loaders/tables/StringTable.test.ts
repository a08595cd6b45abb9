/*
 * Encodes the four STL kinds and checks lookups by key and by number, then the decoding of length
 * bytes, then damaged files. Keys and ids lead to the same decoding, so most cases look up by key
 * alone. An absent entry must still carry each field of its kind, as an empty string.
 */
import { expect, test } from 'vitest';
import { encodeStringTable, type StringTableKind } from '#sampleworld/formats/tables/encodeStringTable';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { StringTable } from './StringTable';

const open = (bytes: Uint8Array) => new StringTable(new BinaryReader(bytes.slice().buffer), 'TEST.STL');

/**
 * The lengths sit on the edges of the two-byte form: 128 is the first to need it and 4095 (127 +
 * 128 * 31) the last whose second byte stays below 0x20. `constructor` and `toString` would be
 * found on a plain object.
 */
const ENTRIES = [
  { key: 'A1', text: 'Reed basket', comment: 'Holds three eels.', quest1: 'Find reeds', quest2: '' },
  { key: 'constructor', text: 'x'.repeat(183), comment: 'y'.repeat(4095), quest1: 'z'.repeat(128), quest2: 'end' },
  { key: 'A3', text: '' },
];

test.each<[StringTableKind, string[]]>([
  ['NRST01', ['text']],
  ['ITST01', ['text', 'comment']],
  ['QEST01', ['text', 'comment', 'quest1', 'quest2']],
  ['I_NUM', ['text']],
])('%s gives each entry its own strings', (kind, fields) => {
  const table = open(encodeStringTable(kind, ENTRIES));
  const expected = (entry: object) => {
    const strings: Record<string, string> = { ...entry };
    return Object.fromEntries(fields.map((field) => [field, strings[field] ?? '']));
  };
  for (const entry of ENTRIES) expect(table.getByKey(entry.key)).toEqual(expected(entry));
  expect(table.getById(1)).toEqual(expected(ENTRIES[1]));
  for (const absent of ['toString', 'A4']) expect(table.getByKey(absent)).toEqual(expected({}));
});

test('tells one length byte from two', () => {
  const letters = (count: number) => 'n'.repeat(count);
  // Each stored string brings its own length bytes. `\xb7\x01` means 55 + 128 = 183; with 182
  // letters left, the entry's end clips it. A blank is 0x20, just too high for a second byte, so
  // `\x85` before it means 133.
  const cases: [name: string, stored: string, text: string][] = [
    ['two bytes', `\xb7\x01${letters(183)}`, letters(183)],
    [
      'rewritten with one: the old second byte leads the text, which lost its end',
      `\xb7\x01${letters(182)}`,
      letters(182),
    ],
    ['one byte, then a letter', `\xc8${letters(200)}`, letters(200)],
    ['one byte, then a blank', `\x85 ${letters(132)}`, ` ${letters(132)}`],
    ['two bytes, the second as high as it goes', `\x85\x1f${letters(3973)}`, letters(3973)],
    ['a left-over byte read as text', `\x05\x02\x03${letters(3)}`, letters(3)],
  ];
  const file = encodeStringTable(
    'NRST01',
    cases.map(([key, text]) => ({ key, text })),
    (out, text) => out.text(text),
  );
  const table = open(file);
  expect(cases.map(([key]) => [key, table.getByKey(key).text])).toEqual(cases.map(([key, , text]) => [key, text]));
});

test('damage ends in an error or in strings of the file', () => {
  for (const kind of ['QEST01', 'I_NUM'] as const) {
    // The long entry stays out: its strings alone exceed the 3000 cuts in a QEST01 file, so some
    // lengths would go untried.
    checkDamagedFiles<StringTable>({
      file: encodeStringTable(kind, [...ENTRIES.slice(0, 1), ...ENTRIES.slice(2)]),
      load: (path, callback, errorCallback) => StringTable.load(path, callback, errorCallback),
      use: (table) => {
        for (let id = -1; id < 4; id++) {
          const { text, comment = '' } = table.getById(id);
          // Both strings lie within one entry, so together they can't outgrow the file.
          if (text.length + comment.length > table.fileEnd) throw new TypeError('strings from beyond the file');
        }
      },
    });
  }
  expect(() => open(new Uint8Array([3, 65, 66, 67]))).toThrow('Unsupported STL magic header ABC in TEST.STL');
});
