/*
 * Checks the words that Herald and Ceremonies choose, and their order, against the global
 * KingOfTheDragon model. The fake Callouts writes titles and ticker lines into one list and
 * ignores priorities, so a call shows up here even where the real one would send it to the ticker.
 * Each test starts from an emptied list, fake timers and Ann as king with no points.
 */
import '#src/gamedata/arena/KingOfTheDragon';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { END, FX, KILL_FLAG, PHASE } from '#src/net/packets/game/arena/kingOfTheDragon';
import type { Callouts } from './Callouts';
import { Ceremonies } from './Ceremonies';
import { Herald } from './Herald';

const NAMES = ['Me', 'Ann', 'Bob'];
const BOB = 2;

/** Titles and ticker lines, in their order. */
let said: string[];
const callouts = {
  call: (_priority: number, title: string) => said.push(title),
  tick: (line: string) => said.push(line),
  glow() {},
  hide() {},
  setCinema() {},
  setSuddenDeath() {},
  setTable() {},
} as unknown as Callouts;

function crownAnn(score: number): void {
  // The indexes are 10, 11 and 12; the first matches the stubbed MC, so the player is 'Me'.
  const roster = NAMES.map((name, i) => ({ name, objectIdx: 10 + i, score }));
  KingOfTheDragon.setState({
    inMatch: true,
    phase: PHASE.ACTIVE,
    winScore: 60,
    youIndex: 0,
    kingIndex: 1,
    roster,
  } as never);
}

beforeEach(() => {
  said = [];
  vi.useFakeTimers();
  vi.stubGlobal('MC', { name: 'Me', serverObjectIdx: 10 });
  vi.stubGlobal('KotdScene', { playVictory: () => false });
  crownAnn(0);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// The value packs the victim's roster index in the low bits, the flags, and the streak from bit 16
// up: 2 | (3 << 16) is Bob as a third kill in a row. A streak of 8 adds nothing, 9 does.
test.each([
  ['Ann', KILL_FLAG.KINGSLAYER | KILL_FLAG.FIRSTBLOOD, ['Ann defeated you.', 'KINGSLAYER!']],
  ['Me', BOB | (3 << 16), ['You defeated Bob.', 'You are on a RAMPAGE! (3 in a row)']],
  ['Ann', BOB | (8 << 16), ['Ann defeated Bob.']],
  ['Ann', BOB | (9 << 16), ['Ann defeated Bob.', 'GODLIKE!']],
  ['', BOB | KILL_FLAG.KINGSLAYER, ['Bob has fallen.']],
])('a kill by "%s" with the value %i', (name, value, lines) => {
  new Herald(callouts).tell({ kind: FX.KILL, name, value, objectIdx: 10 + NAMES.indexOf(name) } as never);
  expect(said).toEqual(lines);
});

test('a king who leaps towards victory is warned of at both distances, and once', () => {
  const herald = new Herald(callouts);
  // With 60 to win the marks are 30 and 50: 29 passes neither, 50 both at once, 51 nothing new.
  for (const score of [29, 50, 51]) {
    crownAnn(score);
    herald.checkTension();
  }
  expect(said).toEqual(['Ann is closing in', 'STOP ANN!']);
});

test('the table of results still comes when the match is gone by then', () => {
  const ceremonies = new Ceremonies(callouts);
  ceremonies.close({ reason: END.SCORE, winnerIdx: 11, winnerName: 'Ann', table: [] } as never);
  ceremonies.onMatchEnded();
  vi.runAllTimers();
  expect(said).toEqual(['Ann', 'Ann is the Dragon King!']);
});
