import { lathed } from '../../landscaping/buildings/fortress';
import { lantern, post, shingles } from '../../landscaping/village/carpentry';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { Shape } from '../../shapes/Shape';

/** Half the picture's breadth, and the heights of its edges. */
export const PICTURE = { half: 1.65, low: 1.2, high: 5.2 };

/** A gilded frame under a roof of its own; one looks at it from -y. */
export function pictureFrame(): Shape {
  const random = randomFrom(40);
  const { half, low, high } = PICTURE;
  const shape = box([0, 0.2, (low + high) / 2], [half + 0.4, 0.12, (high - low) / 2 + 0.4], { paint: 'saddle' });
  shape.add(box([0, 0.1, 0.3], [half + 1.1, 0.7, 0.5], { paint: 'stone', taper: 0.92 }).tone(0.1));
  for (const z of [low - 0.1, high + 0.1])
    shape.add(box([0, 0, z], [half + 0.2, 0.1, 0.11], { paint: 'gold' }).tone(0.2));
  for (const side of [-1, 1]) {
    const x = side * (half + 0.1);
    shape.add(box([x, 0, (low + high) / 2], [0.11, 0.1, (high - low) / 2], { paint: 'gold' }).tone(0.2));
    for (const z of [low - 0.1, high + 0.1])
      shape.add(box([x, -0.03, z], [0.2, 0.14, 0.2], { paint: 'gold' }).tone(0.35));
    shape.add(post([side * (half + 0.6), 0.15, 0], [side * (half + 0.6), 0.15, high + 1], 'oak', 0.17));
    shape.add(shingles([half + 1.3, half + 1.3], [side * 0.95, high + 0.75], [0, high + 1.55], 'lake', random));
    shape.add(lantern(1.7).move(side * (half + 1.1), -0.5, high + 0.9));
  }
  return shape;
}

export function chest(): Shape {
  const shape = box([0, 0, 0.35], [0.75, 0.45, 0.35], { paint: 'oak' });
  shape.add(box([0, 0, 0.84], [0.78, 0.48, 0.14], { paint: 'saddle', taper: 0.85 }));
  for (const x of [-0.5, 0.5]) shape.add(box([x, 0, 0.5], [0.06, 0.5, 0.5], { paint: 'gold' }));
  return shape.add(box([0, -0.48, 0.66], [0.1, 0.03, 0.12], { paint: 'gold' }).tone(0.3));
}

/** Flat stones around the place of a crystal, every other one with a rune. */
export function crystalRing(): Shape {
  const shape = lathed('stone', 12, [-0.1, 1.7], [0.05, 1.6]).tone(0.15);
  for (let i = 0; i < 12; i++) {
    const stone = box([0, 2.1, 0], [0.45, 0.3, 0.09], { paint: 'stone' }).tone(i % 2 ? -0.1 : 0.2);
    if (i % 2) stone.add(box([0, 2.1, 0.09], [0.16, 0.16, 0.015], { paint: 'frost' }));
    shape.add(stone.turn(0, 0, (i * Math.PI) / 6));
  }
  return shape;
}
