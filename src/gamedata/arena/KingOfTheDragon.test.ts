/*
 * Drives a bare _KingOfTheDragon through server pushes and checks the order of its events and the
 * values it derives from the clock. emit is replaced by a recorder, so the tests read event names
 * from heard and no listener runs. Time is faked, which makes deadlines and capture progress
 * exact.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PHASE, STATE, STATUS, THRONE } from '../../net/packets/game/arena/kingOfTheDragon';
import { _KingOfTheDragon } from './KingOfTheDragon';

let model: _KingOfTheDragon;
let heard: string[];

/**
 * The default is a fighter's own active match: youIndex 0 is in the roster, while kingIndex 255
 * lies past its four entries and so means no king.
 */
function block(more: object = {}, gone: number[] = []): never {
  const roster = [0, 1, 2, 3].map((i) => ({
    objectIdx: 10 + i,
    status: gone.includes(i) ? STATUS.LEFT : STATUS.ACTIVE,
  }));
  return { inMatch: true, phase: PHASE.ACTIVE, youIndex: 0, kingIndex: 255, roster, ...more } as never;
}

const watch = (follow: number, gone?: number[]) => model.setWatchState(block({ youIndex: 255, follow }, gone));
const answerQueue = (yourState: number) => model.setQueue({ ...model.queue, yourState });

beforeEach(() => {
  vi.useFakeTimers();
  model = new _KingOfTheDragon();
  heard = [];
  vi.spyOn(model, 'emit').mockImplementation((...[name]) => void heard.push(name));
});
afterEach(() => void vi.useRealTimers());

test('the opening is not for whoever arrives during the count', () => {
  // The model's first push already counts down, so there is no earlier state in which the
  // countdown was off.
  for (const countdown of [true, true]) model.setState(block({ phase: PHASE.PREPARING, countdown }));
  expect(heard).not.toContain('countdown_started');
  model.reset();
  for (const countdown of [false, true, true]) model.setState(block({ phase: PHASE.PREPARING, countdown }));
  expect(heard.filter((name) => name === 'countdown_started')).toHaveLength(1);
});

test('a watch outlasts "no match", and gives way to a match of one\'s own', () => {
  watch(0);
  heard = [];
  model.setState({ inMatch: false });
  model.setState(block());
  // No event comes from the "no match" push. The player's own match first ends the watch, then
  // starts as a new match.
  expect(heard).toEqual(['match_ended', 'watch_ended', 'state_changed', 'match_started', 'state_changed']);
  answerQueue(STATE.QUEUED);
  expect(model.match).toBeNull();
});

test("whom to follow stays the player's choice, and passes on when that fighter is gone", () => {
  watch(1);
  expect([model.setFollow(1), model.setFollow(3)]).toEqual([false, true]);
  watch(1);
  expect(model.followIndex()).toBe(3);
  // From the chosen 3 the search wraps: 3 and 0 have left, so 1 is next.
  watch(1, [3, 0]);
  expect(model.followIndex()).toBe(1);
  watch(1, [0, 1, 2, 3]);
  expect(model.followed()).toBeNull();
});

test.each([
  [THRONE.CAPTURING, 0.6],
  [THRONE.CONTESTED, 0.2],
  [THRONE.CONTROLLED, 0],
])('a capture two seconds after a push in state %i', (throneState, progress) => {
  // Capturing gives (1000 + 2000) / 5000 = 0.6; contested stays at 1000 / 5000 = 0.2.
  model.setState(block({ throneState, captureMs: 1000, captureNeedMs: 5000 }));
  vi.advanceTimersByTime(2000);
  expect(model.captureProgress()).toBe(progress);
});

test('a ready check that is never closed goes with the first answer after its deadline', () => {
  model.setReady({ open: true, leftMs: 1000 } as never);
  answerQueue(STATE.QUEUED);
  expect(model.ready).not.toBeNull();
  vi.advanceTimersByTime(1000);
  answerQueue(STATE.NONE);
  // queue_changed comes last, so ready_closed is the entry before it.
  expect([model.ready, heard.at(-2)]).toEqual([null, 'ready_closed']);
});
