/*
 * Drives the limiter with a faked clock and faked `Settings`, and writes each run of refreshes as
 * a string. The limiter keeps its due time between calls, so an unlimited call clears it before
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { _fpsLimitSkip } from './frameLimit';

let now: number;
let fpsLimit: string;
vi.stubGlobal('Settings', { get: () => fpsLimit });

beforeEach(() => {
  now = 5000;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  // Forgets the schedule of the test before.
  fpsLimit = 'unlimited';
  _fpsLimitSkip();
});
afterEach(() => vi.restoreAllMocks());

/** One letter per refresh: D for drawn, a point for left out. */
function refreshes(...times: number[]): string {
  return times
    .map((time) => {
      now = 5000 + time;
      return _fpsLimitSkip() ? '.' : 'D';
    })
    .join('');
}
const every = (interval: number, count: number) => Array.from({ length: count }, (_, index) => index * interval);

// At 30 the interval is 33.3 ms. In the cadence case the frame at 31 leaves the next due at 66.7,
// so 63 is too early and 64 is not. In the late case 100 is more than an interval behind, so the
// next is due at 133.3.
test.each([
  ['30', 'every second refresh of a 60 Hz display', every(1000 / 60, 8), 'D.D.D.D.'],
  ['45', 'three of four', every(1000 / 60, 9), 'D.DDD.DDD'],
  ['60', 'all of a 60 Hz display', every(1000 / 60, 6), 'DDDDDD'],
  ['60', 'every second of 120 Hz', every(1000 / 120, 6), 'D.D.D.'],
  ['30', 'up to 3 ms early', [0, 30, 31], 'D.D'],
  ['30', 'an early frame keeps the cadence', [0, 31, 63, 64], 'DD.D'],
  ['30', 'a late frame starts the schedule anew', [0, 100, 120, 131], 'DD.D'],
  ['unlimited', 'everything', [0, 1, 2], 'DDD'],
])('limit %s draws %s', (limit, _what, times, drawn) => {
  fpsLimit = limit;
  expect(refreshes(...times)).toBe(drawn);
});

test('without the limit the next refresh is drawn', () => {
  fpsLimit = '30';
  expect(refreshes(0, 10)).toBe('D.');
  // Forgets the frame due at 33.3, so 11 is drawn at once.
  fpsLimit = 'unlimited';
  expect(refreshes(11, 12)).toBe('DD');
});
