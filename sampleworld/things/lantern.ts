/*
 * Builds a lantern as three separate shapes around one centre: an eight-sided body and two flatter
 * bronze caps, 1.2 sizes above and below it.
 */
import { blob } from '../shapes/blob';
import type { Place } from '../shapes/Place';
import type { Shape } from '../shapes/Shape';

/** A small lantern that shines by itself. */
export function lantern(size: number, [x, y, z]: Place): Shape[] {
  return [
    blob([x, y, z], [size, size, size * 1.25], { sides: 8, paint: 'lamp' }).light({
      contrast: 0.05,
      fall: 0.3,
      middle: 0.8,
    }),
    ...[-1, 1].map((end) =>
      blob([x, y, z + end * size * 1.2], [size * 0.62, size * 0.62, size * 0.3], { sides: 7, paint: 'bronze' }).light(),
    ),
  ];
}
