import type { ScreenPoint } from '../../types/ScreenPoint';

interface DragHandlers {
  /** How far the press goes, on either axis, before it drags. 0 suits a slider or a thumbstick. */
  slop?: number;
  /** Asked once, when the press begins to drag. False ends it and leaves the move to the browser, which may scroll. */
  mayDrag?(drag: Drag): boolean;
  move?(drag: Drag): void;
  /** Runs once however the press ends, before `drop` or `click`. Alone, it means that the press was lost or cancelled. */
  end?(): void;
  /** Released after a drag. */
  drop?(drag: Drag, release: Event): void;
  /** Released without having dragged. */
  click?(drag: Drag, release: Event): void;
}

/** The bit of `MouseEvent.buttons` for each `MouseEvent.button`: the two don't count in the same order. */
const BUTTON_BITS = [1, 4, 2, 8, 16];

/**
 * The one way to drag: follows one press of a mouse button or a finger to its end, wherever it goes. A press that only
 * shakes is a click, and one whose release never arrives ends by itself. Other fingers are free for other things.
 */
export class Drag {
  static readonly MOUSE_SLOP = 5;
  static readonly FINGER_SLOP = 10;

  readonly byFinger: boolean;
  readonly start: ScreenPoint;
  /** Where the pointer was last seen. */
  point: ScreenPoint;
  /** True from the first move past the slop on. */
  dragging = false;
  readonly #handlers: DragHandlers;
  readonly #listeners = new AbortController();

  constructor(press: MouseEvent | TouchEvent, handlers: DragHandlers) {
    this.#handlers = handlers;
    this.byFinger = 'changedTouches' in press;
    this.start = this.point = 'changedTouches' in press ? press.changedTouches[0] : press;
    if ('changedTouches' in press) this.#followFinger(press.changedTouches[0]);
    else this.#followMouse(press.button);
    window.addEventListener('blur', () => this.cancel(), { signal: this.#listeners.signal });
  }

  /** The way from the start, in screen pixels; `ui.toCanvas` makes a style's length of it. */
  get dx(): number {
    return this.point.clientX - this.start.clientX;
  }

  get dy(): number {
    return this.point.clientY - this.start.clientY;
  }

  /** Whether the pointer is so near its start that a hand's shaking explains it. */
  get nearStart(): boolean {
    const slop = this.#handlers.slop ?? (this.byFinger ? Drag.FINGER_SLOP : Drag.MOUSE_SLOP);
    return Math.abs(this.dx) < slop && Math.abs(this.dy) < slop;
  }

  /** Ends it without a drop or a click; does nothing once it has ended. */
  cancel(): void {
    if (this.#listeners.signal.aborted) return;
    this.#listeners.abort();
    this.#handlers.end?.();
  }

  #followMouse(button: number): void {
    // On the way down, where nothing under the pointer can keep an event to itself.
    const on = (name: 'mousemove' | 'mouseup' | 'mousedown', listener: (event: MouseEvent) => void) =>
      window.addEventListener(name, listener, { capture: true, signal: this.#listeners.signal });
    on('mouseup', (event) => event.button === button && this.#release(event, event));
    // A move without the button, or its next press: the release went to a menu, a frame or another program.
    on('mousemove', (event) => (event.buttons & BUTTON_BITS[button] ? this.#move(event, event) : this.cancel()));
    on('mousedown', (event) => event.button === button && this.cancel());
  }

  /** A finger's events go to the element where it went down, even after that has left the page. */
  #followFinger({ identifier, target }: Touch): void {
    const on = (name: string, listener: (finger: Touch, event: Event) => void) => {
      const ofThisFinger = (event: Event) => {
        const finger = [...(event as TouchEvent).changedTouches].find((each) => each.identifier === identifier);
        if (finger) listener(finger, event);
      };
      target.addEventListener(name, ofThisFinger, { passive: false, signal: this.#listeners.signal });
    };
    on('touchmove', (finger, event) => this.#move(finger, event));
    on('touchend', (finger, event) => this.#release(finger, event));
    on('touchcancel', () => this.cancel());
  }

  #move(point: ScreenPoint, event: Event): void {
    this.point = point;
    if (!this.dragging) {
      if (this.nearStart) return;
      if (this.#handlers.mayDrag?.(this) === false) {
        this.cancel();
        return;
      }
      this.dragging = true;
    }
    // Nothing scrolls under a finger that drags.
    if (this.byFinger && event.cancelable) event.preventDefault();
    this.#handlers.move?.(this);
  }

  #release(point: ScreenPoint, event: Event): void {
    this.point = point;
    this.cancel();
    if (this.dragging) this.#handlers.drop?.(this, event);
    else this.#handlers.click?.(this, event);
  }
}
