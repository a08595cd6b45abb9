/*
 * Checks the figures that `McStats` works out against numbers written down beforehand, and the
 * reach and visible gear of `CharStats` beside them. Small made-up item tables and a fake
 * `GemData` stand in for the game's data, so that a sum can be traced by hand. `character` builds
 * a player from an owner and worn pieces; the tests then call the getters, which read that owner
 * and its inventory. The tables must be served before a getter needs an item's row.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Rows } from '#sampleworld/tables/table';
import { INVEQUIPIDX, ITEMTYPE, WPNTYPE } from '../../constants/items';
import { serveTables } from '../testing/serveTables';
import { ABILTYPE } from './ABILTYPE';
import { CharStats } from './CharStats';
import { McStats } from './McStats';
import type { LearnedEffect, StatsOwner, WornItem } from './types';

const { STR, DEX, CON, ATK_SPD } = ABILTYPE;

/** Row 1 of each kind is a plain piece; the others have one thing to show each. */
const ITEMS: Readonly<Record<number, Rows>> = {
  [ITEMTYPE.WEAPON]: {
    1: { TYPE: WPNTYPE.ONE_HAND_SWORD, WEAPON_ATK: 100, RANGE: 160, DODGE: 12 },
    2: { TYPE: WPNTYPE.GUN, WEAPON_ATK: 100, RANGE: '1250.5' },
    3: { TYPE: WPNTYPE.WAND, WEAPON_ATK: 100 },
    4: { TYPE: 299, WEAPON_ATK: 100 },
  },
  [ITEMTYPE.SHIELD]: { 1: { TYPE: 261, DODGE: 1250, DEFENSE: 9 } },
  [ITEMTYPE.BOOTS]: { 1: { RANGE: 65, DEFENSE: 4, DODGE: 3 }, 2: { RANGE: 85 } },
  [ITEMTYPE.JEWEL]: {
    1: { ADD1_TYPE: ATK_SPD, ADD1_VALUE: 10 },
    2: { ADD1_TYPE: STR, ADD1_VALUE: '7 or so', ADD2_TYPE: STR, ADD2_VALUE: 3 },
  },
};

/** What gems and stat options of these numbers grant. */
const BONUSES: Partial<typeof GemData> = {
  getRow: () => [],
  // The percent lies in the gem's number: gem 329 grants 2 points and 29 percent of strength.
  getBonus: (gem, code) => (code === STR ? { value: 2, percent: gem - 300 } : null),
  getStatOptionFlatBonus: (option, code) => (code === STR ? option : 0),
  getStatOptionRawBonus: (option, code) => (code === 66 ? option : 0),
};

type Worn = Partial<WornItem> & Pick<WornItem, 'itemNo'>;

/** A Visitor of level 1 with 15 points in everything. */
function character(owner: Partial<StatsOwner> = {}, worn: Partial<Record<keyof typeof INVEQUIPIDX, Worn>> = {}) {
  const types: Record<string, number> = { ...ITEMTYPE, NECKLACE: ITEMTYPE.JEWEL, RING: ITEMTYPE.JEWEL };
  // The defaults come before the spread, so a test can override any of them, even `itemType` to
  // put a piece in the wrong slot.
  const items = Object.entries(worn).map(([slot, item]) => ({
    slotNo: INVEQUIPIDX[slot as keyof typeof INVEQUIPIDX],
    item: { itemType: types[slot], gem: 0, statsOpt: 0, durability: 0, ...item } as WornItem,
  }));
  // Hands out the stored object itself, not a copy, so a test can change a worn piece afterwards.
  const inventory = { findByLocSlot: (_: number, slot: number) => items.find(({ slotNo }) => slotNo === slot)?.item };
  const stats = new McStats({ level: 1, job: 0, inventory, ...owner });
  return Object.assign(stats, { str: 15, dex: 15, int: 15, con: 15, cha: 15, sen: 15 });
}

const effects = (...list: Partial<LearnedEffect>[]) => ({
  effects: list.map((effect) => ({ passive: true, stat: 0, value: 0, percent: 0, ...effect })),
});

beforeEach(() => {
  // Served anew for each test, since the last one swaps in empty tables.
  serveTables({ items: ITEMS });
  vi.stubGlobal('GemData', BONUSES);
});

test('what the server has reported counts, and only that', () => {
  expect(character({ hp: 200 }).getMaxHp()).toBe(200);
  // A maximum of 0 counts as not reported, so the formula answers. For the `sv` figures only
  // `undefined` does, and a reported 0 stands.
  expect(character({ maxHp: 0 }).getMaxHp()).toBe(126);
  expect(character({ maxHp: 90, hp: 200 }).getMaxHp()).toBe(90);
  expect(character({ svAttack: 0, svMagicAttack: 0, svBlockRate: 0 }).getAttack()).toBe(0);
  expect([character({ svCritical: 700 }), character({ svCritical: 699 })].map((it) => it.getCriticalPercent())).toEqual(
    [100, 99],
  );
  // The reduction is capped before it becomes a percentage, so 900 gives no more than 200.
  const defence = [0, 100, 200, 900].map((svCriticalDefense) => character({ svCriticalDefense }));
  expect(defence.map((it) => it.getCriticalDefensePercent())).toEqual([0, 13, 27, 27]);
  expect(character({ svAttackSpeed: 140 }).getAttackSpeed()).toBe(140);
});

// The levels sit on both sides of each change of formula. Level 15 takes 18 × 20 × 25 × 0.7 =
// 6300; level 16 is the first of the next, 11 × 18 × 18 × 2.2 = 7840.8, floored.
test('each level takes its experience', () => {
  const needs = [
    [12, 3926],
    [15, 6300],
    [16, 7840],
    [50, 267_696],
    [51, 285_246],
    [100, 5_407_020],
    [101, 5_546_880],
    [139, 10_309_762],
    [140, 10_547_250],
  ];
  expect(needs.map(([level]) => [level, character({ level }).getNeedRawExp()])).toEqual(needs);
});

// At level 1 the sword brings 100 × (1/600 + 1), about 100.17, and the attributes 15 × (0.65 +
// 0.25 + 0.1) = 15, which floors to 115. A wand passes the whole physical attack on to magic,
// other weapons only a scaled part.
test('weapon and job make the attack', () => {
  const sword = { WEAPON: { itemNo: 1 } };
  const gun = { WEAPON: { itemNo: 2 } };
  const wand = { WEAPON: { itemNo: 3 } };
  const oddity = { WEAPON: { itemNo: 4 } };
  const cases: [job: number, worn: Parameters<typeof character>[1], attack: number, magic: number][] = [
    [0, {}, 15, 22],
    [0, sword, 115, 117],
    [0, wand, 115, 123],
    // A weapon that no formula knows hits like a fist, and still carries magic.
    [0, oddity, 15, 93],
    // A dealer's concentration counts with guns only, an artisan's always.
    [411, sword, 116, 118],
    [411, gun, 117, 119],
    [422, sword, 117, 149],
    [121, {}, 15, 52],
    [999, {}, 15, 22],
  ];
  const found = cases.map(([job, worn]) => character({ job }, worn)).map((it) => [it.getAttack(), it.getMagicAttack()]);
  expect(found).toEqual(cases.map(([, , attack, magic]) => [attack, magic]));
  expect(character({ job: 121 }).getMaxHp()).toBe(426);
  expect(character({ job: 121 }).getDefense()).toBe(32);
});

test('gear, gems and passive skills enter the sums, with every part rounded by itself', () => {
  const dressed = character(
    { skills: effects({ stat: STR, percent: 15, value: 4 }, { stat: STR, value: 90, passive: false }) },
    {
      WEAPON: { itemNo: 1, durability: 30 },
      SHIELD: { itemNo: 1, durability: 30 },
      BOOTS: { itemNo: 1, durability: 10, statsOpt: 5 },
      RING: { itemNo: 2, gem: 329 },
      // Neither a row that the table lacks nor an unknown item adds anything.
      NECKLACE: { itemNo: 77, gem: 329 },
    },
  );
  // The ring's row gives 7 and 3; a cell with text after its number still counts as that number.
  expect(dressed._sumEquipAdd(STR)).toBe(10);
  // 0.29 of 100 lies just below 29.
  expect([dressed.getGemBonus(STR, 100), dressed.getGemBonus(STR), dressed.getGemBonus(DEX, 100)]).toEqual([35, 7, 0]);
  // 100 points, 10 from the rows and 35 from gems and options: 5 of the boots, 2 and 28 of the
  // ring.
  expect([dressed._eff(100, STR), dressed.getEquipBonus(STR, 100)]).toEqual([145, 45]);
  // 15 percent of 50 is floored to 7, then the flat 4 is added. The effect worth 90 is not passive
  // and stays out.
  expect([dressed.getPassiveBonus(STR, 50), dressed.getPassiveBonus(STR), dressed.getPassiveBonus(CON, 50)]).toEqual([
    11, 4, 0,
  ]);
  expect(character({ ...dressed.object, driving: true }).getPassiveBonus(STR, 50)).toBe(0);
  expect([dressed.getAccuracy(), character().getAccuracy()]).toEqual([40, 16]);
  // The boots add floor(10 × 0.3 + 3) = 6. The shield's 1250 is its block rate and must not count
  // as dodge.
  expect([dressed.getDodge(), character().getDodge()]).toEqual([25, 19]);
  expect(dressed.getDefense()).toBe(27);
  expect(character({ maxHp: 1000, maxMp: 1000 }).getHpRecovery()).toBe(22);
  // A gem is taken out of the ring on the finger.
  dressed.object.inventory!.findByLocSlot(0, INVEQUIPIDX.RING)!.gem = 0;
  // What remains is the boots' rolled option, so the sums have to notice a change made inside a
  // worn item.
  expect(dressed.getGemBonus(STR, 100)).toBe(5);
});

// The ring gives 10 × 0.3 = 3 percent. With 500 dexterity the sum is 13 percent on paper, but 100
// × 1.13 falls just short of 113 in floating point and is floored to 112.
test('haste is floored once, at the end', () => {
  const hasty = character({}, { RING: { itemNo: 1 } });
  const speeds = [0, 450, 500, 650].map((dex) => Object.assign(hasty, { dex }).getAttackSpeedValue());
  expect(speeds).toEqual([103, 112, 112, 114]);
  expect(Object.assign(character(), { dex: 0 }).getAttackSpeed()).toBe(100);
});

// The shield blocks floor(1250 / 100) = 12, and the passives' 30 and 20 percent add 6. With the
// option's 5 it is 17 + floor(8.5) = 25. The flat 40 is ignored.
test('passive skills only raise what a shield or a stat option blocks', () => {
  const skills = effects({ stat: 66, percent: 30 }, { stat: 68, percent: 20 }, { stat: 66, value: 40 });
  expect(character({ skills }, { SHIELD: { itemNo: 1 } }).getBlockRate()).toBe(18);
  expect(character({ skills }, { SHIELD: { itemNo: 1, statsOpt: 5 } }).getBlockRate()).toBe(25);
  expect(character({ skills }).getBlockRate()).toBe(0);
  expect(character({ skills, driving: true }, { SHIELD: { itemNo: 1 } }).getBlockRate()).toBe(0);
});

test('boots and statuses change the pace, weapons the reach', () => {
  const ingStatus = { getMoveSpeedDelta: (base: number) => base / 5 };
  expect(character({}, { BOOTS: { itemNo: 1 } }).getMoveSpeed()).toBe(425);
  // The status works on the speed with boots: 425 + (85 − 65) × 5 = 525, and a fifth of that makes
  // 630.
  expect(character({ ingStatus }, { BOOTS: { itemNo: 2 } }).getMoveSpeed()).toBe(630);

  const visParts = Array.from({ length: 10 }, (_, part) => ({ itemNo: part === 8 ? 1 : 0 }));
  const others = new CharStats({ visParts });
  expect([character(), character({ visParts }), others].map((it) => it.getAttackDistance())).toEqual([1, 1.6, 1.6]);
  // The weapon in the inventory goes before the visible one, which only fills in when the
  // inventory yields no row.
  expect(character({ visParts }, { WEAPON: { itemNo: 2 } }).getAttackDistance()).toBe(12.505);
  expect(others._getEquipData(INVEQUIPIDX.WEAPON)?.[0]).toBe('');
  // Nothing worn, no such row, and no part that would show it.
  visParts[8].itemNo = 0;
  visParts[9].itemNo = 99;
  const { WEAPON, SHIELD, RING } = INVEQUIPIDX;
  expect([WEAPON, SHIELD, RING].map((slot) => others._getEquipData(slot))).toEqual([null, null, null]);
});

test('without tables the gear adds nothing, and a misplaced piece has no row', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const misplaced = character({}, { WEAPON: { itemNo: 1, itemType: ITEMTYPE.SHIELD } });
  expect(misplaced._getEquipData(INVEQUIPIDX.WEAPON)).toBeNull();
  expect(warn.mock.calls).toEqual([['Item found in incorret equipment slot.']]);

  serveTables({});
  // The gem is lost along with its shield's row, so strength stays at 15.
  const dressed = character({}, { WEAPON: { itemNo: 1 }, SHIELD: { itemNo: 1, gem: 329 } });
  expect([dressed.getAttack(), dressed.getDefense(), dressed._eff(15, STR)]).toEqual([15, 7, 15]);
});
