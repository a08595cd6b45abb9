import { createElement } from '#src/platform/dom';
import { FRAME_ATTR } from './screenSlot';

/** Above all of screen 1; its negative lies below even screen 1's canvas. */
const ON_TOP = 2_147_483_000;

/** The frame of screen 2: the page once more, with the same parameters. It may not go fullscreen, over screen 1. */
export function createGuestFrame(): HTMLIFrameElement {
  const frame = createElement('iframe', 'tb-dual-frame');
  frame.setAttribute(FRAME_ATTR, '2');
  frame.title = 'Screen 2';
  frame.allow = "autoplay; fullscreen 'none'";
  frame.src = location.pathname + location.search + location.hash;
  return frame;
}

/** By stacking alone: a browser stops the timers of a frame that is hidden in any other way. */
export function stackFrame(frame: HTMLIFrameElement, shown: boolean): void {
  frame.style.zIndex = String(shown ? ON_TOP : -ON_TOP);
  frame.style.pointerEvents = shown ? 'auto' : 'none';
  frame.inert = !shown;
}

/** For a screen 2 that never comes: it would cover screen 1 for good. */
export function giveUpGuest(first: typeof globalThis): void {
  first.ui.messageBox('Screen 2 could not be loaded.');
  first.DualClient._close();
}
