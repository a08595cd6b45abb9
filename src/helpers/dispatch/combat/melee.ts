/** The server announces a fight once; from then on only its blows tell that it goes on, and how fast. */
import { CharStats } from '#src/gamedata/character/CharStats';
import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { HIT_FLAG_DEAD } from '#src/net/packets/values/objectCodes';
import type { ActorObject } from '#src/objects/ActorObject';
import { MobObject } from '#src/objects/MobObject';
import { actorAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { refTo, takeSpeed } from '../zone/movement';
import { _dealHit } from './blows';
import { isDoomed } from './death';

/** After a longer gap between two blows the fight was broken off. */
const SWING_MAX_MS = 4000;
/** How many gaps are remembered. */
const SWING_WINDOW = 6;

/** When each of the other players last struck, and the gaps before that. */
const swings = new WeakMap<ActorObject, { _lastSwingAt: number; _swingHistory: number[] }>();

export function onAttack(attack: ZoneEvents['obj_attack'], { player }: Session): void {
  const attacker = actorAt(attack.attackerObjectIdx);
  if (!attacker) return;
  if (isMovedByEvent(attacker)) {
    attacker._stop();
    return;
  }
  takeUpWeapon(attacker, attack.defenderObjectIdx);
  // The player's own swings follow the player's orders.
  if (attacker === player) return;
  if (attack.moveSpeed > 0) takeSpeed(attacker, attack.moveSpeed, player);
  attacker._attackObj(refTo(attack.defenderObjectIdx, attack.posTo));
}

export function onDamage({ attackerObjectIdx, defenderObjectIdx, amount, flags }: ZoneEvents['damage']): void {
  const [attacker, defender] = [actorAt(attackerObjectIdx), actorAt(defenderObjectIdx)];
  // A killing blow is told again when the body goes, in the middle of whatever swing comes next.
  const isEcho = flags & HIT_FLAG_DEAD && (!defender || defender.isDead);
  if (attacker && !isEcho) _learnSwingCadence(attacker);
  if (!defender) return;
  _dealHit(attacker, defender, amount, flags);
  if (attacker) _resumeMeleeFromHit(attacker, defender);
}

/** No packet tells another player's attack speed. The shortest gap is the truest: a chase only ever lengthens one. */
function _learnSwingCadence(attacker: ActorObject): void {
  const { stats } = attacker;
  if (!(stats instanceof CharStats) || attacker.type !== 'char' || attacker._castingSkillIdx >= 0) return;
  const now = Date.now();
  const known = swings.get(attacker) ?? { _lastSwingAt: -Infinity, _swingHistory: [] };
  const gap = now - known._lastSwingAt;
  known._lastSwingAt = now;
  swings.set(attacker, known);
  // A shorter one lies between two blows of one swing.
  if (gap < CombatPace.MIN_SWING_MS || gap > SWING_MAX_MS) return;
  const gaps = known._swingHistory;
  if (gaps.push(gap) > SWING_WINDOW) gaps.shift();
  stats.attackSpeed = (CombatPace.BASE_SWING_MS * CombatPace.BASE_ATTACK_SPEED) / Math.min(...gaps);
}

/** Whoever strikes is still fighting, even if a cast of its own has ended its swings here. */
function _resumeMeleeFromHit(attacker: ActorObject, defender: ActorObject): void {
  if (attacker.type === 'local' || isMovedByEvent(attacker)) return;
  // On a hidden page nobody waits for the fall.
  if (document.hidden && isDoomed(defender)) return;
  // A cast that was announced in this very frame hasn't begun yet.
  if (attacker.isDead || defender.isDead || !attacker.isIdle() || attacker.nextCmd?.isSkillCast) return;
  takeUpWeapon(attacker, defender.serverObjectIdx);
  attacker._attackObj(defender.ref);
}

function takeUpWeapon(attacker: ActorObject, defenderIdx: number): void {
  attacker._castingSkillIdx = -1;
  attacker._lastAtkTargetIdx = defenderIdx;
}

/** The boss of a tug of war gives no chase, so that everybody sees it in the same place. */
const isMovedByEvent = (actor: ActorObject): boolean =>
  actor instanceof MobObject && actor.isBoss && TugOfWar.active && MC?.zoneNo === TugOfWar.ARENA_MAP;
