import { dropTooltip } from '../../pointer/attachTooltip';
import { Drag } from '../../pointer/Drag';
import type { IconSlot } from './IconSlot';
import { LiftedIcon } from './LiftedIcon';

const LONG_PRESS_MS = 550;
const DOUBLE_TAP_MS = 350;

/** What clicks, taps, long presses and drags on a slot's icon mean. */
export function attachGestures(slot: IconSlot, icon: HTMLElement): void {
  icon.addEventListener('mousedown', (event) => {
    if (event.button === 0) press(slot, event);
  });
  // A slot that one tap uses is a fighting control: the other thumb may be on the stick.
  const touch = (event: TouchEvent) => (event.touches.length === 1 || slot._activateOnClick) && press(slot, event);
  icon.addEventListener('touchstart', touch, { passive: true });
  icon.addEventListener('dblclick', () => {
    // Otherwise each of the two clicks has done it already.
    if (!slot._activateOnClick) slot.activate();
  });
  icon.addEventListener('contextmenu', (event) => {
    event.preventDefault();
    // A held finger brings up the browser's menu too; the long press speaks for itself.
    if (!slot._gesture?.byFinger) slot.emit('context', slot);
  });
}

function press(slot: IconSlot, event: MouseEvent | TouchEvent): void {
  let lifted: LiftedIcon | undefined;
  let longPressTimer: ReturnType<typeof setTimeout> | undefined;
  let longPressed = false;
  let target: string | null | undefined;

  slot._gesture?.cancel();
  slot._gesture = new Drag(event, {
    mayDrag: (drag) => slot.dragEnabled() && !scrollsRow(slot, drag),
    move(drag) {
      clearTimeout(longPressTimer);
      if (longPressed) return;
      lifted ??= new LiftedIcon(slot);
      lifted.moveBy(drag.dx, drag.dy);
    },
    end() {
      clearTimeout(longPressTimer);
      // Asked first: a bar that came forward for the icon goes back with it.
      target = lifted?.targetAt(slot._gesture!.point);
      lifted?.putBack();
      slot._gesture = null;
    },
    drop(drag, release) {
      // No mouse press or click follows from a touch.
      if (release.cancelable) release.preventDefault();
      if (target) slot.emit('swap', target);
      else if (slot._activateOnClick && !drag.byFinger && drag.nearStart) slot.activate();
    },
    click(drag, release) {
      if (drag.byFinger) {
        if (release.cancelable) release.preventDefault();
        if (!longPressed) tap(slot, release.timeStamp);
      } else if (slot._activateOnClick) {
        slot.activate();
      }
    },
  });

  if (!slot._gesture.byFinger) return;
  longPressTimer = setTimeout(() => {
    longPressed = true;
    slot.emit('context', slot);
  }, LONG_PRESS_MS);
}

/** A sideways swipe belongs to a row that is longer than what shows of it. */
function scrollsRow(slot: IconSlot, { byFinger, dx, dy }: Drag): boolean {
  const row = slot._element.closest('.slots');
  return byFinger && Math.abs(dx) > Math.abs(dy) && row !== null && row.scrollWidth > row.clientWidth + 1;
}

/** A tap that does nothing else leaves the tooltip to be read. `now` is the event's own time, as a long frame may delay us. */
function tap(slot: IconSlot, now: number): void {
  const isSecond = now - slot._lastTapTime < DOUBLE_TAP_MS;
  if (!slot._activateOnClick && !slot._clickHandler && !isSecond) {
    slot._lastTapTime = now;
    return;
  }
  slot._lastTapTime = Number.NEGATIVE_INFINITY;
  dropTooltip(slot._element);
  if (slot._clickHandler && !slot._activateOnClick) slot._clickHandler();
  else slot.activate();
}
