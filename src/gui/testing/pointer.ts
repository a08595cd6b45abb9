type Point = readonly [x: number, y: number];

/** The middle of an element on the page. */
export function middle(element: Element): Point {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + width / 2, top + height / 2];
}

export function mouse(target: EventTarget, type: string, [clientX, clientY]: Point, button = 0): void {
  target.dispatchEvent(new MouseEvent(type, { clientX, clientY, button, bubbles: true, cancelable: true }));
}

/** One finger: its events go to the element where it went down. True when the page took the browser's part in it. */
export function touch(target: EventTarget, type: string, [clientX, clientY]: Point): boolean {
  const finger = new Touch({ identifier: 1, target, clientX, clientY, pageX: clientX, pageY: clientY });
  const down = type === 'touchstart' || type === 'touchmove';
  return !target.dispatchEvent(
    new TouchEvent(type, { touches: down ? [finger] : [], changedTouches: [finger], bubbles: true, cancelable: true }),
  );
}
