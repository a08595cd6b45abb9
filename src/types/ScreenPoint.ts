/** A place on the page, in screen pixels. A mouse event and a touch are both one. */
export interface ScreenPoint {
  readonly clientX: number;
  readonly clientY: number;
}

/** Whether two points lie farther apart than so many pixels, across or down. */
export function isApart(a: ScreenPoint, b: ScreenPoint, pixels: number): boolean {
  return Math.abs(a.clientX - b.clientX) > pixels || Math.abs(a.clientY - b.clientY) > pixels;
}
