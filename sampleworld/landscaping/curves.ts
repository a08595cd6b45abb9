import { PALETTE, type Paint, rampColour } from '../palette';

type Point = readonly [x: number, y: number];

const STEPS = 64;

/** From 0 to 1 while the value goes from one border to the other, without a corner. */
export function ease(from: number, to: number, value: number): number {
  const part = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return part * part * (3 - 2 * part);
}

export function mix(from: number, to: number, part: number): number {
  return from + (to - from) * part;
}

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
    const part = Math.min(1, Math.max(0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)));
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

const ramps = new Map<Paint, Float32Array>();

/** Lays a paint of some brightness over a colour; colours run from 0 to 1. */
export function wash(colour: number[], paint: Paint, brightness: number, share: number): void {
  if (share <= 0) return;
  let ramp = ramps.get(paint);
  if (!ramp) {
    ramp = new Float32Array(3 * (STEPS + 1));
    for (let i = 0; i <= STEPS; i++)
      ramp.set(
        rampColour(PALETTE[paint], i / STEPS).map((value) => value / 255),
        3 * i,
      );
    ramps.set(paint, ramp);
  }
  const at = 3 * Math.round(STEPS * Math.min(1, Math.max(0, brightness)));
  for (let k = 0; k < 3; k++) colour[k] += (ramp[at + k] - colour[k]) * Math.min(1, share);
}
