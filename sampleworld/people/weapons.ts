/*
 * Puts together the shapes of what hands hold, each from a few simple solids joined with `add`.
 * Small helpers make the recurring pieces, and the tables place them by height along z and by
 * depth along y. Table entries are functions, so nothing is built until a caller asks for that
 * item. Single weapons and pairs are written to one model list by `arm` in peopleFiles, so a
 * number belongs in only one of those two tables; shields have a list of their own and count from
 * 1 again.
 */
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import { strand } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import { type Ring, tube } from '../shapes/tube';
import { lantern } from '../things/lantern';

/** A thing in a hand: the fist is at the origin, a blade points up, and what shoots points to the front, -y. */
export type Weapon = () => Shape;

/**
 * An upright shaft between two heights, narrowing to 92% of its width at `to`. A width of 0.0155
 * thus ends at about 0.0143, so swapping the heights would put the thin end at the bottom.
 */
const rod = (from: number, to: number, width: number, paint: Paint, sides = 7) =>
  tube(
    [
      { at: [0, 0, from], width },
      { at: [0, 0, to], width: width * 0.92 },
    ],
    { sides, paint, start: 0.004, end: 0.004 },
  ).light();

/**
 * The size is the same along all three axes, and the centre stays on the shaft's own line, so only
 * the height has to be told.
 */
const knob = (z: number, size: number, paint: Paint) =>
  blob([0, 0, z], [size, size, size], { sides: 7, paint }).light();

/** A flat blade: heights, how far its middle leans to the front, and half its width; thin across. */
function blade(
  rows: readonly (readonly [height: number, lean: number, width: number])[],
  paint: Paint,
  thick = 0.006,
): Shape {
  // The lean is negated because the front is -y: the Reedcutter's tip, with a lean of 0.096, lies
  // at y -0.096. The ring's `width` takes the thickness and its `depth` the row's width, which
  // turns the edge to the front and the flat to the side. Swapped, the blade would strike with its
  // flat.
  const rings = rows.map(
    ([height, lean, width]): Ring => ({ at: [0, -lean, height], width: thick, depth: width, square: 0 }),
  );
  return tube(rings, { sides: 6, paint, end: 0.01 }).facet().light({ contrast: 0.25, fall: 0.35, middle: 0.6 });
}

/**
 * Here `from` and `to` are the thicknesses at the first and the last place, not heights as in
 * `rod`. Where a `front` is given, it stands square or nearly so to the way the piece runs: x for
 * curves that rise and bend in depth, such as the bow's limbs, and z for those that lie level,
 * such as the crossbow's arms.
 */
const bough = (places: readonly Place[], from: number, to: number, paint: Paint, front?: Place) =>
  strand(places, from, to, { sides: 6, paint, front, start: 0.002, end: 0.002 });

/**
 * The width is fixed, whatever shaft it goes on. On the Reedcutter it is the whole handle, from
 * -0.075 to 0.06, so that the fist at the origin closes round it.
 */
const grip = (from: number, to: number, paint: Paint = 'saddle') => rod(from, to, 0.0155, paint);

/** Weapons by their item's number. */
export const WEAPONS: Readonly<Record<number, Weapon>> = {
  // Reedcutter
  1: () =>
    grip(-0.075, 0.06)
      .add(knob(-0.085, 0.021, 'bronze'))
      .add(box([0, -0.004, 0.07], [0.012, 0.05, 0.009], { paint: 'bronze' }).light())
      .add(
        blade(
          [
            [0.07, 0, 0.02],
            [0.22, -0.012, 0.024],
            [0.38, 0.004, 0.031],
            [0.5, 0.046, 0.027],
            [0.58, 0.096, 0.004],
          ],
          'steel',
        ),
      ),
  // Caulking Mallet
  2: () =>
    rod(-0.16, 0.36, 0.015, 'ash').add(
      tube(
        [-0.11, -0.1, 0.1, 0.11].map((y, i) => ({ at: [0, y, 0.38], width: i % 3 ? 0.054 : 0.046 })),
        { sides: 9, paint: 'oak', front: [0, 0, 1], start: 0.003, end: 0.003 },
      ).light(),
      ...[-0.065, 0.065].map((y) =>
        tube(
          [
            { at: [0, y - 0.011, 0.38], width: 0.058 },
            { at: [0, y + 0.011, 0.38], width: 0.058 },
          ],
          { sides: 9, paint: 'iron', front: [0, 0, 1] },
        ).light(),
      ),
    ),
  // Oarblade
  3: () =>
    rod(-0.34, 0.56, 0.017, 'ash')
      .add(grip(-0.3, 0.2, 'hide'), knob(-0.35, 0.026, 'iron'))
      .add(
        blade(
          [
            [0.5, 0, 0.02],
            [0.66, 0, 0.062],
            [1.05, 0, 0.082],
            [1.22, 0, 0.074],
            [1.27, 0, 0.04],
          ],
          'oak',
          0.013,
        ),
        blade(
          [
            [0.7, 0, 0.078],
            [1.05, 0, 0.098],
            [1.26, 0, 0.088],
            [1.34, 0, 0.03],
          ],
          'steel',
          0.005,
        ),
      ),
  // Eel Spear
  4: () =>
    rod(-0.85, 0.78, 0.0145, 'ash').add(
      grip(-0.16, 0.16, 'sand'),
      tube(
        [
          { at: [0, 0, 0.74], width: 0.02 },
          { at: [0, 0, 0.82], width: 0.024 },
        ],
        { paint: 'bronze' },
      ).light(),
      blade(
        [
          [0.8, 0, 0.011],
          [1.02, 0, 0.014],
          [1.1, 0, 0.002],
        ],
        'steel',
        0.01,
      ),
      ...[-1, 1].map((side) =>
        bough(
          [
            [0, 0, 0.82],
            [0, side * 0.062, 0.86],
            [0, side * 0.07, 0.96],
            [0, side * 0.058, 1.05],
          ],
          0.011,
          0.003,
          'steel',
          [1, 0, 0],
        ),
      ),
    ),
  // Woodwright's Axe
  5: () =>
    rod(-0.38, 0.56, 0.0175, 'oak')
      .add(grip(-0.34, -0.1, 'hide'), box([0, 0.02, 0.5], [0.022, 0.045, 0.035], { paint: 'iron' }).light())
      .add(
        blade(
          [
            [0.36, 0.17, 0.02],
            [0.4, 0.135, 0.062],
            [0.5, 0.105, 0.088],
            [0.6, 0.14, 0.07],
            [0.66, 0.185, 0.018],
          ],
          'steel',
          0.011,
        ),
      ),
  // Willow Bow, in the left hand
  6: () => {
    // `side` is 1 for the upper limb and -1 for the lower; it only multiplies the heights, so both
    // bend alike. Each goes forward to y -0.03, then back to 0.12 near its tip. They start 0.06
    // from the middle, and the grip from -0.07 to 0.07 bridges the gap between them.
    const limb = (side: number) =>
      bough(
        [
          [0, 0, side * 0.06],
          [0, -0.03, side * 0.25],
          [0, 0.03, side * 0.5],
          [0, 0.12, side * 0.66],
          [0, 0.11, side * 0.73],
        ],
        0.016,
        0.007,
        'ash',
        [1, 0, 0],
      );
    // The string is moved on its own, before it is added. Its ends, 0.71 up and down, meet the
    // limbs where these lie at about y 0.113, so a change to the limbs' last two places needs a
    // new length or offset here. The hand is not chosen here: `arm` in peopleFiles picks the left
    // one by the number 6.
    return limb(1).add(
      limb(-1),
      grip(-0.07, 0.07),
      rod(-0.71, 0.71, 0.0022, 'linen', 4).move(0, 0.112, 0),
      knob(0.09, 0.021, 'moss'),
      knob(-0.09, 0.021, 'moss'),
    );
  },
  // Spark Pistol
  7: () =>
    tube(
      [0.06, 0.04, -0.05, -0.2, -0.24, -0.25].map((y, i) => ({
        at: [0, y, 0.055],
        width: [0.012, 0.026, 0.024, 0.016, 0.024, 0.024][i],
      })),
      { sides: 8, paint: 'iron', front: [0, 0, 1] },
    )
      .light()
      .add(
        bough(
          [
            [0, 0.02, 0.05],
            [0, 0.026, 0],
            [0, 0.05, -0.05],
          ],
          0.019,
          0.022,
          'oak',
        ),
        tube(
          [
            { at: [0, -0.09, 0.055], width: 0.027 },
            { at: [0, -0.11, 0.055], width: 0.027 },
          ],
          { paint: 'bronze', front: [0, 0, 1] },
        ).light(),
        blob([0, 0.01, 0.092], [0.013, 0.018, 0.018], { paint: 'lamp' }).light(),
      ),
  // Heron Staff
  8: () =>
    rod(-0.72, 0.7, 0.015, 'ash').add(
      grip(-0.12, 0.12, 'lake'),
      bough(
        [
          [0, 0, 0.68],
          [0, 0.05, 0.78],
          [0, 0.03, 0.88],
          [0, -0.05, 0.93],
        ],
        0.017,
        0.014,
        'snow',
      ),
      blob([0, -0.07, 0.935], [0.024, 0.036, 0.024], { sides: 7, paint: 'snow' }).light(),
      bough(
        [
          [0, -0.095, 0.935],
          [0, -0.15, 0.925],
          [0, -0.2, 0.91],
        ],
        0.011,
        0.002,
        'gold',
      ),
      blob([0, -0.01, 0.815], [0.03, 0.03, 0.036], { sides: 6, rows: 4, paint: 'frost' }).facet().light(),
      ...[-1, 1].map((side) => blob([side * 0.0225, -0.08, 0.945], [0.005, 0.006, 0.006], { paint: 'ink' })),
    ),
  // Lantern Wand
  9: () =>
    rod(-0.11, 0.3, 0.011, 'oak').add(
      grip(-0.1, 0.06, 'hide'),
      bough(
        [
          [0, 0, 0.29],
          [0, -0.03, 0.36],
          [0, -0.08, 0.38],
          [0, -0.1, 0.36],
        ],
        0.01,
        0.007,
        'bronze',
      ),
      ...lantern(0.03, [0, -0.1, 0.3]),
    ),
  // Crossbow: the Cormorant
  11: () =>
    box([0, -0.09, 0.03], [0.018, 0.27, 0.018], { paint: 'oak' })
      .light()
      .add(
        bough(
          [
            [0, 0.07, 0.03],
            [0, 0.1, -0.01],
            [0, 0.17, -0.02],
          ],
          0.022,
          0.026,
          'oak',
        ),
        bough(
          [
            [0, 0, 0.02],
            [0, 0.02, -0.05],
          ],
          0.016,
          0.016,
          'saddle',
        ),
        ...[-1, 1].map((side) =>
          bough(
            [
              [0, -0.33, 0.04],
              [side * 0.14, -0.34, 0.04],
              [side * 0.26, -0.27, 0.04],
              [side * 0.31, -0.2, 0.045],
            ],
            0.015,
            0.006,
            'night',
            [0, 0, 1],
          ),
        ),
        ...[-1, 1].map((side) =>
          bough(
            [
              [side * 0.3, -0.205, 0.045],
              [0, -0.06, 0.05],
            ],
            0.002,
            0.002,
            'linen',
            [0, 0, 1],
          ),
        ),
        bough(
          [
            [0, -0.05, 0.052],
            [0, -0.4, 0.052],
          ],
          0.004,
          0.004,
          'ash',
          [0, 0, 1],
        ),
        blob([0, -0.37, 0.045], [0.025, 0.045, 0.025], { paint: 'gold' }).light(),
      ),
  // Harpoon Thrower
  12: () => {
    // Lays a tube along y instead of upright, 0.1 above the fist. More negative places are nearer
    // the muzzle.
    const barrel = (rings: readonly (readonly [y: number, width: number])[], paint: Paint) =>
      tube(
        rings.map(([y, width]) => ({ at: [0, y, 0.1], width })),
        { sides: 10, paint, front: [0, 0, 1] },
      ).light();
    // A band 0.028 long round a place on the barrel. It has to be wider than the barrel there to
    // show: at y 0.04 the barrel is about 0.051 wide and the hoop 0.057.
    const hoop = (y: number, width: number) =>
      barrel(
        [
          [y + 0.014, width],
          [y - 0.014, width],
        ],
        'iron',
      );
    // The bronze barrel flares to 0.066 at its mouth, y -0.44. The ink piece is only 0.052 wide,
    // so a bronze edge stays round the dark bore, and it reaches 0.003 further forward so that the
    // two faces don't lie in one plane. The harpoon's shaft starts at the mouth and runs 0.03 into
    // its head, which leaves no gap between them.
    return barrel(
      [
        [0.12, 0.03],
        [0.09, 0.052],
        [-0.34, 0.044],
        [-0.44, 0.066],
      ],
      'bronze',
    ).add(
      grip(-0.06, 0.06),
      hoop(0.04, 0.057),
      hoop(-0.26, 0.052),
      barrel(
        [
          [-0.44, 0.052],
          [-0.443, 0.052],
        ],
        'ink',
      ),
      barrel(
        [
          [-0.44, 0.009],
          [-0.58, 0.009],
        ],
        'ash',
      ),
      barrel(
        [
          [-0.55, 0.03],
          [-0.68, 0.002],
        ],
        'steel',
      ),
      blob([0, -0.13, 0.04], [0.026, 0.06, 0.04], { sides: 8, paint: 'sand' }).light(),
    );
  },
};

/** Weapons of which each hand holds one. */
export const PAIRS: Readonly<Record<number, Weapon>> = {
  // Twin Minnows
  13: () =>
    grip(-0.06, 0.055, 'lake').add(
      blade(
        [
          [-0.125, 0, 0.04],
          [-0.06, 0, 0.01],
        ],
        'gold',
      ),
      box([0, 0, 0.062], [0.011, 0.034, 0.007], { paint: 'gold' }).light(),
      blade(
        [
          [0.065, 0, 0.016],
          [0.2, 0, 0.028],
          [0.34, 0, 0.03],
          [0.45, 0, 0.004],
        ],
        'steel',
      ),
    ),
  // Otter Claws
  10: () =>
    box([0, -0.035, 0], [0.02, 0.014, 0.05], { paint: 'saddle' })
      .light()
      .add(
        ...[-0.032, 0, 0.032].map((z) =>
          bough(
            [
              [0, -0.04, z],
              [-0.012, -0.13, z * 1.15],
              [0.014, -0.22, z * 1.25],
            ],
            0.0085,
            0.0015,
            'steel',
            [0, 0, 1],
          ),
        ),
      ),
};

/** Shields by their item's number: worn on the forearm, facing -y. */
export const SHIELDS: Readonly<Record<number, Weapon>> = {
  // Barrel Lid
  1: () =>
    disc(0.255, 0.014, 'oak').add(
      ...[-0.17, -0.085, 0, 0.085, 0.17].map((x) =>
        box([x, -0.068, 0], [0.003, 0.002, Math.sqrt(0.235 ** 2 - x * x)], { paint: 'hide' }).light(),
      ),
      rim(0.26, 0.014, 'iron'),
      blob([0, -0.07, 0], [0.06, 0.035, 0.06], { sides: 9, paint: 'iron' }).light(),
    ),
  // Lakeglass Shield
  2: () => {
    // Pairs of x and z for one side, from the top down to the point. The last x has to be 0, or
    // the two sides would not meet at the bottom.
    const outline = [
      [0.03, 0.34],
      [0.2, 0.27],
      [0.235, 0.06],
      [0.16, -0.2],
      [0, -0.42],
    ] as const;
    // One layer of the shield: `grow` scales the outline about the origin, `y` is the depth of its
    // edge, and `bulge` is how far the middle stands in front of that edge.
    const half = (grow: number, y: number, paint: Paint, bulge: number) => {
      const shape = new Shape();
      const middle = shape.corner(0, y - bulge, 0.02, paint);
      // The point at the top is put before the outline; with x 0 at both ends, scaling keeps them
      // on the middle line.
      const points = [[0, 0.36], ...outline].map(([x, z]) => shape.corner(x * grow, y, z * grow, paint));
      // A fan of triangles round the middle, three entries each: six points give five. The last
      // point isn't joined to the first, since both lie on the line where the other side takes
      // over.
      for (let i = 0; i + 1 < points.length; i++) shape.faces.push(middle, points[i], points[i + 1]);
      // Only the side with x from 0 upwards has been laid out; `pair` is what supplies the other.
      return shape.facet().pair().light({ contrast: 0.5, fall: 0.4 });
    };
    // The layers are kept apart by depth. In the middle, gold lies at y -0.09 and frost at -0.122;
    // at the frost's edge the gold is at about -0.0495 and the frost at -0.052, so the frost stays
    // in front and a gold border shows round it. The iron shares the gold's edge but bulges less,
    // and is flipped to face the arm.
    return half(1, -0.045, 'gold', 0.045).add(half(0.9, -0.052, 'frost', 0.07), half(1, -0.045, 'iron', 0.04).flip());
  },
};

/**
 * A round board across y, from -0.036 to -0.064 when `thick` is 0.014. The lid's dark seams sit at
 * -0.068 to show on its front. Being a constant below the tables, it can be used only once the
 * module has loaded, so a table entry must stay a function and not call it at once.
 */
const disc = (size: number, thick: number, paint: Paint) =>
  tube(
    [
      { at: [0, -0.05 + thick, 0], width: size },
      { at: [0, -0.05 - thick, 0], width: size },
    ],
    { sides: 18, paint, front: [0, 0, 1] },
  ).light();

/**
 * Four rings draw the hoop's section: in to out at the back, forward, then in again at the front.
 * With 0.26 and 0.014 the front lip lies at y -0.068, 0.004 ahead of the board, and reaches in to
 * 0.238, over the board's edge at 0.255. Both ends are left open, as a closed front would hide the
 * wood.
 */
const rim = (size: number, thick: number, paint: Paint) =>
  tube(
    [
      { at: [0, -0.05 + thick, 0], width: size - 0.02 },
      { at: [0, -0.05 + thick, 0], width: size },
      { at: [0, -0.054 - thick, 0], width: size },
      { at: [0, -0.054 - thick, 0], width: size - 0.022 },
    ],
    { sides: 18, paint, front: [0, 0, 1], start: false, end: false },
  ).light();
