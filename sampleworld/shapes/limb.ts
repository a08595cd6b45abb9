/** Long, thin things, lit already. */

import type { Paint } from '../palette';
import { between, type Place } from './Place';
import type { Shape } from './Shape';
import { type TubeOptions, tube } from './tube';

/** Follows some places, and goes evenly from its first width to its last. */
export function strand(places: readonly Place[], from: number, to: number, options: TubeOptions): Shape {
  const rings = places.map((at, i) => ({ at, width: from + ((to - from) * i) / (places.length - 1) }));
  return tube(rings, options).light();
}

/** A limb or a feeler along some places. */
export const limb = (places: readonly Place[], widths: readonly number[], paint: Paint, sides = 7) =>
  tube(
    places.map((at, i) => ({ at, width: widths[i] })),
    { sides, paint, front: [1, 0, 0], start: 0.004, end: 0.004 },
  ).light();

/** A tapering limb between two places. */
export const spike = (from: Place, to: Place, width: number, paint: Paint, tip = 0.004): Shape =>
  limb([from, to], [width, tip], paint);

/** A feather, a leaf or a lock of hair: widest in the middle, and flat across `facing`. */
export function plume(from: Place, to: Place, width: number, paint: Paint, facing: Place = [1, 0, 0]): Shape {
  const rings = [0.45, 0.9, 1, 0.7, 0.1].map((share, i) => ({
    at: between(from, to, i / 4),
    width: width * share,
    depth: width * share * 0.35,
  }));
  return tube(rings, { sides: 6, paint, front: facing }).light();
}
