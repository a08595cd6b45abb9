/*
 * Brings an actor within range of a target and then runs a nested cast, whose end finishes the
 * whole order. The callback given to the approach starts the cast, so nothing is cast while the
 * actor is still walking. An interrupt, or a target that is gone, makes each update give way
 * instead of carrying on.
 */
import { isTargetFriendly } from '../../gamedata/skills/skillRows';
import { SKILL } from '../../loaders/columns';
import type { ActorObject } from '../ActorObject';
import type { GORef } from '../GORef';
import { ApproachCmd } from './ApproachCmd';
import { CastCmd, type SkillRow } from './CastCmd';

/** Walking into a skill's range and casting it, once. Any new order cuts it short. */
export class SkillToObjCmd extends ApproachCmd {
  override readonly isSkillCast = true;
  readonly skillData: SkillRow;
  readonly isHostile: boolean;

  constructor(object: ActorObject, target: GORef, skillData: SkillRow) {
    super(object, target);
    this.skillData = skillData;
    this.isHostile = !isTargetFriendly(skillData);
  }

  get reach(): number {
    // The cell holds hundredths of a metre: 700 gives a reach of 7. A cell that does not parse
    // gives NaN, and the weapon's distance serves instead.
    const range = Number.parseInt(this.skillData[SKILL.RANGE], 10) / 100;
    return Number.isNaN(range) ? this.object.stats.getAttackDistance() : range;
  }

  override enter(): void {
    this._goOnce();
  }

  override leave(): void {
    // An order that is cut short may leave before the callback of the cast has run, so the mark is
    // cleared here too.
    this.castActive = false;
    super.leave();
  }

  _goOnce(): void {
    // An order that is already unwanted when it begins ends without a step.
    if (this.wantInterrupt) {
      this.isComplete = true;
      return;
    }
    this._approach(() => {
      this.castActive = true;
      this.castStartedAt = Date.now();
      this._run(new _SkillToObjCmd(this.object, this.target, this.skillData), () => {
        this.castActive = false;
        this._finish();
      });
    });
  }

  update(delta: number): number {
    return this.wantInterrupt || !this.target.object ? this._giveWay(delta) : this._updateInner(delta);
  }
}

/** The cast itself. */
class _SkillToObjCmd extends CastCmd {
  readonly target: GORef;

  constructor(object: ActorObject, target: GORef, skillData: SkillRow) {
    super(object, skillData);
    this.target = target;
  }

  /** Somebody else's blessing is no reason for them to swing, whomever the player may attack. */
  _followUp(): GORef | null {
    const other = this.target.object;
    if (!other || other.type === 'item' || !GC.canAttackBossLevel(other, false)) return null;
    // A hostile skill leads on to the weapon for any caster, a friendly one just for the player's
    // own character, and then only against somebody it may attack.
    const fightsOn = !isTargetFriendly(this.skillData) || (this.object === MC && GC.canAttackObj(other));
    return fightsOn ? this.target : null;
  }
}
