/*
 * Describes the bridge by two curves over its length, the deck and the underside, and sweeps pairs
 * of points along them into flanks, vault and roadway. The rails are single stones set along the
 * same deck curve, so a change to it carries everything along. Arch, deck and rails are returned
 * apart because each has its own collision mode and texel count.
 */
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import type { LitModel } from '../light/LitModel';
import { LitShape } from '../light/LitShape';

const HALF_WIDTH = 1.9;
const SEGMENTS = 16;

/** An old stone bridge in one arch along y; its ends lie at z = 0. */
export function bridge(length: number, rise: number): LitModel {
  const random = randomFrom(3);
  // A parabola over 0 to 1: nothing at the ends, the full rise at 0.5, three quarters of it at
  // 0.25.
  const deckAt = (part: number) => rise * (1 - (2 * part - 1) ** 2);
  const belly = (part: number) => {
    // The opening takes the middle 72% of the length. At its crown the stone is 0.55 thick;
    // towards out = 1 the underside drops to 3.25 below the deck, and beyond that lies flat at
    // -3.4. The test also keeps the root from a negative number.
    const out = Math.abs(2 * part - 1) / 0.72;
    return out < 1 ? deckAt(part) - 0.55 - 1.5 * (1 - Math.sqrt(1 - out * out)) - out * 1.2 : -3.4;
  };
  // Each segment makes corners of its own, so its tone ends sharply at the next one. The order of
  // the two points decides which way the strip faces.
  const strip = (corners: (part: number) => readonly (readonly [x: number, z: number])[], shade: number) => {
    const shape = new Shape();
    for (let i = 0; i < SEGMENTS; i++) {
      const [from, to] = [i / SEGMENTS, (i + 1) / SEGMENTS];
      const tone = 0.5 + shade + (random() - 0.5) * 0.16;
      const [a, b] = [from, to].map((part) =>
        corners(part).map(([x, z]) => shape.corner(x, (part - 0.5) * length, z, 'stone', tone)),
      );
      shape.quad(a[0], a[1], b[1], b[0]);
    }
    return shape;
  };
  const arches = new Shape();
  for (const side of [-1, 1]) {
    const flank = strip(
      (part) => [
        [side * HALF_WIDTH, belly(part)],
        [side * HALF_WIDTH, deckAt(part)],
      ],
      0,
    );
    // The same order of points on the opposite side would face inwards, hence the flip.
    arches.add(side > 0 ? flank.flip() : flank);
  }
  // Listed from +x to -x, against the order of the deck, so that it faces down.
  arches.add(
    strip(
      (part) => [
        [HALF_WIDTH, belly(part)],
        [-HALF_WIDTH, belly(part)],
      ],
      -0.2,
    ),
  );

  const deck = strip(
    (part) => [
      [-HALF_WIDTH, deckAt(part)],
      [HALF_WIDTH, deckAt(part)],
    ],
    0.12,
  );
  const rails = new Shape();
  const stones = Math.round(length / 1.05);
  for (const side of [-1, 1]) {
    for (let i = 0; i < stones; i++) {
      const [from, to] = [i / stones, (i + 1) / stones];
      // Tilts a stone along the chord of the deck between its two ends.
      const slope = Math.atan2(deckAt(to) - deckAt(from), length / stones);
      const post = i % 5 === 0 || i === stones - 1;
      const size = [0.24 + (post ? 0.07 : 0), length / stones / 2 - 0.015, post ? 0.62 : 0.42] as const;
      const stone = box([0, 0, 0], size, { paint: 'stone' }).tone((random() - 0.5) * 0.24 + 0.06);
      // Half its height above the deck, less 0.1 so that its foot sinks in.
      const z = deckAt((from + to) / 2) + size[2] - 0.1;
      rails.add(stone.turn(slope, 0, 0).move(side * (HALF_WIDTH - 0.12), ((from + to) / 2 - 0.5) * length, z));
    }
  }
  const part = (name: string, shape: Shape, texels: number, collisionMode: number, parent?: number) => {
    return { name, shape: new LitShape(shape, texels), collisionMode, parent };
  };
  return [
    part('BRIDGE_ARCH', arches, 96, COLLISION_MODE.NONE),
    part('BRIDGE_DECK', deck, 64, COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY, 1),
    part('BRIDGE_RAILS', rails, 128, COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE, 1),
  ];
}
