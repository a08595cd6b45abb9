/**
 * The Divud: a kitten that is mostly head. An outfit repaints all that is skinned, so only trunk and legs are; head and
 * tail hang on their bones, and keep the colour of the coat.
 */
import type { Paint } from '../palette';
import { pairOf } from '../rigs/pairOf';
import { Rig } from '../rigs/Rig';
import { blob } from '../shapes/blob';
import { limb } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';

/** These paints stand for the coat's colour, and for whatever the body's texture has. */
export const FUR: Paint = 'hide';
export const CLOTHED: Paint = 'thatch';

/** The skull: its middle, and half its width, depth and height. */
export const SKULL = { at: [0, -0.115, 0.275], size: [0.122, 0.1, 0.098] } as const;
const TAIL_JOINT: Place = [0, 0.19, 0.24];

const BONES = [
  ['hips', null, [0, 0.07, 0.14], [0, -0.02, 0.14]],
  ['chest', 'hips', [0, -0.01, 0.14], [0, -0.09, 0.17]],
  ['head', 'chest', [0, -0.09, 0.2], [0, -0.09, 0.34]],
  ['ear', 'head', [-0.08, -0.11, 0.34], [-0.1, -0.11, 0.43]],
  ['tail', 'hips', [0, 0.125, 0.165], TAIL_JOINT],
  ['tip', 'tail', TAIL_JOINT, [0, 0.19, 0.34]],
  ...pairOf([
    ['arm', 'chest', [0.045, -0.065, 0.125], [0.045, -0.065, 0]],
    ['leg', 'hips', [0.05, 0.08, 0.125], [0.05, 0.08, 0]],
  ]),
] as const;

/** The bone of each dummy, by the numbers that the wardrobe knows. All lie at the origin, so that what hangs on one is modelled in place. */
const DUMMY_BONES = ['head', 'chest', 'hips', 'tip', 'r_arm', 'chest', 'ear', 'l_arm', 'chest'];

export const KITTEN_RIG = new Rig(
  BONES.map(([name, parent, at, to]) => ({
    name,
    parent,
    at,
    along: [to[0] - at[0], to[1] - at[1], to[2] - at[2]],
    front: [1, 0, 0],
  })),
  DUMMY_BONES.map((parent, i) => ({ name: `p_0${i}`, parent, at: [0, 0, 0] })),
);

const tie = (shape: Shape, ...bones: string[]) => shape.bind(KITTEN_RIG.skin(bones, 0.03));
const SMOOTH = { sides: 12, rows: 8 };
const SOFT_LIGHT = { contrast: 0.16, fall: 0.14, middle: 0.44 };

/** Lays something that was modelled at the origin, facing south, onto the face: so many radians to its left, and up. */
export function onFace(shape: Shape, left: number, up: number, lift = 0): Shape {
  const [width, depth, height] = SKULL.size;
  const round = Math.cos(up);
  return shape
    .move(0, -lift, 0)
    .turn(-up, 0, left * (depth / width))
    .move(width * Math.sin(left) * round, -depth * Math.cos(left) * round, height * Math.sin(up))
    .move(...SKULL.at);
}

/** A lens that lies on a surface which faces south. */
const spot = (x: number, z: number, width: number, height: number, out: number, paint: Paint, tone: number) =>
  blob([0, 0, 0], [width, height, 0.005], { sides: 12, rows: 4, paint })
    .turn(Math.PI / 2)
    .move(x, -out, z)
    .tone(tone);

function eye(side: number): Shape {
  const ball = spot(0, 0, 0.026, 0.03, 0, 'ink', 0).add(
    spot(0, -0.002, 0.022, 0.025, 0.002, 'irisGold', 0).tone(({ z }) => 0.2 - 16 * z),
    spot(0, 0.003, 0.017, 0.02, 0.004, 'ink', -0.3),
    spot(0.007, 0.011, 0.0075, 0.0075, 0.008, 'snow', 0.5),
    spot(-0.008, -0.01, 0.0035, 0.0035, 0.006, 'snow', 0.5),
  );
  return onFace(ball, 0.46 * side, -0.03);
}

function head(): Shape {
  const skull = blob(SKULL.at, SKULL.size, { sides: 18, rows: 12, paint: FUR }).light(SOFT_LIGHT);
  const earOf = (size: number, y: number, paint: Paint) =>
    tube(
      [0.046, 0.038, 0.02].map((width, i) => ({
        at: [0, y, 0.036 * i * size],
        width: width * size,
        depth: 0.4 * width,
      })),
      { sides: 8, paint, end: 0.018 * size },
    )
      .light(SOFT_LIGHT)
      .turn(0.1, 0.42)
      .move(0.068, -0.115, 0.337);
  const tuft = (z: number) =>
    limb(
      [
        [0.1, -0.125, z],
        [0.142, -0.12, z - 0.012],
      ],
      [0.02, 0.002],
      FUR,
      5,
    ).light(SOFT_LIGHT);
  const whisker = (rise: number) =>
    limb(
      [
        [0.07, -0.192, 0.238 + 0.2 * rise],
        [0.16, -0.19, 0.238 + rise],
      ],
      [0.0013, 0.0007],
      'snow',
      3,
    ).tone(0.3);
  const muzzle = onFace(blob([0.014, 0, 0], [0.02, 0.013, 0.015], { paint: 'snow' }).tone(0.3).pair(), 0, -0.37);
  const stripe = (left: number, length: number) => onFace(spot(0, 0, 0.006, length, -0.002, FUR, -0.16), left, 0.62);
  return skull.add(
    earOf(1, 0, FUR)
      .add(earOf(0.72, -0.009, 'blossom'), tuft(0.262), tuft(0.238), whisker(0.012), whisker(-0.012))
      .pair(),
    onFace(spot(0, 0, 0.017, 0.009, -0.001, 'blossom', 0.05), 0.74, -0.34).pair(),
    onFace(blob([0, 0, 0], [0.009, 0.006, 0.006], { paint: 'rose' }).tone(0.4), 0, -0.25, 0.01),
    eye(1),
    eye(-1),
    muzzle,
    stripe(0, 0.022),
    stripe(0.28, 0.016).pair(),
  );
}

function tailPiece(from: Place, over: Place, to: Place, widths: readonly number[]): Shape {
  const ball = blob(to, [widths[2], widths[2], widths[2]], { sides: 8, rows: 6, paint: FUR });
  return limb([from, over, to], widths, FUR, 8).add(ball).light(SOFT_LIGHT);
}

/** What keeps the coat's colour, by its bone. */
export const FURRY_PARTS: Readonly<Record<string, () => Shape>> = {
  head,
  tail: () => tailPiece([0, 0.12, 0.16], [0, 0.17, 0.19], TAIL_JOINT, [0.017, 0.018, 0.02]),
  tip: () =>
    tailPiece(TAIL_JOINT, [0, 0.188, 0.28], [0, 0.2, 0.315], [0.02, 0.024, 0.025]).add(
      blob([0, 0.207, 0.328], [0.023, 0.024, 0.028], { sides: 8, rows: 6, paint: 'snow' }).tone(0.3),
    ),
};

export function body(): Shape {
  const rings = [
    [-0.115, 0.165, 0.04],
    [-0.085, 0.15, 0.066],
    [-0.04, 0.142, 0.074],
    [0.01, 0.138, 0.075],
    [0.06, 0.138, 0.078],
    [0.105, 0.138, 0.067],
    [0.135, 0.14, 0.038],
  ];
  const trunk = tube(
    rings.map(([y, z, width]) => ({ at: [0, y, z], width })),
    { sides: 14, front: [0, 0, 1], start: 0.01, end: 0.01 },
  );
  const legOf = (x: number, y: number, thigh: number) =>
    limb(
      [
        [x, y, 0.135],
        [x, y, 0.07],
        [x, y, 0.02],
      ],
      [thigh, 0.03, 0.025],
      CLOTHED,
      10,
    ).add(blob([x, y - 0.007, 0.02], [0.029, 0.036, 0.021], { ...SMOOTH, rows: 6 }));
  const legs = [1, -1].flatMap((side) => [
    tie(legOf(0.045 * side, -0.065, 0.029), side > 0 ? 'l_arm' : 'r_arm'),
    tie(
      legOf(0.05 * side, 0.08, 0.036).add(blob([0.05 * side, 0.078, 0.115], [0.037, 0.05, 0.052], SMOOTH)),
      side > 0 ? 'l_leg' : 'r_leg',
    ),
  ]);
  return tie(trunk, 'hips', 'chest')
    .add(...legs)
    .paint(CLOTHED)
    .light(SOFT_LIGHT);
}

/** All of it, tied to the skeleton. */
export const kitten = (): Shape =>
  new Shape().add(body(), ...Object.entries(FURRY_PARTS).map(([bone, shape]) => tie(shape(), bone)));

/** In one paint, for where no texture colours it. */
export function plainKitten(coat: Paint): Shape {
  const shape = kitten();
  for (const corner of shape.corners) if (corner.paint === FUR || corner.paint === CLOTHED) corner.paint = coat;
  return shape;
}
