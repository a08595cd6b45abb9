import { encodeTexture, type Pixels } from '../../formats/textures/encodeTexture';
import { clamp } from '../../maths';
import { noise } from '../../pictures/noise';
import { paintBox } from '../../pictures/paintBox';
import { randomFrom } from '../../randomFrom';
import type { WorldFiles } from '../../shapes/ModelMaker';
import { writeFiles } from '../../writeFiles';
import { BORDERS, GROUND_PICTURES, groundPath } from './groundTiles';

/** The paint box once more: what leaves are painted with turns brown in autumn. */
export const LEAVES_PATH = '3DDATA/RERIVU/TREE/RERIVUTREE01.DDS';

/** Light that falls through a hole and is lost on its way down. */
export const SHAFT_PATH = '3DDATA/GROUND/SHAFT.DDS';

/** How bright these pictures are on average. The light on the ground makes up for it, and brings the colour. */
export const GROUND_BRIGHTNESS = 0.8;

const SIZE = 512;

/** Red, green and blue of each texel. The picture repeats. */
type Canvas = Float32Array;

/** Writes the textures of the ground, which have next to no colour of their own. */
export async function writeGround(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  const canvases: Record<string, Canvas> = { GRASS: paintGrass(), SAND: paintSand(), STONE: paintStone() };
  canvases.PLANKS = canvases.SAND;
  for (const picture of GROUND_PICTURES) {
    const [ground, border] = picture.split('_');
    const pixels = toPixels(canvases[ground], border && coverOf(BORDERS.indexOf(border as (typeof BORDERS)[number])));
    // Joints between stones are too fine for packed colours.
    files.set(groundPath(picture), encodeTexture(pixels, picture === 'STONE' ? 'RGB' : 'auto', { seamless: true }));
  }
  files.set(SHAFT_PATH, encodeTexture(paintShaft(), 'RGBA', { mipmaps: false }));
  files.set(LEAVES_PATH, encodeTexture(paintBox(), 'RGB', { mipmaps: false }));
  await writeFiles(folder, files);
}

/** How much of a border's ground lies on each place: x runs to the east, y to the north, both from 0 to 1. */
function coverOf(border: number): (x: number, y: number) => number {
  const corners = [
    [1, 1, 0, 0],
    [1, 0, 0, 0],
    [1, 1, 1, 0],
    [1, 0, 0, 1],
  ][border];
  return (x, y) => {
    const part =
      corners[0] * (1 - x) * (1 - y) + corners[1] * x * (1 - y) + corners[2] * (1 - x) * y + corners[3] * x * y;
    // The neighbours go on as the edges end.
    const inside = Math.min(1, 24 * x * (1 - x) * y * (1 - y));
    const ragged =
      part + inside * 0.34 * (noise(7 * x + 20 * border, 7 * y, 3) - 0.5 + 0.6 * (noise(26 * x, 26 * y, 9) - 0.5));
    return clamp((ragged - 0.5) * 7 + 0.5);
  };
}

function toPixels(canvas: Canvas, cover?: '' | ((x: number, y: number) => number)): Pixels {
  const data = new Uint8ClampedArray(4 * SIZE * SIZE);
  const mean = canvas.reduce((sum, value) => sum + value) / canvas.length;
  for (let i = 0; i < SIZE * SIZE; i++) {
    for (let k = 0; k < 3; k++) data[4 * i + k] = (canvas[3 * i + k] / mean) * GROUND_BRIGHTNESS * 255;
    const [x, y] = [((i % SIZE) + 0.5) / SIZE, 1 - (Math.floor(i / SIZE) + 0.5) / SIZE];
    data[4 * i + 3] = cover ? 255 * cover(x, y) : 255;
  }
  return { width: SIZE, height: SIZE, data };
}

/** Smooth light and shade that meets itself at the edges. */
function mottle(strength: number, seed: number): Canvas {
  const canvas = new Float32Array(3 * SIZE * SIZE);
  const random = randomFrom(seed);
  const waves = Array.from({ length: 18 }, () => {
    const [x, y] = [random() * 10 - 5, random() * 10 - 5].map(Math.round);
    return { x, y, start: random() * 6.28, strength: strength / (1 + Math.hypot(x, y) / 4) };
  });
  for (let i = 0; i < SIZE * SIZE; i++) {
    let light = 1;
    for (const wave of waves) {
      const along = (wave.x * (i % SIZE) + wave.y * Math.floor(i / SIZE)) / SIZE;
      light += wave.strength * Math.sin(along * 6.28318 + wave.start);
    }
    canvas.fill(light, 3 * i, 3 * i + 3);
  }
  return canvas;
}

/** Lays a stroke of the brush: broad in its middle, and thin at its ends. */
function stroke(canvas: Canvas, x: number, y: number, dx: number, dy: number, width: number, tone: number, warm = 0) {
  const length = Math.hypot(dx, dy);
  const steps = Math.ceil(length);
  for (let step = 0; step <= steps; step++) {
    const part = step / steps;
    const half = width * Math.sin(Math.PI * (0.15 + 0.8 * part));
    for (let side = -Math.ceil(half); side <= half; side++) {
      const cover = Math.min(1, half - Math.abs(side) + 0.5) * 0.75;
      if (cover <= 0) continue;
      const px = (Math.round(x + dx * part - (dy / length) * side) + 4 * SIZE) % SIZE;
      const py = (Math.round(y + dy * part + (dx / length) * side) + 4 * SIZE) % SIZE;
      const at = 3 * (py * SIZE + px);
      for (let k = 0; k < 3; k++) canvas[at + k] += (tone * (1 + (1 - k) * warm) - canvas[at + k]) * cover;
    }
  }
}

function paintGrass(): Canvas {
  const canvas = mottle(0.02, 3);
  const random = randomFrom(5);
  for (let i = 0; i < 5200; i++) {
    const [x, y] = [random() * SIZE, random() * SIZE];
    const lean = (random() - 0.5) * 16;
    const tone = 0.84 + 0.3 * random() * random() + (i / 5200) * 0.1;
    stroke(canvas, x, y, lean, -9 - random() * 17, 1.2 + random() * 1.4, tone, (random() - 0.4) * 0.08);
  }
  return canvas;
}

function paintSand(): Canvas {
  const canvas = mottle(0.03, 7);
  const random = randomFrom(11);
  for (let i = 0; i < 2600; i++) {
    const [x, y] = [random() * SIZE, random() * SIZE];
    const way = random() * 6.28;
    const length = 4 + random() * 22;
    const tone = 0.93 + 0.15 * random();
    stroke(
      canvas,
      x,
      y,
      Math.cos(way) * length,
      Math.sin(way) * length * 0.5,
      1.5 + random() * 3.5,
      tone,
      (random() - 0.5) * 0.05,
    );
  }
  // Pebbles, each with its shadow.
  for (let i = 0; i < 150; i++) {
    const [x, y, size] = [random() * SIZE, random() * SIZE, 1.5 + random() * 3];
    stroke(canvas, x - 1, y + size * 0.7, size + 2, 0.1, size, 0.72);
    stroke(canvas, x, y, size, 0.1, size, 1 + random() * 0.2, (random() - 0.5) * 0.1);
  }
  return canvas;
}

/** Flat stones that somebody laid with care, with moss in the joints. */
function paintStone(): Canvas {
  const canvas = new Float32Array(3 * SIZE * SIZE);
  const random = randomFrom(13);
  const COUNT = 12;
  const stones = Array.from({ length: COUNT * COUNT }, (_, i) => ({
    x: ((i % COUNT) + 0.5 + (random() - 0.5) * 0.62 + (Math.floor(i / COUNT) % 2) * 0.5) / COUNT,
    y: (Math.floor(i / COUNT) + 0.5 + (random() - 0.5) * 0.55) / COUNT,
    tone: 0.9 + random() * 0.26,
    warm: (random() - 0.45) * 0.1,
  }));
  for (let i = 0; i < SIZE * SIZE; i++) {
    // Its last texels are its first ones, so that no stone is cut where blocks meet.
    const [x, y] = [(i % SIZE) / (SIZE - 1), Math.floor(i / SIZE) / (SIZE - 1)];
    let [first, second] = [9, 9];
    let stone = stones[0];
    let [offX, offY] = [0, 0];
    for (let dj = -2; dj <= 2; dj++) {
      for (let di = -2; di <= 2; di++) {
        const column = (Math.floor(x * COUNT) + di + COUNT) % COUNT;
        const row = (Math.floor(y * COUNT) + dj + COUNT) % COUNT;
        const other = stones[row * COUNT + column];
        const dx = ((x - other.x + 1.5) % 1) - 0.5;
        const dy = ((y - other.y + 1.5) % 1) - 0.5;
        const distance = Math.hypot(dx, dy) * COUNT;
        if (distance < first) {
          second = first;
          first = distance;
          stone = other;
          [offX, offY] = [dx * COUNT, dy * COUNT];
        } else if (distance < second) second = distance;
      }
    }
    const edge = second - first;
    const joint = clamp((edge - 0.07) * 9);
    // Light from the upper left rounds each of them.
    const round = -0.12 * (offX + offY) * Math.max(0, 1 - edge * 1.4);
    const tone = 0.56 + (stone.tone + round - 0.56) * joint;
    for (let k = 0; k < 3; k++) canvas[3 * i + k] = tone * (1 + (1 - k) * stone.warm * joint);
  }
  return canvas;
}

function paintShaft(): Pixels {
  const [width, height] = [64, 64];
  const data = new Uint8ClampedArray(4 * width * height);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [((i % width) + 0.5) / width, (Math.floor(i / width) + 0.5) / height];
    const streaks = 0.75 + 0.25 * Math.sin(26 * x) * Math.sin(11 * x + 1);
    data.set(
      [240, 252, 250, 255 * Math.sin(Math.PI * x) ** 1.6 * streaks * (1 - y) ** 0.7 * Math.min(1, 12 * y)],
      4 * i,
    );
  }
  return { width, height, data };
}
