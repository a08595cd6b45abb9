/*
 * Blends palette colours into the caller's array in place, reading them from ramps built once for
 * each paint.
 */
import { clamp } from '../maths';
import { PALETTE, type Paint, rampColour } from '../palette';

const STEPS = 64;

const ramps = new Map<Paint, Float32Array>();

/** Lays a paint of some brightness over a colour; colours run from 0 to 1. */
export function wash(colour: number[], paint: Paint, brightness: number, share: number): void {
  if (share <= 0) return;
  let ramp = ramps.get(paint);
  if (!ramp) {
    // One entry more than STEPS, so that brightness 1 has its own.
    ramp = new Float32Array(3 * (STEPS + 1));
    for (let i = 0; i <= STEPS; i++)
      ramp.set(
        rampColour(PALETTE[paint], i / STEPS).map((value) => value / 255),
        3 * i,
      );
    ramps.set(paint, ramp);
  }
  // Brightness 0.36 rounds to entry 23, which starts at 69.
  const at = 3 * Math.round(STEPS * clamp(brightness));
  // A fourth value, the opacity in water colours, stays.
  for (let k = 0; k < 3; k++) colour[k] += (ramp[at + k] - colour[k]) * Math.min(1, share);
}
