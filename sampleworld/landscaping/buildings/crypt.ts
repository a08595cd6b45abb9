/*
 * Joins an arch, side walls, a shingled roof and a back wall into one shape, with an inward-facing
 * dark box behind the arch that passes for depth. Front and back lie along y, so the pieces'
 * offsets there depend on each other.
 */
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { beam, shingles } from '../village/carpentry';
import { arch, wall } from './masonry';

/** The way down to the cellars: an arch under a small roof, and darkness behind it. One enters from -y. */
export function crypt(): Shape {
  const random = randomFrom(2);
  const house = arch(3.6, 3.9, random, { thick: 0.9 });
  for (const side of [-1, 1]) {
    house.add(
      wall(3.4, { height: 3.6, thick: 0.7 }, random)
        .turn(0, 0, Math.PI / 2)
        .move(side * 2.5, 0.2, 0),
    );
    house.add(
      shingles([2.35, 2.35], [side * 3.35, 3.55], [0, 5.9], 'night', random)
        .turn(0, 0, Math.PI / 2)
        .move(0, 1.75, 0),
    );
    house.add(beam([side * 3.4, -0.65, 3.5], [0, -0.65, 5.95], 'oak', 0.13, 0.14));
  }
  // Full height in the middle and about half at the ends (1.04 - 0.55 = 0.49), stepping down under
  // the roof.
  house.add(
    wall(5.7, { height: 5, thick: 0.7, left: (along) => 1.04 - 1.1 * Math.abs(along - 0.5) }, random).move(
      -2.85,
      3.6,
      0,
    ),
  );
  const gable = new Shape();
  for (const [x, z] of [
    [-2.85, 2.4],
    [2.85, 2.4],
    [2.85, 3.84],
    [0, 5.84],
    [-2.85, 3.84],
  ])
    gable.corner(x, 3.9, z, 'stone', 0.42);
  // A fan of three triangles from the first corner; the flipped copy below shows it from behind
  // too.
  gable.faces.push(0, 2, 1, 0, 3, 2, 0, 4, 3);
  house.add(gable, gable.copy().flip());
  // No light comes in there.
  const dark = box([0, 1.7, 2], [2.06, 1.4, 2.2], { paint: 'night' }).flip().tone(-0.4);
  // Drops the front, whose corners all lie at y = 0.3, so one looks into the box. The three
  // indices of a triangle share one verdict, which keeps the list in whole triples.
  dark.faces = dark.faces.filter((_, i) => {
    const triangle = 3 * Math.floor(i / 3);
    return [0, 1, 2].some((k) => dark.corners[dark.faces[triangle + k]].place.y > 0.5);
  });
  house.add(dark);
  for (const step of [0, 1])
    house.add(box([0, -0.75 - 0.35 * step, 0.02 - 0.05 * step], [2.3 + 0.2 * step, 0.4, 0.14], { paint: 'stone' }));
  return house;
}
