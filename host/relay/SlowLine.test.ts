/*
 * Sends numbered pieces through a SlowLine on fake timers and drops the lag to zero from number 40
 * on.
 */
import { expect, test, vi } from 'vitest';
import { SlowLine } from './SlowLine';

test('nothing comes early, and nothing overtakes, not even once the line is good again', () => {
  vi.useFakeTimers();
  const lag = { delayMs: 150, jitterMs: 400 };
  const line = new SlowLine(lag);
  const arrived: number[] = [];
  const sent = Array.from({ length: 50 }, (_, i) => i);
  for (const number of sent) {
    if (number === 40) Object.assign(lag, { delayMs: 0, jitterMs: 0 });
    line.carry(() => arrived.push(number));
  }
  vi.advanceTimersByTime(149);
  expect(arrived).toEqual([]);
  // 149 + 402 is 551 ms, just past the longest lag of 150 + 400.
  vi.advanceTimersByTime(402);
  line.carry(() => arrived.push(50));
  expect(arrived).toEqual([...sent, 50]);
  vi.useRealTimers();
});
