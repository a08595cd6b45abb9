const TAPS = 3;
/** From one tap to the next, and from the first one on each axis. */
const TAP_WINDOW_MS = 600;
const TAP_SLOP_PX = 44;

/** Three quick taps on one spot: the one gesture left where every single tap belongs to the world. */
export class TripleTap {
  #taps: { at: number; x: number; y: number }[] = [];

  /** Takes each `touchend`. */
  isCompletedBy({ touches, changedTouches, timeStamp: at }: TouchEvent): boolean {
    if (touches.length > 0 || changedTouches.length === 0) return false;
    const { clientX: x, clientY: y } = changedTouches[0];
    const [first] = this.#taps;
    const goesOn =
      first &&
      at - this.#taps.at(-1)!.at <= TAP_WINDOW_MS &&
      Math.max(Math.abs(x - first.x), Math.abs(y - first.y)) <= TAP_SLOP_PX;
    if (!goesOn) this.#taps = [];
    return this.#taps.push({ at, x, y }) === TAPS;
  }
}
