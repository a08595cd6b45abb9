/*
 * Puts a ruin together in one shape: two long broken walls along x, a gable across the west end,
 * two arches inside, a tower by the north-west corner and fallen blocks. One random generator with
 * a fixed seed serves them all in turn, so adding or moving a piece changes the look of those
 * after it.
 */
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { arch, wall } from './masonry';

const LENGTH = 20;
const WIDTH = 11;

/** What is left of an abbey: its gable with the great window, the stump of a tower, and arches under the sky. */
export function abbey(): Shape {
  const random = randomFrom(12);
  const ruin = new Shape();
  // The share of the height still standing, sloping from one end to the other with a ripple; the
  // wall leaves out stones above it.
  const ragged = (from: number, to: number, seed: number) => (along: number) =>
    from + (to - from) * along + 0.14 * Math.sin(along * 11 + seed);
  const north = wall(LENGTH, { height: 6, thick: 0.9, left: ragged(1, 0.25, 1) }, random).move(
    -LENGTH / 2,
    WIDTH / 2,
    0,
  );
  const south = wall(LENGTH, { height: 6, thick: 0.9, left: ragged(0.75, 0.12, 4) }, random).move(
    -LENGTH / 2,
    -WIDTH / 2,
    0,
  );
  ruin.add(north, south);

  // The gable still stands, and one sees the sky through its window.
  const gable = arch(3.6, 7.4, random, { thick: 0.8 });
  const sides = [-1, 1].map((side) =>
    wall(
      2.6,
      { height: 8, thick: 0.9, left: (along) => (side < 0 ? 0.55 + 0.45 * along : 1 - 0.5 * along) },
      random,
    ).move(side < 0 ? -WIDTH / 2 : WIDTH / 2 - 2.6, 0, 0),
  );
  // This low wall closes the foot of the arch up to 1.6, and the two bars start at 1.5, just
  // inside it.
  gable.add(...sides, wall(3.6, { height: 1.6, thick: 0.9 }, random).move(-1.8, 0, 0));
  for (const x of [-0.6, 0.6]) gable.add(box([x, 0, 3.9], [0.11, 0.16, 2.4], { paint: 'stone' }).tone(0.1));
  ruin.add(gable.turn(0, 0, Math.PI / 2).move(-LENGTH / 2, 0, 0));

  for (const x of [-3, 3])
    ruin.add(
      arch(5.6, 6.4, random, { thick: 0.85 })
        .turn(0, 0, Math.PI / 2)
        .move(x, 0, 0),
    );

  const tower = new Shape();
  for (let i = 0; i < 4; i++) {
    const left = (along: number) => 0.6 + 0.1 * i + 0.22 * Math.sin(along * 4 + i * 2);
    // Moved out first and turned afterwards, so that the quarter turns about the origin close the
    // four walls into a square.
    tower.add(
      wall(5, { height: 13, thick: 0.9, stone: [1.25, 0.65], left }, random)
        .move(-2.5, -2.5, 0)
        .turn(0, 0, (i * Math.PI) / 2),
    );
  }
  ruin.add(tower.move(-LENGTH / 2 + 2.4, WIDTH / 2 + 3, -0.4));

  for (let i = 0; i < 22; i++) {
    const size = 0.25 + 0.4 * random();
    const block = box([0, 0, 0], [size, size * 0.7, size * 0.6], { paint: 'stone' }).tone((random() - 0.5) * 0.3);
    block.turn(random() - 0.5, random() - 0.5, random() * 6);
    // From 6 west of the middle to 14 east, thus mostly towards the open end, and partly sunk in
    // the ground.
    ruin.add(block.move((random() - 0.3) * LENGTH, (random() - 0.5) * WIDTH * 1.3, size * 0.3));
  }
  return ruin;
}
