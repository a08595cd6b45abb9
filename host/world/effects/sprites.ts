/*
 * Draws the particle sprites by formula: each entry of SPRITES hands an opacity function to one
 * shared painter, which samples it at the middle of each pixel, and the entry's key serves as the
 * sprite's type and file name.
 */
import type { Pixels } from '../formats/encodeTexture';

const SIZE = 64;
const { abs, cos, exp, hypot, max, min, PI, sin } = Math;

/** A white sprite whose opacity is told for each place; -1 to 1 from edge to edge. */
function sprite(opacity: (x: number, y: number) => number): Pixels {
  const data = new Uint8ClampedArray(SIZE * SIZE * 4).fill(255);
  for (let row = 0; row < SIZE; row++) {
    for (let column = 0; column < SIZE; column++) {
      const [x, y] = [((column + 0.5) / SIZE) * 2 - 1, ((row + 0.5) / SIZE) * 2 - 1];
      // Nothing reaches the edge, where the next repetition begins.
      const edge = min(1, max(0, (1 - max(abs(x), abs(y))) * 12));
      // Clamped before the fade, so the formulas may overshoot: GLOW comes to about 1.05 in the
      // middle and below 0 in the corners.
      data[(row * SIZE + column) * 4 + 3] = 255 * min(1, max(0, opacity(x, y))) * edge;
    }
  }
  return { width: SIZE, height: SIZE, data };
}

/** What particles are made of. */
export const SPRITES = {
  GLOW: () => sprite((x, y) => exp(-5 * (x * x + y * y)) * 1.1 - 0.05),
  SPARK: () =>
    sprite(
      (x, y) => exp(-26 * (x * x + y * y)) + 0.7 * exp(-60 * x * x - 3 * y * y) + 0.7 * exp(-3 * x * x - 60 * y * y),
    ),
  STREAK: () => sprite((x, y) => exp(-90 * x * x) * max(0, 1 - abs(y)) ** 0.8 * 1.1),
  HALO: () => sprite((x, y) => exp(-160 * (hypot(x, y) - 0.72) ** 2) + 0.22 * exp(-8 * (hypot(x, y) - 0.5) ** 2)),
  PUFF: () =>
    sprite((x, y) => {
      const angle = Math.atan2(y, x);
      const rim = 0.66 + 0.07 * sin(angle * 5) + 0.05 * cos(angle * 3 + 1);
      // Fully opaque up to about 0.41 of the way to the rim, where 1.7 * (1 - 0.41) is 1, then
      // thinning to nothing at the wavy rim.
      return (1 - hypot(x, y) / rim) * 1.7;
    }),
  /** A leaf-shaped flame. */
  MOTE: () => sprite((x, y) => 1.3 - (3.4 * abs(x)) / max(0.05, cos((y * PI) / 2) * (1 + 0.4 * y)) - 0.5 * y * y),
} as const satisfies Record<string, () => Pixels>;

export type Sprite = keyof typeof SPRITES;

export const spritePath = (sprite: Sprite) => `3DDATA/EFFECT/SPRITE/${sprite}.DDS`;
