/*
 * Builds what stands outside the village: an old tree, a carved stone, a bridge, a tent, a fire, a
 * log and mushrooms. Simple things come back as one Shape, while plants and the bridge come back
 * in named parts, so that a caller can treat leaves or rails differently from what is solid.
 * Random numbers come from a source seeded in each function that needs them, and a changed order
 * of draws changes the result.
 */
import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { box } from '../../shapes/box';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import type { Plant } from '../plants/Greenery';
import { crown, dapple } from '../plants/trees';
import { beam, boards, lantern, post } from '../village/carpentry';

/** A tree that was old when the first houses were built, with lanterns in its boughs. */
export function elderTree(leaves: Paint): Plant {
  const random = randomFrom(21);
  const trunk = new Shape();
  trunk.add(
    tube(
      [
        { at: [0, 0, -1.5], width: 4.6 },
        { at: [0, 0, 0.6], width: 3.1 },
        { at: [0.3, 0.2, 4], width: 2.1 },
        { at: [0.2, 0.6, 10], width: 1.8 },
        { at: [-0.4, 0.4, 17], width: 1.2 },
      ],
      { sides: 9, paint: 'hide' },
    ),
  );
  const crowns = crown([-0.4, 0.4, 23], 5.6, 0.85, leaves, random);
  for (let i = 0; i < 7; i++) {
    // Sevenths of a turn are 0.9 apart and the shift is below 0.3, so the boughs keep their order
    // and don't bunch up.
    const angle = (i / 7) * 6.28 + 0.3 * random();
    const [x, y] = [Math.cos(angle), Math.sin(angle)];
    const reach = 7.5 + 2.5 * random();
    const high = 14 + 4 * random();
    const root = tube(
      [
        { at: [x * 1.8, y * 1.8, 1.2], width: 0.9 },
        { at: [x * 6, y * 6, -1], width: 0.3 },
      ],
      { sides: 5, paint: 'hide' },
    );
    // Starts inside the trunk, 0.8 from its middle at height 9, and ends where the outer crown is
    // set. The line for bend repeats these numbers.
    const bough = tube(
      [
        { at: [x * 0.8, y * 0.8, 9], width: 0.8 },
        { at: [x * reach, y * reach, high], width: 0.25 },
      ],
      { sides: 5, paint: 'hide' },
    );
    trunk.add(root, bough);
    crowns.add(crown([x * reach, y * reach, high + 2], 4.4 + 1.3 * random(), 0.72, leaves, random));
    crowns.add(crown([x * reach * 0.55, y * reach * 0.55, high + 6.5], 3.8 + random(), 0.8, leaves, random));
    const hook = [x * reach * 0.72, y * reach * 0.72] as const;
    // The height of the bough at 72 percent of its reach, on the straight line from 9 at 0.8 out
    // to high at its end. With a reach of 10 and high at 14 it is 9 + 5 * 6.4 / 9.2, about 12.5.
    // The cord ends there, so a change to the bough must be made here as well.
    const bend = 9 + ((high - 9) * (reach * 0.72 - 0.8)) / (reach - 0.8);
    trunk.add(lantern(2.2).move(...hook, bend - 3.5), beam([...hook, bend - 3.6], [...hook, bend], 'ink', 0.02));
  }
  // Darker below 18 and lighter above, once all crowns are in: a corner at 28 gains 0.16.
  crowns.tone(({ z }) => (z - 18) * 0.016);
  return { leaves: crowns, solid: dapple(trunk.facet(), random, 0.16), heart: 15 };
}

/** A stone that somebody has put upright, and something is carved into it. */
export function menhir(seed: number, height: number): Shape {
  const random = randomFrom(seed);
  // Parts of the height from foot to tip. The first lies under the ground: a stone of height 3
  // goes down to -2.4.
  const rings = [-0.8, 0, 0.45, 0.85, 1].map((part, i) => ({
    at: [(random() - 0.5) * 0.2, (random() - 0.5) * 0.06, part * height] as const,
    width: [0.95, 0.9, 0.8, 0.66, 0.3][i],
    depth: [0.55, 0.5, 0.46, 0.4, 0.2][i],
  }));
  const stone = dapple(tube(rings, { sides: 7, paint: 'stone' }).facet(), random, 0.16);
  const sign = new Shape();
  for (const [x, z] of [
    [0, 0.62],
    [0, 0.5],
    [0, 0.38],
  ]) {
    // Three short bars above one another, the middle one widest: 0.22 against 0.196. They are
    // added after the dappling, so the sign keeps an even tone.
    sign.add(box([x, -0.42, z * height], [0.22 - 0.2 * Math.abs(z - 0.5), 0.06, 0.05], { paint: 'charm' }).tone(0.2));
  }
  return stone.add(sign);
}

/** A bridge of boards over a deep place, along x from 0; its posts stand on the ground far below. */
export function trestle(length: number, drop: number): { deck: Shape; rails: Shape } {
  const random = randomFrom(4);
  // The boards are laid along y and then turned by a quarter to the right, which brings +y onto
  // +x.
  const deck = boards([-1.4, 1.4], [0, length], 0, 'ash', random, 0.34).turn(0, 0, -Math.PI / 2);
  const rails = new Shape();
  for (const side of [-1.3, 1.3]) {
    deck.add(beam([0, side, -0.2], [length, side, -0.2], 'oak', 0.1));
    for (const z of [0.55, 1.05]) rails.add(beam([0, side, z], [length, side, z], 'oak', 0.045));
  }
  // Bays of about 5; a length of 12 gives two of them. The length must be at least 2.5, as the
  // lines below divide by this number.
  const bays = Math.round(length / 5);
  for (let i = 0; i <= bays; i++) {
    const x = 0.3 + (i / bays) * (length - 0.6);
    // The banks carry its ends.
    const deep = drop * Math.sin((Math.PI * (i + 0.35)) / (bays + 0.7)) ** 0.5;
    for (const side of [-1.3, 1.3]) {
      // The feet spread by 5 percent for each metre of depth, so posts 10 deep stand half as far
      // out again as at the deck.
      rails.add(post([x, side * (1 + deep * 0.05), -deep], [x, side, 1.15], 'hide', 0.13, random));
      if (i < bays) {
        const next = 0.3 + ((i + 1) / bays) * (length - 0.6);
        // A brace up to the next post, just below the deck. It starts 4 down at most, or it would
        // become too steep over deep ground.
        rails.add(beam([x, side * 1.1, -Math.min(deep, 4)], [next, side * 1.05, -0.3], 'oak', 0.06));
      }
    }
    rails.add(beam([x, -1.35, -0.34], [x, 1.35, -0.34], 'oak', 0.09));
  }
  return { deck, rails };
}

/** Cloth over a pole, open to -y. */
export function tent(paint: Paint): Shape {
  const shape = new Shape();
  for (const side of [-1, 1]) {
    const cloth = new Shape();
    for (const [x, y, z] of [
      [side * 1.6, -1.8, 0],
      [side * 1.6, 1.8, 0],
      [0, 1.7, 1.95],
      [0, -2, 2.05],
    ])
      cloth.corner(x, y, z, paint, 0.6);
    cloth.quad(0, 1, 2, 3);
    // Mirroring x turns the order of the corners round, so this side is flipped to face outwards
    // like the other.
    if (side < 0) cloth.flip();
    // Each cloth is doubled with a darker, flipped copy, as one also sees the tent from within.
    shape.add(cloth, cloth.copy().flip().tone(-0.3));
  }
  const back = new Shape();
  for (const [x, y, z] of [
    [-1.6, 1.8, 0],
    [1.6, 1.8, 0],
    [0, 1.7, 1.95],
  ])
    back.corner(x, y, z, paint, 0.45);
  back.faces.push(0, 1, 2);
  shape.add(back, back.copy().flip());
  for (const y of [-1.9, 1.7]) shape.add(post([0, y, -0.2], [0, y, 2.2], 'oak', 0.05));
  return shape;
}

/** Stones around the logs of a fire. */
export function campfire(): Shape {
  const random = randomFrom(3);
  const shape = new Shape();
  for (let i = 0; i < 9; i++) {
    const angle = (i / 9) * 6.28;
    shape.add(
      blob([0.75 * Math.cos(angle), 0.75 * Math.sin(angle), 0.08], [0.2, 0.17, 0.17], {
        sides: 5,
        rows: 3,
        paint: 'stone',
      })
        .facet()
        .tone((random() - 0.5) * 0.2),
    );
  }
  for (let i = 0; i < 5; i++) {
    // 1.26 is about a fifth of a turn; the five logs lean together at one tip, 0.42 high.
    const angle = i * 1.26;
    shape.add(beam([0.5 * Math.cos(angle), 0.5 * Math.sin(angle), 0.05], [0, 0, 0.42], 'hide', 0.06));
  }
  return shape;
}

/** A trunk that fell long ago. */
export function fallenTrunk(seed: number): Plant {
  const random = randomFrom(seed);
  const length = 3 + 2 * random();
  const log = tube(
    [
      { at: [-length / 2, 0, 0.3], width: 0.42 },
      { at: [length / 2, 0, 0.25], width: 0.32 },
    ],
    { sides: 7, paint: 'hide', front: [0, 0, 1] },
  );
  for (const corner of log.corners.slice(-2)) Object.assign(corner, { paint: 'ash', tone: 0.5 });
  // Moss goes on the upper corners after the cut ends are painted, and before facet() parts the
  // corners, so that neighbouring faces share its edge.
  for (const corner of log.corners) if (corner.place.z > 0.45) Object.assign(corner, { paint: 'moss', tone: 0.55 });
  return { solid: dapple(log.facet(), random, 0.16) };
}

/** Mushrooms of one kind, from thumb to knee. One walks under their hats, and around their stems. */
export function mushrooms(seed: number, cap: Paint, size = 0.3): Plant {
  const random = randomFrom(seed);
  const [stems, hats] = [new Shape(), new Shape()];
  for (let i = 0; i < 5; i++) {
    const [x, y] = [(random() - 0.5) * size * 5, (random() - 0.5) * size * 5];
    // From 0.7 to 2.2 times the size: 0.21 to 0.66 with the default. Width and lean follow from
    // it, so small ones keep the same build.
    const high = size * (0.7 + 1.5 * random());
    const width = high * 0.62;
    const lean = (random() - 0.5) * 0.3 * high;
    stems.add(
      tube(
        [
          { at: [x, y, -0.1], width: width * 0.24 },
          { at: [x + lean, y, high], width: width * 0.17 },
        ],
        { sides: 5, paint: 'linen', start: false },
      ),
    );
    // The hat begins at 86 percent of the height and the stem ends at 100, so the end of the stem
    // is hidden inside.
    const hat = tube(
      [
        { at: [x + lean, y, high * 0.86], width },
        { at: [x + lean, y, high * 1.06], width: width * 0.78 },
      ],
      { sides: 7, paint: cap, start: -width * 0.12, end: width * 0.2 },
    );
    // Those that shine would look flat without it.
    hats.add(hat.light({ middle: 0.42 }).tone((random() - 0.5) * 0.2));
  }
  return { solid: stems, soft: hats };
}
