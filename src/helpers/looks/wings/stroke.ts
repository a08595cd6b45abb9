/** One beat of a wing as matrices. They work in the frame of the back: x is up, y forward, and z runs along the span. */

/** The steps from root to tip that have a matrix of their own; a vertex blends the two next to it. */
export const BUCKETS = 24;
export const TAU = 2 * Math.PI;
/** Floats of a matrix, row by row, and of a bucket: the positive side's matrix, then the negative side's. */
export const MATRIX = 9;
export const BUCKET = 2 * MATRIX;

/** Of `WingFlap`'s tunables, those that shape a stroke. */
interface StrokeShape {
  readonly TIP_LAG: number;
  readonly DOWNSTROKE: number;
  readonly TWIST: number;
  readonly SWEEP: number;
  readonly STIFFNESS: number;
}

const matrices = new Float32Array(BUCKETS * BUCKET);
const weights = new Float64Array(BUCKETS);
let weighedWith = Number.NaN;

const wrap = (cycles: number) => cycles - Math.floor(cycles);
const downstrokeOf = ({ DOWNSTROKE }: StrokeShape) => Math.min(0.95, Math.max(0.05, DOWNSTROKE));

/** Half a turn for the quick way down, and half a turn for the slow way up. */
const angleAt = (u: number, down: number) => Math.PI * (u < down ? u / down : 1 + (u - down) / (1 - down));

/** 1 with the tips fully raised, -1 with them fully lowered. */
export function tipStroke(shape: StrokeShape, phase: number): number {
  return Math.cos(angleAt(wrap((phase - shape.TIP_LAG) / TAU), downstrokeOf(shape)));
}

/** Each vertex is twisted about the span, flapped, then swept back. The table is only lent, until the next call. */
export function strokeMatrices(shape: StrokeShape, phase: number, amplitude: number, effort: number): Float32Array {
  if (weighedWith !== shape.STIFFNESS) {
    weighedWith = shape.STIFFNESS;
    for (let b = 0; b < BUCKETS; b++) weights[b] = (b / (BUCKETS - 1)) ** weighedWith;
  }
  const down = downstrokeOf(shape);
  for (let b = 0; b < BUCKETS; b++) {
    const u = wrap((phase - (shape.TIP_LAG * b) / (BUCKETS - 1)) / TAU);
    const angle = angleAt(u, down);
    const stroke = Math.cos(angle);
    const velocity = -Math.sin(angle) * (u < down ? 1 : down / (1 - down));
    const flap = amplitude * weights[b] * stroke;
    const twist = shape.TWIST * effort * weights[b] * velocity;
    const sweep = (shape.SWEEP * effort * weights[b] * (1 - stroke)) / 2;
    storeBucket(b * BUCKET, flap, twist, sweep);
  }
  return matrices;
}

function storeBucket(at: number, flap: number, twist: number, sweep: number): void {
  const cosFlap = Math.cos(flap);
  const sinFlap = Math.sin(flap);
  const cosTwist = Math.cos(twist);
  const sinTwist = Math.sin(twist);
  const cosSweep = Math.cos(sweep);
  const sinSweep = Math.sin(sweep);
  // The sides are mirror images: what mixes z with x or y changes its sign.
  for (let side = 1, o = at; side >= -1; side -= 2, o += MATRIX) {
    matrices[o] = cosFlap * cosTwist;
    matrices[o + 1] = -cosFlap * sinTwist;
    matrices[o + 2] = side * sinFlap;
    matrices[o + 3] = cosSweep * sinTwist + sinSweep * sinFlap * cosTwist;
    matrices[o + 4] = cosSweep * cosTwist - sinSweep * sinFlap * sinTwist;
    matrices[o + 5] = -side * sinSweep * cosFlap;
    matrices[o + 6] = side * (sinSweep * sinTwist - cosSweep * sinFlap * cosTwist);
    matrices[o + 7] = side * (sinSweep * cosTwist + cosSweep * sinFlap * sinTwist);
    matrices[o + 8] = cosSweep * cosFlap;
  }
}
