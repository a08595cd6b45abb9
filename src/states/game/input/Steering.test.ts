/*
 * Holds a stick or race keys over simulated time and checks the heading that Steering keeps and
 * the orders that reach the meadow's record. Each test starts with a fresh land, camera rig and
 * key set, since Steering remembers its forward direction, last order and wall between updates.
 * Headings are read in degrees, with east at 0 and north at 90.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StickVector } from '#src/types/StickVector';
import { CameraRig } from '../CameraRig';
import { Following } from '../Following';
import { type Meadow, meadow } from '../testing/meadow';
import { RaceKeys } from './RaceKeys';
import { Steering } from './Steering';

/**
 * Stick y grows downwards: -1 follows the forward direction, and x = 1 leads a quarter turn
 * clockwise from it.
 */
const UP = { x: 0, y: -1 };
const RIGHT = { x: 1, y: 0 };

let land: Meadow;
let rig: CameraRig;
let keys: RaceKeys;
let steering: Steering;
beforeEach(() => {
  land = meadow();
  // It looks to the north-east.
  rig = new CameraRig();
  rig.setUp(land.player.position);
  keys = new RaceKeys();
  steering = new Steering(rig, new Following(), keys);
  vi.stubGlobal('HTMLElement', class {});
});
afterEach(() => vi.restoreAllMocks());

const push = (stick: StickVector | null, ms: number) => land.pass(ms, (now) => steering.update(stick, now));
const degrees = () => (steering.heading === null ? null : Math.round((steering.heading * 180) / Math.PI));
const orders = () => land.requests('moveTo').length;

// Orders fall at about 0, 250, 500 and 750 ms, so 950 ms makes 4. The turn of 90 degrees is far
// above the 0.1 radians that count as the same heading, so the fifth doesn't wait.
test('a straight push is renewed four times a second, a turn goes out at once, and letting go halts', () => {
  push(UP, 950);
  expect([degrees(), orders()]).toEqual([45, 4]);
  push(RIGHT, 50);
  expect([degrees(), orders()]).toEqual([-45, 5]);
  // Let go before the walk has even begun
  steering.update(null, Date.now());
  const { x, y } = land.player.position;
  push(null, 500);
  // Exactly one halt: the first empty update clears the forward direction, and the later ones have
  // nothing to stop.
  expect([land.requests('stopChar'), land.player.position.x]).toEqual([[[x, y]], x]);
});

// The last order now lies three hours in the future. It must not count as recent, or renewal would
// wait that long: 1 order before, 4 after.
test('a push goes on when the clock is set back', () => {
  push(UP, 100);
  vi.setSystemTime(Date.now() - 3 * 3_600_000);
  push(UP, 950);
  expect(orders()).toBe(5);
});

test('the camera may turn during a push; only the next one goes by it', () => {
  push(UP, 100);
  rig.turnByStick(RIGHT, Math.PI / 2 / 2.5);
  push(UP, 500);
  expect(degrees()).toBe(45);
  push(null, 50);
  push(UP, 50);
  expect(degrees()).toBe(-45);
});

// A blocked walk stores its heading as the wall, which silences the renewals. Another heading or a
// rest clears it.
test.each<[string, () => void]>([
  ['steering off', () => push(RIGHT, 50)],
  ['letting go', () => push(null, 50)],
])('a wall takes one order, and another after %s', (_, change) => {
  land.map.isMoveBlocked = () => true;
  push(UP, 2000);
  expect(orders()).toBe(1);
  change();
  land.sent.length = 0;
  push(UP, 50);
  expect(orders()).toBe(1);
});

// Steering halts only a plain walk to a point; this one leads to an object, so it stays active and
// no stop is sent.
test('letting go leaves alone what the other thumb has ordered', () => {
  push(UP, 100);
  const walk = GC.moveToObj(land.other(40));
  push(null, 200);
  expect([land.player.activeCmd, land.requests('stopChar')]).toEqual([walk, []]);
});

test('a stick that is held through a teleport rests until it is let go; the race keys go on', () => {
  push(UP, 100);
  steering.reset();
  land.sent.length = 0;
  push(RIGHT, 500);
  expect(orders()).toBe(0);
  // Just one update sees a race, so the single order comes from W while the stick still rests.
  vi.spyOn(RedLight, 'isRacing').mockReturnValueOnce(true);
  keys.press({ keyCode: 'W'.charCodeAt(0) } as KeyboardEvent);
  push(UP, 50);
  expect(orders()).toBe(1);
  push(null, 50);
  push(UP, 50);
  expect(orders()).toBe(2);
});

// The track gives the forward direction (0, 1) to the keys only. W and D together make (0.71,
// -0.71), hence 45 degrees; A and D cancel out. The stick goes by the camera, so right of
// north-east is -45.
test.each([
  ['W', true, null, 90],
  ['S', true, null, -90],
  ['WD', true, null, 45],
  ['AD', true, null, null],
  ['W', true, RIGHT, -45],
  ['W', false, null, null],
])(
  'the keys %s, racing: %s, with the stick at %j, lead to %s degrees on a track to the north',
  (held, isRacing, stick, expected) => {
    vi.spyOn(RedLight, 'isRacing').mockReturnValue(isRacing);
    Object.assign(RedLight, { startLine: { x: 5, y: 0 }, finishLine: { x: 5, y: 80 } });
    for (const letter of held) keys.press({ keyCode: letter.charCodeAt(0) } as KeyboardEvent);
    push(stick, 50);
    expect(degrees()).toBe(expected);
  },
);
