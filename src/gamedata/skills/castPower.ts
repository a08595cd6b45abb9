import { ABILTYPE } from '../character/ABILTYPE';
import type { McStats } from '../character/McStats';
import { SKILL_BUFF_POWER_DIVISOR, SKILL_HEAL_SCALE } from './skillRules';

/** Heal and buff power that add nothing yet. */
const NEUTRAL_POWER = 15;

/** Skills that are generous or mean with one stat: rows of the skill table, the stats, and their divisor. */
const OWN_DIVISORS = [
  { from: 986, to: 994, stats: [18], divisor: 30 },
  { from: 301, to: 305, stats: [19, 53], divisor: 6.2 },
];

/** What a heal restores; a weak healer's heals stay below their flat value. */
export function healAmount(skillIdx: number, flat: number, healPower: number): number {
  const scale = SKILL_HEAL_SCALE.find(([from, to]) => skillIdx >= from && skillIdx <= to);
  return scale ? Math.trunc(flat + (healPower - NEUTRAL_POWER) * scale[2]) : flat;
}

/** What the caster adds to the flat half of a timed buff. */
export function buffPowerBonus(skillIdx: number, stat: number, buffPower: number): number {
  const own = OWN_DIVISORS.find(({ from, to, stats }) => skillIdx >= from && skillIdx <= to && stats.includes(stat));
  const divisor = own?.divisor ?? SKILL_BUFF_POWER_DIVISOR[stat];
  return divisor ? Math.trunc(Math.max(0, buffPower - NEUTRAL_POWER) / divisor) : 0;
}

/** Who has no heal or buff power of their own casts by their intelligence. */
export function powerOrIntelligence(power: number, stats: Pick<McStats, '_eff' | 'int'>): number {
  return power > 0 ? power : Math.floor(stats._eff(stats.int ?? 0, ABILTYPE.INT));
}
