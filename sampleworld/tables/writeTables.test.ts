/*
 * Writes all tables once into a temporary folder and reads them back with the client's own
 * loaders. The tests then follow references between the files: names to texts, row numbers to rows
 * in other tables, and replies to menus. Most checks gather the broken entries and compare them
 * with an empty list, so a failure shows which ones are wrong.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { QUEST_LIST_PATH, STRING_PATHS, TABLE_PATHS } from '#src/datamanagers/dataPaths';
import { EVENT_TABLE, NPC_DATA, QUEST_TABLE, STATUS, USE_DATA, WEAPON_DATA, ZONE_TABLE } from '#src/loaders/columns';
import { MESSAGE_TYPE, NpcConData } from '#src/loaders/quests/NpcConData';
import { QuestLogicData } from '#src/loaders/quests/QuestLogicData';
import { DataTable } from '#src/loaders/tables/DataTable';
import { LangTable } from '#src/loaders/tables/LangTable';
import { StringTable } from '#src/loaders/tables/StringTable';
import { BinaryReader } from '#src/util/BinaryReader';
import { ITEM_TABLES } from './items/items';
import { writeTables } from './writeTables';

/**
 * The row of the NPC table where people begin; lower rows are monsters.
 */
const FIRST_PERSON = 1000;

const folder = mkdtempSync(join(tmpdir(), 'tables-'));
beforeAll(() => writeTables(folder));
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * `3Ddata\Event\ELDER.CON` becomes `3DDATA/EVENT/ELDER.CON`. Without this the file would not be
 * found where the file system minds case. Each call returns a new reader at the start of the file.
 */
const open = (path: string) => {
  // Tables mix the spellings of the data folder, and the data route finds them all.
  const file = path.replaceAll('\\', '/').replace(/^3Ddata\/Event/, '3DDATA/EVENT');
  // A Node buffer may be a view into a larger block of memory. Copying it first makes `.buffer`
  // hold this file's bytes and nothing else.
  return new BinaryReader(new Uint8Array(readFileSync(join(folder, file))).buffer);
};
const table = (path: string) => new DataTable(open(path), path);
const strings = (path: string) => new StringTable(open(path), path);
const rowsOf = (data: DataTable) => Array.from({ length: data.rowCount }, (_, row) => data.row(row));

test('every named row has its text', () => {
  // `key` is the column that holds a row's text key. The -1 for skills and items goes to `row.at`
  // and means the last column.
  const named: [data: string, texts: string, key: number][] = [
    [TABLE_PATHS.list_zone, STRING_PATHS.zone_names, ZONE_TABLE.STRING_KEY],
    [TABLE_PATHS.list_npc, STRING_PATHS.npc_names, NPC_DATA.STRING_KEY],
    [TABLE_PATHS.list_quest, STRING_PATHS.quest_names, QUEST_TABLE.STRING_KEY],
    ...['LIST_SKILL', ...ITEM_TABLES.map(({ file }) => file)].map((file): [string, string, number] => {
      return [`3DDATA/STB/${file}.STB`, `3DDATA/STB/${file}_S.STL`, -1];
    }),
  ];
  const nameless = named.flatMap(([data, texts, key]) => {
    const names = strings(texts);
    // Rows with an empty first cell are gaps and need no text. For the others the text must equal
    // the name in the table.
    return rowsOf(table(data)).filter((row) => row[0] !== '' && names.getByKey(row.at(key)!).text !== row[0]);
  });
  expect(nameless).toEqual([]);
});

test('what tables say of each other is true', () => {
  // Empty and `0` both mean no reference, so they pass. Any other number must lead to a row whose
  // first cell is filled: a status with effect 53 needs a row 53 among the effect files.
  const exists = (path: string, row: string) => row === '' || row === '0' || table(path).item(Number(row), 0) !== '';
  const cells = (path: string, ...columns: number[]) =>
    rowsOf(table(path)).flatMap((row) => columns.map((at) => row[at]));
  const { WEAPON, USE } = { WEAPON: '3DDATA/STB/LIST_WEAPON.STB', USE: '3DDATA/STB/LIST_USEITEM.STB' };
  const links: [to: string, rows: string[]][] = [
    [TABLE_PATHS.list_effect, cells(WEAPON, WEAPON_DATA.HIT_EFFECT, WEAPON_DATA.BULLET_EFFECT)],
    [TABLE_PATHS.file_sound, cells(WEAPON, WEAPON_DATA.SND_ATTACK, WEAPON_DATA.SND_SHOOT, WEAPON_DATA.EQUIP_SOUND)],
    [TABLE_PATHS.file_sound, cells(TABLE_PATHS.list_npc, NPC_DATA.SND_IDLE, NPC_DATA.SND_HURT, NPC_DATA.SND_DIE)],
    [TABLE_PATHS.file_sound, cells(TABLE_PATHS.list_stepsound, 0, 1)],
    // Below the people, monsters keep what it costs to summon them there.
    [
      TABLE_PATHS.list_sell,
      rowsOf(table(TABLE_PATHS.list_npc))
        .slice(FIRST_PERSON)
        .flatMap((row) => [row[NPC_DATA.STORE_TABS], row[NPC_DATA.STORE_TABS + 1]]),
    ],
    [TABLE_PATHS.file_effect, cells(TABLE_PATHS.list_status, STATUS.EFFECT)],
    [TABLE_PATHS.char_motions, cells(TABLE_PATHS.char_motiontypes, 0, 1, 5, 9, 14, 16)],
    ['3DDATA/STB/LIST_SKILL.STB', cells(USE, USE_DATA.SKILL_NUMBER)],
    ...rowsOf(table(TABLE_PATHS.list_sell)).flatMap((row) =>
      row.slice(2).map((cell): [string, string[]] => {
        // A shop cell packs the kind of item and its row into one number: 2005 gives index 1 in
        // ITEM_TABLES and row 5. An empty cell counts as 0, finds no kind at index -1, and passes
        // as row `0` of the fallback table.
        const kind = ITEM_TABLES[Math.floor(Number(cell) / 1000) - 1];
        return [`3DDATA/STB/${kind?.file ?? 'LIST_USEITEM'}.STB`, [String(Number(cell) % 1000)]];
      }),
    ),
  ];
  expect(links.flatMap(([to, rows]) => rows.filter((row) => !exists(to, row)).map((row) => [to, row]))).toEqual([]);
});

test('every talk has its texts and leads somewhere, and every quest script opens', () => {
  const texts = new LangTable(open('3DDATA/EVENT/ULNGTB_CON.LTB'));
  for (const [, path] of rowsOf(table(TABLE_PATHS.list_event)).map((row) => [row[0], row[EVENT_TABLE.CONVERSATION]])) {
    // One is of the older kind.
    if (!path || open(path).readStrLen(8) === 'CXE1000') continue;
    // Opened a second time, because checking the header has already moved the other reader
    // forward.
    const { menus } = new NpcConData(open(path));
    for (const { type, value, stringId } of menus.flatMap(({ messages }) => messages)) {
      expect(texts.getString(stringId)).toBeTruthy();
      // A closing reply leads nowhere and carries no menu. For other messages `value` is an index
      // into `menus`. The path is in the comparison just so that a failure names the file.
      expect([path, type === MESSAGE_TYPE.CLOSE || menus[value] !== undefined]).toEqual([path, true]);
    }
  }
  // The first column of the quest list is the script's path, and each script file must hold at
  // least one script.
  for (const [path] of rowsOf(table(QUEST_LIST_PATH))) expect(new QuestLogicData(open(path)).scripts).not.toEqual([]);
});
