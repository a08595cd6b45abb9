/*
 * Models things worn on the back in the body's axes, with the point they hang from as origin: x to
 * the left, y to the back, z up. Parts are built and coloured on their own and then joined, and a
 * part that has a twin is built for one side and doubled by pair(). ontoBack comes last, because
 * it turns the finished whole into the axes of the point; a part added after it would lie askew.
 * That turn is a pure rotation without shift or mirroring, so faces keep the side they look to.
 */
import * as THREE from 'three';
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { drape } from '../shapes/drape';
import { strand } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { lantern } from '../things/lantern';

/** From the body's axes to those of the point on the back, where x is up, y is forward and z runs to the left. */
export const ontoBack = (shape: Shape) =>
  shape.transform(new THREE.Matrix4().set(0, 0, 1, 0, 0, -1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1));

/** Wicker Basket, with what a market day leaves in it. */
export function basket(): Shape {
  const weave = drape(
    [
      { at: [0, 0.14, 0.13], width: 0.15, depth: 0.115 },
      { at: [0, 0.14, 0.0], width: 0.142, depth: 0.108 },
      { at: [0, 0.14, -0.24], width: 0.112, depth: 0.085 },
    ],
    { sides: 14, paint: 'ash' },
  );
  // The middle ring stands out by 0.01, which gives the hoop a ridge. The widths passed in below
  // follow the weave's taper: at -0.08 the weave is about 0.132 wide and the hoop 0.135, so a
  // change to one needs the other.
  const hoop = (z: number, width: number, paint: Paint) =>
    tube(
      [z - 0.012, z, z + 0.012].map((height, i) => ({
        at: [0, 0.14, height],
        width: width + (i === 1 ? 0.01 : 0),
        depth: width * 0.77 + (i === 1 ? 0.01 : 0),
      })),
      { sides: 14, paint, start: false, end: false },
    ).light();
  const bottom = blob([0, 0.14, -0.235], [0.108, 0.082, 0.02], { sides: 14, rows: 4, paint: 'oak' }).light();
  const goods = [
    blob([-0.06, 0.13, 0.12], [0.06, 0.055, 0.055], { sides: 7, paint: 'ember' }),
    blob([0.05, 0.1, 0.125], [0.055, 0.05, 0.05], { sides: 7, paint: 'moss' }),
    blob([0.04, 0.18, 0.115], [0.06, 0.05, 0.05], { sides: 7, paint: 'wheat' }),
    tube(
      [
        { at: [-0.03, 0.19, 0.06], width: 0.02 },
        { at: [-0.05, 0.2, 0.26], width: 0.022 },
        { at: [-0.055, 0.2, 0.29], width: 0.01 },
      ],
      { sides: 7, paint: 'sand' },
    ),
  ];
  // It starts on the basket's front wall: at x 0.085 the weave's oval reaches forward to a y of
  // about 0.045.
  const strap = tube(
    [
      { at: [0.085, 0.045, 0.1], width: 0.017, depth: 0.006 },
      { at: [0.1, -0.04, 0.12], width: 0.017, depth: 0.006 },
      { at: [0.11, -0.1, 0.09], width: 0.017, depth: 0.006 },
    ],
    { sides: 6, paint: 'saddle', front: [0, 0, 1] },
  );
  return ontoBack(
    weave.add(
      bottom,
      hoop(0.12, 0.15, 'sand'),
      hoop(-0.08, 0.135, 'saddle'),
      hoop(-0.22, 0.115, 'sand'),
      strap.pair().light(),
      ...goods.map((shape) => shape.light()),
    ),
  );
}

/** Dragonfly Wings: two long pairs, thin as glass. */
export function wings(): Shape {
  const wing = (rise: number, length: number, width: number): Shape => {
    const shape = new Shape();
    const [c, s] = [Math.cos(rise), Math.sin(rise)];
    const steps = 7;
    for (let i = 0; i <= steps; i++) {
      const t = i / steps;
      // The width swells and shrinks along the wing: about a third of it at the root, all of it at
      // t = 0.4, a tenth at the tip.
      const half = width * Math.sin(Math.PI * Math.min(0.97, 0.06 + t * 0.9) ** 0.8);
      // Three corners a step: two edges and, a little off the middle, a vein that the lower tone
      // draws darker.
      for (const edge of [1, 0.15, -1]) {
        const [along, across] = [0.03 + t * length, edge * half];
        const tone = edge === 0.15 ? 0.35 : 0.55 + 0.4 * t;
        // Turned by the rise in the plane of x and z, while the square of t bends the wing
        // backwards, slowly at first and by 0.14 at the tip.
        shape.corner(along * c - across * s, t * t * 0.14, along * s + across * c, 'frost', tone);
      }
    }
    for (let i = 0; i < steps; i++) {
      // Corners are numbered three to a step, so the same place one step further out is 3 higher.
      for (const row of [0, 1]) shape.quad(3 * i + row, 3 * i + row + 1, 3 * i + row + 4, 3 * i + row + 3);
    }
    return shape;
  };
  return ontoBack(
    wing(0.5, 0.78, 0.085)
      .add(wing(-0.12, 0.6, 0.075))
      .pair(),
  );
}

/** What the wings are fastened with. */
export function wingClasp(): Shape {
  // The frost stone reaches back to 0.038 and the gold only to 0.03, so the stone shows.
  const clasp = blob([0, 0, 0.01], [0.04, 0.03, 0.05], { sides: 8, paint: 'gold' })
    .light()
    .add(blob([0, 0.024, 0.01], [0.022, 0.014, 0.028], { sides: 6, rows: 4, paint: 'frost' }).facet().light());
  return ontoBack(clasp);
}

/**
 * This one front serves poles along x, upright poles and the bent rod alike, since it is parallel
 * to none of them.
 */
const pole = (places: readonly Place[], width: number, paint: Paint) =>
  strand(places, width, width, { sides: 6, paint, front: [0.2, -1, 0.1] });

/** Wayfarer's Pack: a bedroll on top, and a lantern on a willow rod. */
export function pack(): Shape {
  // Only the first and last ring have an i divisible by 3; they are narrower and round off the
  // bag's ends.
  const bag = tube(
    [-0.26, -0.22, 0.04, 0.1].map((z, i) => ({
      at: [0, 0.13, z],
      width: i % 3 ? 0.15 : 0.12,
      depth: 0.09,
      square: 0.5,
    })),
    { sides: 12, paint: 'saddle' },
  ).light();
  // The lantern below hangs at the x and y of the last place, 0.12 under it; move both together.
  const rod = [
    [-0.16, 0.2, -0.2],
    [-0.22, 0.22, 0.45],
    [-0.28, 0.23, 0.7],
    [-0.38, 0.24, 0.78],
    [-0.46, 0.25, 0.74],
  ] as const;
  return ontoBack(
    bag.add(
      blob([0, 0.22, -0.12], [0.09, 0.04, 0.08], { paint: 'hide' }).light(),
      pole(
        [
          [-0.22, 0.16, 0.16],
          [0.22, 0.16, 0.16],
        ],
        0.07,
        'moss',
      ),
      pole(
        [
          [0.09, 0.16, 0.16],
          [0.12, 0.16, 0.16],
        ],
        0.076,
        'sand',
      ).pair(),
      pole(rod, 0.011, 'ash'),
      ...lantern(0.06, [-0.46, 0.25, 0.62]),
    ),
  );
}

/** Warden's Banner: a swallow-tailed flag with the lamp of Willowmere, high over the head. */
export function banner(): Shape {
  const [half, top] = [0.19, 1.12];
  const cloth = new Shape();
  for (let row = 0; row <= 4; row++) {
    for (const across of [-1, 0, 1]) {
      // Only the middle of the last row is raised, to 0.58 between two tips at 0.44, which cuts
      // the swallow's tail.
      const notch = row === 4 && across === 0 ? 0.14 : 0;
      cloth.corner(
        across * half,
        0.17 + 0.003 * row ** 2,
        top - 0.17 * row + notch,
        'lake',
        0.8 - 0.12 * row - 0.1 * across,
      );
    }
    // Row 0 has no row above to join, so quads start with row 1, two to a row.
    if (row > 0) for (const left of [3 * row, 3 * row + 1]) cloth.quad(left - 3, left, left + 1, left - 2);
  }
  // At this height the cloth has a y of about 0.178, so the badge sits in the middle of it and
  // stands out on both sides.
  const badge = blob([0, 0.178, top - 0.26], [0.1, 0.022, 0.15], { sides: 4, rows: 2, paint: 'gold' })
    .facet()
    .light({ middle: 0.7 });
  // The cloth goes in twice, as built and flipped, to be seen from before and behind. The copy is
  // taken before the flip is called.
  return ontoBack(
    cloth.copy().add(
      cloth.flip(),
      badge,
      pole(
        [
          [0, 0.06, -0.28],
          [0, 0.13, 0.4],
          [0, 0.15, top + 0.06],
        ],
        0.012,
        'oak',
      ),
      pole(
        [
          [-half - 0.03, 0.165, top],
          [half + 0.03, 0.165, top],
        ],
        0.013,
        'gold',
      ),
      blob([0, 0.15, top + 0.11], [0.03, 0.03, 0.08], { sides: 4, rows: 2, paint: 'gold' })
        .facet()
        .light(),
      blob([0, 0.06, -0.04], [0.06, 0.035, 0.11], { paint: 'steel' }).light(),
    ),
  );
}
