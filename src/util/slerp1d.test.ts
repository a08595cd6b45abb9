/*
 * Checks turns across the zero angle, between angles whole turns apart, and plain ones.
 */
import { expect, test } from 'vitest';
import { slerp1d } from './slerp1d';

test.each([
  [0.1, 6.2, 0.1832],
  [6.2, 0.1, -0.1832],
  [1, 1 - 4 * Math.PI, 0],
  [-1, 1, -2],
])('the shortest way to %d from %d is %d', (target, current, turn) => {
  expect(slerp1d(target, current)).toBeCloseTo(turn, 4);
});
