import type { Paint } from '../palette';
import type { Place } from './Place';
import type { Shape } from './Shape';
import { tube } from './tube';

/** A block with flat sides: its middle, and half its width, depth and height. The top may be narrower. */
export function box(
  [x, y, z]: Place,
  [width, depth, height]: readonly [width: number, depth: number, height: number],
  { taper = 1, paint }: { taper?: number; paint?: Paint } = {},
): Shape {
  const corner = Math.SQRT2;
  const rings = [-1, 1].map((end) => {
    const size = end > 0 ? taper : 1;
    return {
      at: [x, y, z + end * height] as const,
      width: width * corner * size,
      depth: depth * corner * size,
    };
  });
  return tube(rings, { sides: 4, paint }).facet();
}
