interface Point {
  readonly x: number;
  readonly y: number;
}

/** On the map: height doesn't count. Where it does, vectors have their own `distanceTo`. */
export const distanceBetween = (one: Point, other: Point): number => Math.hypot(one.x - other.x, one.y - other.y);
