/*
 * Checks the PvP rows by their shown value and by a phrase from their explanation. Each case lays
 * a few changed fields over one soldier, sends the record through the packet's build and read into
 * a profile, and takes one row from the resulting view.
 */
import { expect, test } from 'vitest';
import { _PvpProfile } from '#src/gamedata/combat/PvpProfile';
import { pvpProfile } from '#src/net/packets/game/combat/profile';
import { _pvpEntries } from './pvpEntries';

type Profile = Parameters<_PvpProfile['update']>[0];

// biome-ignore format: a record reads best in rows
const SOLDIER: Partial<Profile> = {
  version: 1, action: 1, pvpClass: 1, classDealtPct: 90, classTakenPct: 110, dmgPct: 50, autoDefK: 500,
  defMaxReducePct: 60, attack: 200, defense: 500, autoHasteSoftPct: 20, autoHasteExcessPct: 50,
};

// Row key, changed fields, expected value, expected words. For 900 DEF, 500 ÷ 1400 lets 35.7%
// through, but the 60% cap keeps it at 40%, so the value is 60%.
test.each<[string, Partial<Profile>, string | undefined, string]>([
  ['attack', {}, '90', '200 × class 0.90 × PvP 0.50 = 90'],
  ['attack', { pacePct: 80 }, '72', '× PvP 0.50 × pace 0.80 = 72'],
  ['attack', { autoDefK: 0 }, '90', "Then × Attack ÷ (Attack + the target's DEF)"],
  ['attack', { skillMode: 1 }, '90', '. It starts from the same hit, × speed'],
  ['defense', {}, '50%', '500 ÷ (500 + 500) = 50.0% of a hit gets through.'],
  ['defense', { defense: 900 }, '60%', ', but never less than 40%.'],
  ['magicDefense', { autoDefK: 0 }, undefined, "depends on the attacker's Magic Attack."],
  ['attackSpeed', { attackSpeedPct: 60 }, '140', '+60.0% counts as +40.0%: 160 → 140.'],
  ['attackSpeed', { attackSpeedPct: -10 }, '160', '-10.0% is under +20%, so it all counts.'],
  ['dodge', { dodge: 300, dodgeBuff: 100, buffDodgePct: 40 }, '240', '300 − 60% of the 100 from buffs = 240.'],
  ['pvpDefense', { pacePct: 80 }, '56%', 'PvP 50% × pace 80% × your class 110% = 44% of a hit reaches you: 56% less.'],
  ['criticalDefense', { critMultPct: 150, critMultSelf: 1.2 }, '20%', 'brings it to ×1.20: 20% less.'],
])('%s with %j', (key, more, value, words) => {
  const profile = new _PvpProfile();
  profile.update(pvpProfile.read(pvpProfile.build({ ...SOLDIER, ...more })) as Profile);
  // 160 is the attack speed with the haste already in it, which is why +60% counted as +40% gives
  // 140.
  const entry = _pvpEntries(profile.view()!, 160)[key]!;
  expect(entry.value).toBe(value);
  // Text and working are joined, so the words may stand in either.
  expect([entry.text, entry.working].flat().join('\n')).toContain(words);
});
