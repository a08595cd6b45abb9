/** Shapes on a square from 0 to 100, with y going down. */

import type { Point } from '../../shapes/Place';

/** Its points; or a path as in SVG, of one piece and with the commands M, L, Q, C and Z. */
export type Outline = readonly Point[] | string;

export const MIDDLE = 50;

const CURVE_STEPS = 10;
const POINTS_PER_COMMAND: Readonly<Record<string, number>> = { M: 1, L: 1, Q: 2, C: 3 };

const times = <T>(count: number, make: (index: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));

export function pointsOf(outline: Outline): readonly Point[] {
  if (typeof outline !== 'string') return outline;
  const points: Point[] = [];
  for (const [, command, figures] of outline.matchAll(/([A-Z])([^A-Z]*)/g)) {
    if (command === 'Z') {
      points.push(points[0]);
      continue;
    }
    const numbers = figures.trim().split(/\s+/).map(Number);
    const given = times(numbers.length / 2, (i): Point => [numbers[2 * i], numbers[2 * i + 1]]);
    const size = POINTS_PER_COMMAND[command];
    if (numbers.length % (2 * size) !== 0) throw new RangeError(`No path: ${command}${figures} in ${outline}`);
    for (let at = 0; at < given.length; at += size) {
      const controls = [points.at(-1)!, ...given.slice(at, at + size)];
      points.push(...(size === 1 ? [given[at]] : times(CURVE_STEPS, (i) => along(controls, (i + 1) / CURVE_STEPS))));
    }
  }
  return points;
}

/** A point of the Bézier curve with these controls. */
function along(controls: readonly Point[], part: number): Point {
  if (controls.length === 1) return controls[0];
  const between = controls.slice(1).map(([x, y], i): Point => {
    const [fromX, fromY] = controls[i];
    return [fromX + (x - fromX) * part, fromY + (y - fromY) * part];
  });
  return along(between, part);
}

/** The whole of something of which the right half is given, from top to bottom. */
export function mirrored(half: Outline): Point[] {
  const points = pointsOf(half);
  return [...points, ...points.map(([x, y]): Point => [2 * MIDDLE - x, y]).reverse()];
}

/** Degrees go with the clock, from the top. */
function onOval(x: number, y: number, width: number, height: number, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180;
  return [x + width * Math.sin(angle), y - height * Math.cos(angle)];
}

export function arc(x: number, y: number, radius: number, from: number, to: number, radiusY = radius): Point[] {
  const steps = Math.ceil(Math.abs(to - from) / 10);
  return times(steps + 1, (i) => onOval(x, y, radius, radiusY, from + ((to - from) * i) / steps));
}

export const oval = (x: number, y: number, radius: number, radiusY = radius): Point[] =>
  arc(x, y, radius, 0, 360, radiusY);

export function box(left: number, top: number, right: number, bottom: number, round = 2): Point[] {
  return [
    ...arc(right - round, top + round, round, 0, 90),
    ...arc(right - round, bottom - round, round, 90, 180),
    ...arc(left + round, bottom - round, round, 180, 270),
    ...arc(left + round, top + round, round, 270, 360),
  ];
}

export function star(x: number, y: number, rays: number, outer: number, inner: number): Point[] {
  return times(2 * rays, (i) => onOval(x, y, i % 2 ? inner : outer, i % 2 ? inner : outer, (180 * i) / rays));
}

/** From the middle outwards. */
export function spiral(x: number, y: number, radius: number, degrees: number): Point[] {
  const steps = Math.ceil(degrees / 15);
  return times(steps + 1, (i) => onOval(x, y, (radius * i) / steps, (radius * i) / steps, (degrees * i) / steps));
}
