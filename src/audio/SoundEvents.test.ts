/*
 * Checks which sounds each happening asks for, and in what order. The game's tables are small
 * literals served under the keys that `SoundEvents` looks up, and `SoundManager` only notes the
 * ids in `heard`, so nothing is loaded or played. A case is a name, a function that makes things
 * happen, and the ids expected after it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../constants/items';
import { SoundEvents as events } from './SoundEvents';

/**
 * Columns that aren't named stay holes, which `map` skips; `cell` reads them as 0.
 */
const row = (cells: Record<number, number>) => Object.assign([], cells).map(String);
const table = (rows: string[][]) => ({ rowCount: rows.length, columnCount: 3, row: (at: number) => rows[at] ?? [] });

const SWORD = row({ 4: 211, 11: 532, 40: 32, 42: 2 });
/**
 * Column 42 names row 9, which `list_hitsound` lacks, so its blow has no sound.
 */
const BOW = row({ 4: 231, 40: 32, 41: 33, 42: 9 });
/**
 * The boar's 5 in column 28 lies beyond the three columns of `list_hitsound` and is brought down
 * to 2, so a sword's row 2 gives 46.
 */
const TABLES: Record<string, object> = {
  list_npc: table([[], row({ 28: 5, 30: 100, 31: 101, 32: 102, 35: 103 }), []]),
  list_hitsound: table([[], ['41', '42', '43'], ['44', '45', '46']]),
  list_stepsound: table([['655'], ['0']]),
  item_data: { data: { [ITEMTYPE.WEAPON]: table([[], SWORD]), [ITEMTYPE.USE]: table([[], row({ 4: 311 })]) } },
};

const at = (x: number) => ({ position: { x, y: 0 } });
const player = (weapon: string[] | null) => ({ ...at(0), stats: { _getEquipData: () => weapon } });
const boar = { ...at(0), charIdx: 1 };
/**
 * Its monster row is empty, so its swing comes from item 1, the sword.
 */
const mute = { ...at(0), charIdx: 2, stats: { getWeaponItemNo: () => 1 } };
let heard: unknown[];

// The globals are read at each call and not on import, so they can be set after `SoundEvents` has
// loaded.
beforeEach(() => {
  heard = [];
  vi.stubGlobal('SoundManager', { zoneType: 0, play: (id: number) => heard.push(id) });
  vi.stubGlobal('GDM', { getIfLoaded: (key: string) => TABLES[key] });
  vi.stubGlobal('GZM', { map: { getStepTexNo: (x: number) => [0, 1][x] ?? null } });
});

// Pawns are made inside the functions, as `lastSteps` outlives a case and would silence one that
// stepped just before.
test.each<[string, () => void, number[]]>([
  [
    'steps on sand, on ground without a sound, and off the map',
    () => [0, 1, 2].map((x) => events.footstep({ owner: at(x) })),
    [655, 652, 652],
  ],
  ['one step that two motions report', () => [1, 2].map(events.motionEvent.bind(null, { owner: at(0) })), [655]],
  [
    'swings: bare, sword, bow',
    () => [null, SWORD, BOW].map((it) => events.motionEvent({ owner: player(it) }, 31)),
    [31, 32, 33],
  ],
  ['a bow without a sound for its shot', () => events.attackSwing({ owner: player(row({ 4: 231, 40: 32 })) }), [32]],
  [
    'event 34 of a player, a boar, and a creature with a weapon alone',
    () => [player(SWORD), boar, mute].map((owner) => events.motionEvent({ owner }, 34)),
    [101, 32],
  ],
  ['a fist on a player', () => events.hitLanded(player(null), player(null)), [41]],
  ['a sword on a material beyond the table', () => events.hitLanded(player(SWORD), boar), [46, 102]],
  ['a weapon whose family is beyond the table', () => events.hitLanded(player(BOW), boar), [102]],
  [
    'misses',
    () => [player(null), player(BOW), player(row({ 4: 242 })), mute].map((it) => events.attackMissed(it, null)),
    [26, 27, 28, 29],
  ],
  [
    'the voices of a boar, and none of a player',
    () => [events.mobIdleVoice(boar), events.actorDied(boar), events.actorDied(player(null))],
    [100, 103],
  ],
  [
    'skills with two hits, an area, and nothing',
    () => [row({ 76: 1, 79: 2, 84: 3 }), row({ 84: 3 }), []].map((it) => events.skillHit(it)),
    [1, 2, 3],
  ],
  ['a potion, and a thing beyond the table', () => [1, 7].map(events.useItem), [548, 547]],
  ['putting on, and taking off', () => [1, 0].map((no) => events.equipItem(ITEMTYPE.WEAPON, no)), [532]],
])('%s', (_, happen, sounds) => {
  happen();
  expect(heard).toEqual(sounds);
});
