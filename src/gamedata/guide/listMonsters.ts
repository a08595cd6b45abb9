/*
 * Builds the guide's monsters from the bestiary's spawn lists, with a level and sorted maps for
 * each, and holds the name order that the guide's lists share. Names come from tables that may not
 * have loaded yet, and until then the monsters drop out.
 */
import { NPC_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { compareTexts } from '../../util/text/compareTexts';
import { npcName, zoneName } from '../quests/guide/wording';

export interface Named {
  id: number;
  name: string;
}

export interface Monster extends Named {
  level: number;
  maps: Named[];
}

export const compareNames = (a: string, b: string): number => compareTexts(a.toLowerCase(), b.toLowerCase());
/**
 * The id settles equal names, so the order doesn't hang on the input.
 */
export const byName = (a: Named, b: Named): number => compareNames(a.name, b.name) || a.id - b.id;

/** Every monster that has a name, and lives on a map that has one. */
export function listMonsters(): Monster[] {
  const table = GDM.getNow('list_npc');
  const monsters: Monster[] = [];
  for (const [key, mapIds = []] of Object.entries(GDM.getNow('bestiary').spawns)) {
    const id = Number(key);
    // A key that isn't a positive whole number gives false, and is skipped like a missing name.
    const name = Number.isInteger(id) && id > 0 && npcName(id);
    const maps = mapIds.map((mapId) => ({ id: mapId, name: zoneName(mapId) ?? '' })).filter((map) => map.name);
    if (!name || maps.length === 0) continue;
    monsters.push({ id, name, level: cellNumbers(table.row(id))[NPC_DATA.LEVEL] ?? 0, maps: maps.sort(byName) });
  }
  return monsters.sort(byName);
}
