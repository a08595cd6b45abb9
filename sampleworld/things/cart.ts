import { Puppet, turned } from '../rigs/Puppet';
import { type BonePlan, Rig } from '../rigs/Rig';
import { blob } from '../shapes/blob';
import { box } from '../shapes/box';
import { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';

const AXLES = { front: [0.52, -0.62, 0.3], back: [0.56, 0.56, 0.34] } as const;

const wheelBones = Object.entries(AXLES).flatMap(([axle, [x, y, z]]): BonePlan[] =>
  [1, -1].map((side) => ({
    name: `${side > 0 ? 'l' : 'r'}_${axle}`,
    parent: 'frame',
    at: [side * x, y, z],
    along: [0, 0, 1],
  })),
);

/** The points of a cart, by number: the driver's seat, the exhausts, and last the passenger's seat. */
const POINTS: Readonly<Record<number, readonly [number, number, number]>> = {
  1: [0, 0.12, 0.72],
  4: [0.24, 1.02, 0.62],
  5: [-0.24, 1.02, 0.62],
  12: [0, 0.72, 0.86],
};

export const CART_RIG = new Rig(
  [{ name: 'frame', parent: null, at: [0, 0, 0.45], along: [0, 0, 1] }, ...wheelBones],
  Array.from({ length: 12 }, (_, i) => ({
    name: `p_cart${String(i + 1).padStart(2, '0')}`,
    parent: 'frame',
    at: POINTS[i + 1] ?? [0, 0, 0.6],
  })),
);

/** The cart's own motions: it trembles where it stands, and its wheels turn where it goes. */
export const CART_MOTIONS = { STOP: roll(0.5, 0), MOVE: roll(0.5, 1) };

function roll(seconds: number, turns: number) {
  const puppet = new Puppet(CART_RIG);
  return puppet.film({ seconds, loops: true }, (part) => {
    const shake = Math.sin(part * 4 * Math.PI);
    puppet.turn('frame', turned(0.4 * shake, 0.5 * Math.sin(part * 2 * Math.PI) * (0.4 + turns), 0));
    for (const { name } of wheelBones) puppet.turn(name, turned(360 * part * turns, 0, 0));
    puppet.place.z += 0.006 * shake * (1 + turns);
  });
}

const onFrame = (shape: Shape) => shape.bind(() => [[0, 1]]);

const bar = (places: readonly (readonly [number, number, number])[], width: number, paint: 'iron' | 'bronze' | 'oak') =>
  tube(
    places.map((at) => ({ at, width })),
    { sides: 7, paint, front: [0.2, 0.1, 1] },
  ).light();

/** Cart Frame: a boat that never made it to the water. */
export function cartFrame(): Shape {
  const hull = tube(
    [
      { at: [0, -0.98, 0.55], width: 0.08, depth: 0.12 },
      { at: [0, -0.78, 0.47], width: 0.27, depth: 0.14, back: 0.12 },
      { at: [0, -0.3, 0.44], width: 0.4, depth: 0.12, back: 0.14 },
      { at: [0, 0.3, 0.44], width: 0.42, depth: 0.12, back: 0.14 },
      { at: [0, 0.78, 0.48], width: 0.34, depth: 0.12, back: 0.13 },
    ],
    { sides: 10, paint: 'oak', front: [0, 0, 1], start: 0.03, end: 0.02 },
  ).light();
  const rail = bar(
    [
      [0.04, -1, 0.7],
      [0.3, -0.72, 0.62],
      [0.44, -0.2, 0.58],
      [0.46, 0.34, 0.6],
      [0.38, 0.8, 0.66],
    ],
    0.026,
    'bronze',
  );
  const seat = box([0, 0.14, 0.62], [0.25, 0.2, 0.06], { paint: 'ember', taper: 0.95 }).light();
  const back = box([0, 0.36, 0.84], [0.25, 0.045, 0.2], { paint: 'ember', taper: 0.9 }).turn(0).light();
  const column = bar(
    [
      [0, -0.5, 0.5],
      [0, -0.34, 0.94],
    ],
    0.02,
    'iron',
  );
  const wheel = tube(
    Array.from({ length: 13 }, (_, i) => {
      const angle = (i / 12) * 2 * Math.PI;
      return {
        at: [0.15 * Math.cos(angle), -0.32 + 0.05 * Math.sin(angle), 0.97 + 0.14 * Math.sin(angle)] as const,
        width: 0.014,
      };
    }),
    { sides: 6, paint: 'saddle', front: [0, 1, 0.3] },
  ).light();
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
  const lamp = blob([0.2, -0.93, 0.62], [0.055, 0.055, 0.055], { sides: 8, paint: 'lamp' }).light({
    contrast: 0.05,
    middle: 0.8,
  });
  return onFrame(hull.add(rail.pair(), seat, back, column, wheel, lamp.pair(), ...axles));
}

/** Tea Kettle Engine */
export function kettleEngine(): Shape {
  const kettle = blob([0, 0.78, 0.8], [0.2, 0.2, 0.19], { sides: 12, rows: 8, paint: 'bronze' }).light({
    contrast: 0.4,
  });
  const lid = blob([0, 0.78, 0.97], [0.11, 0.11, 0.035], { sides: 10, paint: 'gold' })
    .light()
    .add(blob([0, 0.78, 1.02], [0.03, 0.03, 0.03], { paint: 'ember' }).light());
  const spout = bar(
    [
      [0, 0.6, 0.82],
      [0, 0.5, 0.9],
      [0, 0.46, 1.02],
    ],
    0.03,
    'bronze',
  );
  const pipe = bar(
    [
      [0.14, 0.86, 0.74],
      [0.24, 0.92, 0.64],
      [0.24, 1.04, 0.62],
    ],
    0.034,
    'iron',
  );
  return onFrame(kettle.add(lid, spout, pipe.pair()));
}

/** Mill Wheels */
export function millWheels(): Shape {
  const whole = new Shape();
  for (const [axle, [x, y, z]] of Object.entries(AXLES)) {
    const size = z - 0.005;
    const disc = (from: number, to: number, width: number, paint: 'oak' | 'iron' | 'bronze') =>
      tube(
        [
          { at: [x + from, y, z], width },
          { at: [x + to, y, z], width },
        ],
        { sides: 14, paint, front: [0, 0, 1] },
      ).light();
    const spokes = Array.from({ length: 6 }, (_, i) => {
      const angle = (i / 6) * 2 * Math.PI;
      const [dy, dz] = [Math.cos(angle) * size * 0.62, Math.sin(angle) * size * 0.62];
      return blob([x + 0.045, y + dy, z + dz], [0.012, 0.035, 0.035], { sides: 6, rows: 4, paint: 'bronze' }).light();
    });
    const wheel = disc(-0.045, 0.045, size, 'iron').add(
      disc(-0.05, 0.05, size * 0.86, 'oak'),
      disc(-0.06, 0.07, size * 0.24, 'bronze'),
      ...spokes,
    );
    for (const side of [1, -1]) {
      const bone = CART_RIG.number(`${side > 0 ? 'l' : 'r'}_${axle}`);
      whole.add(
        wheel
          .copy()
          .scale(side, 1, 1)
          .bind(() => [[bone, 1]]),
      );
    }
  }
  return whole;
}
