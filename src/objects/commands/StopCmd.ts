import { MoCommand } from './MoCommand';

/** Standing idle, until there is something to do. */
export class StopCmd extends MoCommand {
  override enter(): void {
    // A landing plays it at touchdown.
    if (!this.object._flyLanding) this.object.pawn?.playIdleMotion();
  }

  update(delta: number): number {
    return this.wantInterrupt ? this._giveWay(delta) : 0;
  }
}
