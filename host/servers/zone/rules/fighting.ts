import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { PvmPolicy } from '#src/gamedata/combat/PvmPolicy';
import { type SkillPower, skillDamage } from '#src/gamedata/skills/skillDamage';
import { hpUpdate } from '#src/net/packets/game/character/character';
import { attackStart, blow, skillBlow } from '#src/net/packets/game/combat/combat';
import { HIT_FLAG_CRITICAL, HIT_FLAG_DEAD } from '#src/net/packets/values/objectCodes';
import type { Fighter, Zones } from '../types';
import { isPresent } from './presence';
import { walk } from './walking';

/** The last step needn't be exact. */
const SLACK = 0.3;
export const CRITICAL_SIDES = 700;
const CRITICAL_FACTOR = 1.5;

/** Everyone but the attacker hears of it once; from then on only blows tell of the fight. */
export function startFight(zones: Zones, attacker: Fighter, foe: Fighter): void {
  if (attacker.foe === foe) return;
  attacker.foe = foe;
  attacker.goal = foe.position;
  const { objectIdx, zoneNo, pace } = attacker;
  const news = { attackerObjectIdx: objectIdx, defenderObjectIdx: foe.objectIdx, posTo: foe.position, moveSpeed: pace };
  zones.tell(zoneNo, attackStart, news, objectIdx);
  fightOn(zones, attacker, 0);
}

export function stopFight(attacker: Fighter): void {
  if (attacker.foe) attacker.goal = null;
  attacker.foe = null;
}

/** The opening blow falls as soon as the foe is in reach, and then one with each swing. */
export function fightOn(zones: Zones, attacker: Fighter, seconds: number): void {
  const { foe, figures, zoneNo } = attacker;
  if (!foe) return;
  if (!isPresent(foe, zoneNo)) {
    stopFight(attacker);
    return;
  }
  attacker.goal = foe.position;
  if (!walk(attacker, seconds, figures.reach) && attacker.position.distanceTo(foe.position) > figures.reach + SLACK) {
    return;
  }
  if (zones.now < attacker.nextBlowAt) return;
  attacker.nextBlowAt = zones.now + CombatPace.swingPeriodMs(figures.attackSpeed, figures.swingMs);
  strike(zones, attacker, foe);
}

interface Cast extends SkillPower {
  /** Its bullet's damage is told like that of a swing. */
  isBullet: boolean;
}

/** One blow, by hand or by a skill. */
export function strike(zones: Zones, attacker: Fighter, defender: Fighter, cast?: Cast): void {
  const { random } = zones;
  const [one, other] = [attacker.figures, defender.figures];
  const hits = random() < (PvmPolicy.hitChance(one.accuracy, other.dodge, one.level, other.level) ?? 1);
  const isCritical = hits && random() * CRITICAL_SIDES < one.critical;
  const plain = cast ? (skillDamage(cast, one.level, other, 1) ?? cast.power) : swingDamage(one, other);
  const amount = hits ? Math.max(1, Math.floor(plain * (isCritical ? CRITICAL_FACTOR : 1) * (1 + random() / 10))) : 0;
  defender.hp -= amount;
  const isKilled = hits && defender.hp <= 0;
  const flags = (isCritical ? HIT_FLAG_CRITICAL : 0) | (isKilled ? HIT_FLAG_DEAD : 0);

  const [by, objectIdx] = [attacker.objectIdx, defender.objectIdx];
  if (cast && !cast.isBullet) {
    zones.tell(defender.zoneNo, skillBlow, { sourceObjectIdx: by, destObjectIdx: objectIdx, amount, flags });
  } else zones.tell(defender.zoneNo, blow, { attackerObjectIdx: by, defenderObjectIdx: objectIdx, amount, flags });
  zones.tell(defender.zoneNo, hpUpdate, { objectIdx, hp: defender.hp });
  if (isKilled) {
    stopFight(defender);
    stopFight(attacker);
    defender.fall(attacker);
  } else defender.flinch(attacker);
}

interface Forces {
  attack: number;
  defense: number;
}

/** Half the attack, if the defence is as strong. */
const swingDamage = ({ attack }: Forces, { defense }: Forces): number =>
  (attack * attack) / Math.max(1, attack + defense) / 2;
