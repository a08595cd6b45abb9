/*
 * Checks how a refine grade raises a piece's figures, and when the base comes back unchanged.
 */
import { expect, test } from 'vitest';
import { serveTables } from '../testing/serveTables';
import { GradeData } from './GradeData';

const BONUS = { DEF_ADD: 5, DEF_PCT: 29, DODGE_ADD: 7 };

// A grade of 2.7 is cut to 2, and 100 + 5 + 28 makes 133.
test.each([
  [100, 2, 133],
  [100, 2.7, 133],
  [0, 2, 5],
  [100, 1, 100],
  [100, 3, 100],
  [100, 0, 100],
  [100, -1, 100],
  [100, undefined, 100],
])('a defence of %i at grade %s is %i', (base, grade, refined) => {
  // Row 0 is filled too, so grade 0 must be turned down by its number.
  serveTables({ grades: { 0: BONUS, 2: BONUS } });
  expect(GradeData.applyDefence(base, grade)).toBe(refined);
});

test('shields gain no dodge, and nothing gains before the table is there', () => {
  serveTables({ grades: { 2: BONUS } });
  expect([3, 9].map((type) => GradeData.applyDodge(10, 2, type))).toEqual([17, 10]);
  serveTables({});
  expect([GradeData.isLoaded(), GradeData.applyDefence(100, 2)]).toEqual([false, 100]);
});
