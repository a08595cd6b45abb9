/*
 * Steps `SkillRotation` through its phases with a made-up arc of skills and a player who casts
 * only when told to. `useSkill` merely records the slot, `play` lets the cast appear and end, and
 * the tests report the blow themselves by setting `_lastSkillHitAt`. Timing is the point: they
 * look shortly before and shortly after the next cast is due.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SkillToSelfCmd } from '#src/objects/commands/SkillToSelfCmd';
import { Following } from '../Following';
import { type Meadow, meadow } from '../testing/meadow';
import { AutoAttack } from './AutoAttack';
import { SkillRotation } from './SkillRotation';
import { Targeting } from './Targeting';

const ARC = [4, 7, 9].map((slot) => ({ slot, skillIdx: slot, expireSec: 0 }));

let land: Meadow;
let targeting: Targeting;
let rotation: SkillRotation;
let casts: number[];
let autoSkill: boolean;

beforeEach(() => {
  land = meadow();
  casts = [];
  autoSkill = true;
  vi.stubGlobal('Settings', { get: () => autoSkill });
  vi.spyOn(CombatPace, 'swingPeriodMs').mockReturnValue(1000);
  vi.spyOn(land.player.stats, 'getAttackSpeed').mockReturnValue(100);
  vi.spyOn(land.player, 'update').mockReturnValue();
  Object.assign(land.player.skills, {
    canAutoCast: ({ slot }: { slot: number }) => slot !== 7,
    isAttackSkill: () => true,
    useSkill: ({ slot }: { slot: number }) => casts.push(slot),
  });
  targeting = new Targeting(() => {});
  targeting.set(land.monster(2));
  // `isOn` is set directly, since `switch` would also order an attack.
  rotation = new SkillRotation(Object.assign(new AutoAttack(targeting, new Following()), { isOn: true }), () => ARC);
});
afterEach(() => vi.restoreAllMocks());

const pass = (ms: number) => land.pass(ms, (now) => rotation.update(now));

/** The server's word arrives, and the figure casts for so long. */
function play(ms: number): void {
  // It passes `instanceof` without running the constructor, and that is what `skillCastInFlight`
  // checks.
  land.player.activeCmd = Object.create(SkillToSelfCmd.prototype);
  pass(ms);
  land.player.activeCmd = null;
}

test('it takes turns among the skills that it may cast, however long each one plays', () => {
  pass(50);
  for (const [cast, ms] of [1000, 9000, 1000].entries()) {
    play(ms);
    land.player._lastSkillHitAt = Date.now();
    // The first poll after the cast starts a hold of one swing, 1000 ms; a later poll turns to
    // idle, and the one after that casts. With 500 ms between polls, this takes more than 1500 ms
    // and less than 2000.
    pass(1500);
    expect(casts, 'a swing lies between two').toHaveLength(cast + 1);
    pass(500);
  }
  expect(casts).toEqual([4, 9, 4, 9]);
});

test.each([
  ['a cast that never appears', () => pass(1000)],
  ['a blow that is never reported', () => play(1000)],
])('after %s it waits, and goes on', (_what, happen) => {
  pass(50);
  happen();
  // Both cases come to about 4000 ms after firing: 2500 for the cast to appear plus a back-off of
  // 1500, or 4000 for the blow. The checks fall at about 3950 and 4650, which leaves room for one
  // more poll.
  pass(2900);
  expect(casts).toEqual([4]);
  pass(700);
  expect(casts).toEqual([4, 9]);
});

test.each<[string, () => unknown]>([
  ['the preference is off', () => (autoSkill = false)],
  ['the player is dead', () => (land.player.isDead = true)],
  ['the target is a summon', () => targeting.set(land.monster(1, { isSummon: true }))],
  ['there is no target', () => targeting.clear()],
])('it casts nothing while %s', (_when, arrange) => {
  arrange();
  pass(2000);
  expect([casts, land.said]).toEqual([[], []]);
});
