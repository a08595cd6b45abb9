/*
 * Builds real managers and tables from a test's rows and puts them behind a stubbed `GDM`. Each
 * set of rows is laid out by its columns, encoded and parsed again, then filed under the key that
 * the code under test asks for. Each call replaces the whole set.
 */
import { vi } from 'vitest';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { layOut, type Rows } from '#sampleworld/tables/table';
import { ITEMTYPE } from '../../constants/items';
import { ItemDataManager } from '../../datamanagers/ItemDataManager';
import { SkillDataManager } from '../../datamanagers/SkillDataManager';
import {
  GEM_DATA,
  GRADE_COL,
  NATURAL_DATA,
  NPC_DATA,
  RIDE_PART_DATA,
  SET_DATA,
  SKILL_TABLE,
  STATUS,
  UPGRADE_CHANCE,
  USE_DATA,
  WEAPON_DATA,
} from '../../loaders/columns';
import { DataTable } from '../../loaders/tables/DataTable';
import type { StringTable } from '../../loaders/tables/StringTable';
import { BinaryReader } from '../../util/BinaryReader';

interface Tables {
  /** By item type. All gear has the columns of weapons. */
  items?: Readonly<Record<number, Rows>>;
  skills?: Rows;
  monsters?: Rows;
  statuses?: Rows;
  grades?: Rows;
  /** The twelve cells of the slots, as `SLOTS`. */
  recipes?: Rows;
  refineChances?: Rows;
}

/**
 * Item types that aren't listed here fall back to the columns of weapons.
 */
const ITEM_COLUMNS: Readonly<Record<number, Readonly<Record<string, number>>>> = {
  [ITEMTYPE.USE]: USE_DATA,
  [ITEMTYPE.GEM]: GEM_DATA,
  [ITEMTYPE.NATURAL]: NATURAL_DATA,
  [ITEMTYPE.RIDE_PART]: RIDE_PART_DATA,
  [ITEMTYPE.SET]: SET_DATA,
};

/** Names are their own keys. */
const strings = { getByKey: (text: string) => ({ text, comment: '' }) } as unknown as StringTable;

/**
 * The trip through the binary format lets `DataTable` do its own parsing, so a test needs no table
 * file.
 */
const tableOf = (columns: Readonly<Record<string, number>>, rows: Rows): DataTable =>
  new DataTable(new BinaryReader(encodeDataTable(layOut(columns, rows)).buffer), 'TEST.STB');

/** Stands in for the shared data: these tables are loaded, others aren't. */
export function serveTables({ items, skills, monsters, statuses, grades, recipes, refineChances }: Tables): void {
  const data: Record<string, unknown> = {};
  if (items) {
    const all = new ItemDataManager();
    for (const [type, rows] of Object.entries(items)) {
      all.data[Number(type)] = tableOf(ITEM_COLUMNS[Number(type)] ?? WEAPON_DATA, rows);
      // All types can share one object, since it keeps nothing and echoes the key as the text.
      all.strings[Number(type)] = strings;
    }
    data.item_data = all;
  }
  if (skills) data.skill_data = Object.assign(new SkillDataManager(), { data: tableOf(SKILL_TABLE, skills), strings });
  if (monsters) data.list_npc = tableOf(NPC_DATA, monsters);
  if (statuses) data.list_status = tableOf(STATUS, statuses);
  if (grades) data.list_grade = tableOf(GRADE_COL, grades);
  // The slots run from column 1 to column 12, which makes the twelve cells.
  if (recipes) data.list_product = tableOf({ SLOTS: 1, LAST: 12 }, recipes);
  if (refineChances) data.list_upgrade = tableOf(UPGRADE_CHANCE, refineChances);
  // Takes any number of keys and then a callback, which gets the tables in the order of the keys.
  const get = (...asked: unknown[]) => {
    const then = asked.pop() as (...tables: unknown[]) => void;
    const tables = asked.map((key) => data[String(key)]);
    // The callback runs at once, before `get` returns. If even one table is absent it never runs,
    // as though that table were still loading, so a test can't wait for it.
    if (tables.every(Boolean)) then(...tables);
  };
  // The lookups read `data` when called; a key without a table gives undefined from `getNow` and
  // null from `getIfLoaded`.
  vi.stubGlobal('GDM', { get, getNow: (key: string) => data[key], getIfLoaded: (key: string) => data[key] ?? null });
}
