/*
 * Checks the duel, the tournament and the damage test against a faked clock. Duel and
 * LastManStanding are globals that their imports create, so the tests share them and each one
 * starts from a reset model. Pushes are built from a base record with the fields of interest
 * changed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DamageTest } from './DamageTest';
import './Duel';
import './LastManStanding';

const NOW = 1_800_000_000;
beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  // isFreeForAll reads the map from here, so the cases that expect blocks to be true depend on it.
  vi.stubGlobal('GZM', { map: { mapIdx: 84 } });
  for (const model of [Duel, LastManStanding]) {
    // Comes before the reset, or listeners of the test before would hear its events.
    model.clearEventListeners();
    model.reset();
  }
});
afterEach(() => vi.useRealTimers());

/**
 * The server's clock is 120 seconds behind the local one. The phase still has -90 - (-120) = 30
 * seconds to run, although its end already lies in the local past.
 */
const duel = { phase: 2, opponentIdx: 7, opponentName: 'Ann', stake: 5, serverNow: NOW - 120, phaseEndsAt: NOW - 90 };
// biome-ignore format: a record reads best in rows
const lobby = {
  active: true, phase: 1, round: 0, stage: 0, registered: false, phaseEndsAt: 0, serverNow: NOW,
  entrants: 0, alive: 0, minPlayers: 2, minLevel: 0, maxLevel: 49,
};

test("a phase runs by the server's clock, and is told before the change and only once", () => {
  const told: unknown[] = [];
  Duel.on('phase_changed', (...phases) => told.push(phases)).on('changed', () => told.push('changed'));
  Duel.updateState(duel);
  Duel.updateState(duel);
  // The second, equal push adds another changed but no second phase_changed.
  expect(told).toEqual([[2, 0], 'changed', 'changed']);
  expect(Duel.secondsLeft()).toBe(30);
  vi.advanceTimersByTime(31_000);
  expect(Duel.secondsLeft()).toBe(0);
});

test('the opponent is one only in the battle', () => {
  const opponents = () => [{ serverObjectIdx: 7 }, { serverObjectIdx: 8 }, null].map((each) => Duel.isOpponent(each));
  Duel.updateState(duel);
  expect(opponents()).toEqual([false, false, false]);
  Duel.updateState({ ...duel, phase: 3 });
  expect(opponents()).toEqual([true, false, false]);
});

// toMatchObject compares just the keys a row names, so each row lists what its state is meant to
// affect.
test.each([
  [{}, { canJoin: true, blocks: false, title: 'Bronze · Round 1' }],
  [{ registered: true }, { canJoin: false, blocks: true }],
  [{ registered: true, phase: 3 }, { blocks: false }],
  [
    { registered: true, active: false },
    { canJoin: false, blocks: false, registered: false },
  ],
  [
    { round: 2, stage: 2 },
    { canJoin: false, title: 'Gold · Final' },
  ],
  [
    { round: 3, stage: -1 },
    { canJoin: false, title: 'Grand Final' },
  ],
  [{ minLevel: 30 }, { refusal: 'This bracket is for levels 30-49 only.' }],
  [{ maxLevel: 0 }, { refusal: 'Your level is outside this bracket.' }],
])('a tournament with %j', (state, expected) => {
  const model = LastManStanding;
  model.updateState({ ...lobby, ...state });
  expect({
    canJoin: model.canJoin(),
    blocks: model.blocksLocalCombat(),
    registered: model.registered,
    title: model.title(),
    refusal: model.denyText(2),
  }).toMatchObject(expected);
});

test('a tap on the banner answers for one refusal, and not for long', () => {
  LastManStanding.markJoinRequested();
  expect([LastManStanding.consumeJoinRequest(), LastManStanding.consumeJoinRequest()]).toEqual([true, false]);
  LastManStanding.markJoinRequested();
  // One millisecond past the five seconds in which a refusal still counts as the answer.
  vi.advanceTimersByTime(5001);
  expect(LastManStanding.consumeJoinRequest()).toBe(false);
});

test('a damage test counts ten seconds of blows at its own dummy', () => {
  const run = new DamageTest(1, 120);
  run.count(1, 500, 0x04);
  expect(run.dps).toBe(500);
  // Aimed at dummy 2, so its 900 must not show up in the total.
  run.count(2, 900, 0);
  run.count(1, 0, 0);
  run.count(1, Number.NaN, 0x10);
  vi.advanceTimersByTime(10_050);
  run.count(1, 900, 0);
  // The blow after 10.05 seconds comes too late and NaN doesn't spoil the sum: the total stays
  // 500, and over ten seconds that makes 50.
  expect(run).toMatchObject({ total: 500, hits: 2, crits: 1, misses: 1, done: true, dps: 50 });
});
