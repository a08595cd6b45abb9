/*
 * Reads a world's tables, texts, items and skills through one WorldFiles and gathers them in a
 * single DataManager. A missing or damaged file doesn't stop the rest: its read gives undefined
 * and notes the path as lacking. The reads are awaited one by one, because each adds to the same
 * running hash and another order would change the digest.
 */
import { DataManager } from '#src/datamanagers/DataManager';
import {
  ITEM_PREFIX_PATH,
  ITEM_TABLE_PATHS,
  SKILL_TABLE_PATH,
  STRING_PATHS,
  TABLE_PATHS,
  textsOf,
} from '#src/datamanagers/dataPaths';
import { ItemDataManager } from '#src/datamanagers/ItemDataManager';
import type { GameData } from '#src/datamanagers/registerDataKeys';
import { SkillDataManager } from '#src/datamanagers/SkillDataManager';
import { DataTable } from '#src/loaders/tables/DataTable';
import { StringTable } from '#src/loaders/tables/StringTable';
import type { BinaryReader } from '#src/util/BinaryReader';
import type { WorldFiles } from './WorldFiles';

/** The tables that the game is played by. Any other is read too if the world has it, but isn't missed. */
const NEEDED: readonly (keyof GameData)[] = [
  'list_npc',
  'list_status',
  'list_class',
  'list_sell',
  'list_product',
  'list_upgrade',
  'list_grade',
];

const table = (file: BinaryReader, path: string) => new DataTable(file, path);
const texts = (file: BinaryReader, path: string) => new StringTable(file, path);

/** A world's tables and texts, under the keys by which the client knows them. */
export async function readGameData(files: WorldFiles): Promise<DataManager<GameData>> {
  const data = new DataManager<GameData>();
  async function provideAll<Key extends keyof GameData>(
    paths: Readonly<Record<Key, string>>,
    parse: (file: BinaryReader, path: string) => GameData[Key],
  ) {
    for (const key of Object.keys(paths) as Key[]) {
      // A table skipped here is never read, so it isn't named as lacking; a needed one goes on to
      // the read even when absent, so that it is.
      if (!NEEDED.includes(key) && !(await files.has(paths[key]))) continue;
      const value = await files.read(paths[key], parse);
      if (value) data.provide(key, value);
    }
  }
  await provideAll(TABLE_PATHS, table);
  await provideAll(STRING_PATHS, texts);
  // Provided even when every item file is lacking; the gaps are then inside the manager.
  data.provide('item_data', await readItems(files));
  data.provide('skill_data', await readSkills(files));
  return data;
}

async function readItems(files: WorldFiles): Promise<ItemDataManager> {
  const items = new ItemDataManager();
  for (const [type, path] of Object.entries(ITEM_TABLE_PATHS)) {
    // An unreadable file leaves undefined at its type's number, and the other types keep theirs.
    items.data[Number(type)] = await files.read(path, table);
    items.strings[Number(type)] = await files.read(textsOf(path), texts);
  }
  items.prefixes = (await files.read(ITEM_PREFIX_PATH, texts)) ?? null;
  return items;
}

async function readSkills(files: WorldFiles): Promise<SkillDataManager> {
  const skills = new SkillDataManager();
  // What is lacking becomes null here, not undefined.
  skills.data = (await files.read(SKILL_TABLE_PATH, table)) ?? null;
  skills.strings = (await files.read(textsOf(SKILL_TABLE_PATH), texts)) ?? null;
  return skills;
}
