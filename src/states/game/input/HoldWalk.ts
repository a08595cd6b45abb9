import { rayThrough } from '#src/controls/rayThrough';
import { isApart, type ScreenPoint } from '#src/types/ScreenPoint';
import type { Following } from '../Following';
import { pickWorld } from './pickWorld';
import { groundOf } from './rays';
import { canBeSteered } from './Steering';

const HOLD_WALK_REISSUE_MS = 250;
/** Until then a finger may still turn out to tap or to drag. */
const HOLD_WALK_TOUCH_DELAY_MS = 250;
/** Pixels. */
export const HOLD_WALK_DRAG_SLOP = 12;

interface Hold extends ScreenPoint {
  readonly isMouse: boolean;
  dueAt: number;
  hasWalked: boolean;
}

/** A button or a finger that stays down keeps the player walking to the ground under it. */
export class HoldWalk {
  readonly #following: Following;
  #hold: Hold | null = null;

  constructor(following: Following) {
    this.#following = following;
  }

  get hasWalked(): boolean {
    return this.#hold?.hasWalked ?? false;
  }

  /** The press itself has given the first order. */
  beginWithMouse({ clientX, clientY }: ScreenPoint): void {
    this.#hold = { clientX, clientY, isMouse: true, dueAt: Date.now() + HOLD_WALK_REISSUE_MS, hasWalked: false };
  }

  beginWithFinger({ clientX, clientY }: ScreenPoint): void {
    this.#hold = { clientX, clientY, isMouse: false, dueAt: Date.now() + HOLD_WALK_TOUCH_DELAY_MS, hasWalked: false };
  }

  /** The button may have been released where the page couldn't hear it. */
  noteMouse(point: ScreenPoint, isButtonDown: boolean): void {
    const hold = this.#hold;
    if (hold && ((hold.isMouse && !isButtonDown) || isApart(hold, point, HOLD_WALK_DRAG_SLOP))) this.end();
  }

  /** The walk that was ordered last goes on. */
  end(): void {
    this.#hold = null;
  }

  update(now: number): void {
    if (this.#hold && (!canBeSteered() || FreeCam.isCamera())) this.end();
    const hold = this.#hold;
    if (!hold || now < hold.dueAt) return;
    hold.dueAt = now + HOLD_WALK_REISSUE_MS;
    const ray = rayThrough(hold);
    const ground = groundOf(pickWorld(ray), ray);
    if (!ground) return;
    hold.hasWalked = true;
    this.#following.giveUpFor(null);
    GC.moveTo(ground.x, ground.y, ground.z);
  }
}
