/** When things happen in an act. A part runs from 0 at its beginning to 1 at its end. */

import { ease, TURN } from '../maths';

/** Frame events: a footfall, and the moment of a blow. */
export const STEP = 1;
export const BLOW = 31;

/** The events of a gait that touches the ground twice. */
export const TWO_STEPS = [
  [0.02, STEP],
  [0.52, STEP],
] as const;

/** Swings to and fro, once in an act. */
export const wave = (part: number, shift = 0) => Math.sin((part + shift) * TURN);

/** Rises from 0 to 1 and falls again, between two parts of an act. */
export const bump = (part: number, from: number, to: number) =>
  part <= from || part >= to ? 0 : Math.sin(((part - from) / (to - from)) * Math.PI);

/** Rises from 0 to 1 between two parts of an act, and stays. */
export const rise = (part: number, from: number, to: number) => ease(from, to, part);
