/** Where a thumb pushes a stick: x to the right, y down the screen, at most 1 long. */
export interface StickVector {
  readonly x: number;
  readonly y: number;
}
