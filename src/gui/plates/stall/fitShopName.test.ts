/*
 * Checks which font size fitShopName picks for a width of 100, and how it breaks and shortens
 * names.
 */
import { expect, test } from 'vitest';
import { fitShopName } from './fitShopName';

/** Ten large letters fit, or twenty small ones. */
const measure = (text: string, font: string) => [...text].length * (font.includes('14px') ? 10 : 5);

// Fifty letters would need three lines of twenty, so the second ends in an ellipsis. The fish take
// two code units each and must not be cut in half.
test.each([
  ['Fresh eels', '14px', ['Fresh eels']],
  ['Fresh eels and nets', '11px', ['Fresh eels and nets']],
  ['Fresh eels and mended nets', '11px', ['Fresh eels and', 'mended nets']],
  ['x'.repeat(50), '11px', ['x'.repeat(20), `${'x'.repeat(19)}…`]],
  ['🐟'.repeat(21), '11px', ['🐟'.repeat(20), '🐟']],
])('%s', (name, size, lines) => {
  expect(fitShopName(name, 100, measure)).toEqual({ font: expect.stringContaining(size), lines });
});
