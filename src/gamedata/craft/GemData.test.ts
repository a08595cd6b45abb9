/*
 * Checks what gem rows and rolled-stat rows grant, against a small table that is served anew
 * before each test. The family of a gem comes from its number alone, while stats, bonuses and
 * names need the table. Stats pass through a cache that outlives a single test and is emptied when
 * `getIfLoaded` returns another object, so the last test can take the table away and bring it
 * back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { ABILTYPE } from '../character/ABILTYPE';
import { serveTables } from '../testing/serveTables';
import { GemData } from './GemData';

const { STR, ATK, SPEED } = ABILTYPE;
/** The server counts it nowhere. */
const INERT = 45;

const GEMS = {
  1: { STAT1_TYPE: STR, STAT1_VALUE: 0, STAT1_PERCENT: 10 },
  2: { STAT1_TYPE: STR, STAT1_VALUE: 4, STAT1_PERCENT: 10, STAT2_TYPE: 66, STAT2_VALUE: 3 },
  301: { NAME: 'Garnet [1]', STRING_KEY: 'Garnet [1]', STAT2_TYPE: ATK, STAT2_VALUE: '12 or so' },
  302: { STAT1_TYPE: SPEED, STAT1_VALUE: 5, STAT1_PERCENT: 9, STAT2_TYPE: INERT, STAT2_VALUE: 7, STAT2_PERCENT: 3 },
  303: { STAT1_TYPE: SPEED, STAT1_PERCENT: 9, STAT2_TYPE: INERT, STAT2_PERCENT: 3 },
  304: { STAT1_TYPE: STR, STAT1_VALUE: -5, STAT1_PERCENT: 2, STAT2_TYPE: STR, STAT2_VALUE: 8, STAT2_PERCENT: 3 },
  305: { NAME: 'Garnet [5]' },
  309: { NAME: 'Garnet [9]' },
  320: { NAME: 'Ultimate Ruby' },
  513: { NAME: 'Ultimate StarAgate' },
  520: { NAME: 'No family' },
};

beforeEach(() => serveTables({ items: { [ITEMTYPE.GEM]: GEMS } }));

test('the number alone tells gems from rolled stats, and the family', () => {
  expect([300, 301].map(GemData.isGemRow)).toEqual([false, true]);
  const families = [300, 301, 310, 311, 479, 480, 490, 499, 500, 512, 513, 514].map(GemData.getFamily);
  // By blocks of ten 480 would fall into 17, as 479 does, but the exceptions are looked up first
  // and give 19. They also reach 513 and 514, which lie past the last family gem.
  expect(families).toEqual([-1, 0, 0, 1, 17, 19, 18, 19, -1, -1, 18, 19]);
  // 310 is an empty row: the family has no Ultimate.
  expect([305, 309, 310, 320, 480, 513, 520].map(GemData.isTopGrade)).toEqual([
    false,
    true,
    false,
    true,
    false,
    true,
    false,
  ]);
});

test('a gem grants what the server counts', () => {
  const stat = (abilType: number, value: number, percent: number, apply: string | null) => ({
    abilType,
    value,
    percent,
    apply,
  });
  const known: [gem: number, stats: object[]][] = [
    [301, [stat(ATK, 12, 0, 'stat')]],
    [302, [stat(SPEED, 5, 0, 'flat'), stat(INERT, 7, 0, null)]],
    [303, []],
    [304, [stat(STR, -5, 2, 'base'), stat(STR, 8, 3, 'base')]],
    [9999, []],
    [0, []],
  ];
  // Row 303 comes out empty because a `flat` stat and an uncounted one both have their percent
  // read as 0, and neither has a value.
  for (const [gem, stats] of known) expect(GemData.getStats(gem)).toEqual(stats);
  // Both stats of row 304 are STR, so -5 + 8 gives 3 and 2 + 3 gives 5.
  expect(GemData.getBonus(304, STR)).toEqual({ value: 3, percent: 5 });
  // Null covers both an ability that the row lacks and one that it has but the server doesn't
  // count.
  expect([GemData.getBonus(304, ATK), GemData.getBonus(302, INERT)]).toEqual([null, null]);
  expect([GemData.getFlatBonus(304, STR), GemData.getFlatBonus(302, INERT)]).toEqual([3, 0]);
  expect([GemData.getName(301), GemData.getName(9999)]).toEqual(['Garnet [1]', null]);
});

test('a rolled stat grants no percents, and the block rate only to those who ask for it', () => {
  // Row 1 has only a percent, so nothing is left of it.
  expect(GemData.getStatOption(1)).toEqual([]);
  expect(GemData.getStatOption(2)).toEqual([
    { abilType: STR, value: 4, percent: 0, apply: 'base' },
    { abilType: 66, value: 3, percent: 0, apply: null },
  ]);
  expect([GemData.getStatOptionFlatBonus(2, STR), GemData.getStatOptionFlatBonus(2, 66)]).toEqual([4, 0]);
  expect(GemData.getStatOptionRawBonus(2, 66)).toBe(3);
});

test('before the table is there, nothing grants anything', () => {
  // Null differs from the table object that the cache was filled from, so stats read earlier are
  // dropped too.
  vi.stubGlobal('GDM', { getIfLoaded: () => null });
  expect([GemData.getStats(301), GemData.getBonus(304, STR), GemData.getName(301)]).toEqual([[], null, null]);
  serveTables({ items: { [ITEMTYPE.GEM]: GEMS } });
  expect(GemData.getFlatBonus(304, STR)).toBe(3);
});
