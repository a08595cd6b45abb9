import { isApart, type ScreenPoint } from '#src/types/ScreenPoint';
import type { CameraRig } from '../CameraRig';
import { isOnlooker } from '../spectating';
import { HOLD_WALK_DRAG_SLOP, type HoldWalk } from './HoldWalk';
import type { Picker } from './Picker';

const TAP_MS = 400;
const DOUBLE_TAP_MS = 350;
const DOUBLE_TAP_PIXELS = 40;

/** `at` is the event's own time, for the handler may run a long frame later. */
type Moment = ScreenPoint & { readonly at: number };

const momentOf = ({ clientX, clientY }: ScreenPoint, at: number): Moment => ({ clientX, clientY, at });

/** Tells taps, double taps and held fingers from the drags and pinches that move the camera. */
export class Taps {
  readonly #picker: Pick<Picker, 'pick' | 'pickTwice'>;
  readonly #hold: HoldWalk;
  readonly #rig: CameraRig;
  /** Where the one finger came down, for as long as it has stayed there. */
  #down: Moment | null = null;
  #lastTap: Moment | null = null;

  constructor(picker: Pick<Picker, 'pick' | 'pickTwice'>, hold: HoldWalk, rig: CameraRig) {
    this.#picker = picker;
    this.#hold = hold;
    this.#rig = rig;
  }

  start({ touches, timeStamp }: TouchEvent): void {
    this.cancel();
    if (isOnlooker()) return;
    this.#rig.noteInput();
    if (touches.length !== 1) return;
    this.#down = momentOf(touches[0], timeStamp);
    this.#hold.beginWithFinger(touches[0]);
  }

  move({ touches }: TouchEvent): void {
    if (this.#down && touches.length === 1 && isApart(this.#down, touches[0], HOLD_WALK_DRAG_SLOP)) this.cancel();
  }

  end(event: TouchEvent): void {
    // Or the browser makes up a mouse press, also after a finger that was too slow for a tap.
    if (event.cancelable) event.preventDefault();
    const isAlone = event.touches.length === 0;
    const isShort = this.#down !== null && event.timeStamp - this.#down.at < TAP_MS;
    const isTap = isAlone && isShort && !this.#hold.hasWalked;
    this.cancel();
    if (isTap && !isOnlooker()) this.#tap(momentOf(event.changedTouches[0], event.timeStamp));
  }

  /** Whatever the gesture is, it is neither tap nor hold. */
  cancel(): void {
    this.#down = null;
    this.#hold.end();
  }

  #tap(point: Moment): void {
    // Puts the keyboard away.
    if (document.activeElement instanceof HTMLElement && document.activeElement !== document.body) {
      document.activeElement.blur();
    }
    const last = this.#lastTap;
    const isSoon = last !== null && point.at - last.at < DOUBLE_TAP_MS;
    const isDouble = isSoon && !isApart(last, point, DOUBLE_TAP_PIXELS);
    // A third tap begins a new pair.
    this.#lastTap = isDouble ? null : point;
    this.#picker.pick(point, true);
    if (isDouble) this.#picker.pickTwice(point, true);
  }
}
