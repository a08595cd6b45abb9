/*
 * Checks the glow row of gem groups, known and unknown.
 */
import { expect, test } from 'vitest';
import { groupEffectIdx } from './gemEffects';

test('each group of gems finds its glow', () => {
  // Group 35 is element 6, tier 4 held to 2: 1151 + 30 + 2.
  const rows = { 1: 1151, 2: 1152, 3: 1153, 5: 1153, 6: 1156, 35: 1183, 36: 37, 39: 40, 40: -1 };
  const unknown = { 0: 1151, 41: 1151, NaN: 1151 };
  const all = { ...rows, ...unknown };
  expect(Object.fromEntries(Object.keys(all).map((group) => [group, groupEffectIdx(Number(group))]))).toEqual(all);
});
