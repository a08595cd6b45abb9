import type { MoCommand } from '../../objects/commands/MoCommand';
import { GameObject } from '../../objects/GameObject';
import type { ZoneObject } from '../../objects/ZoneObject';
import * as allies from './allies';
import * as attackRules from './attackRules';
import * as moveRules from './moveRules';
import * as rides from './rides';

/**
 * The gate of the player's orders. What the server would refuse is refused here, with a word in the chat; the rest is
 * sent, and begun at once without waiting for an answer.
 *
 * An order returns its command. A refused one returns a stop, which never tells of a `finish`.
 */
class _GameControl {
  readonly canMoveNow = moveRules.canMoveNow;
  readonly isStunned = moveRules.isStunned;
  readonly isKeepingStall = moveRules.isKeepingStall;
  readonly isBackSeatRider = moveRules.isBackSeatRider;
  readonly isOutOfFuel = moveRules.isOutOfFuel;

  readonly canAttackObj = attackRules.canAttackObj;
  readonly canAttackBossLevel = attackRules.canAttackBossLevel;
  readonly canUseEventCombat = attackRules.canUseEventCombat;
  readonly isPvpZone = attackRules.isPvpZone;

  readonly isPartyMember = allies.isPartyMember;
  readonly isClanMember = allies.isClanMember;
  readonly isStealthHidden = allies.isStealthHidden;
  readonly isAlliedSummon = allies.isAlliedSummon;

  readonly rideOfferRefusal = rides.rideOfferRefusal;
  readonly offerRide = rides.offerRide;
  readonly endRide = rides.endRide;

  /** Metres; without a height the point is taken to be level with the player. */
  moveTo(x: number, y: number, z?: number): MoCommand | undefined {
    if (!MC) return undefined;
    if (!this.canMoveNow(true)) return MC._stop();
    const goal = moveRules.allowedDestination(x, y);
    netGame?.moveTo(goal.x, goal.y, z ?? MC.position.z);
    return MC._moveTo(goal.x, goal.y);
  }

  /** Without a distance the walk ends where it does for that kind of object. */
  moveToObj(target: ZoneObject, distance?: number): MoCommand | undefined {
    if (!isGameObject(target, 'moveToObj') || !MC) return undefined;
    if (!this.canMoveNow(true)) return MC._stop();
    const { x, y, z } = target.position;
    netGame?.moveTo(x, y, z, target.serverObjectIdx);
    return MC._moveToObj(target.ref, distance);
  }

  /** Whether the target is a legal one, the caller asks first: `canAttackObj`. */
  attackObj(target: ZoneObject): MoCommand | undefined {
    if (!isGameObject(target, 'attackObj') || !MC) return undefined;
    if (!attackRules.canStartAttack(target)) return MC._stop();
    this.standUp();
    netGame?.attackObj(target.serverObjectIdx);
    return MC._attackObj(target.ref);
  }

  standUp(): void {
    if (!MC?.isSitting()) return;
    netGame?.toggleSit();
    MC.setSitting(false);
  }
}

function isGameObject(target: unknown, order: string): boolean {
  if (target instanceof GameObject) return true;
  console.warn(`Object passed to ${order} was not a GameObject.`);
  return false;
}

declare global {
  var GC: _GameControl;
}
globalThis.GC = new _GameControl();
