/*
 * Checks how MAX spends stat points: the plan, the question put to the player, and the waves of
 * requests. Fake timers and a stubbed netGame let the tests count what has been sent at any
 * moment.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { McStats } from '#src/gamedata/character/McStats';
import { planStatSpend } from '#src/gamedata/character/planStatSpend';
import { Box } from '#src/helpers/dispatch/testing/Box';
import { StatSpending } from './StatSpending';

afterEach(() => vi.useRealTimers());

// The second row shows that raises from 3 to 5 cost nothing, the last two that 375 is the ceiling
// however many points remain.
test.each([
  [10, 5, { steps: 2, value: 12, spent: 4 }],
  [3, 0, { steps: 2, value: 5, spent: 0 }],
  [374, 1000, { steps: 1, value: 375, spent: 74 }],
  [375, 1000, { steps: 0, value: 375, spent: 0 }],
])('plans from %i with %i points', (invested, points, plan) => {
  expect(planStatSpend(invested, points)).toEqual(plan);
});

/** Has begun a run of twenty raises. */
function run() {
  vi.useFakeTimers();
  const addStatPoint = vi.fn();
  vi.stubGlobal('netGame', { addStatPoint });
  // At a fifth of the value per raise, rounded down, which fits the table above, going from 10 to
  // 30 costs 10 + 15 + 20 + 25 = 70.
  const spending = new StatSpending({ stats: { str: 10 } as McStats, statPoints: 70 });
  spending._runStatSpend(0);
  // The count is a running total, not that of the last interval.
  const sentAfter = (ms: number) => vi.advanceTimersByTime(ms) && addStatPoint.mock.calls.length;
  return { spending, sentAfter };
}

test('asks once about each stat, however often its button is pressed', () => {
  const boxes: Box[] = [];
  // push returns the new length, so the index is that of the box just added.
  vi.stubGlobal('ui', { messageBox: (message: string) => boxes[boxes.push(new Box(message)) - 1] });
  const spending = new StatSpending({ stats: { str: 10, dex: 10 } as McStats, statPoints: 70 });
  for (const statId of [0, 0, 1]) spending._maxStat(statId);
  expect(boxes).toHaveLength(2);
  boxes[0].close();
  spending._maxStat(0);
  expect(boxes).toHaveLength(3);
});

test('sends in waves, and one run at a time', () => {
  const { spending, sentAfter } = run();
  spending._runStatSpend(0);
  // Eight go out at once, eight more at 40 ms and the last four at 80 ms.
  expect([39, 1, 40, 1000].map(sentAfter)).toEqual([8, 16, 20, 20]);
  spending._runStatSpend(0);
  expect(sentAfter(0)).toBe(28);
});

test.each<[string, (spending: StatSpending) => unknown]>([
  ['the sheet', (spending) => spending.dispose()],
  ['the connection', () => vi.stubGlobal('netGame', null)],
])('a run ends with %s', (_, end) => {
  const { spending, sentAfter } = run();
  end(spending);
  expect(sentAfter(1000)).toBe(8);
});
