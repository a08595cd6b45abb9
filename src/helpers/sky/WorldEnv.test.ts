/*
 * Pins down how the environment turns clock ticks, zone rows and sky rows into a phase, a season
 * and light colours. A fresh instance per test runs on a fake clock, so ticks and blends come out
 * exact. The lighting test alone stands up the globals that the character light is written to.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SKY_TABLE, ZONE_TABLE } from '../../loaders/columns';
import { _WorldEnv, parsePackedColor } from './WorldEnv';

let env: _WorldEnv;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 3, 1) });
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  // Made after the fake clock is in place, because the constructor reads performance.now() as its
  // base.
  env = new _WorldEnv();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The row is blank up to DAY_CYCLE, then holds the day's length and the starts of morning, day,
 * evening and night.
 */
const zone = (...cycle: number[]) => [...new Array(ZONE_TABLE.DAY_CYCLE).fill(''), ...cycle.map(String)];

// Fades fill the last 10 ticks of a phase. At tick 2 with morning at 5, night counts as 102 of
// 105, so 3 ticks are left and the blend is 0.7. A day of length 0 stays at plain day.
test.each([
  [[100, 0, 20, 60, 70], 15, { phase: 0, name: 'morning', blend: 0.5, next: 1 }],
  [[100, 0, 20, 60, 70], 130, { phase: 1, name: 'day', blend: 0, next: 2 }],
  [[100, 0, 20, 60, 70], 95, { phase: 3, name: 'night', blend: 0.5, next: 0 }],
  [[100, 0, 20, 60, 70], 60, { phase: 2, name: 'evening', blend: 0, next: 3 }],
  [[100, 5, 20, 60, 70], 2, { phase: 3, name: 'night', blend: 0.7, next: 0 }],
  [[0, 0, 0, 0, 0], 42, { phase: 1, name: 'day', blend: 0, next: 1 }],
])('in a day of %j, tick %i', (cycle, tick, expected) => {
  env.setZone(zone(...cycle));
  env.syncTime(tick);
  expect(env.getPhaseInfo()).toEqual({ ...expected, blend: expect.closeTo(expected.blend) });
});

test('the clock runs on whatever happens to that of the device, or comes from the server', () => {
  env.syncTime(1000);
  // Refused like the NaN below, so the base stays at 1000 and 25 seconds add 2.5 ticks.
  env.syncTime('noon' as never);
  env.syncTime(Number.NaN);
  vi.advanceTimersByTime(25_000);
  vi.setSystemTime(0);
  expect(env.getTick()).toBeCloseTo(1002.5);
});

// The last cell gives 1901 for red, which is over 255, so the whole colour is refused.
test.each([
  ['116155220', [116, 155, 220]],
  ['0', [0, 0, 0]],
  ['', null],
  ['-5', null],
  ['1901400160', null],
])('colour cell %j', (cell, parts) => {
  expect(parsePackedColor(cell)?.toArray() ?? null).toEqual(parts?.map((part) => part / 255) ?? null);
});

test('one write a frame lights the world, the sky and the characters, until the zone is left', () => {
  globalThis.Settings = { get: () => 0.5 } as never;
  Object.assign(globalThis, {
    directionalLight: new THREE.DirectionalLight(),
    ambientLight: new THREE.AmbientLight(),
    DIFFUSE_BASE: new THREE.Color(0.4, 0.4, 0.4),
    AMBIENT_BASE: new THREE.Color(0.8, 0.8, 0.8),
  });
  const { worldTintUniform, skyTintUniform, skyBlendUniform } = env;
  // Held from before the update: materials keep these objects, so they must be changed in place
  // and not replaced.
  const [world, sky] = [worldTintUniform.value, skyTintUniform.value];
  const skyRow: string[] = [];
  skyRow[SKY_TABLE.WORLD_LIGHT] = '51051051';
  skyRow[SKY_TABLE.SKY_TINT + 1] = '102102102';
  skyRow[SKY_TABLE.CHARACTER_LIGHT + 1] = '255000255';
  env.setZone(zone(100, 0, 20, 60, 70), skyRow);
  env.setWeatherTint(new THREE.Color(0.5, 1, 1));
  env.syncTime(15);
  env.update(0);
  // Half way from the morning's colour to the day's, with spring's cast and the weather's.
  expect(world.toArray()).toEqual([0.3, 0.6 * 1.02, 0.6].map((part) => expect.closeTo(part)));
  expect(sky.toArray()).toEqual([0.35, 0.7, 0.7].map((part) => expect.closeTo(part)));
  expect(skyBlendUniform.value).toBeCloseTo(0.175);
  // The morning has no colour of its own for them, so the world's counts, down to a floor.
  expect(ambientLight.color.toArray()).toEqual([0.78, 0.78, 0.84].map((part) => expect.closeTo(part * 0.4)));

  env.clearZone();
  // Without a cycle this returns at once, so the neutral values of clearZone stay.
  env.update(0);
  expect([...world.toArray(), ...sky.toArray(), skyBlendUniform.value]).toEqual([1, 1, 1, 1, 1, 1, 0]);
  expect(directionalLight.color.toArray()).toEqual([0.2, 0.2, 0.2]);
  expect(env.getPhaseInfo().phase).toBe(1);
});

test('the seasons follow the calendar', () => {
  const seasons = Array.from({ length: 12 }, (_, month) => {
    vi.setSystemTime(new Date(2024, month, 15));
    return env.getSeason();
  });
  expect(seasons).toEqual([3, 3, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3]);
});
