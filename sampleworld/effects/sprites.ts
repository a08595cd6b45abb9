import type { Pixels } from '../formats/textures/encodeTexture';
import { clamp } from '../maths';
import { PALETTE, rampColour } from '../palette';
import { noise, roughness } from '../pictures/noise';

const SIZE = 64;
const { abs, cos, exp, hypot, max, min, PI } = Math;

/** A white sprite whose opacity is told for each place; -1 to 1 from edge to edge. */
function sprite(opacity: (x: number, y: number) => number): Pixels {
  const data = new Uint8ClampedArray(SIZE * SIZE * 4).fill(255);
  for (let row = 0; row < SIZE; row++) {
    for (let column = 0; column < SIZE; column++) {
      const [x, y] = [((column + 0.5) / SIZE) * 2 - 1, ((row + 0.5) / SIZE) * 2 - 1];
      // Nothing reaches the edge, where the next repetition begins.
      const edge = clamp((1 - max(abs(x), abs(y))) * 12);
      data[(row * SIZE + column) * 4 + 3] = 255 * clamp(opacity(x, y)) * edge;
    }
  }
  return { width: SIZE, height: SIZE, data };
}

/** Sprites whose texture shows several moments, row by row. */
export const SHEETS: Readonly<Partial<Record<string, { columns: number; rows: number }>>> = {
  FLAME: { columns: 4, rows: 4 },
};

/** A burning flame in sixteen moments; the last leads to the first. */
function flames(): Pixels {
  const { columns, rows } = SHEETS.FLAME!;
  const data = new Uint8ClampedArray(SIZE * SIZE * 4 * columns * rows);
  const width = SIZE * columns;
  for (let cell = 0; cell < columns * rows; cell++) {
    const [left, top] = [(cell % columns) * SIZE, Math.floor(cell / columns) * SIZE];
    const moment = cell / (columns * rows);
    for (let row = 0; row < SIZE; row++) {
      for (let column = 0; column < SIZE; column++) {
        const heat = heatAt(((column + 0.5) / SIZE) * 2 - 1, 1 - (row + 0.5) / SIZE, moment);
        const colour = heat < 0.5 ? rampColour(PALETTE.ember, heat * 2) : rampColour(PALETTE.lamp, heat * 2 - 1);
        data.set([...colour, 255 * min(1, heat * 2.2)], ((top + row) * width + left + column) * 4);
      }
    }
  }
  return { width, height: SIZE * rows, data };
}

/** Of a flame that is 1 high; tongues rise through it, and are gone by its tip. */
function heatAt(x: number, height: number, moment: number): number {
  const rising = (offset: number, fine: number) =>
    noise(x * fine + 9, (height * 1.6 - moment * 4 + offset) * 1.5, fine);
  // Two walks through the same tongues, faded into each other, make the end meet the beginning.
  const tongues = (fine: number) => rising(0, fine) * (1 - moment) + rising(4, fine) * moment;
  const sway = (tongues(1.3) - 0.5) * height * 0.9;
  const girth = 0.62 * (1 - height) ** 0.75 * min(1, 0.45 + height * 2.6);
  const body = 1 - abs(x + sway) / max(0.02, girth);
  const foot = min(1, height * 9);
  return clamp(body * 1.25 - height * 0.35 - tongues(3.4) * height * 1.1) * foot;
}

/** What particles are made of. */
export const SPRITES = {
  GLOW: () => sprite((x, y) => exp(-5 * (x * x + y * y)) * 1.1 - 0.05),
  SPARK: () =>
    sprite(
      (x, y) => exp(-26 * (x * x + y * y)) + 0.7 * exp(-60 * x * x - 3 * y * y) + 0.7 * exp(-3 * x * x - 60 * y * y),
    ),
  /** A flash and eleven sparks that fly from it, in one picture: a crowd's blows can't afford a particle for each. */
  BURST: () =>
    sprite((x, y) => {
      const [distance, rays] = [hypot(x, y), (Math.atan2(y, x) / PI + 1) * 5.5];
      const aside = distance * ((rays % 1) - 0.5);
      const head = 0.66 + 0.2 * cos(2.4 * Math.floor(rays));
      const along = (distance - head) * (distance < head ? 4 : 14);
      return 1.5 * exp(-260 * aside * aside - along * along) + 0.9 * exp(-12 * distance * distance) - 0.02;
    }),
  STREAK: () => sprite((x, y) => exp(-90 * x * x) * max(0, 1 - abs(y)) ** 0.8 * 1.1),
  HALO: () => sprite((x, y) => exp(-160 * (hypot(x, y) - 0.72) ** 2) + 0.22 * exp(-8 * (hypot(x, y) - 0.5) ** 2)),
  /** A cloud that is torn at its rim. */
  SMOKE: () =>
    sprite((x, y) => {
      const billow = roughness(x * 1.7 + 5, y * 1.7 + 5, 0.5, 4);
      return max(0, 1 - hypot(x, y) * 1.05) ** 0.8 * (0.15 + 1.1 * billow);
    }),
  FLAME: flames,
  /** A leaf-shaped flame. */
  MOTE: () => sprite((x, y) => 1.3 - (3.4 * abs(x)) / max(0.05, cos((y * PI) / 2) * (1 + 0.4 * y)) - 0.5 * y * y),
} as const satisfies Record<string, () => Pixels>;

export type Sprite = keyof typeof SPRITES;

export const spritePath = (sprite: Sprite) => `3DDATA/EFFECT/SPRITE/${sprite}.DDS`;
