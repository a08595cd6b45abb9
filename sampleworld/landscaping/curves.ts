import { clamp, ease } from '../maths';
import type { Point } from '../shapes/Place';

/** A round rise: 1 in its middle, and nothing left beyond its radius. */
export function bump(x: number, y: number, [left, low]: Point, radius: number): number {
  return ease(radius, 0, Math.hypot(x - left, y - low));
}

/** Metres to the nearest place of a way, past all its points. */
export function distanceTo(way: readonly Point[], x: number, y: number): number {
  let least = Infinity;
  for (let i = 1; i < way.length; i++) {
    const [ax, ay] = way[i - 1];
    const [dx, dy] = [way[i][0] - ax, way[i][1] - ay];
    const part = clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy));
    least = Math.min(least, Math.hypot(x - ax - dx * part, y - ay - dy * part));
  }
  return least;
}

/** The same way with its corners cut off. */
export function smooth(way: readonly Point[], rounds = 2): Point[] {
  let points = [...way];
  for (let round = 0; round < rounds; round++) {
    const next: Point[] = [points[0]];
    for (let i = 1; i < points.length; i++) {
      const [[ax, ay], [bx, by]] = [points[i - 1], points[i]];
      next.push([0.75 * ax + 0.25 * bx, 0.75 * ay + 0.25 * by], [0.25 * ax + 0.75 * bx, 0.25 * ay + 0.75 * by]);
    }
    next.push(points[points.length - 1]);
    points = next;
  }
  return points;
}
