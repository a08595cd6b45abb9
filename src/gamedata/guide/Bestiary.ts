import { type Contest, charmOf, dropGateChance, dropOdds, shortlistStats } from './dropOdds';
import { type DropItem, listDropItems } from './listDropItems';
import { listMonsters, type Monster } from './listMonsters';

const TABLES = ['list_npc', 'npc_names', 'list_zone', 'zone_names', 'item_data', 'bestiary'] as const;

/** Who lives where, what they drop and how often. `load` comes first; each list is then built once for the page. */
export class _Bestiary {
  #monsters?: Monster[];
  #dropItems?: DropItem[];

  load(callback: () => void): void {
    GDM.get(...TABLES, () => callback());
  }

  getMonsters(): Monster[] {
    // Throws for one that is missing: a list without its names would be kept for good.
    for (const key of TABLES) GDM.getNow(key);
    this.#monsters ??= listMonsters();
    return this.#monsters;
  }

  getDropItems(): DropItem[] {
    this.#dropItems ??= listDropItems(this.getMonsters());
    return this.#dropItems;
  }

  shortlistStats(monsterId: number, monsterLevel: number, mapId: number) {
    return shortlistStats(GDM.getNow('bestiary').competition, monsterId, monsterLevel, mapId);
  }

  /** From 0 to 1. */
  dropGateChance(monsterLevel: number, playerLevel: number, charm?: number): number {
    return dropGateChance(GDM.getNow('bestiary').dropConfig, monsterLevel, playerLevel, charm);
  }

  /** In percent of kills. */
  dropOdds(source: Contest, playerLevel: number, charm?: number): number {
    return dropOdds(GDM.getNow('bestiary').dropConfig, source, playerLevel, charm);
  }

  playerCharm(): number {
    const stats = globalThis.MC?.stats;
    return stats ? charmOf(stats) : 0;
  }
}

declare global {
  var Bestiary: _Bestiary;
}
globalThis.Bestiary = new _Bestiary();
