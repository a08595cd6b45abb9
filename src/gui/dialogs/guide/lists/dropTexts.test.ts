/*
 * Checks the wording of drop chances and level cells, including the thresholds where a text
 * changes.
 */
import { expect, test, vi } from 'vitest';
import { formatChance, formatLevel } from './dropTexts';

test.each([
  [0.04, null, '1 in 2,500'],
  [99.995, 0, 'every kill  (you: 0%)'],
  [0.3, Number.NaN, '1 in 333  (you: 0%)'],
])('a chance of %d, and %d for the reader', (reference, readers, text) => {
  expect(formatChance(reference, readers)).toBe(text);
});

test.each([
  [20, 1.046, '30 (+5%)'],
  [20, 0.956, '30'],
  [20, 0.65, '30 (-35%)'],
  [0, 0.65, '30'],
])('the level cell for a reader of level %i, whose gate is %d times as wide', (level, share, text) => {
  // The reader's own level gets 0.5, so the ratio is `share` itself: 1.046 rounds to +5% and is
  // told, 0.956 rounds to -4% and isn't.
  vi.stubGlobal('Bestiary', { dropGateChance: (monster: number) => (monster === 30 ? share / 2 : 0.5) });
  expect(formatLevel(30, level, 10)).toBe(text);
});
