import type { Pixels } from '../formats/textures/encodeTexture';
import { clamp } from '../maths';
import { PAINTS, PALETTE, type Paint, rampColour } from '../palette';

/**
 * One texture with every paint of the palette: a cell each, from shade at its top to light at its bottom. All painted
 * things share it. It has one level only, so that neither distance nor a modest device mixes one paint with the next.
 */
export const PAINT_BOX_PATH = '3DDATA/PAINT/PAINTBOX.DDS';

const CELLS = 8;
const CELL = 16;
const SIZE = CELLS * CELL;
/** Part of a cell, at each of its ends, that smooth sampling would mix with its neighbour. */
const MARGIN = 0.1;

/** Where the paint lies in the texture at a brightness from 0 to 1. */
export function paintAt(paint: Paint, brightness: number): [u: number, v: number] {
  const cell = PAINTS.indexOf(paint);
  const along = MARGIN + (1 - 2 * MARGIN) * clamp(brightness);
  return [((cell % CELLS) + 0.5) / CELLS, (Math.floor(cell / CELLS) + along) / CELLS];
}

/** With some paints in the place of others, it recolours whatever is drawn with it. */
export function paintBox(instead: Partial<Record<Paint, Paint>> = {}): Pixels {
  if (PAINTS.length > CELLS * CELLS) throw new RangeError('The palette has more paints than the paint box has cells.');
  const data = new Uint8ClampedArray(SIZE * SIZE * 4).fill(255);
  for (let y = 0; y < SIZE; y++) {
    const brightness = (((y % CELL) + 0.5) / CELL - MARGIN) / (1 - 2 * MARGIN);
    for (let x = 0; x < SIZE; x++) {
      const paint = PAINTS[Math.floor(y / CELL) * CELLS + Math.floor(x / CELL)];
      if (paint) data.set(rampColour(PALETTE[instead[paint] ?? paint], clamp(brightness)), (y * SIZE + x) * 4);
    }
  }
  return { width: SIZE, height: SIZE, data };
}
