/** Towers, dens and fire bowls: the clan house, the arenas and the desert share them. */

import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { beam, window } from '../village/carpentry';
import { arch } from './masonry';

/** Something round, by its radius at each height. */
export function lathed(paint: Paint, sides: number, ...rings: [z: number, width: number][]): Shape {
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
    const course = lathed('stone', 12, [z, radius], [z + 1, radius]);
    shape.add(course.tone(0.1 + (random() - 0.5) * 0.16));
  }
  shape.add(lathed('oak', 12, [height - 0.5, radius], [height, 1.2 * radius]));
  const tiers = 6;
  for (let i = 0; i < tiers; i++) {
    const [foot, top] = [i, i + 1].map((tier) => 1.35 * radius * (1 - tier / tiers) ** 1.25 + 0.04);
    const [from, to] = [i, i + 1].map((tier) => height + (2.6 * radius * tier) / tiers);
    shape.add(lathed(roof, 12, [from, 1.08 * foot], [to, top]).tone(0.03 * i + (i % 2) * 0.08));
  }
  shape.add(
    lathed('gold', 6, [height + 2.5 * radius, 0.06], [height + 2.7 * radius, 0.22], [height + 3.2 * radius, 0.01]),
  );
  for (let z = 3.5; z < height - 1; z += 3.5) shape.add(window(0.7, 1.2, undefined, random).move(0, -radius, z));
  return shape;
}

/** Where monsters come from: a dark den behind a raised grate. It opens to -y. */
export function den(seed: number): Shape {
  const shape = arch(4.4, 5.4, randomFrom(seed), { thick: 1.2 });
  shape.add(box([0, 1.3, 2.6], [2.5, 0.9, 2.9], { paint: 'night' }).tone(-0.4));
  shape.add(box([0, 1.6, 2.8], [3.3, 1.1, 3.2], { paint: 'stone' }));
  for (let x = -1.8; x < 2; x += 0.6) shape.add(beam([x, 0, 3], [x, 0, 5.3], 'iron', 0.05));
  for (const z of [3.4, 4.2]) shape.add(beam([-2.2, 0, z], [2.2, 0, z], 'iron', 0.05));
  return shape.add(box([0, -0.62, 6], [0.25, 0.08, 0.35], { paint: 'charm' }));
}

/** A bowl for a fire, whose rim is so high. */
export function brazier(height: number): Shape {
  const foot = lathed('stone', 8, [-0.2, 0.5], [0.3, 0.45], [0.35, 0.25], [height - 0.4, 0.22]);
  return foot.add(
    lathed('bronze', 8, [height - 0.4, 0.25], [height, 0.7]),
    lathed('lamp', 8, [height, 0.55], [height + 0.05, 0.4]),
  );
}
