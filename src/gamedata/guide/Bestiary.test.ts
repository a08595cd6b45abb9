import { expect, test, vi } from 'vitest';
import { NPC_DATA } from '../../loaders/columns';
import { BestiaryData, type DropRule } from '../../loaders/guide/BestiaryData';
import { _Bestiary } from './Bestiary';
import { dropGateChance, dropOdds } from './dropOdds';

const CONFIG = { dropRate: 30, ruzePct: 0, rolls: 1 };

test.each([
  // rate, monster, player, charm, gate
  [30, 1, 200, 0, 0.81],
  [30, 5, 200, 0, 0.21],
  [30, 9, 9, 0, 0.31],
  [30, 9, 9, 14, 0.33],
  [30, 150, 40, 0, 0.64],
  [100, 2, 73, 0, 0.3],
  [120, 9, 9, 0, 1],
])(
  'at rate %i, a monster of level %i and a player of %i with charm %i pass %f',
  (dropRate, monster, player, charm, gate) => {
    // A monster of level 5 against a player of 200 falls to the floor of 20, and the die adds one:
    // 0.21. Charm 14 adds two whole percent, so 30 becomes 32 and then 0.33.
    expect(dropGateChance({ ...CONFIG, dropRate }, monster, player, charm)).toBe(gate);
  },
);

test.each([
  ['estimated', {}, {}, 16.848],
  ['estimated where the exact list disagrees', { rivalProbs: [5000] }, {}, 16.848],
  ['exact', { ownProbs: [5000], rivalProbs: [5000, 5000] }, {}, 30.375],
  ['of two own rules', { ownProbs: [10000, 10000], rivalProbs: [10000, 10000, 10000] }, {}, 54],
  ['of two rolls', { level: 9, ownProbs: [5000], rivalProbs: [5000] }, { dropRate: 100, rolls: 2 }, 75],
  ['where all is money', {}, { ruzePct: 100 }, 0],
])('the odds %s', (_, contest, config, percent) => {
  // Level 1 fixes the gate at 0.81. Estimated, one own entry meets 5 - 1 = 4 others: 1/5 + 1/125 =
  // 0.208, times 81 is 16.848. Exact, one rival at one half is left: 0.5 * (0.5 + 0.25) = 0.375,
  // which gives 30.375.
  const source = { level: 1, ownProbs: [10000], rivals: 5, rivalsVar: 1, ...contest };
  expect(dropOdds({ ...CONFIG, ...config }, source, 9)).toBeCloseTo(percent, 6);
});

test('joins spawns and rules with the names, and leaves out what has none or is broken', () => {
  const table = (names: string[], levels: number[] = []) => ({
    rowCount: names.length,
    item: (row: number) => names[row],
    // Every cell holds the level, so only the `LEVEL` column means anything here.
    row: (row: number) => Array.from({ length: NPC_DATA.LEVEL + 1 }, () => `${levels[row]}`),
  });
  const strings = { getByKey: (text: string) => ({ text }) };
  const rule = (fields: Partial<DropRule>) => ({
    mob: 0,
    map: 0,
    minLevel: 0,
    maxLevel: 0,
    type: 12,
    item: 1,
    prob: 100,
    ...fields,
  });
  // Zone 9 has no name, which costs Wolf one map and Lost its only one. Row 3 has no name and row
  // 99 doesn't exist.
  const file = {
    spawns: { 1: [3, 2, 1, 9], 2: [2], 3: [1], 4: [9], 5: 'broken', 99: [1] },
    itemDrops: [
      rule({ minLevel: 30, maxLevel: 30 }),
      rule({ mob: 1, map: 2, minLevel: 9, maxLevel: 3, prob: 20_000 }),
      rule({ type: 11, mob: 2, map: 4 }),
      rule({ item: 2 }),
      rule({ type: 10, prob: 0 }),
      rule({ type: 10, map: 9 }),
      null,
    ],
    competition: {
      mapWide: { 0: [[30, 30, 5000, 25e6]], 2: [[0, 0, 10_000, 1e8]] },
      byMob: { 1: [[1, 0, 0, 20_000, 2e8]] },
    },
  };
  const faults: string[] = [];
  const data: Record<string, unknown> = {
    bestiary: BestiaryData.parse(JSON.stringify(file), (fault) => faults.push(fault)),
    list_npc: table(['', 'Wolf', 'ant', '', 'Lost'], [0, 30, 31]),
    list_zone: table(['', 'Cave', 'Cave', 'Bay', 'Cave']),
    npc_names: strings,
    zone_names: strings,
    item_data: { getName: (type: number, no: number) => (no === 1 ? `Thing ${type}` : '') },
  };
  vi.stubGlobal('GDM', { getNow: (key: string) => data[key], getIfLoaded: (key: string) => data[key] });
  const bestiary = new _Bestiary();

  expect(faults).toEqual(['spawns has broken entries', 'itemDrops has broken entries']);
  // Sorting ignores case, or Wolf would come before ant. Maps go by name and then by number: Bay,
  // then the two Caves.
  expect(bestiary.getMonsters().map(({ name, level, maps }) => [name, level, maps.map(({ id }) => id)])).toEqual([
    ['ant', 31, [2]],
    ['Wolf', 30, [3, 1, 2]],
  ]);
  const rows = bestiary
    .getDropItems()
    .flatMap(({ kind, sources }) =>
      sources.map((each) => [kind, each.monsterName, each.mapName, each.ownProbs, each.rivals, each.rivalsVar]),
    );
  // Wolf's level brings 0.5 rivals on every map. Cave (1) adds 2 from the monster's own group and
  // Cave (2) adds 1 from its map, both certain and so without variance. The probability of 20,000
  // is capped at 10,000. The ant's rule names map 4, and counts though no spawn is listed there.
  expect(rows).toEqual([
    ['Gem', 'ant', 'Cave', [100], 0, 0],
    ['Material', 'Wolf', 'Bay', [100], 0.5, 0.25],
    ['Material', 'Wolf', 'Cave (1)', [100], 2.5, 0.25],
    ['Material', 'Wolf', 'Cave (2)', [100, 10_000], 1.5, 0.25],
  ]);
  expect(bestiary.playerCharm()).toBe(0);
});
