import { dapple } from '../../landscaping/plants/trees';
import type { Paint } from '../../palette';
import { noise } from '../../pictures/noise';
import { randomFrom } from '../../randomFrom';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { ISLET, wallAt } from './land';

const COLUMNS = 46;
/** Height of each ring, and how far it lies from the hole's middle on the way to the wall. */
const RINGS: readonly (readonly [z: number, out: number])[] = [
  [-3, 1.03],
  [2.5, 1.02],
  [7, 1.04],
  [12, 0.97],
  [17, 0.85],
  [21, 0.66],
  [24, 0.44],
  [25.5, 0.24],
  [27, 0.155],
  [35, 0.14],
];

/** The rock around the cave, seen from within, with the hole through which the day comes. */
export function caveWalls(): Shape {
  const shape = new Shape();
  RINGS.forEach(([z, out], ring) => {
    for (let column = 0; column < COLUMNS; column++) {
      const angle = ((column + (ring % 2) / 2) / COLUMNS) * 2 * Math.PI;
      const [c, s] = [Math.cos(angle), Math.sin(angle)];
      const rough = 5.5 * (noise(c * 6 + 20, s * 6, z / 5) - 0.5) * Math.min(1, out * 2);
      const reach = wallAt(angle) * out + rough;
      // The hole lies over the islet.
      const [x, y] = ISLET.map((value) => value * (1 - out) * 1.1);
      shape.corner(
        x + reach * c,
        y + reach * s,
        z + (ring > 1 ? 2.4 * (noise(c * 9, s * 9, z) - 0.5) : 0),
        'stone',
        0.42,
      );
      if (ring === 0) continue;
      const next = (column + 1) % COLUMNS;
      const [low, high] = [(ring - 1) * COLUMNS, ring * COLUMNS];
      if (ring % 2) shape.faces.push(low + column, high + column, low + next, low + next, high + column, high + next);
      else shape.faces.push(low + column, high + column, high + next, low + column, high + next, low + next);
    }
  });
  dapple(shape.facet(), randomFrom(2), 0.2);
  // The hill above keeps all other light away. One sees it from below alone, and so never.
  const hill = new Shape();
  for (let i = 0; i < 16; i++) {
    const [c, s] = [Math.cos((i / 16) * 6.28318), Math.sin((i / 16) * 6.28318)];
    hill.corner(ISLET[0] + 10.5 * c, ISLET[1] + 10.5 * s, 34);
    hill.corner(150 * c, 150 * s, 34);
    const next = (i + 1) % 16;
    hill.quad(2 * i, 2 * next, 2 * next + 1, 2 * i + 1);
  }
  shape.add(hill.facet());
  return shape.tone(({ z }) => (z > 6 ? -0.1 : 0.05));
}

/** Teeth of stone that grow down from the roof, or up from the floor. */
export function dripstone(seed: number, length: number, down: boolean): Shape {
  const random = randomFrom(seed);
  const shape = new Shape();
  for (let i = 0; i < 3; i++) {
    const [x, y] = i === 0 ? [0, 0] : [(random() - 0.5) * 2.6, (random() - 0.5) * 2.6];
    const high = length * (i === 0 ? 1 : 0.35 + 0.3 * random());
    const width = high * (0.13 + 0.05 * random());
    const rings = [-0.25, 0, 0.35, 1].map((part, k) => ({
      at: [x + (random() - 0.5) * 0.1, y, part * high] as const,
      width: width * [1.7, 1.15, 0.6, 0.06][k],
    }));
    shape.add(tube(rings, { sides: 6, paint: 'stone' }));
  }
  if (down) shape.scale(1, 1, -1);
  return dapple(shape.facet(), random, 0.18);
}

/** Crystals that shine by themselves. */
export function crystals(seed: number, paint: Paint, height: number, count = 6): Shape {
  const random = randomFrom(seed);
  const shape = new Shape();
  for (let i = 0; i < count; i++) {
    const high = height * (i === 0 ? 1 : 0.3 + 0.45 * random());
    const width = high * (0.12 + 0.05 * random());
    const crystal = tube(
      [
        { at: [0, 0, -0.3], width: width * 0.8 },
        { at: [0, 0, high * 0.72], width },
        { at: [0, 0, high], width: width * 0.08 },
      ],
      { sides: 6, paint },
    );
    crystal.tone(({ z }) => -0.42 + (0.5 * z) / high);
    const lean = i === 0 ? 0.06 : 0.3 + 0.45 * random();
    crystal.turn(0, lean, (i / count) * 6.28 + random());
    shape.add(dapple(crystal.facet(), random, 0.3));
  }
  return shape;
}
