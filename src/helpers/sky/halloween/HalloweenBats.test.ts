/*
 * Moves one shared feet object and measures after each frame how far the bats are from it on the
 * ground. It is one continuous flight: each stage starts where the last left the bats.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HalloweenBats } from './HalloweenBats';

// The same flight every time: now and then a bat is left behind a runner, and set down anew.
beforeEach(() => {
  let seed = 1;
  vi.spyOn(Math, 'random').mockImplementation(() => (seed = (seed * 16807) % 2147483647) / 2147483647);
});
afterEach(() => vi.restoreAllMocks());

test('bats stay around a player who stands, runs or is carried off', () => {
  const flock = new HalloweenBats.Flock();
  const feet = { x: 5200, y: 5200, z: 10 };
  const distances = () =>
    flock.rootObj.children.map(({ position }) => Math.hypot(position.x - feet.x, position.y - feet.y));
  const fly = (seconds: number, speed: number) => {
    let farthest = 0;
    for (let i = 0; i < seconds * 60; i++) {
      feet.x += speed / 60;
      flock.update(1 / 60, feet);
      farthest = Math.max(farthest, ...distances());
    }
    return farthest;
  };
  // A zero step sets the bats down without reckoning a speed, which would divide by zero.
  flock.update(0, feet);
  expect(Math.max(...distances())).toBeLessThanOrEqual(4);
  for (const { position } of flock.rootObj.children) {
    expect(position.z).toBeGreaterThanOrEqual(12.5);
    expect(position.z).toBeLessThanOrEqual(15.5);
  }
  expect(fly(60, 0)).toBeLessThan(15);
  expect(fly(60, 12), 'they lead a runner').toBeLessThan(45);
  // 100 metres in one frame is 6000 metres a second, over the warp speed of 40, so the smoothed
  // course is dropped.
  feet.x += 100;
  flock.update(1 / 60, feet);
  expect(Math.max(...distances())).toBeLessThanOrEqual(4);
});
