/** What a kitten wears, modelled in its place on the standing body. */
import * as THREE from 'three';
import { TURN } from '../maths';
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import { limb } from '../shapes/limb';
import type { Place } from '../shapes/Place';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { onFace, SKULL } from './kitten';

const UPRIGHT = Math.PI / 2;
const ROUND = { sides: 12, rows: 8 };

/**
 * The angles start at 0 and stop one step short of the full turn, so 6 copies stand at 0 to 5
 * sixths. The copies are only merged, so make must turn each one itself; a caller that ignores the
 * angle uses this as a counted loop.
 */
const times = (count: number, make: (angle: number, i: number) => Shape) =>
  new Shape().add(...Array.from({ length: count }, (_, i) => make((TURN * i) / count, i)));
const egg = (at: Place, size: Place, paint: Paint) => blob(at, size, { ...ROUND, paint }).light();
const ball = (at: Place, radius: number, paint: Paint) =>
  blob(at, [radius, radius, radius], { paint, rows: 6 }).light();

/** Turned on a lathe: radius and height of each ring, and how far it leans back. */
const turned = (paint: Paint, ...rings: (readonly [radius: number, z: number, back?: number])[]) =>
  tube(
    rings.map(([width, z, y = 0]) => ({ at: [0, y, z], width })),
    { sides: 14, paint, front: [1, 0, 0] },
  ).light();

/** It lies flat around the origin. */
function hoop(radius: number, thickness: number, paint: Paint, z = 0): Shape {
  // Nineteen rings make eighteen steps: the last falls on the first and closes the hoop, where
  // eighteen rings would leave a gap of 20 degrees.
  const rings = Array.from({ length: 19 }, (_, i) => ({
    at: [radius * Math.cos((TURN * i) / 18), radius * Math.sin((TURN * i) / 18), z] as const,
    width: thickness,
  }));
  // The path stays level, so z is square to it at every step and one front serves the whole way
  // round.
  return tube(rings, { sides: 7, paint, front: [0, 0, 1] }).light();
}

/** Between the ears, a little askew. */
const onHead = (shape: Shape, askew = 0.12) => shape.scale(1.2).turn(0.08, askew).move(0, SKULL.at[1], 0.36);
/**
 * The tip of the tail rises from 0.24 to 0.34 at about this y, so a hoop lying flat around the
 * origin ends up threaded on it.
 */
const onTail = (shape: Shape) => shape.move(0, 0.189, 0.268);
/**
 * Scaled before it is moved, so that it grows about its own origin. The back is about 0.216 high
 * here, so the origin sinks some 0.01 into it.
 */
const onBack = (shape: Shape) => shape.scale(1.15).move(0, 0.055, 0.205);
/** The left one is given from its root, reaching out along x. */
const wings = (left: Shape) => left.turn(-0.35, -0.25, 0.4).move(0.025, 0.01, 0.205).pair();

/** A thin sheet, fanned out from the origin to an outline of x and z. */
function fan(paint: Paint, ...outline: (readonly [x: number, z: number])[]): Shape {
  const sheet = new Shape();
  sheet.corner(0, 0, 0, paint, 0.3);
  for (const [i, [x, z]] of outline.entries()) {
    sheet.corner(x, 0, z, paint, 0.7);
    // Corner 0 is the hub and outline point i is corner i + 1, so this joins the hub to points i -
    // 1 and i. Six points give five triangles; the first alone gives none.
    if (i > 0) sheet.faces.push(0, i, i + 1);
  }
  return sheet;
}

/**
 * The colours are fixed when the table is built, the shape only when the inner function is called.
 * The band reaches 0.043 + 0.009 = 0.052 from the axis, which is where the buckle's middle lies.
 */
const witchHat = (felt: Paint, band: Paint) => () =>
  onHead(
    turned(felt, [0.088, 0], [0.046, 0.012], [0.032, 0.06, 0.004], [0.015, 0.1, 0.018], [0.002, 0.112, 0.055]).add(
      hoop(0.043, 0.009, band, 0.02),
      box([0, -0.052, 0.02], [0.011, 0.003, 0.011], { paint: 'gold' }).light(),
    ),
  );

/**
 * The turn comes after the bobble is added, so that both flop to the left together: the tip, 0.05
 * behind the axis, ends near x 0.04, y 0.03.
 */
const winterHat = (cloth: Paint) => () =>
  onHead(
    turned(cloth, [0.052, 0], [0.042, 0.045], [0.024, 0.085, 0.016], [0.008, 0.095, 0.05])
      .add(hoop(0.052, 0.015, 'snow', 0.004), ball([0, 0.064, 0.086], 0.018, 'snow'))
      .turn(0, 0, -0.9),
  );

const bow = (silk: Paint, knot: Paint) => () => {
  // A negative angle about y lifts what points along x, a positive one lowers it: the loop rises a
  // little and the ribbon's end hangs at 60 degrees.
  const loop = egg([0.036, 0, 0], [0.034, 0.012, 0.024], silk).turn(0, -0.25);
  const end = egg([0.036, 0, 0], [0.032, 0.004, 0.01], silk).turn(0, 1.05).tone(-0.12);
  // The half turn brings the knot from y -0.006 to the side away from the body. The hoop joins
  // after the move, or it would no longer be centred on the tail.
  return onTail(
    loop
      .add(end)
      .pair()
      .add(ball([0, -0.006, 0], 0.014, knot))
      .turn(0, 0, Math.PI)
      .move(0, 0.025, 0)
      .add(hoop(0.023, 0.006, silk)),
  );
};

function leatherWings(skin: Paint, bone: Paint, size: number): Shape {
  const wrist: Place = [0.07, 0, 0.1];
  const tips = [
    [0.18, 0.09],
    [0.145, 0.02],
    [0.08, -0.005],
  ] as const;
  const fingers = tips.map(([x, z]) => limb([wrist, [x, 0, z]], [0.005, 0.002], bone, 5));
  // It starts at the wrist, then alternates the fingers' ends with points drawn in towards the
  // root, which scallops the hem. Sharing tips with the fingers keeps the skin attached to them.
  const sheet = fan(skin, [0.07, 0.1], tips[0], [0.14, 0.06], tips[1], [0.1, 0.025], tips[2]);
  // Scaled while the root is still at the origin; after wings has placed it, scaling would shift
  // the root off the back.
  return wings(
    sheet.add(limb([[0, 0, 0], wrist, [0.072, 0, 0.122]], [0.008, 0.007, 0.001], bone, 5), ...fingers).scale(size),
  );
}

/**
 * Each feather's middle moves in by 0.008 and its half length shrinks by 0.01, so the inner ends
 * stay within 0.005 of the root. The angles run from -0.95, steeply up, to 0.13, just below level.
 */
const feathers = () =>
  times(5, (_, i) =>
    egg([0.08 - 0.008 * i, 0.003 * i, 0], [0.085 - 0.01 * i, 0.006, 0.02], 'snow')
      .tone(0.2)
      .turn(0, -0.95 + 0.27 * i),
  );

function butterflyWings(): Shape {
  // Middle and half length are equal, so a lobe starts at the root and reaches twice its length.
  // Each inner layer is thicker than the one around it, 0.002, 0.005 and 0.007, and so shows on
  // both faces.
  const lobe = (length: number, width: number, slant: number) =>
    egg([length, 0, 0], [length, 0.002, width], 'dusk')
      .add(
        egg([length, 0, 0], [0.84 * length, 0.005, 0.8 * width], 'blossom'),
        egg([1.4 * length, 0, 0], [0.014, 0.007, 0.014], 'lamp'),
      )
      .turn(0, slant);
  return wings(lobe(0.085, 0.05, -0.75).add(lobe(0.058, 0.034, 0.05))).move(0, 0.02, 0);
}

/** With a patch at each corner of an icosahedron. */
function football(hide: Paint, patches: Paint): Shape {
  const radius = 0.048;
  const corners = new THREE.IcosahedronGeometry(1).attributes.position;
  const ways = Array.from({ length: corners.count }, (_, i) => new THREE.Vector3().fromBufferAttribute(corners, i));
  // Cloned because multiplyScalar changes the vector itself, and both rings start from the same
  // one. Every corner of the icosahedron has one coordinate at zero, so none points along the
  // front, which would leave the tube no sideways direction.
  const patchAt = (way: THREE.Vector3) =>
    tube(
      [0.9, 0.98].map((out) => ({
        at: way
          .clone()
          .multiplyScalar(out * radius)
          .toArray(),
        width: 0.016,
      })),
      { sides: 5, paint: patches, end: 0.003, front: [0.3, 0.5, 0.8] },
    );
  // The geometry repeats a corner for each triangle that meets there, 60 entries for 12 places.
  // Only the first entry at each place is kept, or five patches would lie on top of each other.
  const distinct = ways.filter((way, i) => ways.findIndex((other) => other.distanceTo(way) < 0.01) === i);
  return egg([0, 0, 0], [radius, radius, radius], hide)
    .tone(0.15)
    .add(...distinct.map(patchAt))
    .move(0, 0, radius);
}

/**
 * A hoop lies flat; the quarter turn stands it up to face south, as onFace expects.
 */
const rim = (paint: Paint) => hoop(0.034, 0.0045, paint).turn(UPRIGHT);
const beforeEye = (shape: Shape) => onFace(shape, 0.44, -0.03, 0.016);

function sillyGlasses(): Shape {
  const brow = egg([0, 0, 0.043], [0.028, 0.008, 0.009], 'raven');
  const moustache = egg([0.026, 0, 0], [0.028, 0.008, 0.01], 'raven').turn(0, 0.3).pair();
  const nose = egg([0, 0, 0.022], [0.017, 0.02, 0.021], 'blush').add(moustache);
  // Only the eyepiece is mirrored here. The nose lies on the middle line and is added afterwards,
  // so that it is not doubled.
  return beforeEye(rim('ink').add(brow))
    .pair()
    .add(onFace(nose, 0, -0.36, 0.022));
}

function knitCap(wool: Paint, band: Paint): Shape {
  // The ribs stand about 0.023 apart around the rim and are 0.026 wide, so they overlap into a
  // closed band.
  const ribs = times(14, (angle) => egg([0.052, 0, 0.006], [0.012, 0.013, 0.016], band).turn(0, 0, angle));
  return egg([0, 0, 0.016], [0.054, 0.054, 0.052], wool).add(ribs, ball([0, 0, 0.08], 0.02, band));
}

function snowman(): Shape {
  const nose = limb(
    [
      [0, -0.026, 0.085],
      [0, -0.06, 0.083],
    ],
    [0.007, 0.001],
    'amber',
  );
  const coal = [ball([0.012, -0.027, 0.096], 0.004, 'ink').pair(), ball([0, -0.043, 0.038], 0.005, 'ink')];
  const snow = egg([0, 0, 0.028], [0.046, 0.044, 0.04], 'snow').add(egg([0, 0, 0.086], [0.032, 0.031, 0.029], 'snow'));
  // The snow is toned before the rest joins, which keeps the coal and scarf unchanged. The scarf's
  // height, 0.063, is where the two balls overlap, from 0.057 to 0.068.
  return onHead(snow.tone(0.15).add(nose, hoop(0.028, 0.007, 'ember', 0.063), ...coal), 0);
}

function boxingGloves(): Shape {
  const glove = egg([0, 0, 0], [0.026, 0.024, 0.03], 'ember')
    .add(ball([-0.02, -0.008, 0.006], 0.012, 'ember'), turned('snow', [0.018, 0.022], [0.017, 0.04]))
    .tone(0.12)
    .move(0.034, -0.142, 0.112);
  // Given in the body's own place, unlike the glove, which is moved there. It starts at 0.15, just
  // inside the cuff, whose top ends at 0.04 + 0.112 = 0.152.
  const lace = limb(
    [
      [0.034, -0.142, 0.15],
      [0.062, -0.11, 0.185],
      [0.03, -0.05, 0.215],
    ],
    [0.003, 0.003, 0.003],
    'linen',
    4,
  );
  return glove.add(lace).pair();
}

function doughnut(): Shape {
  // Odd and even sprinkles differ in radius and colour; the count must stay even for them to
  // alternate all the way round.
  const sprinkles = times(10, (angle, i) =>
    ball([0.036 + 0.006 * (i % 2), 0, 0.022], 0.0035, i % 2 ? 'frost' : 'lamp').turn(0, 0, angle),
  );
  return onTail(
    hoop(0.04, 0.019, 'wheat')
      .add(hoop(0.04, 0.017, 'blossom', 0.006), sprinkles)
      .turn(0.3),
  );
}

function trunk(): Shape {
  // A little larger than the trunk in depth and height, 0.04 and 0.03 against 0.038 and 0.028, so
  // that the strap stands out from its faces.
  const strap = box([0.032, 0, 0.03], [0.006, 0.04, 0.03], { paint: 'hide' }).add(
    ball([0.032, -0.041, 0.035], 0.006, 'gold'),
  );
  const handle = hoop(0.016, 0.004, 'gold').turn(UPRIGHT).move(0, 0, 0.06);
  return onBack(box([0, 0, 0.03], [0.058, 0.038, 0.028], { paint: 'saddle' }).light().add(strap.pair(), handle));
}

/** By their ids, from 1; a shape for each piece. */
export const ACCESSORIES: readonly (readonly (() => Shape)[])[] = [
  [() => leatherWings('dusk', 'ink', 0.9)],
  [bow('amber', 'dusk')],
  [witchHat('raven', 'amber')],
  [witchHat('irisBlue', 'snow')],
  [witchHat('blossom', 'dusk')],
  [bow('ember', 'gold')],
  [bow('leaf', 'gold')],
  [winterHat('ember')],
  [winterHat('leaf')],
  [winterHat('raven')],
  [
    () =>
      times(2, (_, i) =>
        hoop(0.016, 0.0035, 'gold')
          .turn(0, -0.3)
          .move(-0.122, -0.118, 0.36 + 0.018 * i),
      ),
  ],
  [
    () => {
      const point = turned('gold', [0.013, 0.015], [0.002, 0.048]).add(ball([0, 0, 0.05], 0.006, 'snow'));
      // Moved out first and turned second, which spreads the points around the rim; the other way
      // round they would all stand in one spot. Each needs its own copy of the one point.
      const crown = turned('gold', [0.034, 0], [0.038, 0.024]).add(
        times(6, (angle) => point.copy().move(0.03, 0, 0).turn(0, 0, angle)),
      );
      return onHead(
        crown
          .tone(0.15)
          .add(ball([0, -0.036, 0.014], 0.008, 'ember'))
          .move(0, 0, 0.005),
        0.25,
      );
    },
  ],
  [butterflyWings],
  [() => leatherWings('ember', 'gold', 1.15)],
  [() => wings(feathers())],
  [
    () =>
      onBack(
        egg([0, 0, 0.022], [0.05, 0.046, 0.036], 'blossom').add(
          ball([0, -0.012, 0.057], 0.009, 'gold'),
          feathers().scale(0.5).move(0.036, 0, 0.03).pair(),
        ),
      ),
  ],
  [boxingGloves],
  [doughnut],
  [sillyGlasses],
  [snowman, () => onHead(knitCap('irisBlue', 'frost').scale(0.46).move(0, 0, 0.105), 0)],
  [
    () => {
      // One long egg makes both peaks: it reaches 0.098 each way and the cap only 0.062, so 0.036
      // sticks out in front and behind.
      const peaks = egg([0, 0, 0.006], [0.048, 0.098, 0.007], 'oak');
      const flap = egg([0.044, 0, 0.03], [0.014, 0.03, 0.028], 'oak').pair();
      return onHead(
        egg([0, 0, 0.012], [0.055, 0.062, 0.05], 'ash').add(
          peaks,
          flap,
          egg([0, 0, 0.063], [0.018, 0.006, 0.006], 'hide'),
        ),
      );
    },
  ],
  [() => onHead(knitCap('lake', 'linen'))],
  [
    () =>
      onHead(
        limb(
          [
            [0.03, -0.04, -0.01],
            [0.044, -0.052, 0.026],
            [0.034, -0.055, 0.058],
          ],
          [0.017, 0.013, 0.001],
          'ember',
        )
          .tone(0.12)
          .pair(),
        0,
      ),
  ],
  [() => onHead(hoop(0.052, 0.008, 'lamp', 0.1).tone(0.1).turn(0.1))],
  [
    () =>
      beforeEye(
        rim('gold').add(
          times(8, (_, i) => ball([0.034 + 0.008 * Math.sqrt(i), 0.0012 * i * i, -0.012 - 0.009 * i], 0.004, 'gold')),
        ),
      ),
  ],
  [
    () => {
      // Centred on i = 4, so the copies lean from -0.52 to 0.52. They are modelled around the
      // skull's middle, just beyond its half height of 0.098, so turning them follows its curve;
      // the move to SKULL.at must come last.
      const arch = (make: () => Shape) => times(9, (_, i) => make().turn(0, 0.13 * (i - 4)));
      const frills = arch(() => egg([0, 0, 0.112], [0.011, 0.006, 0.02], 'snow').tone(0.25));
      return frills
        .add(arch(() => egg([0, -0.004, 0.098], [0.014, 0.008, 0.006], 'night')))
        .turn(0.42)
        .move(...SKULL.at);
    },
  ],
  [
    () => {
      // With i - 1 running from -1 to 1, the outer cuts lie 0.03 away and 0.005 lower, following
      // the loaf's curve.
      const cuts = times(3, (_, i) =>
        egg([0, 0, 0], [0.024, 0.006, 0.006], 'linen')
          .turn(0, 0, 0.4)
          .move(0, 0.03 * (i - 1), 0.055 - 0.005 * Math.abs(i - 1)),
      );
      return onHead(egg([0, 0, 0.026], [0.04, 0.08, 0.032], 'wheat').tone(-0.1).add(cuts));
    },
  ],
  [bow('blossom', 'rose')],
  [trunk],
  [() => onHead(football('lamp', 'irisBlue'), 0).move(0, 0, 0.01)],
  [() => onHead(football('snow', 'ink'), 0).move(0, 0, 0.01)],
  [() => onBack(football('lamp', 'irisBlue'))],
  [() => onBack(football('snow', 'ink'))],
];
