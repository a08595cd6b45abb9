import { SKILL_TABLE } from '../../loaders/columns';
import { ABILTYPE } from '../character/ABILTYPE';
import type { McStats } from '../character/McStats';
import { PvmPolicy } from '../combat/PvmPolicy';

/** What a player's skill does to a monster. Its tooltip promises by these rules, and the zone server strikes by them. */

export interface SkillPower {
  power: number;
  /** The caster's attack of the skill's kind. */
  attack: number;
  magic: boolean;
}

interface Caster {
  attack: number;
  magicAttack: number;
  stats: Pick<McStats, '_eff' | 'int' | 'sen'>;
}

interface Foe {
  level: number;
  defense: number;
  magicDefense: number;
}

/** The formulas that deal damage, and whether each is magical. */
const IS_MAGIC_FORMULA: Readonly<Record<number, boolean>> = { 1: false, 2: true, 3: false, 4: true };

/** What the caster's level against the foe's can do to the damage. */
const LEVEL_FACTOR = { least: 0.5, most: 2 };

export const dealsDamage = (cells: readonly number[]): boolean => cells[SKILL_TABLE.FORMULA] in IS_MAGIC_FORMULA;

export function skillPower(cells: readonly number[], caster: Caster): SkillPower {
  const { stats } = caster;
  const magic = IS_MAGIC_FORMULA[cells[SKILL_TABLE.FORMULA]] ?? false;
  const attack = magic ? caster.magicAttack : caster.attack;
  const attribute = magic ? stats._eff(stats.int, ABILTYPE.INT) : stats._eff(stats.sen, ABILTYPE.SEN);
  const power = cells[SKILL_TABLE.ATTACK_POWER] + PvmPolicy.skillAttackContribution(attack) + attribute;
  return { power, attack, magic };
}

/** With a roll from 1 to 1.1. Null where the formula has no answer. */
export function skillDamage(
  { power, attack, magic }: SkillPower,
  level: number,
  foe: Foe,
  roll: number,
  isMonster = true,
): number | null {
  const factor = PvmPolicy.skillDefenseFactor(attack, magic ? foe.magicDefense : foe.defense, isMonster);
  if (factor === null || foe.level <= 0) return null;
  const levels = Math.min(LEVEL_FACTOR.most, Math.max(LEVEL_FACTOR.least, level / foe.level));
  const { playerDmgPct, magicDmgPct, damageConstantPct } = PvmPolicy;
  const policy = PvmPolicy.appliesTo(isMonster) ? (playerDmgPct / 100) * (magic ? magicDmgPct / 100 : 1) : 1;
  return Math.max(0, Math.floor(((power * levels * factor) / (damageConstantPct / 100)) * roll * policy));
}
