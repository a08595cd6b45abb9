import { type BonePlan, type DummyPlan, Rig } from '../rigs/Rig';
import type { Place } from '../shapes/Place';

/** What differs between bodies; metres, for the left side. */
interface Build {
  shoulder: number;
  hip: number;
  /** Heights of the neck's root, of the head's, and of the skull's top. */
  neck: number;
  head: number;
  crown: number;
}

const UP: Place = [0, 0, 1];
const DOWN: Place = [0, 0, -1];
const FRONT: Place = [0, -1, 0];
const BACK: Place = [0, 1, 0];
/** At rest the arms hang at an angle, which suits a sleeve best whatever the arm does later. */
const ARM_ANGLE = 0.72;

export const UPPER_ARM = 0.265;
export const FOREARM = 0.235;

/** The way of the left arm at rest, and a place along it. */
const arm: Place = [Math.cos(ARM_ANGLE), 0, -Math.sin(ARM_ANGLE)];

export function alongArm({ shoulder, neck }: Pick<Build, 'shoulder' | 'neck'>, length: number): Place {
  return [shoulder + arm[0] * length, 0.01, neck - 0.045 + arm[2] * length];
}

export const BUILDS = {
  male: { shoulder: 0.185, hip: 0.092, neck: 1.42, head: 1.48, crown: 1.8 },
  female: { shoulder: 0.155, hip: 0.092, neck: 1.4, head: 1.46, crown: 1.78 },
  /** Those who ride: the seat is a hand's breadth lower in their own measure. */
  rider: { shoulder: 0.17, hip: 0.1, neck: 1.4, head: 1.46, crown: 1.78 },
} as const satisfies Record<string, Build>;

/** The 21 bones of every avatar, in the order in which motions and meshes number them. */
export function bonesOf(build: Build): BonePlan[] {
  const { hip, neck, head } = build;
  const limb = (letter: 'l' | 'r', parent: string, parts: readonly [string, Place, Place, Place?][]): BonePlan[] => {
    const mirror = ([x, y, z]: Place): Place => [letter === 'l' ? x : -x, y, z];
    return parts.map(([name, at, along, front], i) => ({
      name: `b1_${letter}${name}`,
      parent: i === 0 ? parent : `b1_${letter}${parts[i - 1][0]}`,
      at: mirror(at),
      along: mirror(along),
      front,
    }));
  };
  // Rolled as the poses of riders expect them: the arm's y axis to the back, the hand's out of its palm.
  const armParts: [string, Place, Place, Place][] = [
    ['clavicle', [0.03, 0.005, neck - 0.03], [1, 0, 0], BACK],
    ['upperarm', alongArm(build, 0), arm, BACK],
    ['forearm', alongArm(build, UPPER_ARM), arm, BACK],
    ['hand', alongArm(build, UPPER_ARM + FOREARM), arm, DOWN],
  ];
  const legParts: [string, Place, Place, Place?][] = [
    ['thigh', [hip, 0, 0.88], DOWN],
    ['calf', [hip, -0.008, 0.48], DOWN],
    ['foot', [hip, 0.012, 0.09], DOWN],
    ['toe0', [hip, -0.1, 0.03], FRONT, UP],
  ];
  return [
    { name: 'b1_pelvis', parent: null, at: [0, 0, 0.92], along: UP },
    { name: 'b1_belly', parent: 'b1_pelvis', at: [0, 0.005, 1.02], along: UP },
    { name: 'b1_chest', parent: 'b1_belly', at: [0, 0.01, 1.17], along: UP },
    { name: 'b1_neck', parent: 'b1_chest', at: [0, 0.015, neck], along: UP },
    { name: 'b1_head', parent: 'b1_neck', at: [0, 0, head], along: UP },
    ...limb('l', 'b1_chest', armParts),
    ...limb('r', 'b1_chest', armParts),
    ...limb('l', 'b1_pelvis', legParts),
    ...limb('r', 'b1_pelvis', legParts),
  ];
}

/** Where things are worn and held. A blade points out of the fist, its edge along the knuckles. */
function dummiesOf(build: Build): DummyPlan[] {
  const { neck, head, crown } = build;
  const palm = alongArm(build, UPPER_ARM + FOREARM + 0.075);
  const wrist = alongArm(build, UPPER_ARM + 0.6 * FOREARM);
  const right = ([x, y, z]: Place): Place => [-x, y, z];
  const outward: Place = [-arm[2], 0, arm[0]];
  return [
    { name: 'p_00', parent: 'b1_rhand', at: right(palm), up: FRONT, front: right(arm) },
    { name: 'p_01', parent: 'b1_lhand', at: palm, up: FRONT, front: arm },
    { name: 'p_02', parent: 'b1_lforearm', at: wrist, up: [-arm[0], 0, -arm[2]], front: outward },
    // Wings beat about this point: their span runs along z, and up is x.
    { name: 'p_03', parent: 'b1_chest', at: [0, 0.13, neck - 0.12], up: [1, 0, 0], front: [0, 1, 0] },
    { name: 'p_04', parent: 'b1_head', at: [0, -0.14, head + 0.04] },
    { name: 'p_05', parent: 'b1_head', at: [0, -0.12, head + 0.12] },
    { name: 'p_06', parent: 'b1_head', at: [0, 0.01, crown] },
  ];
}

export const AVATAR_RIGS = {
  male: new Rig(bonesOf(BUILDS.male), dummiesOf(BUILDS.male)),
  female: new Rig(bonesOf(BUILDS.female), dummiesOf(BUILDS.female)),
};

/** A rider's own points, where a vehicle meets the body: under the pelvis, and at the feet. */
export const RIDER_RIG = new Rig(bonesOf(BUILDS.rider), [
  { name: 'a_cart01', parent: 'b1_pelvis', at: [0, 0, 0.82] },
  { name: 'a_cart02', parent: 'b1_pelvis', at: [0, 0.15, 0.82] },
  { name: 'a_cart03', parent: 'b1_lfoot', at: [0.1, 0, 0] },
  { name: 'a_cart04', parent: 'b1_rfoot', at: [-0.1, 0, 0] },
  { name: 'a_cart05', parent: 'b1_pelvis', at: [0, -0.3, 0.82] },
]);
