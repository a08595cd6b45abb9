/*
 * Shapes, skeleton and motions of the carts and the skiff, all computed. `AXLES` gives the wheel
 * bones, and these feed the rig, both kinds of motion and the wheels, so a hub that is moved there
 * moves everywhere. Each entry of `CART_PARTS` builds its shape when it is called and binds it to
 * bones of `CART_RIG`: bodies, engines and the back seat to the frame, each wheel to its own bone.
 * The bow points to negative y, and z is up.
 */
import {
  BACK_SEAT_DUMMY,
  BACK_SEAT_FALLBACK,
  CART_SEAT_DUMMY,
  CART_SEAT_FALLBACK,
} from '#src/pawns/avatar/riding/cart/const';
import type { Paint } from '../palette';
import { Puppet, turned } from '../rigs/Puppet';
import { type BonePlan, Rig } from '../rigs/Rig';
import { ball } from '../shapes/blob';
import { box } from '../shapes/box';
import { plume, spike, strand } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';

/**
 * Half the distance between the hubs, the place along the cart, and the height of the hub. The
 * height is also the size that `wheels` hands on, so a mill wheel on a hub 0.4 up just reaches the
 * ground.
 */
const AXLES = { front: [0.6, -0.72, 0.33], back: [0.62, 0.85, 0.4] } as const;
/**
 * The pipe of `kettle` ends here, and points 3 and 4 of the rig are this place and its mirror
 * image.
 */
const EXHAUST: Place = [0.3, 1.48, 0.62];

const wheelBones = Object.entries(AXLES).flatMap(([axle, [x, y, z]]): BonePlan[] =>
  [1, -1].map((side) => ({
    name: `${side > 0 ? 'l' : 'r'}_${axle}`,
    parent: 'frame',
    at: [side * x, y, z],
    along: [0, 0, 1],
  })),
);

/**
 * Keyed from zero, while the names of the points count from one: key 3 becomes p_cart04.
 */
const POINTS: Readonly<Record<number, Place>> = {
  [CART_SEAT_DUMMY]: CART_SEAT_FALLBACK,
  3: EXHAUST,
  4: [-EXHAUST[0], EXHAUST[1], EXHAUST[2]],
  [BACK_SEAT_DUMMY]: BACK_SEAT_FALLBACK,
};

/**
 * The frame has to stay the first bone, because `onFrame` binds to number 0. Points without a
 * place of their own are filled in at the middle, so that the later ones keep their numbers.
 */
export const CART_RIG = new Rig(
  [{ name: 'frame', parent: null, at: [0, 0, 0.45], along: [0, 0, 1] }, ...wheelBones],
  Array.from({ length: BACK_SEAT_DUMMY + 1 }, (_, i) => ({
    name: `p_cart${String(i + 1).padStart(2, '0')}`,
    parent: 'frame',
    at: POINTS[i] ?? [0, 0, 0.6],
  })),
);

/** A cart trembles where it stands, and its wheels turn where it goes. The skiff floats. */
export const CART_MOTIONS = {
  CART01_STOP: roll(0),
  CART01_MOVE: roll(1),
  SKIFF_STOP: float(1),
  SKIFF_MOVE: float(4),
};

/**
 * Takes the turns of the wheels in one loop of 0.4 seconds. It must be a whole number, or the
 * wheels would jump where the loop starts again.
 */
function roll(turns: number) {
  const puppet = new Puppet(CART_RIG);
  return puppet.film({ seconds: 0.4, loops: true }, (part) => {
    // Two tremors to one sway, both in whole waves, so the last pose meets the first. The sway
    // grows from 0.15 degrees at rest to 0.65 on the move.
    const shake = Math.sin(part * 4 * Math.PI);
    puppet.turn('frame', turned(0.2 * shake, 0.5 * Math.sin(part * 2 * Math.PI) * (0.3 + turns), 0));
    for (const { name } of wheelBones) puppet.turn(name, turned(360 * part * turns, 0, 0));
    puppet.place.z += 0.003 * shake * (1 + 2 * turns);
  });
}

/**
 * One swell lasts the whole loop, and the frame's first angle runs a quarter of it ahead of the
 * second. The boat hangs between 0.64 and 0.76 above its place. Here too the turns must be whole.
 */
function float(turns: number) {
  const puppet = new Puppet(CART_RIG);
  return puppet.film({ seconds: 2.4, loops: true }, (part) => {
    const swell = Math.sin(part * 2 * Math.PI);
    puppet.turn('frame', turned(1.5 * Math.cos(part * 2 * Math.PI), 2 * swell, 0));
    for (const { name } of wheelBones) puppet.turn(name, turned(360 * part * turns, 0, 0));
    puppet.place.z += 0.7 + 0.06 * swell;
  });
}

const onFrame = (shape: Shape) => shape.bind(() => [[0, 1]]);

const bar = (places: readonly Place[], width: number, paint: Paint, front: Place = [0.2, 0.1, 1]) =>
  strand(places, width, width, { sides: 7, paint, front });

/**
 * The 17th point falls on the first again, which closes the ring.
 */
const circle = (at: (cos: number, sin: number) => Place): Place[] =>
  Array.from({ length: 17 }, (_, i) => at(Math.cos((i * Math.PI) / 8), Math.sin((i * Math.PI) / 8)));

/** From bow to stern: where, half the width, and the heights of keel and rim. */
const RIBS = [
  [-1.45, 0.02, 0.72, 0.98],
  [-1.2, 0.24, 0.44, 0.86],
  [-0.75, 0.43, 0.33, 0.78],
  [-0.1, 0.5, 0.32, 0.73],
  [0.7, 0.5, 0.32, 0.75],
  [1.25, 0.42, 0.38, 0.84],
  [1.36, 0.02, 0.45, 0.87],
] as const;
/** From the keel to the rim, as shares of width and height. */
const PLANKS = [
  [0, 0],
  [0.62, 0.03],
  [0.86, 0.32],
  [0.96, 0.66],
  [1, 1],
] as const;

/**
 * Builds the outside of one half, strip by strip from keel to rim. Each strip has corners of its
 * own, even where two meet, so that paint and tone can change sharply at the seam.
 */
function hull(paint: Paint, stripe: Paint): Shape {
  const side = new Shape();
  PLANKS.slice(1).forEach((upper, k) => {
    for (const [i, [y, width, keel, rim]] of RIBS.entries()) {
      // At the rib with half width 0.5, keel 0.32 and rim 0.73, the plank edge [0.96, 0.66] comes
      // to x 0.48 and z 0.59.
      const [low, high] = [PLANKS[k], upper].map(([out, up], edge) =>
        side.corner(out * width, y, keel + up * (rim - keel), k === 3 ? stripe : paint, 0.4 + 0.05 * k + 0.16 * edge),
      );
      // Every rib adds two corners, so those of the rib before are two numbers back. The first rib
      // has none to join.
      if (i > 0) side.quad(low - 2, low, high, high - 2);
    }
  });
  // The flipped copy in darker oak is the inside. It has to be added before `pair`, which makes
  // the other half of both.
  return side.add(side.copy().flip().paint('oak').tone(-0.12)).pair();
}

/** Under a rider whose pelvis is there. */
function seat(y: number, z: number, paint: Paint, legs: Paint): Shape {
  // The legs fill the room from z 0.36 up to the underside of the board at z - 0.2, so the seat
  // must lie higher than 0.56.
  return box([0, y - 0.02, z - 0.15], [0.27, 0.2, 0.05], { paint, taper: 0.92 })
    .light()
    .add(
      ball([0, y + 0.22, z + 0.1], [0.28, 0.07, 0.26], paint, 12),
      box([0, y + 0.04, (z + 0.16) / 2], [0.22, 0.14, (z - 0.56) / 2], { paint: legs }).light(),
    );
}

/** An open boat with a seat and a wheel to steer by. */
function frame(paint: Paint, stripe: Paint, cushion: Paint, ...ornaments: Shape[]): Shape {
  const rail = bar(
    RIBS.map(([y, width, , rim]) => [width, y, rim]),
    0.028,
    'gold',
  );
  // The ring leans with its top towards the bow, around the end of the iron column.
  const wheel = bar(
    circle((cos, sin) => [0.19 * cos, -0.47 - 0.07 * sin, 1.12 + 0.17 * sin]),
    0.017,
    'saddle',
    [0, 1, 0.4],
  ).add(
    spike([0, -0.78, 0.4], [0, -0.47, 1.12], 0.024, 'iron', 0.02),
    spike([0, -0.47, 1.12], [0.19, -0.47, 1.12], 0.016, 'gold', 0.012).paint('gold').pair(),
  );
  const axles = Object.values(AXLES).map(([x, y, z]) =>
    bar(
      [
        [-x, y, z],
        [x, y, z],
      ],
      0.024,
      'iron',
    ),
  );
  const lamp = ball([0.3, -1.16, 0.93], [0.06, 0.06, 0.07], 'lamp').tone(0.25);
  // The rig's seat point has the same source, so cushion and rider stay together.
  const [, y, z] = CART_SEAT_FALLBACK;
  return onFrame(
    hull(paint, stripe).add(rail.pair(), seat(y, z, cushion, 'oak'), wheel, lamp.pair(), ...axles, ...ornaments),
  );
}

const swan = () => [
  bar(
    [
      [0, -1.36, 0.75],
      [0, -1.52, 1],
      [0, -1.42, 1.3],
      [0, -1.44, 1.5],
      [0, -1.55, 1.56],
    ],
    0.075,
    'snow',
    [1, 0, 0],
  ),
  ball([0, -1.57, 1.55], [0.085, 0.12, 0.085], 'snow'),
  spike([0, -1.66, 1.54], [0, -1.84, 1.47], 0.045, 'amber'),
  ball([0.075, -1.61, 1.58], [0.014, 0.018, 0.018], 'ink', 6).pair(),
  ...[0, 1, 2, 3].map((i) =>
    plume([0.52, -0.3 + 0.12 * i, 0.72], [0.56, 0.35 + 0.22 * i, 1.12 - 0.06 * i], 0.1, 'snow').pair(),
  ),
];

/** It sits in the bow, and its pipes run to the stern. */
function kettle(paint: Paint): Shape {
  // It runs at 0.545 from the middle, just outside the hull, whose half width is 0.5 at most.
  const pipe = bar(
    [[0.12, -0.98, 0.8], [0.42, -0.8, 0.84], [0.545, -0.3, 0.6], [0.545, 0.9, 0.6], [0.44, 1.3, 0.58], EXHAUST],
    0.03,
    'bronze',
  );
  return onFrame(
    ball([0, -1, 0.86], [0.22, 0.22, 0.21], paint, 14).add(
      ball([0, -1, 1.05], [0.12, 0.12, 0.035], 'gold'),
      ball([0, -1, 1.1], [0.03, 0.03, 0.03], 'ember', 6),
      spike([0, -1.15, 0.86], [0, -1.34, 1.1], 0.05, paint, 0.024),
      pipe.pair(),
    ),
  );
}

/** Takes what makes one wheel of a size, about the origin. */
function wheels(make: (size: number) => Shape): Shape {
  const whole = new Shape();
  // Each wheel is made about the origin with its axle along x, then moved to its hub.
  for (const { name, at } of wheelBones) {
    const wheel = make(at[2]).add(ball([0, 0, 0], [0.07, 0.07, 0.07], 'gold'));
    whole.add(wheel.move(...at).bind(() => [[CART_RIG.number(name), 1]]));
  }
  return whole;
}

const spokes = (count: number, spoke: Shape) =>
  new Shape().add(...Array.from({ length: count }, (_, i) => spoke.copy().turn((2 * Math.PI * i) / count)));

const rim = (radius: number, width: number, paint: Paint) =>
  bar(
    circle((cos, sin) => [0, radius * cos, radius * sin]),
    width,
    paint,
    [1, 0, 0],
  );

/**
 * The spokes end between the two rims: for size 0.4 at 0.35, with the rims at 0.33 and 0.365.
 */
const millWheel = (size: number) =>
  spokes(8, spike([0, 0, 0], [0, 0, size - 0.05], 0.026, 'ash', 0.02)).add(
    rim(size - 0.07, 0.04, 'oak'),
    rim(size - 0.035, 0.038, 'iron'),
  );

/** By the number of the part. */
export const CART_PARTS: Readonly<Record<number, () => Shape>> = {
  1: () => frame('oak', 'lake', 'ember'),
  2: () => kettle('copper'),
  3: () => wheels(millWheel),
  4: () => frame('snow', 'blossom', 'rose', ...swan()),
  5: () => frame('night', 'frost', 'snow', plume([0, 1.25, 0.8], [0, 1.7, 1.45], 0.2, 'frost')),
  6: () => kettle('steel'),
  // The sails reach 0.6 from the back hubs, which are only 0.4 up, so they need the lift that
  // `float` gives.
  7: () => wheels((size) => spokes(4, plume([0, 0, 0], [0, 0, size * 1.5], 0.12, 'linen'))),
  601: () => onFrame(seat(BACK_SEAT_FALLBACK[1], BACK_SEAT_FALLBACK[2] + 0.08, 'lake', 'steel')),
};
