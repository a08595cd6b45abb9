import type { CharObject } from '../CharObject';
import { MoCommand } from './MoCommand';

/** Sitting down, staying seated, and standing up before the next order. */
export class SitCmd extends MoCommand {
  declare readonly object: CharObject;
  /** It has begun to stand up. */
  ending = false;
  #isSeated = false;
  /** Since the last motion was asked for; one that loses its skeleton never reports. */
  #waitedMs = 0;

  override enter(): void {
    this.object.pawn?.playSitDownMotion(() => this._sitDownDone());
  }

  /** A motion that was overtaken reports as well. */
  _sitDownDone(): void {
    if (this.#isSeated || this.ending || this.hasLeft) return;
    this.#isSeated = true;
    this.object.pawn?.playSittingMotion();
  }

  beginLeave(): void {
    this.#waitedMs = 0;
    this.object.pawn?.playStandUpMotion(() => this._standUpDone());
  }

  _standUpDone(): void {
    if (!this.isComplete && !this.hasLeft) this._finish();
  }

  update(delta: number): number {
    this.#waitedMs += delta * 1000;
    if (this.wantInterrupt && !this.ending) {
      this.ending = true;
      this.beginLeave();
    } else if (this.#waitedMs > MoCommand.MOTION_STALL_FALLBACK_MS) {
      if (this.ending) this._standUpDone();
      else this._sitDownDone();
    }
    return 0;
  }
}
