/*
 * Drives the global `RedLight` and `TugOfWar` models, which the bare imports create, with
 * hand-made server messages, and checks what they then report. The models live on from test to
 * test, so a new case has to set the state it relies on.
 */
import * as THREE from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import './RedLight';
import './TugOfWar';
import { formatScore } from './tugTexts';

const CLOCK = { phaseEndsAt: 0, serverNow: 0 };
const RACING = { ...CLOCK, active: true, phase: 3, registered: true, yourState: 1 };
const { GREEN, RED } = RedLight.LIGHT;

afterEach(() => void vi.useRealTimers());

test.each([
  ['after the flip', RED, 300, 2000, 200],
  ['after the time to react', RED, 600, 2000, 0],
  ['in place of a missed flip', GREEN, 0, 1600, 100],
])('a state under red, %s, grants no new time', (_case, light, passedMs, lightLeftMs, grace) => {
  vi.useFakeTimers();
  RedLight.setLight({ light, holdMs: 2000, reactionMs: 500, finalRush: false });
  vi.advanceTimersByTime(passedMs);
  // The 500 ms to react run from the first news of red: after 300 ms 200 are left, though this
  // state claims a full hold. With the flip missed, 2000 - 1600 = 400 ms have passed, which leaves
  // 100.
  RedLight.updateState({ ...RACING, light: RED, lightLeftMs, lightHoldMs: 2000 });
  expect([RedLight.graceMsLeft(), RedLight.mustHold()]).toEqual([grace, grace === 0]);
});

test('the end of a race forgets the runner, and keeps the track', () => {
  const track = {
    arenaMap: 87,
    startLine: new THREE.Vector2(),
    finishLine: new THREE.Vector2(9, 0),
    trackHalfWidth: 6,
  };
  RedLight.updateState({ ...RACING, ...track, rodidoObjectIdx: 4 });
  for (let idx = 1; idx <= 7; idx++) RedLight.addOut(idx, 1);
  // Seven went out; the newest six stay, latest first.
  expect(RedLight.recentOut.map(({ objectIdx }) => objectIdx)).toEqual([7, 6, 5, 4, 3, 2]);
  RedLight.updateState({ ...RACING, active: false });
  expect(RedLight).toMatchObject({
    finishLine: { x: 9 },
    trackHalfWidth: 6,
    registered: false,
    yourState: 0,
    rodidoObjectIdx: 0,
    recentOut: [],
  });
});

test('plates are told of teams only when those differ, and at the end', () => {
  const told = vi.fn();
  TugOfWar.on('teams_changed', told);
  // An equal list and a missing one add no call; a changed team does, and so does the inactive
  // state, which empties the map.
  const counts = [{ 5: 1 }, { 5: 1 }, undefined, { 5: 2 }, null].map((teams) => {
    TugOfWar.updateState({ ...CLOCK, phase: 3, active: teams !== null, teamsByObjectIdx: teams ?? undefined });
    return told.mock.calls.length;
  });
  expect(counts).toEqual([1, 1, 1, 2, 3]);
});

test('scores are shortened with their halves going up', () => {
  // 999,999 gives 1000K, as the unit is chosen before rounding.
  const scores = [0, 999, 1450, 9999, 12_345, 999_999, 1e6, 12_345_678];
  expect(scores.map((score) => formatScore(score))).toEqual('0 999 1.5K 10.0K 12K 1000K 1.0M 12M'.split(' '));
});
