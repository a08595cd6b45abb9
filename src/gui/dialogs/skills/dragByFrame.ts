import { Drag } from '../../pointer/Drag';
import type { Dialog } from '../../widgets/Dialog';

const MOUSE_SLOP = 4;
const FINGER_SLOP = 8;
/** The click that the release of a drag brings comes within so many milliseconds, or not at all. */
const CLICK_MS = 400;

/** Makes a handle of all of a window but its slots. `moved` is told after each move. */
export function dragByFrame(window: Dialog, moved: () => void): void {
  const frame = window._element;
  let drag: Drag | undefined;

  const press = (event: MouseEvent | TouchEvent, slop: number) => {
    if ((event.target as Element).closest('.slot')) return;
    ui.bringToTop(window);
    const origin = frame.getBoundingClientRect();
    drag?.cancel();
    drag = new Drag(event, {
      slop,
      move({ dx, dy }) {
        moveWithinReach(frame, origin.left + dx, origin.top + dy);
        moved();
      },
      drop(_, release) {
        if (release.cancelable) release.preventDefault();
        const options = { capture: true, once: true, signal: AbortSignal.timeout(CLICK_MS) };
        frame.addEventListener('click', (click) => click.stopPropagation(), options);
      },
    });
  };
  frame.addEventListener('mousedown', (event) => event.button === 0 && press(event, MOUSE_SLOP));
  frame.addEventListener('touchstart', (event) => event.touches.length === 1 && press(event, FINGER_SLOP), {
    passive: true,
  });
  window.atEnd(() => drag?.cancel());
}

/** To a place in screen pixels, or as near to it as leaves something to take hold of. */
export function moveWithinReach(frame: HTMLElement, left: number, top: number): void {
  const allowed = ui.Titlebar._clampOffset({ left, top }, frame);
  const { x, y } = ui.pointerPoint({ clientX: allowed.left, clientY: allowed.top });
  Object.assign(frame.style, {
    left: `${x}px`,
    top: `${y}px`,
    right: 'auto',
    bottom: 'auto',
  });
}
