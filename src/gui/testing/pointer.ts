import { cdp } from 'vitest/browser';

type Point = readonly [x: number, y: number];

/** The middle of an element on the page. */
export function middle(element: Element): Point {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + width / 2, top + height / 2];
}

/** A press or a move has the primary button held, unless `init` says otherwise. */
export function mouse(target: EventTarget, type: string, [clientX, clientY]: Point, init: MouseEventInit = {}): void {
  const buttons = type === 'mousedown' || type === 'mousemove' ? 1 : 0;
  target.dispatchEvent(new MouseEvent(type, { clientX, clientY, buttons, bubbles: true, cancelable: true, ...init }));
}

/** Clicks in a row with the browser's own mouse, which decides what they hit. The hand may shake during each. */
export async function realClicks([x, y]: Point, times: number, shake = 0): Promise<void> {
  const session = cdp() as unknown as { send(method: string, event: object): Promise<void> };
  // The test's page is a frame, which may be painted smaller.
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / window.innerWidth;
  for (let clickCount = 1; clickCount <= times; clickCount++) {
    for (const type of ['mousePressed', 'mouseMoved', 'mouseReleased']) {
      const at = { x: frame.left + (type === 'mousePressed' ? x : x + shake) * scale, y: frame.top + y * scale };
      await session.send('Input.dispatchMouseEvent', { type, ...at, button: 'left', buttons: 1, clickCount });
    }
  }
}

/** One finger: its events go to the element where it went down. True when the page took the browser's part in it. */
export function touch(target: EventTarget, type: string, [clientX, clientY]: Point, identifier = 1): boolean {
  const finger = new Touch({ identifier, target, clientX, clientY, pageX: clientX, pageY: clientY });
  const down = type === 'touchstart' || type === 'touchmove';
  const init = { touches: down ? [finger] : [], changedTouches: [finger], bubbles: true, cancelable: true };
  // By the test's clock, not the browser's.
  const event = Object.defineProperty(new TouchEvent(type, init), 'timeStamp', { value: performance.now() });
  return !target.dispatchEvent(event);
}
