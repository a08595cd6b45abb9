/** A kitten's body is painted as it is seen from the side: a pattern names the paint so far back and so high. */
import type { Pixels } from '../formats/textures/encodeTexture';
import { PALETTE, type Paint, rampColour } from '../palette';

export type Pattern = (y: number, z: number) => Paint;

/** By the number of the colour, from 1. */
export const COATS: readonly Paint[] = [
  ...(['blossom', 'raven', 'irisBlue', 'oak', 'meadow', 'night', 'heather'] as const),
  ...(['ember', 'linen', 'wheat', 'snow', 'rose', 'stone', 'beach'] as const),
];

/** Metres that the texture covers, and its pixels. */
const FRONT = -0.14;
const TOP = 0.26;
const SPAN = 0.3;
const SIZE = 128;

const isPaw = (z: number) => z < 0.04;
const isBib = (y: number, z: number) => z > 0.1 && y < -0.098;
const isCuff = (z: number) => z < 0.056;
/** Whether it lies in the first part of a repeating stretch. */
const every = (at: number, stretch: number, part = 0.5) => (at + 1) / stretch - Math.floor((at + 1) / stretch) < part;
/** From the middle of the nearest cell in staggered rows, in cells. */
function inCell(y: number, z: number, cell: number): [number, number] {
  const row = Math.round(z / cell);
  const along = y / cell + (row % 2) / 2;
  return [along - Math.round(along), z / cell - row];
}

export const coatOf =
  (fur: Paint): Pattern =>
  (y, z) =>
    isPaw(z) || isBib(y, z) ? 'snow' : fur;

/** Every outfit has cuffs and a collar, and leaves the white paws free. */
const suit =
  (trim: Paint, cloth: Pattern): Pattern =>
  (y, z) => {
    if (isPaw(z)) return 'snow';
    return isCuff(z) || isBib(y, z) ? trim : cloth(y, z);
  };

const zigzag = (top: Paint, hem: Paint) =>
  suit(hem, (y, z) => (Math.abs(z - 0.125 - Math.abs((((y + 1) % 0.05) - 0.025) * 1.2)) < 0.014 ? hem : top));

const festive = (cloth: Paint) =>
  suit('snow', (y, z) => {
    if (Math.abs(y - 0.01) < 0.012) return Math.abs(z - 0.15) < 0.014 ? 'gold' : 'ink';
    return y > 0.115 ? 'snow' : cloth;
  });

const jersey = (shirt: Paint, sash: Paint, shorts: Paint) =>
  suit(sash, (y, z) => (y > 0.045 ? shorts : Math.abs(z - 0.15 - 0.6 * y) < 0.014 ? sash : shirt));

/** By their ids, from 1. */
export const OUTFITS: readonly Pattern[] = [
  zigzag('amber', 'ink'),
  zigzag('blossom', 'dusk'),
  zigzag('raven', 'charm'),
  festive('ember'),
  festive('leaf'),
  suit('snow', (y, z) =>
    Math.abs(y - 0.015) < 0.008 || y > 0.1 + 0.008 * Math.sin(z * 260) || (y < 0.015 && y > -0.035 && z < 0.13)
      ? 'snow'
      : 'night',
  ),
  suit('snow', (y, z) =>
    Math.hypot(...inCell(y + 0.09, z, 0.03)) < 0.2 && Math.abs(y + 0.09) < 0.008
      ? 'gold'
      : y > 0.05 && z < 0.16
        ? 'iron'
        : 'raven',
  ),
  suit('irisBlue', (y) => (every(y, 0.036) ? 'irisBlue' : 'snow')),
  suit('gold', (y, z) => {
    const [u, v] = inCell(y, z, 0.05);
    const drop = Math.hypot(u + 1.6 * v * v, v) / (0.3 + 0.3 * u);
    return drop < 0.5 ? 'rose' : drop < 1 ? 'gold' : 'lake';
  }),
  suit('snow', (y, z) => (Math.hypot(...inCell(y, z, 0.036)) < 0.26 ? 'snow' : 'rose')),
  jersey('irisBlue', 'snow', 'snow'),
  jersey('ember', 'lamp', 'night'),
];

export const uvOf = (y: number, z: number): [u: number, v: number] => [(y - FRONT) / SPAN, (TOP - z) / SPAN];

export function bodyTexture(pattern: Pattern): Pixels {
  const data = new Uint8ClampedArray(SIZE * SIZE * 4).fill(255);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const y = FRONT + (((pixel % SIZE) + 0.5) / SIZE) * SPAN;
    const z = TOP - ((Math.floor(pixel / SIZE) + 0.5) / SIZE) * SPAN;
    const paint = pattern(y, z);
    data.set(rampColour(PALETTE[paint], paint === 'snow' ? 0.62 : 0.28 + 1.2 * z), 4 * pixel);
  }
  return { width: SIZE, height: SIZE, data };
}
