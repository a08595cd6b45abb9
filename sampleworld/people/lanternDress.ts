/*
 * Builds a costume whose head is a lit paper lantern with a face, and joins it to a body, hands
 * and feet made for the same gender. The lantern's parts are placed around one height taken from
 * the build, gathered in a single shape and tied to the head bone before the rest is added.
 */
import { blob } from '../shapes/blob';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { AVATAR_RIGS, BUILDS } from './avatarRigs';
import { body } from './body';
import { feet } from './feet';
import type { Gender } from './figure';
import { hands } from './hands';

/** A costume from head to toe: on the Lantern Feast people are lanterns themselves. */
export function lanternDress(gender: Gender): Shape {
  const head = BUILDS[gender].head + 0.165;
  const rig = AVATAR_RIGS[gender];
  const paper = tube(
    [-0.19, -0.175, -0.1, 0, 0.1, 0.175, 0.19].map((z, i) => ({
      at: [0, 0, head + z],
      width: [0.09, 0.125, 0.2, 0.225, 0.2, 0.125, 0.09][i],
    })),
    { sides: 16, paint: 'lamp' },
  ).light({ contrast: 0.04, fall: -0.25, middle: 0.72 });
  // The ribs stand at most 0.003 proud of the paper, 0.203 against 0.2 and 0.2275 against 0.225,
  // so that they show in front of it.
  const ribs = [-0.1, 0, 0.1].map((z, i) =>
    tube(
      [-0.006, 0.006].map((lift) => ({ at: [0, 0, head + z + lift], width: [0.203, 0.2275, 0.203][i] })),
      { sides: 16, paint: 'ember', start: false, end: false },
    ).light(),
  );
  const caps = [-1, 1].map((end) =>
    tube(
      [0.185, 0.2, 0.225].map((z, i) => ({ at: [0, 0, head + end * z], width: [0.105, 0.1, 0.07][i] })),
      { sides: 12, paint: 'ember' },
    ),
  );
  // This cap's rings run downward while the other's run upward, which turns its faces the opposite
  // way; flipping sets them right.
  caps[0].flip();
  const eye = blob([0.075, -0.205, head + 0.045], [0.02, 0.012, 0.034], { sides: 8, paint: 'ink' });
  const smile = tube(
    [-0.07, -0.035, 0, 0.035, 0.07].map((x) => ({
      at: [x, -0.2 - 0.02 * (1 - (x / 0.07) ** 2), head - 0.075 + 6 * x * x],
      width: 0.007,
    })),
    { sides: 6, paint: 'ink', front: [0, 0, 1] },
  );
  const tassel = tube(
    [
      { at: [0, 0, head + 0.22], width: 0.01 },
      { at: [0, 0.03, head + 0.29], width: 0.012 },
      { at: [0.02, 0.06, head + 0.31], width: 0.018 },
    ],
    { sides: 6, paint: 'gold' },
  );
  const mask = new Shape().add(paper, ...ribs, ...caps.map((cap) => cap.light()), eye.pair(), smile, tassel.light());
  // Binding comes before the other parts join, so the full weight on the head bone goes to the
  // lantern alone.
  mask.bind(() => [[rig.number('b1_head'), 1]]);
  return mask.add(
    body(gender, {
      shirt: 'ember',
      trousers: 'ember',
      belt: 'gold',
      buckle: 'lamp',
      hem: 0.62,
      trim: 'gold',
      wide: true,
    }),
    hands(gender, { sleeve: 'linen', hand: 'linen' }),
    feet(gender, { boot: 'ember', sole: 'gold', cuff: 'gold', height: 0.3 }),
  );
}
