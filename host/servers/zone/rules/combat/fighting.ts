import { skillCells } from '#host/servers/data/rows';
import { KNOCK_OUT } from '#sampleworld/tables/skills/skills';
import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { PvmPolicy } from '#src/gamedata/combat/PvmPolicy';
import { type SkillPower, skillDamage } from '#src/gamedata/skills/skillDamage';
import { SKILL } from '#src/loaders/columns';
import { hpUpdate } from '#src/net/packets/game/character/character';
import { attackStart, blow, skillBlow, skillEffect } from '#src/net/packets/game/combat/combat';
import { HIT_FLAG_CRITICAL, HIT_FLAG_DEAD } from '#src/net/packets/values/objectCodes';
import type { Fighter, Zones } from '../../types';
import { mayHarm, rulesOf } from '../events/eventRules';
import { isPlayer, isPresent } from '../presence';
import { walk } from '../walking';
import { addStatus, endStatuses, isStunned, STATUS_GROUPS } from './statuses';

/** The last step needn't be exact. */
export const SLACK = 0.3;
/** So many milliseconds before a blow falls, nothing stops it any more. */
const LAST_SWING_MS = 200;
export const CRITICAL_SIDES = 700;
const CRITICAL_FACTOR = 1.5;

export function startFight(zones: Zones, attacker: Fighter, foe: Fighter): void {
  if (attacker.foe === foe) return;
  attacker.foe = foe;
  attacker.goal = foe.position;
  announceFight(zones, attacker);
  fightOn(zones, attacker, 0);
}

/** Everyone but the attacker hears of it; from then on only blows tell of the fight. */
export function announceFight(zones: Zones, attacker: Fighter): void {
  const { objectIdx, zoneNo, pace, foe } = attacker;
  if (!foe || isStunned(attacker)) return;
  const news = { attackerObjectIdx: objectIdx, defenderObjectIdx: foe.objectIdx, posTo: foe.position, moveSpeed: pace };
  zones.tell(zoneNo, attackStart, news, objectIdx);
}

export function stopFight(attacker: Fighter): void {
  if (attacker.foe) attacker.goal = null;
  attacker.foe = null;
}

/** The opening blow falls as soon as the foe is in reach, and then one with each swing. */
export function fightOn(zones: Zones, attacker: Fighter, seconds: number): void {
  const { foe, figures, zoneNo } = attacker;
  if (!foe || isStunned(attacker)) return;
  if (!isPresent(foe, zoneNo) || !mayHarm(attacker, foe)) {
    stopFight(attacker);
    return;
  }
  attacker.goal = foe.position;
  if (!walk(attacker, seconds, figures.reach) && attacker.position.distanceTo(foe.position) > figures.reach + SLACK) {
    return;
  }
  if (zones.now < attacker.nextBlowAt) return;
  attacker.nextBlowAt = zones.now + CombatPace.swingPeriodMs(figures.attackSpeed, figures.swingMs);
  const { twice = 0, knockOut = 0 } = attacker.tricks ?? {};
  const comesOff = (percent: number) => percent > 0 && zones.random() * 100 < percent;
  const hasHit = strike(zones, attacker, foe);
  // Both blows leave in the same write.
  if (attacker.foe && comesOff(twice)) strike(zones, attacker, foe);
  if (attacker.foe && hasHit && comesOff(knockOut)) curse(zones, attacker, foe, KNOCK_OUT);
}

/** Leaves the statuses of a skill on a foe. They take away what their figures name. */
export function curse(zones: Zones, caster: Fighter, foe: Fighter, skillIdx: number): void {
  const cells = skillCells(skillIdx);
  const until = zones.now + cells[SKILL.DURATION] * 1000;
  let successBits = 0;
  for (const [group, column] of STATUS_GROUPS.entries()) {
    const [row, stat, value, percent] = cells.slice(column, column + 4);
    if (!row) continue;
    successBits |= 1 << group;
    addStatus(foe, { row, stat, value: -value, percent: -percent, until });
  }
  if (!successBits) return;
  const news = { sourceObjectIdx: caster.objectIdx, destObjectIdx: foe.objectIdx, skillIdx, successBits };
  zones.tell(foe.zoneNo, skillEffect, news);
  // A stunned player's client drops its orders; a creature's chase has a new pace.
  if (!isPlayer(foe)) announceFight(zones, foe);
  else if (isStunned(foe)) {
    stopFight(foe);
    foe.goal = null;
  }
}

interface Cast extends SkillPower {
  /** Its bullet's damage is told like that of a swing. */
  isBullet: boolean;
}

/** One blow, by hand or by a skill. Answers whether it hit. */
export function strike(zones: Zones, attacker: Fighter, defender: Fighter, cast?: Cast): boolean {
  const { random } = zones;
  const [one, other] = [attacker.figures, defender.figures];
  const hits = random() < (PvmPolicy.hitChance(one.accuracy, other.dodge, one.level, other.level) ?? 1);
  const isCritical = hits && random() * CRITICAL_SIDES < one.critical;
  const plain = cast ? (skillDamage(cast, one.level, other, 1) ?? cast.power) : swingDamage(one, other);
  const amount = hits ? Math.max(1, Math.floor(plain * (isCritical ? CRITICAL_FACTOR : 1) * (1 + random() / 10))) : 0;
  defender.hp -= amount;
  if (hits) rulesOf(defender)?.onHit?.(defender, attacker, amount);
  const isKilled = hits && defender.hp <= 0;
  const flags = (isCritical ? HIT_FLAG_CRITICAL : 0) | (isKilled ? HIT_FLAG_DEAD : 0);

  const [by, objectIdx] = [attacker.objectIdx, defender.objectIdx];
  if (cast && !cast.isBullet) {
    zones.tell(defender.zoneNo, skillBlow, { sourceObjectIdx: by, destObjectIdx: objectIdx, amount, flags });
  } else zones.tell(defender.zoneNo, blow, { attackerObjectIdx: by, defenderObjectIdx: objectIdx, amount, flags });
  zones.tell(defender.zoneNo, hpUpdate, { objectIdx, hp: defender.hp });
  if (isKilled) kill(zones, attacker, defender);
  else defender.flinch(attacker);
  return hits;
}

/** A creature that dies in the middle of its swing still lands it. */
function kill(zones: Zones, victor: Fighter, victim: Fighter): void {
  const dueIn = victim.nextBlowAt - zones.now;
  const isStriking = !isPlayer(victim) && victim.foe === victor && dueIn >= 0 && dueIn <= LAST_SWING_MS;
  const strikesBack = isStriking && !isStunned(victim);
  stopFight(victim);
  stopFight(victor);
  endStatuses(zones, victim);
  victim.fall(victor);
  rulesOf(victim)?.onFall?.(victim, victor);
  if (strikesBack) strike(zones, victim, victor);
}

interface Forces {
  attack: number;
  defense: number;
}

/** Half the attack, if the defence is as strong. */
const swingDamage = ({ attack }: Forces, { defense }: Forces): number =>
  (attack * attack) / Math.max(1, attack + defense) / 2;
