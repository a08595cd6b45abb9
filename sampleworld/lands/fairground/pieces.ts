/** What a fair is made of. Each stands on the origin, and looks south. */

import { lathed } from '../../landscaping/buildings/fortress';
import { beam, post } from '../../landscaping/village/carpentry';
import type { Paint } from '../../palette';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';

/**
 * Users step through this list by remainder, so its order and length decide which colours stand
 * side by side, and it must not be empty.
 */
export const CLOTHS: readonly Paint[] = ['ember', 'gold', 'lake', 'moss', 'dusk'];

/** Round, in rings of linen and a colour; its top is as high as 1.7 radii. */
export function tent(radius: number, cloth: Paint): Shape {
  const eaves = 0.7 * radius;
  const shape = lathed('linen', 12, [0, radius], [eaves, 0.94 * radius]).add(
    lathed(cloth, 12, [eaves - 0.5, 1.06 * radius], [eaves, 1.06 * radius]),
    box([0, -0.95 * radius, 0.4 * eaves], [0.25 * radius, 0.1 * radius, 0.4 * eaves], { paint: 'night', taper: 0.6 }),
    post([0, 0, eaves], [0, 0, 1.7 * radius + 1.4], 'ash', 0.07),
  );
  // Height and radius of the roof at a step. With radius 5 it runs from 5.3 wide at 3.5 up to 0.1
  // wide at 8.5. The power makes it steeper towards the top, and dividing by 5.1 instead of 5
  // keeps the tip from shrinking to nothing.
  const ring = (step: number): [number, number] => [
    eaves + radius * (step / 5) ** 1.4,
    1.06 * radius * (1 - step / 5.1),
  ];
  for (let step = 0; step < 5; step++) shape.add(lathed(step % 2 ? 'linen' : cloth, 12, ring(step), ring(step + 1)));
  return shape;
}

/** Benches under a striped awning. */
export function stand(cloth: Paint): Shape {
  const shape = new Shape();
  for (let row = 0; row < 4; row++) {
    // The rows rise from 0.5 to 2.3; each box is centred at half its height, so it reaches down to
    // the ground.
    const top = 0.5 + 0.6 * row;
    shape.add(box([0, row, top / 2], [6, 0.5, top / 2], { paint: 'oak' }).tone(0.06 * row));
    shape.add(box([0, row - 0.2, top + 0.04], [5.8, 0.25, 0.05], { paint: 'linen' }));
  }
  for (const x of [-6, 0, 6])
    shape.add(beam([x, -0.6, 0], [x, -0.6, 4.4], 'oak'), beam([x, 3.6, 0], [x, 3.6, 5.4], 'oak'));
  // Thirteen stripes, an odd number, so both ends have the cloth's colour. Each is tilted about
  // its own middle before it is moved; the other order would swing it around the stand's origin.
  for (let stripe = 0; stripe < 13; stripe++) {
    const paint = stripe % 2 ? 'linen' : cloth;
    shape.add(
      box([stripe - 6, 0, 0], [0.5, 2.6, 0.04], { paint })
        .turn(0.24, 0, 0)
        .move(0, 1.4, 4.95),
    );
    // The hanging edge: the tilted stripe ends near y -1.13 and z 4.33, and this strip's top meets
    // it there.
    shape.add(box([stripe - 6, -1.13, 4.12], [0.5, 0.03, 0.22], { paint }));
  }
  return shape;
}

/** Two poles so far apart, with little flags on a sagging line between them. */
export function bunting(span: number, height: number, cloths: readonly Paint[]): Shape {
  const shape = new Shape();
  // A span of 16 gives 18 pieces of about 0.89. Below a span of 0.45 the count is 0, and only the
  // poles are left.
  const count = Math.round(span / 0.9);
  // Point i on the line, 0 and count being the poles. The sag is greatest in the middle: 0.96 for
  // a span of 16.
  const at = (i: number) =>
    [span * (i / count - 0.5), 0, height - 0.06 * span * Math.sin((Math.PI * i) / count)] as const;
  for (const x of [-span / 2, span / 2]) {
    shape.add(
      post([x, 0, 0], [x, 0, height + 0.2], 'linen', 0.1),
      blob([x, 0, height + 0.3], [0.2, 0.2, 0.2], { paint: 'gold' }),
    );
  }
  for (let i = 0; i < count; i++) {
    shape.add(beam(at(i), at(i + 1), 'linen', 0.02));
    const flag = box([0, 0, 0.35], [0.32, 0.02, 0.35], { paint: cloths[i % cloths.length], taper: 0.1 });
    // The half turn lets the flag hang point down from the line. Point 0 is left out because a
    // pole stands there, and the loop ends before the other pole.
    if (i > 0) shape.add(flag.turn(Math.PI, 0, 0).move(...at(i)));
  }
  return shape;
}

export function fence(length: number): Shape {
  const shape = new Shape();
  for (const z of [0.5, 0.95]) shape.add(beam([-length / 2, 0, z], [length / 2, 0, z], 'linen', 0.04));
  // Posts stand every 2 from the left end, so the right end gets one only if the length is a
  // multiple of 2; 16 gives nine posts.
  for (let x = -length / 2; x <= length / 2; x += 2) shape.add(beam([x, 0, 0], [x, 0, 1.1], 'linen', 0.07));
  return shape;
}
