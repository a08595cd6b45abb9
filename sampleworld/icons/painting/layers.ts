import type { Paint } from '../../palette';
import type { Point } from '../../shapes/Place';
import { MIDDLE, type Outline, oval, pointsOf, star } from './outlines';

/** What pictures are made of. Light, rims and shadows come by themselves. */

export interface Layer {
  /** A `round` body bulges, a `ground` one has sharp edges, a `mark` is flat paint, and a `glow` light in the air. */
  kind: 'round' | 'ground' | 'mark' | 'glow';
  points: readonly Point[];
  /** Of a line along the points; 0 fills them. */
  width: number;
  paint: Paint;
  /** The place on the paint's ramp, from shade at 0 to light at 1. */
  tone: number;
  opacity: number;
}

/** Layers from the back to the front. */
export type Picture = Layer | readonly Picture[];

export const layersOf = (picture: Picture): Layer[] => ('kind' in picture ? [picture] : picture.flatMap(layersOf));

function layer(kind: Layer['kind'], outline: Outline, width: number, paint: Paint, tone: number, opacity = 1): Layer {
  return { kind, points: pointsOf(outline), width, paint, tone, opacity };
}

export const solid = (outline: Outline, paint: Paint, tone = 0.58): Layer => layer('round', outline, 0, paint, tone);

/** A blade, or a cut stone. */
export const ground = (outline: Outline, paint: Paint, tone = 0.64): Layer => layer('ground', outline, 0, paint, tone);

/** A shaft, a rope or a rim. */
export const rod = (outline: Outline, width: number, paint: Paint, tone = 0.6): Layer =>
  layer('round', outline, width, paint, tone);

export const patch = (outline: Outline, paint: Paint, tone: number, opacity = 1): Layer =>
  layer('mark', outline, 0, paint, tone, opacity);

export const line = (outline: Outline, width: number, paint: Paint, tone: number, opacity = 1): Layer =>
  layer('mark', outline, width, paint, tone, opacity);

export const glow = (x: number, y: number, radius: number, paint: Paint, opacity = 0.8): Layer =>
  layer('glow', oval(x, y, radius), 0, paint, 0.6, opacity);

export const sparkle = (x: number, y: number, radius: number, paint: Paint = 'lamp'): Picture => [
  glow(x, y, radius * 1.2, paint),
  patch(star(x, y, 4, radius, radius / 4), paint, 1),
];

function changed(picture: Picture, move: (point: Point) => Point, scale = 1): Picture {
  return layersOf(picture).map((each) => ({ ...each, points: each.points.map(move), width: each.width * scale }));
}

/** Around the middle, with the clock. */
export function turned(degrees: number, ...picture: Picture[]): Picture {
  const [sin, cos] = [Math.sin((degrees * Math.PI) / 180), Math.cos((degrees * Math.PI) / 180)];
  return changed(picture, ([x, y]) => [
    MIDDLE + (x - MIDDLE) * cos - (y - MIDDLE) * sin,
    MIDDLE + (x - MIDDLE) * sin + (y - MIDDLE) * cos,
  ]);
}

/** With its middle at another place, and in another size. */
export function placed(toX: number, toY: number, scale: number, ...picture: Picture[]): Picture {
  return changed(picture, ([x, y]) => [toX + (x - MIDDLE) * scale, toY + (y - MIDDLE) * scale], scale);
}

export const flipped = (...picture: Picture[]): Picture => changed(picture, ([x, y]) => [2 * MIDDLE - x, y]);

/** On both sides. */
export const paired = (...picture: Picture[]): Picture => [picture, flipped(picture)];

/** So many times around the middle. */
export const around = (count: number, ...picture: Picture[]): Picture =>
  Array.from({ length: count }, (_, i) => turned((360 * i) / count, picture));
