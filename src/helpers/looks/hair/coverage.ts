import type { Vector3Like } from 'three';
import { farthestHitAlongRay, type Shell } from './shell';

/** Where a headgear covers the head, by sample directions from the skull's centre. */
export interface Coverage {
  /** Three numbers a sample. */
  dirs: Float32Array;
  /** How far the outermost surface lies; 0 where there is none. */
  reach: Float32Array;
  /** 1 under a crown, 0 in the open and behind bands, straps and horns. */
  canopy: Uint8Array;
}

export const COVERAGE_SAMPLES = 1024;
/** A direction is canopy if this share of those within this angle meet the headgear at a like distance. */
export const EROSION_ANGLE = 0.5;
export const EROSION_FRACTION = 0.85;
const EROSION_NEAR = 0.6;
const EROSION_FAR = 1.7;

const LAST = COVERAGE_SAMPLES - 1;
const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5));
/** No direction lies farther from its nearest sample; radians. */
const WIDEST_GAP = 0.12;

/** A Fibonacci lattice. Its x falls evenly from 1 to -1, so samples near each other are near in number too. */
const DIRECTIONS = new Float32Array(3 * COVERAGE_SAMPLES);
for (let i = 0; i <= LAST; i++) {
  const x = 1 - (2 * i) / LAST;
  const radius = Math.sqrt(Math.max(0, 1 - x * x));
  DIRECTIONS.set([x, radius * Math.cos(i * GOLDEN_ANGLE), radius * Math.sin(i * GOLDEN_ANGLE)], 3 * i);
}

/** The samples within an angle of a direction are among those from the first to the last. */
const firstWithin = (x: number, angle: number) => Math.max(0, Math.floor(((1 - x - angle) * LAST) / 2));
const lastWithin = (x: number, angle: number) => Math.min(LAST, Math.ceil(((1 - x + angle) * LAST) / 2));

export function buildCoverage(shell: Shell, { x, y, z }: Vector3Like): Coverage {
  const dirs = DIRECTIONS;
  const reach = new Float32Array(COVERAGE_SAMPLES);
  for (let i = 0; i <= LAST; i++) {
    reach[i] = farthestHitAlongRay(x, y, z, dirs[3 * i], dirs[3 * i + 1], dirs[3 * i + 2], shell);
  }
  const canopy = new Uint8Array(COVERAGE_SAMPLES);
  for (let i = 0; i <= LAST; i++) if (reach[i] > 0 && neighboursAgree(reach, i)) canopy[i] = 1;
  return { dirs, reach, canopy };
}

function neighboursAgree(reach: Float32Array, sample: number): boolean {
  const x = DIRECTIONS[3 * sample];
  const y = DIRECTIONS[3 * sample + 1];
  const z = DIRECTIONS[3 * sample + 2];
  const leastCosine = Math.cos(EROSION_ANGLE);
  let near = 0;
  let agree = 0;
  for (let i = firstWithin(x, EROSION_ANGLE), last = lastWithin(x, EROSION_ANGLE); i <= last; i++) {
    if (x * DIRECTIONS[3 * i] + y * DIRECTIONS[3 * i + 1] + z * DIRECTIONS[3 * i + 2] < leastCosine) continue;
    near++;
    if (reach[i] > EROSION_NEAR * reach[sample] && reach[i] < EROSION_FAR * reach[sample]) agree++;
  }
  return agree / near >= EROSION_FRACTION;
}

/** How far the canopy lies in a unit direction; 0 where there is none. */
export function canopyReach({ dirs, reach, canopy }: Coverage, dx: number, dy: number, dz: number): number {
  let nearest = 0;
  let bestCosine = -2;
  for (let i = firstWithin(dx, WIDEST_GAP), last = lastWithin(dx, WIDEST_GAP); i <= last; i++) {
    const cosine = dx * dirs[3 * i] + dy * dirs[3 * i + 1] + dz * dirs[3 * i + 2];
    if (cosine <= bestCosine) continue;
    bestCosine = cosine;
    nearest = i;
  }
  return canopy[nearest] ? reach[nearest] : 0;
}
