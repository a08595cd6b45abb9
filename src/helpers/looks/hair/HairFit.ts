import { buildCoverage, COVERAGE_SAMPLES, canopyReach, EROSION_ANGLE, EROSION_FRACTION } from './coverage';
import { CUT_MARGIN, cut, PIERCE_STANDOFF, PRESS_DEPTH } from './cut';
import { farthestHitAlongRay, prepareShell, trianglesInFrame } from './shell';
import { trianglesOverlap } from './trianglesOverlap';

/**
 * Hair and headgear are meshes that know nothing of each other. This fits the one under the other by their geometry
 * alone: hair beyond a crown goes, and a strand that pierces a brim ends against it. It keeps and changes nothing.
 */
export const HairFit = {
  // In the order in which they are called.
  trianglesInFrame,
  prepareShell,
  buildCoverage,
  cut,

  farthestHitAlongRay,
  canopyReach,
  trianglesOverlap,

  COVERAGE_SAMPLES,
  EROSION_ANGLE,
  EROSION_FRACTION,
  CUT_MARGIN,
  PIERCE_STANDOFF,
  PRESS_DEPTH,
} as const;

declare global {
  var HairFit: typeof import('./HairFit').HairFit;
}
globalThis.HairFit = HairFit;
