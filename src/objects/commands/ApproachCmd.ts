import type { ActorObject } from '../ActorObject';
import type { GORef } from '../GORef';
import { MoCommand } from './MoCommand';
import { MoveToObjCmd } from './MoveToObjCmd';

/** What attacks and aimed skills share: they walk into range and then act, each by a command that runs inside them. */
export abstract class ApproachCmd extends MoCommand {
  readonly target: GORef;
  activeCmd: MoCommand | null = null;
  abstract readonly isHostile: boolean;

  constructor(object: ActorObject, target: GORef) {
    super(object);
    this.target = target;
  }

  /** From so many metres it acts. */
  abstract get reach(): number;

  override leave(): void {
    this.#leaveInner();
  }

  _approach(then: () => void): void {
    this._run(new MoveToObjCmd(this.object, this.target, this.reach), then);
  }

  /** `then` comes when the inner command has finished, and has been left. */
  _run(inner: MoCommand, then: () => void): void {
    this.activeCmd = inner;
    inner.on('finish', () => {
      if (this.activeCmd !== inner) return;
      this.#leaveInner();
      then();
    });
    inner._enter();
  }

  _updateInner(delta: number): number {
    const inner = this.activeCmd;
    if (!inner) return 0;
    const unspent = inner.update(delta);
    // It has ended without handing over: the way is blocked.
    if (inner.isComplete && inner === this.activeCmd) this.isComplete = true;
    return unspent;
  }

  #leaveInner(): void {
    this.activeCmd?._leave();
    this.activeCmd = null;
  }
}
