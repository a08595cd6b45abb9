/*
 * Checks the camera distance and height from `fitFraming` when height, minimum or reach decides.
 */
import { expect, test } from 'vitest';
import { fitFraming } from './framing';

// First row: half the height is 1, and 1 / tan(15.5°) gives 3.6059.
test.each([
  ['its height', 0, 2, 0, 1.5, 3.6059, 1.0577],
  ['the least height', 0, 0.1, 0, 1, 0.3606, 0.0558],
  ['its reach', -0.2, 3.8 * 1.12, 4.15 * 1.12, 1.6, 10.4751, 2.1956],
  ['a square, on a stage that has no size yet', -0.12, 0.62 * 1.12, 0.85 * 1.12, 0, 3.4328, 0.3421],
])('a subject is framed by %s', (_by, bottom, top, radius, aspect, dist, camZ) => {
  expect(fitFraming(bottom, top, radius, { aspect })).toMatchObject({
    dist: expect.closeTo(dist, 3),
    camZ: expect.closeTo(camZ, 3),
  });
});
