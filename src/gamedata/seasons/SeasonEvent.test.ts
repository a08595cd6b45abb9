/*
 * Plays made-up server messages into the page-wide `SeasonEvent` and checks what it then holds and
 * says. Three helpers fill in whole messages, so that a test names only the fields it is about.
 * The object is shared, hence the reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import './SeasonEvent';
import { POINTS_UNKNOWN } from '../../net/packets/game/seasons/season';

const state = (personal: boolean, points: number, id = 2) =>
  SeasonEvent.applyState({ personal, events: [{ id, running: true, map: 2, points, perKill: 0 }] });
const paid = (total: number) => SeasonEvent.applyPoints({ id: 2, total, gained: 5 });
const quest = (fields: object) =>
  SeasonEvent.applyQuest({ id: 2, result: 0, active: true, kills: 0, need: 10, reward: 1, running: true, ...fields });

beforeEach(() => {
  vi.stubGlobal('QuestGuide', { zoneName: () => '' });
  SeasonEvent.reset();
});

// Each row starts from a balance of 120 and pushes one more message or two. With no total, the
// gain of 5 makes 125; event 9 has no row in the table, so its list leaves nothing to read.
test.each([
  ['a broadcast', () => state(false, POINTS_UNKNOWN), 120],
  ['an answer without points', () => state(true, POINTS_UNKNOWN), null],
  ['a payout with its total', () => paid(200), 200],
  ['a payout without', () => paid(POINTS_UNKNOWN), 125],
  ['a payout on an unknown balance', () => [state(true, POINTS_UNKNOWN), paid(POINTS_UNKNOWN)], null],
  ['a state that lists only an event nobody knows', () => [state(true, 1, 9), paid(200)], undefined],
])('120 points after %s', (_, push, points) => {
  state(true, 120);
  push();
  expect(SeasonEvent.running()[0]?.points).toBe(points);
});

// The first check runs with nothing told.
test('zombies are closed only to one who is known to lack the quest, and only at Halloween', () => {
  const rules = () => [SeasonEvent.isHalloweenZombie({ type: 'mob', charIdx: 4002 }), SeasonEvent.mayFightZombies()];
  expect(rules()).toEqual([false, true]);
  state(true, 0);
  quest({ active: false });
  expect(rules()).toEqual([true, false]);
});

test("the how-to takes the server's numbers, and its own for zeros", () => {
  quest({ need: 0, reward: 2 });
  expect(SeasonEvent.howText({ id: 2, map: 9 })).toContain(
    'Vodu in map 9: defeat 10 Zombies and report back for 2 Halloween Points.',
  );
});
