/*
 * Checks, one skill at a time, which category and cell a learned skill lands in, or that it is
 * left out.
 */
import { expect, test } from 'vitest';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { arrangeSkills } from './arrangeSkills';

// Slots 79 and 80, and 339 and 340, straddle category borders. `job 47` is cell 5 after the 42
// cells before its page.
test.each([
  [340, 1, ['basic 5']],
  [340, 3, []],
  [0, 1, ['job 47']],
  [79, 2, ['job 0']],
  [0, 3, []],
  [80, 3, ['parts 0']],
  [110, 1, ['unique 0']],
  [339, 1, ['mall 0']],
  [140, 4, []],
  [340, 21, []],
  [0, 99, []],
])('slot %i with row %i shows at %j', (slot, skillIdx, places) => {
  serveTables({
    skills: { 1: { PAGE: 22, SLOT_NUM: 5 }, 2: { SLOT_NUM: 0 }, 3: { SLOT_NUM: 42 }, 4: {}, 21: { SLOT_NUM: 1 } },
  });
  const cells = Object.entries(arrangeSkills([{ slot, skillIdx, expireSec: 0 }], GDM.getNow('skill_data')));
  // `Object.keys` skips the gaps of a sparse array, so only filled cells are named.
  expect(cells.flatMap(([category, skills]) => Object.keys(skills).map((at) => `${category} ${at}`))).toEqual(places);
});
