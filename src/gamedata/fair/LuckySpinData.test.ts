/*
 * Checks how the wheel divides its circle among the prizes, and how a cooldown is put into words.
 */
import { expect, test } from 'vitest';
import { _LuckySpinData } from './LuckySpinData';

const PRIZE = { itemType: 0, itemNo: 0, quantity: 1, refine: 0, label: '' };

// In the first row eight wedges take 15 degrees each, leaving 240 to share: weight 40 of 100 gets
// 15 + 96 = 111. Thirty wedges leave nothing to share, hence 12 each.
test.each([
  [
    [40, 25, 15, 10, 5, 3, 1, 1],
    [111, 75, 51, 39, 27, 22.2, 17.4, 17.4],
  ],
  [
    [0, 0, 0, 0],
    [90, 90, 90, 90],
  ],
  [
    [100, 0],
    [345, 15],
  ],
  [[7], [360]],
  [Array.from({ length: 30 }, (_, i) => i), new Array(30).fill(12)],
])('wedges follow their odds in the order of their slots, and none is too thin: %#', (weights, sweeps) => {
  const wheel = new _LuckySpinData();
  wheel.prizes = weights.map((weight, slot) => ({ ...PRIZE, slot, weight })).reverse();
  expect(wheel.wheelLayout().map(({ sweep }) => sweep)).toEqual(sweeps.map((sweep) => expect.closeTo(sweep)));
});

test.each([
  [30, 'every minute'],
  [2700, 'every 45 minutes'],
  [3600, 'every hour'],
  [5400, 'every 1h 30m'],
  [86_400, 'every 24 hours'],
  [172_740, 'every 47h 59m'],
  [172_800, 'every 2 days'],
])('a wait of %i s is a free spin %s', (cooldownSecs, text) => {
  expect(Object.assign(new _LuckySpinData(), { cooldownSecs }).cooldownText()).toBe(text);
});
