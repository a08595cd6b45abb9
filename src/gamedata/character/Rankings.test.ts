/*
 * Drives the one global `Rankings` through requests and replies, with a mock in place of the
 * network and a clock that the tests move. Requests are counted on the mock, and `reply` plays the
 * server's answer. Since the store is shared, it has to be reset before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import './Rankings';

const rankingsFetch = vi.fn();
const reply = (more: object = {}) =>
  Rankings.updateBoard({ board: 1, metric: 0, view: 0, season: 202612, seasonStart: 0, rows: [], ...more } as never);

beforeEach(() => {
  // Six hours before the season's month ends in local time, which still counts as one day left.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 18) });
  vi.stubGlobal('netGame', { rankingsFetch });
  Rankings.reset();
});
afterEach(() => vi.useRealTimers());

test('a board is asked for unless it is fresh or on its way, and a lost request blocks nothing for long', () => {
  const asks = (force = false) => {
    rankingsFetch.mockClear();
    Rankings.fetch(1, 0, 0, force);
    return rankingsFetch.mock.calls.length;
  };
  // The third call is forced, yet a request under way holds back even that one.
  expect([asks(), asks(), asks(true)]).toEqual([1, 0, 0]);
  vi.advanceTimersByTime(10_000);
  expect(asks()).toBe(1);
  reply();
  expect([asks(), asks(true)]).toEqual([0, 1]);
  reply();
  vi.advanceTimersByTime(300_000);
  expect(asks()).toBe(1);
  // Nor does a clock that is set back.
  vi.setSystemTime(Date.now() - 3_600_000);
  // The request just sent now lies an hour in the future, and must not pass for a recent one.
  expect(asks()).toBe(1);
});

test('season and prizes stay until a reply brings others', () => {
  const band = (rankFrom: number, rankTo: number, points: number) => ({ rankFrom, rankTo, points });
  reply({ prizes: [band(1, 1, 500), band(4, 10, 50)] });
  reply({ season: 0 });
  // Rank 3 falls in the gap between the bands and 11 lies past the last, so both get 0.
  expect([1, 3, 7, 11].map((rank) => Rankings.prizeForRank(rank))).toEqual([500, 0, 50, 0]);
  expect([undefined, 202613, 0].map((season) => Rankings.seasonName(season))).toEqual(['December 2026', '202613', '']);
  expect(Rankings.daysLeftInSeason()).toBe(1);
  // An empty list replaces the prizes, whereas a reply without the field keeps them.
  reply({ prizes: [] });
  expect(Rankings.hasPrizes()).toBe(false);
});

test.each([
  [9999, '9999'],
  [10_000, '10.0K'],
  [10_350, '10.4K'],
  [999_999, '1000.0K'],
  [128_431_908, '128.4M'],
  [2_500_000_000, '2.5B'],
])('%i reads %s', (value, text) => expect(Rankings.formatValue(value)).toBe(text));
