import type { Pixels } from '../formats/textures/encodeTexture';
import { clamp } from '../maths';
import { randomFrom } from '../randomFrom';

const SIZE = 512;
export const WAVE_FRAMES = 25;

interface Wave {
  /** Whole waves across the picture, down it, and through the frames: so all of them meet at the edges. */
  x: number;
  y: number;
  turns: number;
  start: number;
  strength: number;
}

const random = randomFrom(19);
const waves: Wave[] = Array.from({ length: 16 }, (_, i) => {
  const length = 5 + i;
  const way = random() * 2 * Math.PI;
  return {
    x: Math.round(length * Math.cos(way)),
    y: Math.round(length * Math.sin(way)),
    turns: i % 3 === 0 ? 2 : i % 3 === 1 ? 1 : -1,
    start: random() * 2 * Math.PI,
    strength: 1 / Math.sqrt(length),
  };
});

/** Glints on the lake: light that is added to what lies below. The picture repeats, and so do the frames. */
export function paintWaves(frame: number): Pixels {
  const data = new Uint8ClampedArray(SIZE * SIZE * 4).fill(255);
  const heights = new Float32Array(SIZE * SIZE);
  const circle = Float32Array.from({ length: SIZE }, (_, i) => Math.sin((2 * Math.PI * i) / SIZE));
  for (const { x, y, turns, start, strength } of waves) {
    const shift = Math.round(((start / (2 * Math.PI) + (turns * frame) / WAVE_FRAMES) % 1) * SIZE) + 64 * SIZE;
    for (let row = 0, at = 0; row < SIZE; row++) {
      for (let column = 0; column < SIZE; column++, at++) {
        heights[at] += strength * circle[(x * column + y * row + shift) & (SIZE - 1)];
      }
    }
  }
  for (let at = 0; at < heights.length; at++) {
    // Only the crests catch the light.
    const crest = clamp(heights[at] * 0.4);
    const light = 3 + 9 * crest + 34 * crest ** 4;
    data[4 * at] = light * 0.86;
    data[4 * at + 1] = light * 0.96;
    data[4 * at + 2] = light;
  }
  return { width: SIZE, height: SIZE, data };
}
