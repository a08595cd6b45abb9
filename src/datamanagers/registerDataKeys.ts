import { DataTable } from '../loaders/DataTable';
import type { DataManager } from './DataManager';
import { TABLE_PATHS } from './dataPaths';

/** What each key holds that the whole game shares. */
export type GameData = Record<keyof typeof TABLE_PATHS, DataTable>;

export function registerDataKeys(manager: DataManager<GameData>): void {
  for (const [key, path] of entries(TABLE_PATHS)) manager.register(key, DataTable, path);
}

function entries<Key extends string>(paths: Readonly<Record<Key, string>>): [Key, string][] {
  return Object.entries(paths) as [Key, string][];
}
