/** All that a kitten does. A pose is a sum of turns in degrees; whatever of the body is lowest then touches the ground. */
import { keepAboveGround } from '../rigs/keepAboveGround';
import type { Film } from '../rigs/Puppet';
import { type Act, Puppet, turned } from '../rigs/Puppet';
import { bump, rise, wave } from '../rigs/timing';
import type { Shape } from '../shapes/Shape';
import { KITTEN_RIG } from './kitten';

// biome-ignore format: a limb a line reads as a pose
const AT_REST = {
  // The whole body: nose down, onto its left side, round to the left. Then metres to the left, ahead and up.
  pitch: 0, roll: 0, yaw: 0, aside: 0, ahead: 0, lift: 0,
  // Chest and head
  bow: 0, bend: 0, nod: 0, tilt: 0, look: 0,
  // Paws forwards; `arms` and `legs` move both
  arms: 0, lArm: 0, rArm: 0, spread: 0, legs: 0, lLeg: 0, rLeg: 0,
  // The tail: up, and to the side
  tail: 0, wag: 0, curl: 0,
};
type Pose = Partial<typeof AT_REST>;

export interface Trick extends Act {
  /** At a part of the act, from 0 to 1. */
  play(t: number): Pose;
  /** The part that its icon shows. */
  still?: number;
}

function mix(...poses: (readonly [weight: number, pose: Pose])[]): typeof AT_REST {
  const sum = { ...AT_REST };
  for (const [weight, pose] of poses)
    for (const [key, value] of Object.entries(pose)) sum[key as keyof Pose] += weight * value;
  return sum;
}

const SIT: Pose = { pitch: -42, nod: 38, arms: -42, legs: 42, tail: -15, ahead: 0.035 };
const STAND: Pose = { pitch: -80, nod: 66, arms: -5, legs: -80, tail: 10, ahead: 0.06 };
const LIE: Pose = { arms: 82, legs: 78, nod: 6, tail: -50 };
const CROUCH: Pose = { arms: 50, legs: 50, nod: 10 };
const LEAP: Pose = { arms: 60, legs: -55, nod: -12, tail: -25 };
const POUNCE: Pose = { pitch: 20, arms: 78, legs: 20, nod: -26, tail: 12 };

/** Goes into a pose, plays in it with a swishing tail, and comes out again. */
function holding(seconds: number, pose: Pose, play: (t: number) => Pose, still = 0.55): Trick {
  const ease = 0.4 / seconds;
  return {
    seconds,
    still,
    play(t) {
      const held = rise(t, 0, ease) * (1 - rise(t, 1 - ease, 1));
      const { yaw = 0, ...rest } = play(t);
      // A turn isn't faded out: it ends where it began by itself.
      return { ...mix([held, pose], [held, { wag: 22 * wave(t * seconds) }], [held, rest]), yaw };
    },
  };
}

/** Crouches, flies so high while it turns, and lands softly. */
const leaping = (height: number, turn: Pose, still: number): Trick => ({
  seconds: 1.3,
  still,
  play(t) {
    const flight = bump(t, 0.24, 0.76);
    return mix(
      [bump(t, 0, 0.28) + bump(t, 0.72, 1), CROUCH],
      [flight, { ...LEAP, lift: height }],
      [rise(t, 0.25, 0.75), turn],
    );
  },
});

/** Turns to one side, waves, and turns back. */
const facing = (side: number) =>
  holding(2.4, SIT, (t) => ({
    yaw: 75 * side * rise(t, 0, 0.2) * (1 - rise(t, 0.8, 1)),
    look: -35 * side,
    tilt: 10 * side,
    [side > 0 ? 'rArm' : 'lArm']: 105 + 18 * wave(5 * t),
  }));

/** Eight beats; `step` swings from one side to the other with each, `hop` rises once a beat. */
const dancing = (pose: Pose, play: (step: number, hop: number, t: number) => Pose) =>
  holding(4, pose, (t) => play(wave(4 * t), Math.abs(wave(4 * t)), t), 0.31);

const wholeTurns = (count: number, t: number) => 360 * count * rise(t, 0.1, 0.9);

export const STANCES: Readonly<Record<string, Trick>> = {
  STOP: {
    seconds: 6,
    loops: true,
    play: (t) => ({
      nod: -4 + 2 * wave(3 * t),
      tilt: 15 * bump(t, 0.15, 0.45),
      look: 22 * bump(t, 0.55, 0.75) - 18 * bump(t, 0.75, 0.95),
      bow: wave(3 * t),
      wag: 20 * wave(3 * t),
      curl: 22 * wave(3 * t, -0.2),
    }),
  },
  RUN: {
    seconds: 0.3,
    loops: true,
    play: (t) => ({
      pitch: -11 * wave(t, 0.2),
      nod: 8 * wave(t, 0.15),
      lift: 0.035 * (1 + wave(t, 0.05)),
      tail: -25 + 12 * wave(t, -0.2),
      lArm: 55 * wave(t),
      rArm: 55 * wave(t, -0.08),
      lLeg: -55 * wave(t, 0.1),
      rLeg: -55 * wave(t, 0.04),
    }),
  },
};

/** By what their files are called. */
export const TRICKS: Readonly<Record<string, Trick>> = {
  skill01: holding(2.8, STAND, (t) => ({
    lArm: 25 + 22 * wave(5 * t),
    rArm: 25 - 22 * wave(5 * t),
    spread: 18,
    tilt: 9 * wave(2 * t),
  })),
  skill02: holding(
    2,
    { bend: 26, look: 45 },
    (t) => ({
      yaw: wholeTurns(2, t),
      lArm: 30 * wave(7 * t),
      rArm: -30 * wave(7 * t),
      lift: 0.015 * Math.abs(wave(7 * t)),
    }),
    0.52,
  ),
  skill03: leaping(0.3, { pitch: -360 }, 0.41),
  skill04: holding(3.4, LIE, (t) => ({ nod: 10 * bump(t, 0.3, 0.8), tilt: 12 * bump(t, 0.3, 0.8) })),
  skill05: leaping(0.34, {}, 0.5),
  // Also its pose on a shoulder, where it keeps close to the neck: the people of the lake are slight.
  skill06: holding(3.4, { ...SIT, aside: -0.1, ahead: 0.09 }, (t) => ({ tilt: 14 * bump(t, 0.15, 0.5) })),
  skill07: {
    ...leaping(0.32, { yaw: 720 }, 0.51),
    play: (t) => mix([1, leaping(0.32, { yaw: 720 }, 0).play(t)], [bump(t, 0.2, 0.8), { ...STAND, spread: 50 }]),
  },
  skill08: leaping(0.3, { pitch: 360 }, 0.38),
  skill09: facing(-1),
  skill10: facing(1),
  skill11: holding(4, { ...LIE, bend: 38, look: 30, nod: 22, tilt: 18 }, (t) => ({
    bow: 2 * wave(3 * t),
    wag: 70,
    tail: -20,
    curl: 60,
  })),
  skill12: holding(3.4, { roll: 125, tilt: -55, arms: 25, tail: -45 }, (t) => ({
    lArm: 28 * wave(5 * t),
    rArm: -28 * wave(5 * t),
    lLeg: -22 * wave(5 * t),
    rLeg: 22 * wave(5 * t),
  })),
  dance01: dancing(STAND, (step, hop) => ({
    roll: 10 * step,
    tilt: 12 * step,
    lArm: 25 + 45 * step,
    rArm: 25 - 45 * step,
    spread: 25,
    lift: 0.02 * hop,
  })),
  dance02: dancing(STAND, (step, hop, t) => ({
    aside: 0.1 * wave(2 * t),
    arms: 40 * hop,
    spread: 45 * hop,
    nod: -12 * hop,
    lLeg: 25 * step,
    rLeg: -25 * step,
  })),
  dance03: dancing(STAND, (step, hop) => ({
    yaw: 32 * step,
    look: -26 * step,
    arms: 65,
    spread: 20 + 20 * hop,
    tilt: 10 * step,
  })),
  dance04: dancing(STAND, (step, hop) => ({
    lLeg: 80 * Math.max(0, step),
    rLeg: 80 * Math.max(0, -step),
    spread: 65,
    roll: -9 * step,
    lift: 0.04 * hop,
  })),
  rotation_1207: dancing({ ...STAND, spread: 70, lLeg: -45 }, (_, hop, t) => ({
    yaw: wholeTurns(5, t),
    tilt: 12,
    lift: 0.015 * hop,
  })),
  jamp_1206_cr: dancing(STAND, (_, hop) => ({
    lift: 0.17 * hop,
    arms: 60 * hop,
    spread: 60 * hop,
    legs: 35 * hop,
    nod: -14 * hop,
  })),
  dance_tail01: dancing(POUNCE, (step) => ({ yaw: 14 * step, look: -14 * step, wag: 35 * step, curl: 40 * step })),
  dance_tail02: dancing(POUNCE, (step, hop, t) => ({
    yaw: 180 * (rise(t, 0.1, 0.25) + rise(t, 0.75, 0.9)),
    roll: 12 * step,
    wag: 50 * wave(8 * t),
    curl: 40 * wave(8 * t, -0.2),
    lift: 0.02 * hop,
  })),
  dance_shisoku01: dancing({}, (step, hop) => ({
    lArm: 80 * Math.max(0, step),
    rArm: 80 * Math.max(0, -step),
    roll: -8 * step,
    tilt: -14 * step,
    nod: -10 * hop,
  })),
  dance_shisoku02: dancing({}, (step, hop, t) => ({
    aside: 0.13 * wave(4 * t, 0.25),
    lift: 0.09 * hop,
    roll: 14 * step,
    spread: 25 * hop,
    tilt: -10 * step,
  })),
  dance_stand_1206_cr: dancing({ pitch: 72, arms: 72, nod: -62, tail: -40 }, (step, hop) => ({
    lLeg: 40 * step,
    rLeg: -40 * step,
    roll: 6 * step,
    lift: 0.02 * hop,
  })),
  eat: holding(2.6, { pitch: 12, arms: 45, legs: 12 }, (t) => ({ nod: 18 + 7 * wave(8 * t) })),
  fishing_0804_cr: holding(0.9, POUNCE, (t) => ({ nod: 22, rArm: 55 * bump(t, 0.35, 0.85) })),
};

/** Metres; so deep that all of the body has to be raised to the ground. */
const UNDERGROUND = 1;

/** `solid` is what rests on the ground. */
export function film(trick: Trick, solid: Shape): Film {
  const puppet = new Puppet(KITTEN_RIG);
  const lifts: number[] = [];
  const motion = puppet.film(trick, (t) => {
    const pose = mix([1, trick.play(t)]);
    puppet.turn('hips', turned(0, pose.roll, pose.yaw).multiply(turned(pose.pitch, 0, 0)));
    puppet.turn('chest', turned(pose.bow, 0, pose.bend));
    puppet.turn('head', turned(pose.nod, 0, 0).multiply(turned(0, pose.tilt, pose.look)));
    puppet.turn('tail', turned(pose.tail, pose.wag, 0));
    puppet.turn('tip', turned(0, pose.curl, 0));
    puppet.turn('l_arm', turned(-pose.arms - pose.lArm, -pose.spread, 0));
    puppet.turn('r_arm', turned(-pose.arms - pose.rArm, pose.spread, 0));
    puppet.turn('l_leg', turned(-pose.legs - pose.lLeg, 0, 0));
    puppet.turn('r_leg', turned(-pose.legs - pose.rLeg, 0, 0));
    // It turns about its middle, not about its hips.
    puppet.place.setY(puppet.place.y - pose.ahead).applyQuaternion(turned(0, 0, pose.yaw));
    puppet.place.x += pose.aside;
    puppet.place.z = -UNDERGROUND;
    lifts.push(pose.lift);
  });
  const [root] = keepAboveGround(motion, KITTEN_RIG, solid).channels;
  for (const [frame, place] of root.frames.entries()) (place as typeof puppet.place).z += lifts[frame];
  return motion;
}
