/*
 * Builds low growth out of loose triangles and quads, and hands it to Greenery as a meadow layer
 * only, so it throws no shadow and is lit like the ground. Every plant draws from one random
 * source made from its seed, in a fixed order: one more draw in a loop changes everything after
 * it. Blades are shared by grass, flowers and reeds; faces refer to corners by the numbers that
 * the shape gave them.
 */
import type { Paint } from '../../palette';
import { type Random, randomFrom } from '../../randomFrom';
import { Shape } from '../../shapes/Shape';
import type { Plant } from './Greenery';

/** A blade from its foot to its bent tip. */
function blade(shape: Shape, x: number, y: number, height: number, width: number, paint: Paint, random: Random): void {
  const angle = random() * 6.28;
  const lean = height * (0.15 + 0.5 * random());
  const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
  // The foot lies across the lean and is twice the width broad; it starts 5 cm down so that uneven
  // ground shows no gap. A tuft's blade of 0.46 is 9.2 cm broad there.
  const first = shape.corner(x - dy * width, y + dx * width, -0.05, paint, 0.3);
  shape.corner(x + dy * width, y - dx * width, -0.05, paint, 0.3);
  shape.corner(x + dx * lean, y + dy * lean, height * (0.8 + 0.4 * random()), paint, 0.62 + 0.2 * random());
  shape.faces.push(first, first + 1, first + 2);
}

/** A tuft of grass. */
export function tuft(seed: number, { blades = 6, height = 0.46, paint = 'meadow' as Paint } = {}): Plant {
  const random = randomFrom(seed);
  const meadow = new Shape();
  for (let i = 0; i < blades; i++) {
    const [x, y] = [(random() - 0.5) * 0.55, (random() - 0.5) * 0.55];
    blade(meadow, x, y, height, height * 0.1, paint, random);
  }
  return { meadow };
}

/** Flowers of one kind that came up together. */
export function flowers(seed: number, petals: Paint, { count = 7, height = 0.42, spread = 1.5 } = {}): Plant {
  const random = randomFrom(seed);
  const meadow = new Shape();
  for (let i = 0; i < count; i++) {
    const [x, y] = [(random() - 0.5) * spread, (random() - 0.5) * spread];
    const top = height * (0.7 + 0.5 * random());
    // The stalk's tip ends at 0.64 to 0.96 of top, and so stays below the rim of the petals.
    blade(meadow, x, y, top * 0.8, 0.03, 'meadow', random);
    const size = 0.085 + 0.035 * random();
    const turn = random() * 3;
    const first = meadow.corner(x, y, top - size * 0.45, petals, 0.35);
    for (let k = 0; k < 5; k++) {
      const angle = turn + (k / 5) * 6.28318;
      meadow.corner(x + size * Math.cos(angle), y + size * Math.sin(angle), top, petals, 0.72 + 0.2 * random());
      // Names the next rim corner before it is added; at k = 4 the remainder leads back to the
      // first, which closes the cup.
      meadow.faces.push(first, first + 1 + k, first + 1 + ((k + 1) % 5));
    }
  }
  return { meadow };
}

/** Reeds and cattails, as tall as a child. */
export function reeds(seed: number, { count = 12, height = 1.7 } = {}): Plant {
  const random = randomFrom(seed);
  const meadow = new Shape();
  for (let i = 0; i < count; i++) {
    const [x, y] = [(random() - 0.5) * 1.7, (random() - 0.5) * 1.7];
    blade(meadow, x, y, height * (0.7 + 0.5 * random()), 0.045, 'willow', random);
    // About two in five reeds go on to bear a cattail.
    if (random() > 0.4) continue;
    const top = height * (0.95 + 0.25 * random());
    for (const [low, high, width, paint] of [
      [-0.3, top, 0.012, 'moss'],
      [top - 0.24, top, 0.045, 'saddle'],
    ] as const) {
      const at = meadow.corner(x - width, y, low, paint, 0.4);
      meadow.corner(x + width, y, low, paint, 0.5);
      meadow.corner(x + width, y, high, paint, 0.7);
      meadow.corner(x - width, y, high, paint, 0.6);
      meadow.quad(at, at + 1, at + 2, at + 3);
    }
  }
  return { meadow };
}

/** Leaves that float on still water, some with a flower. */
export function lilies(seed: number, { count = 7, spread = 3.4 } = {}): Plant {
  const random = randomFrom(seed);
  const meadow = new Shape();
  for (let i = 0; i < count; i++) {
    const [x, y] = [(random() - 0.5) * spread, (random() - 0.5) * spread];
    const size = 0.22 + 0.2 * random();
    const turn = random() * 6.28;
    // Each leaf floats 12 mm above the one before, so that overlapping ones don't share a plane.
    const z = 0.02 + 0.012 * i;
    const middle = meadow.corner(x, y, z, 'leaf', 0.5);
    // One slice is missing, as lilies have it.
    for (let k = 0; k <= 7; k++) {
      const angle = turn + (k / 8) * 6.28;
      meadow.corner(x + size * Math.cos(angle), y + size * Math.sin(angle), z, 'leaf', 0.62 + 0.1 * random());
      // Rim corner k has the number middle + 1 + k, so this joins the one before to the current
      // one; at k = 0 there is none before.
      if (k > 0) meadow.faces.push(middle, middle + k, middle + k + 1);
    }
    if (i % 3 > 0) continue;
    // The inner ring is turned by half a petal, shorter (0.11 instead of 0.17) and its tips stand
    // 7 cm higher.
    for (let ring = 0; ring < 2; ring++) {
      const heart = meadow.corner(x, y, z + 0.03, 'gold', 0.8);
      for (let k = 0; k < 6; k++) {
        const angle = turn + ((k + ring / 2) / 6) * 6.28318;
        const reach = 0.17 - 0.06 * ring;
        const tip = [x + reach * Math.cos(angle), y + reach * Math.sin(angle), z + 0.07 + 0.07 * ring] as const;
        const first = meadow.corner(...tip, 'blossom', 0.85);
        // A petal is two triangles along the line from heart to tip, with a corner 0.5 radians to
        // either side.
        const side = (way: number) =>
          meadow.corner(
            x + 0.6 * reach * Math.cos(angle + way * 0.5),
            y + 0.6 * reach * Math.sin(angle + way * 0.5),
            z + 0.05,
            'blossom',
            0.6,
          );
        const [a, b] = [side(-1), side(1)];
        meadow.faces.push(heart, a, first, heart, first, b);
      }
    }
  }
  return { meadow };
}
