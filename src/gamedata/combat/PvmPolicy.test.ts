/*
 * Checks the monster-combat formulas in `PvmPolicy` under both rule sets, then how it takes in the
 * server's settings. The tests change one shared object, so its defaults are put back before each.
 */
import { beforeEach, expect, test } from 'vitest';
import { PvmPolicy } from './PvmPolicy';

const defaults = { ...PvmPolicy };
beforeEach(() => {
  Object.assign(PvmPolicy, defaults);
});

test('the older formulas count until the server switches to the newer ones', () => {
  expect([PvmPolicy.appliesTo(), PvmPolicy.skillDefenseFactor(100, 100), PvmPolicy.skillDefenseFactor(100, 0)]).toEqual(
    [false, 1.3, null],
  );
  expect([PvmPolicy.hitChance(300, 100, 1, 90), PvmPolicy.hitChance(0, 0, 1, 1)]).toEqual([0.75, null]);

  PvmPolicy.applyFromServer({ enabled: 1 });
  // Attack 100 against defence 100 gives 2.6 * 100 / 200 = 1.3.
  expect([PvmPolicy.appliesTo(), PvmPolicy.skillDefenseFactor(100, 100), PvmPolicy.skillDefenseFactor(100, 0)]).toEqual(
    [true, 1.3, 2.6],
  );
  expect(PvmPolicy.skillDefenseFactor(100, 0, false)).toBeNull();
  // The first row is 85 + 30 * 0.5 - 2 = 98 percent; the third comes to 45 and is raised to the
  // minimum of 50, the last to 115 and is cut to 100.
  const chances: [accuracy: number, dodge: number, monsterLevel: number, chance: number][] = [
    [300, 100, 60, 0.98],
    [0, 0, 50, 0.85],
    [100, 100, 250, 0.5],
    [900, 0, 10, 1],
  ];
  expect(chances.map(([accuracy, dodge, level]) => PvmPolicy.hitChance(accuracy, dodge, 50, level))).toEqual(
    chances.map(([, , , chance]) => chance),
  );
  expect([1999, 0, -5].map(PvmPolicy.skillAttackContribution)).toEqual([199, 0, 0]);
});

test('a setting that makes no sense changes nothing', () => {
  PvmPolicy.applyFromServer(null);
  expect(PvmPolicy.received).toBe(false);
  // The minimum may not exceed the maximum, so 90 becomes 80.
  PvmPolicy.applyFromServer({ enabled: 1, playerDmgPct: 120, hitMinPct: 90, hitMaxPct: 80 });
  expect([PvmPolicy.received, PvmPolicy.playerDmgPct, PvmPolicy.hitMinPct, PvmPolicy.hitMaxPct]).toEqual([
    true,
    120,
    80,
    80,
  ]);
  // These records lack `enabled`, which switches the newer formulas off again.
  for (const playerDmgPct of [0, 5000, Number.NaN]) PvmPolicy.applyFromServer({ playerDmgPct });
  expect([PvmPolicy.playerDmgPct, PvmPolicy.enabled]).toEqual([120, false]);
});
