/*
 * Checks the stools' geometry and the lens for narrow screens against worked figures, with a stub
 * in place of the map's floor search.
 */
import { expect, it } from 'vitest';
import { charSelectFov } from './charSelectFov';
import { seatFacing, seatOf, seatSitPos, seatStandPos } from './seats';

const near = (...values: number[]) => values.map((value) => expect.closeTo(value, 2));

it('seats the first and the seventh character alike, and stands them on the floor', () => {
  // Index 6 wraps round the six seats to the first, whose bearing of about -0.79 plus a quarter
  // turn gives 0.7809.
  const seat = seatOf(6);
  const facing = seatFacing(seat);
  expect([facing, ...seatSitPos(seat, facing)]).toEqual(near(0.7809, 5152.81, 5203.507, 55.4));
  expect([...seatStandPos(seat, { findHighPoint: () => 55.1 })]).toEqual(near(5152.73, 5203.32, 55.1));
  expect(seatStandPos(seat, { findHighPoint: () => undefined }).z).toBe(54.99);
});

// At 0.5 the formula alone would give about 84.7 degrees, so the cap decides.
it.each([
  [1.5, 45],
  [1, 48.991],
  [0.75, 62.558],
  [0.5, 80],
])('a screen of aspect %d sees the room through %d degrees', (aspect, fov) => {
  expect(charSelectFov(45, aspect)).toBeCloseTo(fov, 2);
});
