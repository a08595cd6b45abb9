import type { Paint } from '../palette';
import type { Place } from './Place';
import type { Shape } from './Shape';
import { type Ring, tube } from './tube';

/** An egg: half its width, depth and height. */
export function blob(
  [x, y, z]: Place,
  [width, depth, height]: readonly [width: number, depth: number, height: number],
  { sides = 8, rows = 5, paint }: { sides?: number; rows?: number; paint?: Paint } = {},
): Shape {
  const rings: Ring[] = [];
  for (let i = 1; i < rows; i++) {
    const angle = (i / rows - 0.5) * Math.PI;
    const round = Math.cos(angle);
    rings.push({ at: [x, y, z + height * Math.sin(angle)], width: width * round, depth: depth * round });
  }
  const lift = height * (1 - Math.sin((0.5 - 1 / rows) * Math.PI));
  return tube(rings, { sides, paint, start: lift, end: lift });
}

/** One that is about as fine from top to bottom as around, and lit already. */
export const ball = (at: Place, size: Place, paint: Paint, sides = 10): Shape =>
  blob(at, size, { sides, rows: Math.ceil(sides * 0.7), paint }).light();
