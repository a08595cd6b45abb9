import { mix } from '../maths';

/** Metres, z up; a figure faces -y. */
export type Place = readonly [x: number, y: number, z: number];

export type Point = readonly [x: number, y: number];

/** So far along the way from one place to another. */
export const between = (from: Place, to: Place, part: number): Place => [
  mix(from[0], to[0], part),
  mix(from[1], to[1], part),
  mix(from[2], to[2], part),
];
