/*
 * Serves tests with tables made from plain rows, through a stubbed `GDM`. Rows are encoded to the
 * binary format and read back by `DataTable`, so tests meet cells as the parser yields them.
 */
import { vi } from 'vitest';
import { encodeDataTable } from '../../../host/world/formats/encodeDataTable';
import { layOut, type Rows } from '../../../host/world/tables/table';
import { ItemDataManager } from '../../datamanagers/ItemDataManager';
import { SkillDataManager } from '../../datamanagers/SkillDataManager';
import { NPC_DATA, SKILL_TABLE, STATUS, WEAPON_DATA } from '../../loaders/columns';
import { DataTable } from '../../loaders/DataTable';
import { BinaryReader } from '../../util/BinaryReader';

interface Tables {
  /** By item type, with the columns of weapons. */
  items?: Readonly<Record<number, Rows>>;
  skills?: Rows;
  monsters?: Rows;
  statuses?: Rows;
}

const tableOf = (columns: Readonly<Record<string, number>>, rows: Rows): DataTable =>
  new DataTable(new BinaryReader(encodeDataTable(layOut(columns, rows)).buffer), 'TEST.STB');

/** Stands in for the shared data: these tables are loaded, others aren't. */
export function serveTables({ items, skills, monsters, statuses }: Tables): void {
  // Starts empty at each call, so a later call replaces the whole set and adds nothing to an
  // earlier one.
  const data: Record<string, unknown> = {};
  if (items) {
    const all = new ItemDataManager();
    // `Object.entries` turns the item types into strings, hence the conversion back.
    for (const [type, rows] of Object.entries(items)) all.data[Number(type)] = tableOf(WEAPON_DATA, rows);
    data.item_data = all;
  }
  // Assigning onto a real manager keeps its methods working on the test's rows.
  if (skills) data.skill_data = Object.assign(new SkillDataManager(), { data: tableOf(SKILL_TABLE, skills) });
  if (monsters) data.list_npc = tableOf(NPC_DATA, monsters);
  if (statuses) data.list_status = tableOf(STATUS, statuses);
  // For a table that wasn't given, `getNow` yields undefined but `getIfLoaded` null.
  vi.stubGlobal('GDM', { getNow: (key: string) => data[key], getIfLoaded: (key: string) => data[key] ?? null });
}
