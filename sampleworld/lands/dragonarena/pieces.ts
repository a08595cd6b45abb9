/*
 * Builds the solid scenery that rises out of the lava: columns for the round floors, trestles for
 * the ways, loose rocks, and the throne. Columns and trestles are measured from the lava at z 0
 * and end just below HEIGHT, so they are set down unlifted. The throne starts at its own foot, so
 * its caller has to lift it to the floor.
 */
import { lathed } from '../../landscaping/buildings/fortress';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { FLOOR, LAVA } from './land';

const HEIGHT = FLOOR - LAVA;

/** It carries a round from the lava up; its foot glows. */
export function pier(radius: number): Shape {
  // Each pair is a height and a radius, and neighbouring parts share a pair so that no gap opens.
  // With radius 10 the foot shrinks to 8.6, the shaft to 7.4, and the head widens to 10.3 under a
  // rim of 10.4.
  return lathed('ember', 16, [-1, radius], [3, 0.86 * radius]).add(
    lathed('stone', 16, [3, 0.86 * radius], [12, 0.74 * radius], [HEIGHT - 6, 0.74 * radius]).tone(-0.25),
    lathed('stone', 16, [HEIGHT - 6, 0.74 * radius], [HEIGHT - 2, radius + 0.3]).tone(-0.15),
    lathed('bronze', 16, [HEIGHT - 2, radius + 0.4], [HEIGHT - 1, radius + 0.4]),
  );
}

/** It carries a way, along x. */
export function viaduct(length: number, half: number): Shape {
  const shape = box([length / 2, 0, HEIGHT - 2], [length / 2, half + 0.2, 1.2], { paint: 'stone' }).tone(-0.15);
  // Supports stand at 14, 30, 46 and so on, none at 14 or less of length. The column ends at
  // HEIGHT - 8, where the head begins, and that ends at HEIGHT - 3.2, the underside of the deck.
  for (let x = 14; x < length; x += 16) {
    shape.add(
      box([x, 0, 1], [2.8, half, 2], { paint: 'ember', taper: 0.8 }),
      box([x, 0, HEIGHT / 2 - 3], [2, 0.7 * half, HEIGHT / 2 - 5], { paint: 'stone' }).tone(-0.25),
      box([x, 0, HEIGHT - 5.6], [2, 0.7 * half, 2.4], { paint: 'stone', taper: 1.45 }).tone(-0.2),
    );
  }
  return shape;
}

/** A tooth of rock in the lava. */
export function crag(height: number): Shape {
  const radius = height / 5;
  return lathed('ember', 5, [-1, 1.3 * radius], [2, radius]).add(
    lathed('night', 5, [2, radius], [0.6 * height, 0.6 * radius], [height, 0.1]),
  );
}

/** The throne, and behind it the dragon of stone that spreads its wings over the plaza. It looks to -y. */
export function dragonThrone(): Shape {
  // Each entry is y, z and width, from the thick base up the neck and forward to the snout at -y.
  const spine = [
    [4.6, 0, 3],
    [4.4, 3.5, 2.8],
    [4.4, 7, 1.8],
    [4.4, 10, 1.15],
    [3, 12.4, 0.95],
    [1, 12.6, 1.2],
    [-0.6, 11.9, 0.85],
    [-2.2, 11.3, 0.5],
  ];
  const body = tube(
    spine.map(([y, z, width]) => ({ at: [0, y, z] as const, width })),
    { sides: 7, paint: 'ember', front: [1, 0, 0] },
  ).facet();
  const bone = (from: Place, to: Place, width: number) => {
    return tube(
      [
        { at: from, width },
        { at: to, width: 0.05 },
      ],
      { sides: 5, paint: 'gold' },
    ).facet();
  };
  const [shoulder, wrist] = [
    [1.2, 4.6, 6.5],
    [6, 4, 13.5],
  ] as const;
  const tips = [
    [14, 1.5, 12],
    [12.5, 2.2, 7],
    [8.5, 3.2, 4],
    [2, 4.6, 3],
  ] as const;
  // One half only, on the side of +x; pair() below has to supply the other wing, horn and eye.
  const side = bone(shoulder, wrist, 0.6).add(
    bone([0.6, 1.4, 13.3], [1.4, 3.8, 15.6], 0.32),
    blob([0.78, 0, 12.65], [0.2, 0.34, 0.18], { paint: 'lamp' }),
    blob([2.3, 2.2, 1], [0.9, 1.5, 1.1], { paint: 'ember' }),
    box([1.15, 0, 1.3], [0.22, 0.9, 0.5], { paint: 'gold' }),
  );
  // Each skin is a triangle from the wrist to a tip and the next tip; after the last tip the
  // shoulder closes the wing.
  tips.forEach((tip, i) => {
    const skin = new Shape();
    skin.faces.push(
      ...[wrist, tip, tips[i + 1] ?? shoulder].map(([x, y, z]) => skin.corner(x, y, z, 'ember', 0.3 + 0.1 * i)),
    );
    // The flipped copy shows the skin from behind, and its shift of 0.05 keeps the two from lying
    // in one plane.
    side.add(skin, skin.copy().flip().move(0, 0.05, 0), bone(wrist, tip, 0.28));
  });
  return body.add(
    side.pair(),
    box([0, 0.4, 0.2], [2.4, 1.9, 0.2], { paint: 'night' }),
    box([0, 0, 0.8], [1, 0.85, 0.4], { paint: 'ember' }),
    box([0, 1, 2.6], [1.3, 0.2, 2.2], { paint: 'gold', taper: 0.55 }).tone(0.2),
  );
}
