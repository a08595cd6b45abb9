/*
 * Aims a Picker at faked ray hits in a meadow that records requests, then counts walks, hints and
 * opened menus. The globals that Picker and its helpers read are stubbed before each test and put
 * back afterwards. Both tests point at mid-screen, and the mocked GZM.rayPick decides what lies
 * there.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ZoneObject } from '#src/objects/ZoneObject';
import type { GameState } from '../GameState';
import { type Meadow, meadow } from '../testing/meadow';
import { Picker } from './Picker';

let land: Meadow;
let picker: Picker;
let menus: number;
beforeEach(() => {
  land = meadow();
  menus = 0;
  vi.stubGlobal('innerWidth', 800);
  vi.stubGlobal('innerHeight', 600);
  vi.stubGlobal('ui', { npcMenuDialog: () => menus++ });
  // Every setting reads 'attack', so a single click attacks and does not open a shop.
  vi.stubGlobal('Settings', { get: () => 'attack' });
  vi.stubGlobal('EffectManager', { loadEffectByIdx: () => null });
  const targeting = { set() {}, clear() {} };
  const game = {
    targeting,
    following: { giveUpFor() {}, isFollowing: () => false },
    input: { isStickOnScreen: () => false },
  };
  picker = new Picker(game as unknown as GameState);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const BEHIND = new THREE.Vector3(9, 1, 0);

/** Somebody else stands between the pointer and the ground. */
function pointAt(object: ZoneObject): void {
  vi.spyOn(GZM, 'rayPick').mockReturnValue({ object, point: object.position });
  Object.assign(land.map, { rayPick: () => ({ point: BEHIND }) });
}

// In a race objectOf drops the other runner, and groundOf asks the map, which gives (9, 1, 0). A
// tap walks there; a mouse click is refused with one hint. The double pick then finds no object
// and adds nothing.
test.each([
  ['tap', true, [[9, 1, 0]], 0],
  ['click', false, [], 1],
])("a racing runner's %s on another runner means the ground", (_, isTouch, walks, hints) => {
  pointAt(land.other(4));
  vi.spyOn(RedLight, 'isRacing').mockReturnValue(true);
  const point = { clientX: 400, clientY: 300 };
  picker.pick(point, isTouch);
  picker.pickTwice(point, isTouch);
  expect([land.requests('moveTo'), land.said.length, menus]).toEqual([walks, hints, 0]);
});

// A passenger's mouse gets the finger's allowance of 1.2 m, so a hit without an object still finds
// the driver.
test.each([
  [true, 1],
  [false, 0],
])('a double click just beside a driver opens their menu for who rides with them (%s)', (isRiding, opened) => {
  const driver = land.other(0.5, { driving: true });
  if (isRiding) land.player.backSeatOf = driver;
  vi.spyOn(GZM, 'rayPick').mockReturnValue({ object: null, point: BEHIND });
  picker.pickTwice({ clientX: 400, clientY: 300 }, false);
  expect(menus).toBe(opened);
});
