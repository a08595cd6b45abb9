import { arch } from '../../landscaping/buildings/masonry';
import { beam, lantern, post, shingles, window } from '../../landscaping/village/carpentry';
import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';

/** Half the picture's breadth, and the heights of its edges. */
export const PICTURE = { half: 1.65, low: 1.2, high: 5.2 };

/** Something round, by its radius at each height. */
export function turned(paint: Paint, sides: number, ...rings: [z: number, width: number][]): Shape {
  return tube(
    rings.map(([z, width]) => ({ at: [0, 0, z] as const, width })),
    { sides, paint },
  ).facet();
}

/** Round, under a pointed roof; its windows look to -y. */
export function tower(height: number, radius: number, roof: Paint): Shape {
  const random = randomFrom(height);
  const shape = new Shape();
  for (let z = -1; z < height; z++) {
    const course = turned('stone', 12, [z, radius], [z + 1, radius]);
    shape.add(course.tone(0.1 + (random() - 0.5) * 0.16));
  }
  shape.add(turned('oak', 12, [height - 0.5, radius], [height, 1.2 * radius]));
  const tiers = 6;
  for (let i = 0; i < tiers; i++) {
    const [foot, top] = [i, i + 1].map((tier) => 1.35 * radius * (1 - tier / tiers) ** 1.25 + 0.04);
    const [from, to] = [i, i + 1].map((tier) => height + (2.6 * radius * tier) / tiers);
    shape.add(turned(roof, 12, [from, 1.08 * foot], [to, top]).tone(0.03 * i + (i % 2) * 0.08));
  }
  shape.add(
    turned('gold', 6, [height + 2.5 * radius, 0.06], [height + 2.7 * radius, 0.22], [height + 3.2 * radius, 0.01]),
  );
  for (let z = 3.5; z < height - 1; z += 3.5) shape.add(window(0.7, 1.2, undefined, random).move(0, -radius, z));
  return shape;
}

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
  const shape = turned('stone', 12, [-0.1, 1.7], [0.05, 1.6]).tone(0.15);
  for (let i = 0; i < 12; i++) {
    const stone = box([0, 2.1, 0], [0.45, 0.3, 0.09], { paint: 'stone' }).tone(i % 2 ? -0.1 : 0.2);
    if (i % 2) stone.add(box([0, 2.1, 0.09], [0.16, 0.16, 0.015], { paint: 'frost' }));
    shape.add(stone.turn(0, 0, (i * Math.PI) / 6));
  }
  return shape;
}

/** Where monsters come from: a dark den behind a raised grate. It opens to -y. */
export function den(seed: number): Shape {
  const shape = arch(4.4, 5.4, randomFrom(seed), { thick: 1.2 });
  shape.add(box([0, 1.3, 2.7], [2.9, 0.9, 3], { paint: 'night' }).tone(-0.4));
  shape.add(box([0, 1.6, 2.8], [3.3, 1.1, 3.2], { paint: 'stone' }));
  for (let x = -1.8; x < 2; x += 0.6) shape.add(beam([x, 0, 3], [x, 0, 5.3], 'iron', 0.05));
  for (const z of [3.4, 4.2]) shape.add(beam([-2.2, 0, z], [2.2, 0, z], 'iron', 0.05));
  return shape.add(box([0, -0.62, 6], [0.25, 0.08, 0.35], { paint: 'charm' }));
}

/** A bowl for a fire, whose rim is so high. */
export function brazier(height: number): Shape {
  const foot = turned('stone', 8, [-0.2, 0.5], [0.3, 0.45], [0.35, 0.25], [height - 0.4, 0.22]);
  return foot.add(
    turned('bronze', 8, [height - 0.4, 0.25], [height, 0.7]),
    turned('lamp', 8, [height, 0.55], [height + 0.05, 0.4]),
  );
}
