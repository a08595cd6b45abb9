/*
 * Turns mouse and touch input on an icon into what its slot reacts to: activation, the `context`
 * event, a drag or a tooltip. `attachGestures` hooks the icon, and a left press or a one-finger
 * touch then creates a gesture object, kept in the slot's `_gesture`. That object follows the
 * pointer with its own listeners and feeds an `IconDrag`. It ends through `cancel`, which removes
 * those listeners and empties `_gesture` before a release is acted upon, so handlers that change
 * the slot find no press under way.
 */
import { IconDrag } from './IconDrag';
import type { IconSlot } from './IconSlot';

/** A press on a slot's icon, from its start to its end. */
export interface IconGesture {
  /** Ends it without any effect. */
  cancel(): void;
}

const LONG_PRESS_MS = 550;
const PINNED_TOOLTIP_MS = 3000;
const DOUBLE_TAP_MS = 350;
/** How far a finger goes, on either axis, before it drags. */
const TOUCH_SLOP = 10;
/** How far a mouse press may shake and still click, on slots that one click activates. */
const CLICK_SLOP = 5;

/** One for all slots, since there is one tooltip element. */
let tapTooltipTimer: ReturnType<typeof setTimeout> | undefined;

export function attachGestures(icon: HTMLElement): void {
  icon.addEventListener('mousemove', onMouseMove);
  icon.addEventListener('mouseleave', onMouseLeave);
  icon.addEventListener('mousedown', onMouseDown);
  icon.addEventListener('dblclick', onDoubleClick);
  icon.addEventListener('contextmenu', onContextMenu);
  // Passive, as the handler never prevents the default; the `touchmove` listener of the gesture is
  // the one that may hold back scrolling.
  icon.addEventListener('touchstart', onTouchStart, { passive: true });
}

/** None while the icon is lifted out of its slot. */
function slotOf(event: Event): IconSlot | undefined {
  // Starts at `currentTarget`, the icon with the listener, because the event's target may be a
  // child such as the cooldown overlay.
  return (event.currentTarget as HTMLElement).closest<HTMLElement>('.slot')?.__widget as IconSlot | undefined;
}

function onMouseMove(event: MouseEvent): void {
  const slot = slotOf(event);
  if (slot?._tooltip) tooltipManager.showTooltip(slot._tooltip, event.clientX, event.clientY);
}

function onMouseLeave(): void {
  tooltipManager.hideTooltip();
}

function onDoubleClick(event: MouseEvent): void {
  slotOf(event)?.activate();
}

function onContextMenu(event: MouseEvent): void {
  event.preventDefault();
  const slot = slotOf(event);
  // A held finger brings up the browser's menu too; the long press speaks for itself.
  if (slot && !(slot._gesture instanceof TouchGesture)) slot.emit('context', slot);
}

function onMouseDown(event: MouseEvent): void {
  const slot = slotOf(event);
  // A slot with dragging off gets no mouse gesture at all, whereas a touch asks `dragEnabled` once
  // the finger has moved, so that taps and long presses still work there.
  if (slot && event.button === 0 && slot.dragEnabled()) slot._gesture = new MouseGesture(slot, event);
}

function onTouchStart(event: TouchEvent): void {
  const slot = slotOf(event);
  if (slot && event.touches.length === 1) slot._gesture = new TouchGesture(slot, event.touches[0]);
}

class MouseGesture implements IconGesture {
  readonly #slot: IconSlot;
  readonly #press: MouseEvent;
  readonly #drag: IconDrag;
  readonly #listeners = new AbortController();

  constructor(slot: IconSlot, press: MouseEvent) {
    this.#slot = slot;
    this.#press = press;
    this.#drag = new IconDrag(slot, press);
    const { signal } = this.#listeners;
    // On the document, since the pointer leaves the icon's slot during a drag.
    document.addEventListener('mousemove', (event) => this.#drag.move(event), { signal });
    document.addEventListener('mouseup', (event) => this.#release(event), { signal });
  }

  cancel(): void {
    this.#listeners.abort();
    this.#slot._gesture = null;
  }

  #release(event: MouseEvent): void {
    this.cancel();
    const dragged = this.#drag.lifted;
    if (dragged) this.#drag.finish(event);
    const still =
      Math.abs(event.pageX - this.#press.pageX) < CLICK_SLOP && Math.abs(event.pageY - this.#press.pageY) < CLICK_SLOP;
    // A hand that shook while it double-clicked lifted the icon, and the browser's own event then misses it.
    const doubleClick = dragged && event.detail > 0 && event.detail % 2 === 0;
    // With `_activateOnClick`, a release under 5 pixels away on both axes counts, and so does one
    // that never lifted the icon: (4, 4) activates, (5, 0) after a lift does not. Other slots
    // activate here just for the second release of a double click that lifted the icon; an
    // unlifted one arrives through `onDoubleClick`.
    if (this.#slot._activateOnClick ? still || !dragged : still && doubleClick) this.#slot.activate();
  }
}

class TouchGesture implements IconGesture {
  readonly #slot: IconSlot;
  readonly #start: Touch;
  readonly #drag: IconDrag;
  readonly #inScrollingRow: boolean;
  readonly #listeners = new AbortController();
  readonly #longPressTimer: ReturnType<typeof setTimeout>;
  #longPressed = false;
  #moved = false;

  constructor(slot: IconSlot, start: Touch) {
    this.#slot = slot;
    this.#start = start;
    this.#drag = new IconDrag(slot, start);
    const row = slot._element.closest('.slots');
    // Overflow of a single pixel does not count as scrolling, because both widths are rounded.
    this.#inScrollingRow = row !== null && row.scrollWidth > row.clientWidth + 1;
    this.#longPressTimer = setTimeout(() => this.#longPress(), LONG_PRESS_MS);
    if (slot._tooltip) {
      // The timer of an earlier tap would otherwise hide this tooltip in the middle of the press.
      clearTimeout(tapTooltipTimer);
      tooltipManager.showTooltip(slot._tooltip, start.clientX, start.clientY);
    }
    const icon = slot._iconElement!;
    const { signal } = this.#listeners;
    // Touch events keep going to the element where the touch began, so the icon hears them
    // wherever the finger goes. `passive: false` lets `#move` stop the page from scrolling.
    icon.addEventListener('touchmove', (event) => this.#move(event), { passive: false, signal });
    icon.addEventListener('touchend', (event) => this.#end(event), { signal });
    icon.addEventListener('touchcancel', (event) => this.#end(event), { signal });
  }

  cancel(): void {
    clearTimeout(this.#longPressTimer);
    // After a long press the tooltip is pinned and its own timer takes it away.
    if (!this.#longPressed) tooltipManager.hideTooltip();
    this.#listeners.abort();
    this.#slot._gesture = null;
  }

  #longPress(): void {
    // Set before the event goes out: a handler that refills the slot cancels this gesture, and
    // `cancel` must already know to leave the pinned tooltip.
    this.#longPressed = true;
    pinTooltip(this.#slot, this.#start);
    this.#slot.emit('context', this.#slot);
  }

  #move(event: TouchEvent): void {
    const touch = event.touches[0];
    if (!this.#moved) {
      const x = Math.abs(touch.pageX - this.#start.pageX);
      const y = Math.abs(touch.pageY - this.#start.pageY);
      if (x < TOUCH_SLOP && y < TOUCH_SLOP) return;
      // The row scrolls sideways, and a list under icons that can't be dragged scrolls any way.
      if ((this.#inScrollingRow && x > y) || !this.#slot.dragEnabled()) {
        // Needed besides `cancel`, which keeps the tooltip after a long press.
        tooltipManager.hideTooltip();
        this.cancel();
        return;
      }
      this.#moved = true;
      clearTimeout(this.#longPressTimer);
      tooltipManager.hideTooltip();
    }
    event.preventDefault();
    // After a long press the finger still scrolls nothing, but it no longer drags.
    if (!this.#longPressed) this.#drag.move(touch);
  }

  #end(event: TouchEvent): void {
    const slot = this.#slot;
    const cancelled = event.type === 'touchcancel';
    const touch = event.changedTouches[0];
    // Must precede the tap, which may pin the very tooltip that this hides.
    this.cancel();
    // No mouse press or click follows from this touch.
    if (event.cancelable) event.preventDefault();

    if (this.#drag.lifted) {
      this.#drag.finish(cancelled ? null : touch);
    } else if (!this.#longPressed && !cancelled) {
      this.#tap(slot, touch);
    }
  }

  #tap(slot: IconSlot, touch: Touch): void {
    const now = performance.now();
    // Taps 300 ms apart make a pair; at 400 ms the later one counts as a new first tap. The
    // initial negative infinity gives an infinite gap, so a first tap is never a second.
    const second = now - slot._lastTapTime < DOUBLE_TAP_MS;
    if (slot._activateOnClick || slot._clickHandler || second) {
      clearTimeout(tapTooltipTimer);
      tooltipManager.hideTooltip();
      if (!slot._activateOnClick && slot._clickHandler) {
        slot._clickHandler();
        return;
      }
      // A third quick tap then starts a new pair instead of activating again.
      slot._lastTapTime = Number.NEGATIVE_INFINITY;
      slot.activate();
    } else {
      slot._lastTapTime = now;
      pinTooltip(slot, touch);
    }
  }
}

function pinTooltip(slot: IconSlot, point: Touch): void {
  if (!slot._tooltip) return;
  tooltipManager.showTooltip(slot._tooltip, point.clientX, point.clientY);
  clearTimeout(tapTooltipTimer);
  tapTooltipTimer = setTimeout(() => tooltipManager.hideTooltip(), PINNED_TOOLTIP_MS);
}
