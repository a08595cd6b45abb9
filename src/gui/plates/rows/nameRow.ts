import { SEL_ARROW_GAP } from '../const';
import { drawDarts } from '../drawing/drawDarts';
import { drawName, measureName } from '../drawing/outlinedText';
import type { Sketch } from '../Sketch';

/** A name like "[Ferry] Old Tobb" wears its tag on a row of its own. */
export function splitName(name = ''): { tag: string; proper: string } {
  const end = name.indexOf(']') + 1;
  return { tag: name.slice(0, end).trim(), proper: name.slice(end).trim() };
}

export function addCentred(sketch: Sketch, text: string, y: number, colour: string): void {
  sketch.add(drawName, text, sketch.centre - measureName(text).x / 2, y, colour);
}

/** Around a row of such a width; the tips stay on the plate. */
export function addRowDarts(sketch: Sketch, width: number, y: number): void {
  const tip = Math.min(width / 2 + SEL_ARROW_GAP, sketch.centre - 13);
  sketch.add(drawDarts, sketch.centre - tip, sketch.centre + tip, y - 3);
}
