import { swingPeriodOf } from '../swingPeriodOf';
import { ApproachCmd } from './ApproachCmd';
import { MoCommand } from './MoCommand';

/** In periods: a pawn fits its swings to the server's rhythm, but never makes them shorter or longer than this. */
const SHORTEST_SWING = 0.2;
const LONGEST_SWING = 1.5;

/**
 * Chasing a target into reach and swinging at it, again and again, until there is another order or nothing left to hit.
 * It only shows the fight: the blows come from the server.
 */
export class AttackCmd extends ApproachCmd {
  readonly isHostile = true;

  get reach(): number {
    return this.object.stats.getAttackDistance();
  }

  override enter(): void {
    // No packet tells this of the player, whose blows would go on looking like the last blessing.
    this.object._castingSkillIdx = -1;
    this._goOnce();
  }

  _goOnce(): void {
    const foe = this.target.object;
    if (this.wantInterrupt || !foe || foe.isDead) {
      this.isComplete = true;
      return;
    }
    this._approach(() => {
      this._run(new _AttackCmd(this.object), () => this._goOnce());
    });
  }

  /** A swing is finished first, unless a cast waits or the target is gone. */
  update(delta: number): number {
    const foe = this.target.object;
    const isSwinging = this.activeCmd instanceof _AttackCmd;
    if (this.wantInterrupt && (!isSwinging || this.object.nextCmd?.isSkillCast)) return this._giveWay(delta);
    if (!foe || (foe.isDead && !isSwinging)) return this._giveWay(delta);
    return this._updateInner(delta);
  }
}

/** One swing. The pawn tells its end; a motion that is missing, broken or cut off neither freezes nor hurries the fight. */
export class _AttackCmd extends MoCommand {
  #elapsedMs = 0;
  #periodMs = 0;
  /** When it ends without a word from the pawn. */
  #endsAtMs = 0;

  override enter(): void {
    const actor = this.object;
    this.#periodMs = swingPeriodOf(actor);
    this.#endsAtMs = this.#periodMs * LONGEST_SWING + MoCommand.MOTION_STALL_GRACE_MS;
    actor.pawn?.playAttackMotion(() => {
      if (this.#elapsedMs < this.#periodMs * SHORTEST_SWING) this.#endsAtMs = this.#periodMs;
      else this._attackDone();
    });
  }

  _attackDone(): void {
    if (!this.isComplete) this._finish();
  }

  update(delta: number): number {
    this.#elapsedMs += delta * 1000;
    if (this.#elapsedMs >= this.#endsAtMs) this._attackDone();
    return 0;
  }
}
