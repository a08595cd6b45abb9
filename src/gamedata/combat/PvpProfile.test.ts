/*
 * Feeds a character's figures to `_PvpProfile` and compares the derived view with numbers worked
 * out by hand, then tries the smaller rules alone. Each update replaces the whole record, so the
 * cases within the first test build on the same base figures and differ only in what they
 * override.
 */
import { expect, test, vi } from 'vitest';
import { pvpProfile } from '../../net/packets/game/combat/profile';
import { _PvpProfile } from './PvpProfile';

type Profile = Parameters<_PvpProfile['update']>[0];

/** A Soldier's figures; what isn't given is 0. */
// biome-ignore format: a record reads best in rows
const SOLDIER: Partial<Profile> = {
  version: 1, action: 1, pvpClass: 1, classDealtPct: 90, classTakenPct: 110, classDefPenPct: 20,
  dmgPct: 50, skillDmgPct: 120, skillDefPct: 260, skillAtkContribPct: 10, defMaxReducePct: 60, autoDefK: 1000,
  burstThresholdPct: 20, burstExcessPct: 50, autoHasteScale: 0.9, skillHasteScale: 0.8, skillHasteRate: 0.9,
  maxHp: 2000, attack: 2100, defense: 500, sen: 40, extraDamagePct: 10, skillWeightPct: 100, skillStatBonusPct: 30,
  critical: 150, critBuff: 100, buffCritPct: 55, dodge: 300, dodgeBuff: 100, buffDodgePct: 40,
};
/**
 * Goes through the packet's own build and read, so the figures reach the profile as the packet
 * decodes them.
 */
const answer = (more: Partial<Profile> = {}) => {
  const packet = pvpProfile.build({ ...SOLDIER, ...more });
  return pvpProfile.read(packet) as Profile;
};

test('shows what the rules make of the character', () => {
  const profile = new _PvpProfile();
  const changed = vi.fn();
  profile.on('changed', changed);
  expect(profile.view()).toBeNull();
  // The swing is 2100 * 1000 / 1500 = 1400, and 1400 * 0.405 * 1.1 gives 623. Extra damage makes
  // it 685; of the 285 above the threshold of 400 half lands, hence 542.
  profile.update(answer());
  // biome-ignore format: a record reads best in rows
  expect(profile.view()).toMatchObject({
    className: 'Soldier',
    isCleric: false,
    pace: 1,
    autoMagnitude: 1400, autoHit: 623, autoHitExtra: 685, autoHitCapped: 542,
    skillMagic: false, skillContrib: 210, skillBase: 1250, skillDef: 400,
    skillHit: 542, skillHitExtra: 596, skillHitCapped: 498, skillInHits: 498 / 542,
    critRating: 105, critRawPct: 15, dodgeEff: 240, burstThreshold: 400, mdefShare: 1,
  });
  // Mode 1 sizes the skill by the normal hit: penetration leaves 400 defence, so 2100 * 1000 /
  // 1400 = 1500.
  const example = { name: 'Undertow Cut', power: 1000, outright: true };
  profile.update(answer({ skillMode: 1 }));
  expect(profile.view(example)).toMatchObject({
    skillName: 'Undertow Cut',
    skillOutright: true,
    skillMagnitude: 1500,
    skillFloored: false,
    skillHit: 867,
  });

  // Without a reference attack the defence is measured against the attacker's own.
  profile.update(answer({ autoDefK: 0, pvpClass: 7, pacePct: 50, defense: 8400 }));
  // 2100 * 2100 / 10500 leaves 420, below the 40 percent floor of 840.
  expect(profile.view()).toMatchObject({
    defShare: null,
    skillMagic: true,
    pace: 0.5,
    autoRaw: 420,
    autoFloor: 840,
    autoFloored: true,
  });
  // Three updates were announced; `reset` emits nothing.
  profile.reset();
  expect([profile.view(), changed.mock.calls.length]).toEqual([null, 3]);
});

test('the rules one by one', () => {
  const profile = new _PvpProfile();
  expect([0, 9, 13, 14, 255].map((id) => profile.className(id))).toEqual([
    'Other',
    'Support Cleric',
    'Artisan',
    'Other',
    'Other',
  ]);
  expect(profile.hasteWorking(30, 30, 50)).toEqual({ capped: false, counted: 30, real: 130, scale: 1 });
  // Half of the 20 points above the soft limit count, so 30 becomes 40.
  expect(profile.hasteWorking(50, 30, 50)).toEqual({ capped: true, counted: 40, real: 150, scale: 140 / 150 });
  // The threshold is 200, so 300 lands as 200 + 50; without health nothing is capped.
  expect([
    profile.burstCap(150, 1000, 20, 50),
    profile.burstCap(300, 1000, 20, 50),
    profile.burstCap(300, 0, 20, 50),
  ]).toEqual([150, 250, 300]);
  // Negative defence counts as 0, and 10 / 100 is raised to the 0.4 that a 60 percent cap leaves.
  expect([profile.defFactor(0, 9, 60), profile.defFactor(9, -5, 60), profile.defFactor(10, 90, 60)]).toEqual([
    0, 1, 0.4,
  ]);
});
