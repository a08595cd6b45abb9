/*
 * Puts the quest guide in front of small invented tables and checks what it says: chain numbers,
 * the current objective, the target it points at, written distances, and what survives the parsing
 * of stored target data. `situation` turns a short description into tables, stubbed quest scripts
 * and a new guide, so a case names just what differs from an idle quest 1. A new guide matters
 * because it remembers which name it found in a quest's wording. Most expectations lean on the
 * positions and amounts set there, so changing a spot or a ground shifts several cases.
 */
import { expect, test, vi } from 'vitest';
import { tableOf, withScripts } from '#src/events/testing/withScripts';
import { NPC_DATA, QUEST_TABLE, ZONE_TABLE } from '#src/loaders/columns';
import { QuestTargetData } from '#src/loaders/quests/QuestTargetData';
import type { Entry } from '#src/loaders/tables/StringTable';
import { _QuestGuide } from './QuestGuide';

/**
 * The index is the row in the NPC table, so names and the numbers below must move together. Rows 3
 * and 8 are empty, which `npcName` turns into null, and "Al" is one letter too short for the
 * search in wordings.
 */
const NPCS = ['', 'Hopper', 'Harpy', '', '[Elder] Ada', 'Bram', 'Nobody Placed', 'Al', ''];
const [HOPPER, HARPY, NAMELESS, ADA, BRAM, UNPLACED, AL, UNKNOWN] = [1, 2, 3, 4, 5, 6, 7, 8];
const spot = (map: number, x: number) => ({ map, x, y: 0 });
/**
 * `n` is what grounds are weighed by: in the player's zone a ground needs at least half of the
 * largest `n` to be chosen.
 */
const ground = (map: number, x: number, n: number) => ({ ...spot(map, x), r: 9, n });

interface Situation {
  /** From quest 1 on. */
  quests?: Partial<Entry>[];
  mobs?: number[];
  /** Have and need; with a third number it counts that item. */
  counters?: number[][];
  /**
   * Zone of the place step: 0 holds in any zone, and leaving it out means there is no such step.
   */
  stepIn?: number;
  npc?: [npcId: number, ready: boolean];
}

/** The player stands at 0, 0 in zone 1, and quest 1 is as told. */
function situation({ quests = [{ text: 'Errand' }], mobs, counters = [], stepIn, npc }: Situation) {
  // Blank up to the key column, which holds the row's own number: row 5 has the key "5", and
  // `strings` reads entry 5 with it.
  const keyed = (column: number, rows: number) =>
    tableOf(Array.from({ length: rows }, (_, row) => [...new Array(column).fill(''), `${row}`]));
  // The empty text comes first so that an entry can replace it; a key past the end still gives an
  // entry without words.
  const strings = (entries: Partial<Entry>[]) => ({ getByKey: (key: string) => ({ text: '', ...entries[+key] }) });
  const names = (texts: string[]) => strings(texts.map((text) => ({ text })));
  const data = {
    list_npc: keyed(NPC_DATA.STRING_KEY, NPCS.length),
    npc_names: names(NPCS),
    list_zone: keyed(ZONE_TABLE.STRING_KEY, 3),
    zone_names: names(['', 'Home', 'Far Wood']),
    list_quest: keyed(QUEST_TABLE.STRING_KEY, quests.length + 1),
    // Neither row 0 nor what lies beyond the table may join a chain.
    quest_names: strings([quests[0], ...quests, quests.at(-1)!]),
    item_data: { getName: (_type: number, itemNo: number) => (itemNo === 1 ? 'Prism' : '') },
    quest_targets: Object.assign(new QuestTargetData(), {
      questMobs: { 1: mobs },
      mobAreas: {
        [HOPPER]: [ground(1, 90, 10), ground(1, 60, 6), ground(1, 5, 4), ground(2, 1, 99)],
        [HARPY]: [ground(2, 1, 3), ground(2, 2, 8), ground(2, 3, 8)],
      },
      npcSpots: { [ADA]: [spot(2, 1), spot(1, 70), spot(1, 30)], [BRAM]: [spot(2, 7), spot(2, 1)], [AL]: [spot(1, 1)] },
    }),
    quest_scripts: {
      // Without a third number `itemType` stays undefined, which is how `objectives` tells a plain
      // counter from an item to collect.
      getQuestProgress: () =>
        counters.map(([have, need, itemNo]) => ({ have, need, done: have >= need, itemNo, itemType: itemNo && 13 })),
      getQuestLocationTarget: () => (stepIn === undefined ? null : { zoneNo: stepIn, x: 44, y: 0, radius: 5 }),
      getQuestNpcTarget: () => (npc ? { npcId: npc[0], ready: npc[1] } : null),
    },
  };
  return { ...withScripts([], [1], data), data, guide: new _QuestGuide() };
}

test('quests of one name in a row are numbered, and one without objective lines tells its story', () => {
  const [tale, other] = [{ text: 'Tale' }, { text: 'Other', comment: 'Why' }];
  // Quest 3 shares its name with 7 and 8 but is cut off from them by others, so it stays
  // unnumbered. Quests 5 and 6 follow each other without a name and form no chain. Quest 9 lies
  // past the last row: if its strings were read, quest 8 would become 2/3.
  const { guide } = situation({ quests: [tale, tale, { ...other, quest2: 'What' }, tale, {}, {}, other, other] });
  // Flattened, each result is the name followed by its lines. Quest 3 also has a comment, which is
  // dropped because an objective line exists.
  expect([1, 2, 3, 4, 5, 8, 9].map((id) => Object.values(guide.text(id)!).flat())).toEqual([
    ['Tale (1/2)'],
    ['Tale (2/2)'],
    ['Other', 'What'],
    ['Tale'],
    ['Quest 5'],
    ['Other (2/2)', 'Why'],
    ['Quest 9'],
  ]);
});

const WORDED = [{ quest1: 'Ring it' }];
const [OPEN, FULL] = [
  [1, 5],
  [5, 5],
];

// The nameless monster is left out of the label but still counts towards the dots. In the third
// case the full counter takes the single line "Ring it", so the open one after it falls back to
// "Progress" with index 1.
test.each<[Situation, object]>([
  [
    { mobs: [NAMELESS, HOPPER, HARPY], counters: [OPEN] },
    { kind: 'kill', label: 'Defeat Hopper / Harpy...', have: 1 },
  ],
  [
    { mobs: [NAMELESS], counters: [OPEN], quests: WORDED },
    { kind: 'kill', label: 'Ring it', counted: true },
  ],
  [
    { counters: [FULL, OPEN], quests: WORDED },
    { kind: 'progress', label: 'Progress', index: 1, total: 2 },
  ],
  [{ counters: [[0, 1, 1]] }, { kind: 'collect', label: 'Collect Prism' }],
  [{ counters: [[0, 1, 2]] }, { label: 'Collect Quest item' }],
  [{ counters: [FULL] }, { kind: 'turnin', label: 'Ready to hand in', done: true, known: true, counted: false }],
  [{}, { kind: 'unknown', label: 'In progress', done: false, known: false }],
])('the objective of %j', (given, expected) => {
  expect(situation(given).guide.currentObjective(1, 0)).toMatchObject(expected);
});

/**
 * The wording is searched for names. A person or monster beats a zone even when the zone comes
 * later, so Ada wins over Far Wood; among people the later one wins, so Ada also beats Bram.
 */
const saying = (comment: string) => ({ quests: [{ comment }] });

// Hopper's grounds in zone 1 hold 10, 6 and 4, so the floor is 5: the one at x 60 wins, as x 5 is
// nearer but too thin. Harpy's hold 3, 8 and 8 elsewhere, and the first 8 is at x 2. "İ" grows
// when lower-cased, which would shift every later position if it were not left alone.
test.each<[string, Situation, [label: string, x: number, zoneNo: number, sameZone: boolean] | null]>([
  ['a place here, before a hunt', { stepIn: 1, mobs: [HOPPER], counters: [OPEN] }, ['Quest location', 44, 1, true]],
  ['a place in any zone', { stepIn: 0 }, ['Quest location', 44, 1, true]],
  ['the nearest well-filled ground', { mobs: [HOPPER], counters: [OPEN], npc: [ADA, true] }, ['Hopper', 60, 1, true]],
  ['the first fullest ground elsewhere', { mobs: [HARPY], counters: [OPEN] }, ['Harpy — Far Wood', 2, 2, false]],
  [
    'the taker, once the hunt is done',
    { mobs: [HOPPER], counters: [FULL], npc: [ADA, true] },
    ['[Elder] Ada', 30, 1, true],
  ],
  ['nowhere, after a hunt without a taker', { mobs: [HOPPER], counters: [FULL] }, null],
  ['a far place, before who is not ready', { stepIn: 2, npc: [ADA, false] }, ['Far Wood', 44, 2, false]],
  ['who is ready, before a far place', { stepIn: 2, npc: [BRAM, true] }, ['Bram — Far Wood', 7, 2, false]],
  ['somebody known by name only', { npc: [UNPLACED, true] }, ['Nobody Placed', 0, 0, false]],
  ['a far place, if nobody is known', { stepIn: 2, npc: [UNKNOWN, true] }, ['Far Wood', 44, 2, false]],
  ['the last person named', saying('Bram sends you to Ada in Far Wood.'), ['[Elder] Ada', 30, 1, true]],
  ['a monster in the plural', saying('İİİ: beat the Harpies!'), ['Harpy — Far Wood', 2, 2, false]],
  ['a zone, which is no spot', saying('Go Home.'), ['Home', 0, 1, false]],
  ['no small, inner, short or unplaced name', saying('ada, Adam, Bram2, Al, Nobody Placed'), null],
])('the way leads to %s', (_, given, expected) => {
  const target = situation(given).guide.target(1, 0);
  expect(target && [target.label, target.x, target.zoneNo, target.sameZone]).toEqual(expected);
});

test('a monster in sight goes before its ground, unless it is dead', () => {
  const { guide, monster } = situation({ mobs: [HOPPER], counters: [OPEN] });
  // Position, NPC row and health. The nearest is dead and the next is not hunted, which leaves 99
  // and 80. The one at 80 wins although a good ground lies at 60.
  for (const [x, charIdx, hp] of [
    [3, HOPPER, 0],
    [4, HARPY, 9],
    [99, HOPPER, 9],
    [80, HOPPER, 9],
  ]) {
    monster(x, { charIdx, hp });
  }
  expect(guide.target(1, 0)).toMatchObject({ x: 80, live: true, radius: 0 });
});

test('a wording that was asked about too early is searched later', () => {
  const { guide, data } = situation(saying('See Bram.'));
  // Every table but one answers, so no names can be gathered yet. The guide must not store "no
  // match" now, or the second call on the same guide would stay empty.
  vi.spyOn(GDM, 'getIfLoaded').mockImplementation((key) => (key === 'npc_names' ? null : data[key as never]));
  expect(guide.target(1, 0)).toBeNull();
  vi.mocked(GDM.getIfLoaded).mockRestore();
  expect(guide.target(1, 0)).toMatchObject({ x: 7, inferred: true, ready: false });
});

test('distances are rounded half up', () => {
  // Handed to `map` bare, so it has to work without its guide. 999.6 is still below the kilometre
  // limit and prints as 1000m; 1150 becomes 11.5 hundreds, then 12, then 1.2km.
  const written = [null, 12.5, 999.6, 1000, 1150, 1250].map(new _QuestGuide().formatDistance);
  expect(written).toEqual(['', '13m', '1000m', '1.0km', '1.2km', '1.3km']);
});

test("broken entries of a world's data are left out", () => {
  // One sound entry stands beside broken ones, to show that a bad neighbour does not cost the good
  // entry its place.
  const stored = { npcSpots: { 1: [spot(1, 2)], 2: [null], 3: 7 }, questKind: { 1: 'job', 2: 'x y' }, mobAreas: null };
  const unsound = vi.fn();
  expect({ ...QuestTargetData.parse(JSON.stringify(stored), unsound) }).toEqual({
    ...new QuestTargetData(),
    npcSpots: { 1: [spot(1, 2)] },
    questKind: { 1: 'job' },
  });
  expect(unsound).toHaveBeenCalled();
});
