/*
 * Checks the phase, compact and result texts against the global model, which each case fills again
 * through `updateState` so that the cases do not depend on their order. The import without names
 * loads the model's module, since a type import alone is erased.
 */
import { expect, test } from 'vitest';
import '#src/gamedata/fair/TugOfWar';
import type { TugResult, TugState } from '#src/gamedata/fair/TugOfWar';
import { TUG_PHASE as PHASE, TUG_TEAM as TEAM } from '#src/net/packets/game/fair/tugOfWar';
import { compactText, phaseText, resultText } from './matchTexts';

// biome-ignore format: a record reads best in rows
const SECOND_OF_THREE: TugState = {
  active: true, phase: PHASE.REGISTER, phaseEndsAt: 0, serverNow: 0, round: 2, rounds: 3,
  total: 4, minPlayers: 6, maxPlayers: 8, registered: false, minActive: 30, winner: TEAM.RED, position: 95.5,
};
// biome-ignore format: a record reads best in rows
const WON = {
  winner: TEAM.RED, yourTeam: TEAM.RED, activeSeconds: 10, pushTotal: 1500, points: 0, ruze: 0, tokens: 0,
  box: false, mvpAttack: 'Ann', mvpSupport: '', mvpDefend: 'Bo',
} as TugResult;

// Position 95.5 is expected as 96%. With 8 registered the match is full by `maxPlayers`, though
// the text counts against `minPlayers`, hence 8/6.
test.each([
  [{}, 'ENTRY OPEN', 'CLICK HERE TO JOIN', '4/6  ·  TAP TO JOIN'],
  [{ total: 8 }, 'ENTRY OPEN', 'both teams are full', '8/6  ·  FULL'],
  [{ sittingOut: true }, 'ENTRY OPEN', 'You won an earlier round', '4/6  ·  WON · SITTING OUT'],
  [{ phase: PHASE.ENDED }, 'RED WINS', 'Final position 96%  ·  round 3 opens next', ''],
])('a match of several rounds with %o reads %s, %s', (state, title, detail, compact) => {
  TugOfWar.updateState({ ...SECOND_OF_THREE, ...state });
  expect([...phaseText(), compactText()]).toEqual([`ROUND 2/3  ·  ${title}`, expect.stringContaining(detail), compact]);
});

// All cases have 10 active seconds against a minimum of 30. Only the first was paid nothing, so
// only it reads as too little time. A spectator gets no pay row.
test.each([
  [{}, 'VICTORY', /^Not enough active time/],
  [{ tokens: 2, box: true }, 'VICTORY', /^1.5K push {2}· {2}2 tokens {2}· {2}winner box\nMVP Ann.*\nYou sit out/],
  [{ yourTeam: TEAM.BLUE, points: 5 }, 'DEFEAT', /5 RP\nMVP Ann {2}· {2}Defender Bo$/],
  [{ yourTeam: TEAM.NONE }, 'RED WINS', /^MVP Ann/],
])('the result %o reads %s', (result, title, line) => {
  TugOfWar.updateState(SECOND_OF_THREE);
  expect(resultText({ ...WON, ...result }).slice(0, 2)).toEqual([title, expect.stringMatching(line)]);
});
