/*
 * Pins the arithmetic that fits swings to the server's blows: the period for an attack speed, the
 * miss between contact and blow, the measured rhythm, and the planned or corrected length of a
 * swing. The functions take their times as arguments, so no clock is faked. The only state shared
 * between tests is the phase lock switch, which is put back after each.
 */
import { afterEach, expect, test } from 'vitest';
import { CombatPace } from './CombatPace';

afterEach(() => {
  CombatPace.phaseLockEnabled = true;
});

test('the period follows attack speed in steps of the server’s ticks', () => {
  const { MONSTER_SWING_MS } = CombatPace;
  const players = [
    [100, 1400],
    [110, 1300],
    [115, 1250],
    [120, 1200],
    [140, 1000],
    [160, 900],
    [175, 800],
    [200, 700],
    [210, 700],
    [250, 600],
    [560, 250],
    [1000, 250],
    [0, 1400],
    [-5, 1400],
    [Number.NaN, 1400],
  ];
  // At 110 the raw 1272.7 ms go up to the 1300 tick; at 1000 the raw 140 are held at 250. Speeds
  // that aren't above 0 count as 100.
  expect(players.map(([speed]) => [speed, CombatPace.swingPeriodMs(speed)])).toEqual(players);
  const monsters = [
    [100, 1000],
    [110, 950],
    [120, 850],
    [200, 500],
  ];
  expect(monsters.map(([speed]) => [speed, CombatPace.swingPeriodMs(speed, MONSTER_SWING_MS)])).toEqual(monsters);
  expect([CombatPace.swingPeriodMs(), CombatPace.swingPeriodMs(100, 0)]).toEqual([1400, 1400]);
  expect([CombatPace.motionTimeScale(0.7, 100), CombatPace.motionTimeScale(0, 100)]).toEqual([0.5, 1]);
});

test('a contact misses its blow by half a period at most', () => {
  const cases: [raw: number, period: number, error: number][] = [
    [1100, 1400, -300],
    [-1100, 1400, 300],
    [700, 1400, 700],
    [-700, 1400, 700],
    [3100, 1400, 300],
    [900, 0, 0],
  ];
  // Exactly half a period counts as late from either side, so 700 and -700 both give 700.
  expect(cases.map(([raw, period]) => CombatPace.phaseError(raw, period))).toEqual(cases.map(([, , error]) => error));
});

test('the measured rhythm is the middle of at least three gaps', () => {
  // Two gaps are too few, so the nominal period comes back and not their mean of 1375.
  expect(CombatPace.cadenceMs([1300, 1450], 1400)).toBe(1400);
  expect(CombatPace.cadenceMs([1300, 1450, 1350], 1400)).toBe(1350);
  expect(CombatPace.cadenceMs([1500, 1300, 1450, 1350], 1000)).toBe(1400);
});

test('a swing ends where the next one has to start', () => {
  const packet = 100_000;
  const period = 1400;
  // Contact at 0.4: a plain swing from here connects on the next blow.
  const inPhase = packet + period - 0.4 * period;
  const plan = (start: number, last = packet) => CombatPace.planSwingMs(period, start, last, 0.4, 0);
  // This swing starts at 840 after the blow and its successor should start at 2240, which leaves
  // the plain 1400. Starting 200 later or earlier moves only the length, as the end stays put.
  expect(plan(inPhase)).toBeCloseTo(1400);
  expect(plan(inPhase + 200)).toBeCloseTo(1200);
  expect(plan(inPhase - 200)).toBeCloseTo(1600);
  // Neither start that the next swing could take, 740 or 2140 ms away, is within the bounds of
  // 1050 and 1750. The shorter bound misses by 310, the longer by 390, so 1050 wins.
  expect(plan(packet + 100)).toBe(1050);
  // One millisecond past one and a half periods the fight no longer counts as going on, and
  // nothing is aimed at.
  expect(plan(packet + 2101)).toBe(1400);
  expect(plan(packet, 0)).toBe(1400);
  // An attacker who needs 100 ms between two swings has to be done by then.
  expect(CombatPace.planSwingMs(period, inPhase, packet, 0.4, 0, { startGapMs: 100 })).toBeCloseTo(1300);
  expect(CombatPace.planSwingMs(period, inPhase, packet, 0.4, 0, { endFrac: 0.8 })).toBeCloseTo(1750);
});

test('a swing that delivers an opening blow meets its deadline and the next blow', () => {
  const packet = 100_000;
  const deliver = (contact: number) => CombatPace.planSwingMs(1400, packet + 115, packet, contact, packet + 380);
  // The deadline is 265 ms off, and 265 / 0.44 gives 602.3. At 0.09 it would allow 2944, but the
  // next blow asks for an end after 1159. At 0.9 the result is held at 42 percent of the period,
  // 588.
  expect(deliver(0.44)).toBeCloseTo(602.3, 1);
  expect(deliver(0.34)).toBeCloseTo(779.4, 1);
  expect(deliver(0.09)).toBeCloseTo(1159);
  expect(deliver(0.9)).toBe(588);
});

test('a running swing bends to an opening blow while enough of it is left', () => {
  const retime = (after: number) => CombatPace.retimeRemainingMs(1400, 5000, 5000 + after, 0.4);
  // The end should come at 300 + 1400 - 560 = 1140 after the start, so 840 remain. After 1500 the
  // total is capped at 1750; after 1734 only 16 would remain, too little to bend.
  expect(retime(300)).toBeCloseTo(840);
  expect(retime(1500)).toBe(250);
  expect(retime(1734)).toBeNull();
  expect(CombatPace.retimeRemainingMs(1400, 5000, 5300, 0)).toBeNull();

  CombatPace.phaseLockEnabled = false;
  expect(retime(300)).toBeNull();
  expect(CombatPace.planSwingMs(1400, 5000, 4900, 0.4, 5200)).toBe(1400);
});
