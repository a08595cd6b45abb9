/*
 * Runs the cell finder over a made-up slope with one pit and a missing eastern end.
 */
import { expect, test } from 'vitest';
import { findWalkableCells } from './findWalkableCells';

test('a cell is walkable where all of its ground is there, and nowhere more than 5 m off its average', () => {
  const slopeWithHole = (x: number, y: number) => {
    if (x > 30) return undefined;
    return x === 16 && y === 4 ? -20 : x;
  };
  // The cell at 15 fails on the pit at (16, 4) and the one at 35 on missing ground. Heights of 0
  // to 10 average 5, so the first cell passes exactly at the limit.
  expect(findWalkableCells({ findHighPoint: slopeWithHole }, [0, 40], [0, 10])).toEqual([
    { x: 5, y: 5, z: 5 },
    { x: 25, y: 5, z: 25 },
  ]);
});
