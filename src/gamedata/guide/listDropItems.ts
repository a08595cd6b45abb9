/*
 * Turns the bestiary's drop rules around, from rules that name monsters and maps to items that
 * list their sources. Each usable rule is expanded by the index into pairs of monster and map, and
 * each pair becomes one source under its item, however many rules lead to it. The odds of rival
 * drops are worked out once per source, while each rule adds its own chance. Items without a name
 * fall out at the end, and the rest are sorted by name.
 */
import { ITEMTYPE } from '../../constants/items';
import { CERTAIN, type DropRule } from '../../loaders/guide/BestiaryData';
import { itemName } from '../bag/items/itemName';
import { zoneName } from '../quests/guide/wording';
import { type Contest, isInBand, shortlistStats } from './dropOdds';
import { byName, compareNames, type Monster, type Named } from './listMonsters';

const KINDS: Readonly<Record<number, string>> = {
  [ITEMTYPE.USE]: 'Consumable',
  [ITEMTYPE.GEM]: 'Gem',
  [ITEMTYPE.NATURAL]: 'Material',
};

/** One monster on one map that drops an item. */
export interface DropSource extends Contest {
  monsterId: number;
  monsterName: string;
  mapId: number;
  mapName: string;
}

export interface DropItem extends Named {
  type: number;
  kind: string;
  sources: DropSource[];
}

/** Every item with a name that one of the monsters can drop. */
export function listDropItems(monsters: Monster[]): DropItem[] {
  const { itemDrops, competition } = GDM.getNow('bestiary');
  const index = new MonsterIndex(monsters);
  const numbered = numberSharedMapNames(index.maps);
  // The key joins type and number, so number 5 in two types makes two items.
  const items = new Map<string, { id: number; type: number; sources: Map<string, DropSource> }>();

  for (const rule of itemDrops) {
    const prob = Math.min(CERTAIN, rule.prob);
    // Rules without a map pass here, since their maps come from the monsters. A rule's own map
    // must have a name, because the source below counts on one.
    if (prob <= 0 || (rule.map > 0 && !zoneName(rule.map))) continue;
    for (const [{ id: monsterId, name: monsterName, level }, mapId] of index.expandRule(rule)) {
      const { sources } = entry(items, `${rule.type}:${rule.item}`, () => ({
        id: rule.item,
        type: rule.type,
        sources: new Map(),
      }));
      // Two rules for monster 7 on map 3 share the key `7:3`: the second finds the source made by
      // the first and only adds to `ownProbs`.
      const source = entry(sources, `${monsterId}:${mapId}`, (): DropSource => {
        const { ev, variance, probs } = shortlistStats(competition, monsterId, level, mapId);
        const mapName = numbered.get(mapId) ?? zoneName(mapId)!;
        const rivalry = { rivals: ev, rivalsVar: variance, rivalProbs: probs };
        return { monsterId, monsterName, level, mapId, mapName, ownProbs: [], ...rivalry };
      });
      source.ownProbs.push(prob);
    }
  }

  const bySource = (a: DropSource, b: DropSource) =>
    compareNames(a.monsterName, b.monsterName) || compareNames(a.mapName, b.mapName);
  return Array.from(items.values(), ({ id, type, sources }) => ({
    id,
    type,
    kind: KINDS[type] ?? '',
    name: itemName({ itemType: type, itemNo: id }),
    sources: [...sources.values()].sort(bySource),
  }))
    .filter(({ name }) => name)
    .sort(byName);
}

/** Finds the monsters of a rule without a walk over all of them. */
class MonsterIndex {
  /** The names of those that have monsters. */
  readonly maps = new Map<number, string>();
  readonly #all: Monster[];
  readonly #byId = new Map<number, Monster[]>();
  readonly #byMap = new Map<number, Monster[]>();

  constructor(monsters: Monster[]) {
    this.#all = monsters;
    for (const monster of monsters) {
      // A list of one, so that `expandRule` can treat both lookups alike.
      this.#byId.set(monster.id, [monster]);
      for (const { id, name } of monster.maps) {
        this.maps.set(id, name);
        entry(this.#byMap, id, () => []).push(monster);
      }
    }
  }

  /** Where a rule can fire. */
  expandRule({ mob, map, minLevel, maxLevel }: DropRule): (readonly [Monster, mapId: number])[] {
    const onMap = map > 0 ? this.#byMap.get(map) : this.#all;
    // A rule's monster goes before its map: with both set, the monster is paired with that map
    // even if its own list lacks it. An unknown monster or map gives no pairs.
    return ((mob > 0 ? this.#byId.get(mob) : onMap) ?? [])
      .filter(({ level }) => isInBand(level, minLevel, maxLevel))
      .flatMap((monster) => (map > 0 ? [{ id: map }] : monster.maps).map(({ id }) => [monster, id] as const));
  }
}

/** Maps of one name may drop different things, so each gets a number. */
function numberSharedMapNames(maps: Map<number, string>): Map<number, string> {
  const idsByName = new Map<string, number[]>();
  for (const [id, name] of maps) entry(idsByName, name, () => []).push(id);
  const numbered = new Map<number, string>();
  for (const [name, ids] of idsByName) {
    if (ids.length < 2) continue;
    // Sorting by id keeps the numbers independent of the monsters' order: if maps 12 and 7 are
    // both "Cave", 7 becomes "Cave (1)" and 12 "Cave (2)".
    for (const [i, id] of ids.sort((a, b) => a - b).entries()) numbered.set(id, `${name} (${i + 1})`);
  }
  return numbered;
}

/**
 * `make` runs only for a new key. The stored value itself is returned, so callers can push into
 * it.
 */
function entry<Key, Value>(map: Map<Key, Value>, key: Key, make: () => NoInfer<Value>): Value {
  if (!map.has(key)) map.set(key, make());
  return map.get(key)!;
}
