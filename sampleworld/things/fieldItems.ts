/*
 * Builds the small things that lie on the ground, from a few helpers for rods, sacks, bundles,
 * crates and coins. `FIELD_ITEMS` is read by position, so an entry put in or taken out in the
 * middle gives every later kind another look. Its entries are functions, and a shape is made only
 * when one is called. Heights count from the ground at z 0.
 */
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { lantern } from './lantern';

/**
 * Without `last` the rod keeps its width; the blade passes a smaller one to run to a point. The
 * front leans a little off the upright, so it doesn't fall in line with a rod that stands straight
 * up, such as the flask's neck.
 */
export const rod = (from: Place, to: Place, width: number, paint: Paint, last = width) =>
  tube(
    [
      { at: from, width },
      { at: to, width: last },
    ],
    { sides: 7, paint, front: [0.1, 0.2, 1], start: 0.003, end: 0.003 },
  ).light();

/**
 * The neck is narrowest at 0.22, and the tie sits around that place. At its lower edge, 0.207, the
 * neck is about 0.042 wide and the tie 0.045, so the tie just shows outside the cloth.
 */
export const sack = (paint: Paint, tie: Paint): Shape =>
  blob([0, 0, 0.1], [0.13, 0.12, 0.11], { sides: 9, rows: 6, paint })
    .light()
    .add(
      tube(
        [
          { at: [0, 0, 0.18], width: 0.06 },
          { at: [0, 0, 0.22], width: 0.034 },
          { at: [0, 0, 0.27], width: 0.06 },
        ],
        { sides: 9, paint },
      ).light(),
      tube(
        [
          { at: [0, 0, 0.207], width: 0.045 },
          { at: [0, 0, 0.232], width: 0.045 },
        ],
        { sides: 9, paint: tie },
      ).light(),
    );

/** A folded piece of clothing with a ribbon around it. */
export const bundle = (paint: Paint, ribbon: Paint) =>
  box([0, 0, 0.045], [0.16, 0.12, 0.04], { paint, taper: 0.94 })
    .light()
    .add(
      box([0.01, 0, 0.105], [0.145, 0.11, 0.022], { paint, taper: 0.92 }).light(),
      box([0, 0, 0.066], [0.022, 0.127, 0.066], { paint: ribbon }).light(),
      blob([0, -0.03, 0.14], [0.04, 0.022, 0.018], { sides: 7, paint: ribbon }).light(),
    );

/**
 * The size is half an edge, and the middle lies that high, so the crate stands on the ground: 0.13
 * makes one 0.26 wide. The posts on the upright edges stick out 0.008 at both ends.
 */
export const crate = (size: number, paint: Paint) =>
  box([0, 0, size], [size, size, size], { paint })
    .light()
    .add(
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((y) => box([x * size, y * size, size], [0.016, 0.016, size + 0.008], { paint: 'hide' }).light()),
      ),
    );

export const coins = () =>
  new Shape().add(
    ...Array.from({ length: 9 }, (_, i) => {
      // Steps of 2.4 radians, close to the golden angle, with the root of the number as distance
      // spread the coins evenly without rows. The first lies in the middle, the last about 0.087
      // out.
      const [x, y] = [0.075 * Math.cos(i * 2.4) * Math.sqrt(i / 6), 0.075 * Math.sin(i * 2.4) * Math.sqrt(i / 6)];
      // The first four, nearest the middle, make a second layer. The lower coins reach from 0.003
      // to 0.021, and the upper ones begin just there.
      const z = i < 4 ? 0.03 : 0.012;
      return tube(
        [
          { at: [x, y, z - 0.009], width: 0.042 },
          { at: [x + 0.004, y, z + 0.009], width: 0.042 },
        ],
        { sides: 10, paint: 'gold' },
      ).light();
    }),
  );

/** What lies on the ground for an item, by its kind; 0 is money. */
export const FIELD_ITEMS: readonly (() => Shape)[] = [
  () => coins().scale(1.5),
  () => bundle('snow', 'gold'),
  () => bundle('wheat', 'ember'),
  () => bundle('linen', 'lake'),
  () => bundle('sand', 'saddle'),
  () => bundle('saddle', 'sand'),
  () => sack('ash', 'moss'),
  // A jewel in its shell.
  () =>
    blob([0, 0, 0.05], [0.1, 0.09, 0.04], { sides: 9, paint: 'snow' })
      .light()
      .add(blob([0, 0, 0.1], [0.036, 0.036, 0.036], { sides: 7, rows: 4, paint: 'charm' }).facet().light()),
  // A blade in a stone's shade.
  () =>
    rod([-0.24, 0.02, 0.04], [0.28, -0.02, 0.06], 0.02, 'steel', 0.005).add(
      rod([-0.34, 0.03, 0.035], [-0.24, 0.02, 0.04], 0.018, 'saddle'),
      rod([-0.235, 0.09, 0.04], [-0.245, -0.05, 0.04], 0.014, 'bronze'),
    ),
  () =>
    tube(
      [
        { at: [0, 0, 0.02], width: 0.19 },
        { at: [0, 0, 0.05], width: 0.17 },
        { at: [0, 0, 0.07], width: 0.06 },
      ],
      { sides: 12, paint: 'oak' },
    )
      .light()
      .add(blob([0, 0, 0.07], [0.05, 0.05, 0.03], { paint: 'iron' }).light()),
  // A flask.
  () =>
    blob([0, 0, 0.08], [0.075, 0.075, 0.08], { sides: 9, rows: 6, paint: 'frost' })
      .light()
      .add(rod([0, 0, 0.14], [0, 0, 0.21], 0.024, 'frost'), rod([0, 0, 0.2], [0, 0, 0.235], 0.02, 'oak')),
  () =>
    blob([0, 0, 0.09], [0.065, 0.065, 0.09], { sides: 6, rows: 4, paint: 'charm' })
      .facet()
      .light({ contrast: 0.3, middle: 0.65 }),
  () => sack('sand', 'saddle'),
  // A letter.
  () =>
    box([0, 0, 0.016], [0.13, 0.085, 0.01], { paint: 'linen' })
      .light()
      .add(blob([0, -0.01, 0.028], [0.026, 0.026, 0.01], { sides: 9, paint: 'ember' }).light()),
  () => crate(0.13, 'oak'),
  () => new Shape().add(...lantern(0.11, [0, 0, 0.15])),
];
