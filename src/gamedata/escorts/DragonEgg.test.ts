/*
 * Drives the global DragonEgg with pushes as the server would send them and checks events,
 * countdowns, the carrier's limits and the texts. The tests share that one instance, so it is
 * reset before each of them, under a fake clock. A push starts from a full record of a carried
 * egg, and a test overrides just the fields that it is about.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ESCORT_ROUTE } from '#sampleworld/tables/zones/escortRoute';
import { BRIDGE, EGG, GUARD } from '../../net/packets/game/escorts/dragonEgg';
import './DragonEgg';
import type { EscortState } from './DragonEgg';
import { clampMove, measure, project } from './eggRoute';

const LAYOUT = { ...ESCORT_ROUTE, eventId: 7, arenaMap: 100 };
// biome-ignore format: a record reads best in rows
const CARRYING: EscortState = {
  active: true, phase: 3, phaseEndsAt: 0, serverNow: 0, eventId: 7, registered: true, role: 2, total: 3,
  eggState: EGG.CARRIED, checkpointsDone: 0, bridgeState: 0, guardState: 0, recoveryIndex: 0, carrierName: 'Bo',
  switchMask: 0b110, lureMask: 0b1101,
};
const push = (changes: Partial<EscortState> = {}) => DragonEgg.updateState({ ...CARRYING, ...changes });
const OPEN = { bridgeState: BRIDGE.BUILT };

beforeEach(() => {
  vi.useFakeTimers();
  // The reset names no run and so drops the layout; setting the layout has to come after it.
  DragonEgg.reset();
  DragonEgg.setLayout(LAYOUT);
});
afterEach(() => void vi.useRealTimers());

test('a push tells of its changes in order; one of no run clears what is personal, one of another run the layout', () => {
  const heard: string[] = [];
  for (const name of ['changed', 'role_changed', 'egg_changed', 'phase_changed'] as const) {
    DragonEgg.once(name, () => heard.push(name));
  }
  push();
  expect(heard).toEqual(['phase_changed', 'egg_changed', 'role_changed', 'changed']);
  expect(DragonEgg.needsLayout()).toBe(false);
  // The layout belongs to run 7, so a push of run 8 discards it.
  push({ eventId: 8 });
  expect(DragonEgg.needsLayout()).toBe(true);
  push({ active: false });
  expect(DragonEgg).toMatchObject({ registered: false, role: 0, eggState: EGG.NONE });
});

test('durations run down between pushes, each only in its own state', () => {
  push({ eggState: EGG.GROUND, lockLeftMs: 3000, groundLeftMs: 15_000, thiefLeftMs: 9000, cooldownLeft: 2 });
  expect(DragonEgg.objective()).toMatch(/^The egg fell/);
  vi.advanceTimersByTime(4000);
  const left = [DragonEgg.lockMsLeft(), DragonEgg.groundMsLeft(), DragonEgg.thiefMsLeft(), DragonEgg.cooldownMsLeft()];
  // The lock of 3 s and the cooldown of 2 s are over after 4 s, and 11 of the 15 s on the ground
  // remain. The thief's time reads 0 because no thief has the egg.
  expect(left).toEqual([0, 11_000, 0, 0]);
  expect([DragonEgg.groundTotalMs, DragonEgg.crackStage()]).toEqual([15_000, 3]);
  expect(DragonEgg.objective()).toMatch(/grab it/);
});

// The centre line runs at x 5200 and the carrier may stray 5.5 from it, so 5210 comes back as
// 5205.5. A closed gate stops the walk short and is named in the result.
test.each([
  ['along the route', {}, [5203, 5120], [5203, 5120, null]],
  ['beside it', {}, [5210, 5120], [5205.5, 5120, null]],
  ['through the closed seal', {}, [5200, 5240], [5200, 5135.5, 'bridge']],
  ['past the guardian', { ...OPEN, guardState: GUARD.BLOCKING }, [5200, 5250], [5200, 5230.5, 'guardian']],
  ['past the lured guardian', { ...OPEN, guardState: GUARD.DISTRACTED }, [5200, 5250], [5200, 5250, null]],
  ['anywhere, without the egg', { role: 0 }, [5300, 5300], [5300, 5300, null]],
] as const)('a walk %s', (_, state, [toX, toY], [x, y, gate]) => {
  push(state);
  expect(DragonEgg.clampCarrierMove(toX, toY)).toMatchObject({ x: expect.closeTo(x), y: expect.closeTo(y), gate });
});

test('a corridor narrower than its margin is its centre line, and a tie goes to the earlier segment', () => {
  const narrow = measure({ ...LAYOUT, landHalfWidth: 0.2 });
  for (const x of [5200, 5204]) expect(clampMove(narrow, { ...OPEN, guardState: 0 }, { x, y: 5120 }).x).toBe(5200);
  expect(project(narrow, { x: 5204, y: 5150.01 }).seg).toBe(1);
});

// The masks hold more bits than count: 0b110 among two switches is 1/2, and 0b1101 among three
// lures is 2/3.
test.each([
  [{ role: 0 }, 'Guard Bo up to the Dragon Seal.'],
  [{ checkpointsDone: 1, total: 1 }, 'Set the egg down and hold a seal switch yourself (1/2).'],
  [{ checkpointsDone: 2, guardState: GUARD.BLOCKING, role: 0 }, 'corner platforms (2/3) -- or defeat'],
  [{ eggState: EGG.RESTING, recoveryIndex: 2, eggPos: LAYOUT.checkpoints[1].ward }, 'back at the North Seal Ward'],
  [{ eggState: EGG.RESTING, recoveryIndex: 2, eggPos: LAYOUT.nest }, 'The egg is set down'],
])('the objective of %o', (state, text) => {
  push(state);
  expect(DragonEgg.objective()).toContain(text);
});

// The name holds a replacement pattern and a placeholder, and both must come out as plain text.
// 59.2 seconds round up to 60 and so read as a minute; reason 99 has no text of its own.
test.each([
  [13, { who: '$&{time}', secondsLeft: 2520 }, "$&{time}'s account can run the escort again in 42 min."],
  [13, { secondsLeft: 59.2 }, "A party member's account can run the escort again in 1 min."],
  [10, {}, 'The escort is for a party of 4 -- form a party first.'],
  [99, {}, 'The escort cannot start right now.'],
])('denial %i with %o', (reason, denial, text) => expect(DragonEgg.denyText(reason, denial)).toBe(text));
