/*
 * Turns an avatar motion number and a fighting style into a motion: its length, whether it loops,
 * its events and a function giving the pose at each moment. The rider's balance is tried first,
 * then the named table, then gestures, and last the skills, which throw on an unknown number.
 * Table entries are factories, so each request builds a motion for the weapon in hand. Fighting
 * motions and dying keep their own arms, while the other named ones have theirs adjusted by
 * carrying.
 */
import { AVTANI } from '#src/constants/avatar';
import type { Act } from '../../rigs/Puppet';
import { BLOW, wave } from '../../rigs/timing';
import { type FightingStyle, RIDER_MOTIONS } from '../../tables/motions';
import { blow, guard } from './blows';
import { carrying } from './carrying';
import { castingMotion } from './casting';
import { atEase, run, walk } from './gaits';
import { gestureMotion } from './gestures';
import { type Pose, poseOf, through } from './poses';

/** What people do, and how the body stands at each part of it. */
export interface Motion extends Act {
  /** The body is placed by its seat, so the seat is where the motion has its origin. */
  seated?: boolean;
  /**
   * The argument is the share of the motion already done, from 0 to 1, not seconds. Values left
   * out here are filled from STANDING when carrying wraps the function.
   */
  pose: (part: number) => Partial<Pose>;
}

/** The left foot touches the ground, then the right one. */
const STEPS = [
  [0.02, 1],
  [0.52, 2],
] as const;

const once = (seconds: number, way: string): Motion => ({ seconds, pose: through(way) });

/** Breathing and looking about. */
const held = (base: Pose, seconds: number): Motion => ({
  seconds,
  loops: true,
  // Each wave has its own shift, so lean, nod and look don't peak together.
  pose: (part) => ({
    ...base,
    lean: base.lean + 1.4 * wave(part),
    nod: base.nod - 1.6 * wave(part, -0.08),
    look: base.look + 4 * wave(part, 0.3),
  }),
});

/** Swaying on the feet, weapon at the ready. */
const onGuard = (base: Pose): Motion => ({
  seconds: 1.6,
  loops: true,
  // The hips sit 0.012 below the guard before swaying by 0.01, so with a wave between -1 and 1
  // they stay 0.002 to 0.022 beneath it and don't rise past the stance.
  pose: (part) => ({
    ...base,
    hipUp: base.hipUp - 0.012 - 0.01 * wave(part),
    hipAhead: base.hipAhead + 0.012 * wave(part, 0.25),
    lean: base.lean + 1.6 * wave(part, 0.1),
    lSwing: base.lSwing + 3 * wave(part, -0.1),
    rSwing: base.rSwing + 3 * wave(part, -0.18),
    lElbow: base.lElbow + 3 * wave(part, 0.1),
    rElbow: base.rElbow + 3 * wave(part, 0.02),
  }),
});

const strike = (style: FightingStyle, number: 0 | 1 | 2): Motion => {
  const { seconds, lands, pose } = blow(style, number);
  // The event takes a share of the motion, as lands does: for the first bare-handed blow 0.4 of
  // 0.9 seconds, or 0.36 seconds in.
  return { seconds, pose, events: [[lands, BLOW]] };
};

/** Blades lie flat with the palm up; a crossbow would stand on its limb that way. */
const fallen = (style: FightingStyle) => (style === 'GUN' ? 'LYING  rRoll -20  rElbow 4' : 'LYING');

/** What people do, by the name of the motion. */
const MOTIONS: Readonly<Record<keyof typeof AVTANI, (style: FightingStyle) => Motion>> = {
  STOP1: () => ({ seconds: 3.6, loops: true, pose: atEase }),
  // The feet cover 2 and 5.5 metres a second: what the client takes a walk and a run to be.
  WALK: () => ({ seconds: 0.683, loops: true, pose: walk, events: STEPS }),
  // A cycle holds two steps, so 0.545 seconds at 5.5 metres a second is about 3 metres, 1.5 for
  // each step. Changing the length without the stride makes the feet slide.
  RUN: () => ({ seconds: 0.545, loops: true, pose: run, events: STEPS }),
  SIT: () => held(poseOf('SEATED'), 4),
  STOP3: (style) => onGuard(guard(style)),
  ATTACK: (style) => strike(style, 0),
  ATTACK2: (style) => strike(style, 1),
  ATTACK3: (style) => strike(style, 2),
  CAR_SIT: () => ({ ...held(poseOf('DRIVING'), 3), seated: true }),
  CAR_RIDE: () => held(poseOf('RIDING'), 3),
  STOP2: () =>
    once(
      4.4,
      `
        0%  AT_EASE
        16%  AT_EASE  look 46  turn 12  nod -4
        34%  AT_EASE  look 40  turn 10  nod 2
        50%  AT_EASE  rSwing 96  rOut 26  rElbow 128  look -20  turn -6  nod 4
        64%  AT_EASE  rSwing 100  rOut 30  rElbow 132  look -38  turn -10  nod 0
        80%  AT_EASE  look -8  nod 3
        100%  AT_EASE
      `,
    ),
  // It ends in SEATED, the pose around which SIT then breathes, so the two join; STANDUP sets out
  // from the same pose.
  SITTING: () =>
    once(
      1.1,
      `
        0%  AT_EASE
        45%  CROUCH
        85%  SEATED  lean 32
        100%  SEATED
      `,
    ),
  STANDUP: () =>
    once(
      1,
      `
        0%  SEATED
        30%  SEATED  lean 46  hipAhead -0.36
        60%  CROUCH
        100%  AT_EASE
      `,
    ),
  HIT: () =>
    once(
      0.5,
      `
        0%  AT_EASE
        24%  STAGGER  hipAhead -0.05  hipUp -0.08
        55%  STAGGER  lean -6  hipAhead -0.03  hipUp -0.05  nod 4
        100%  AT_EASE
      `,
    ),
  FALL: () =>
    once(
      0.9,
      `
        0%  AT_EASE
        35%  STAGGER
        80%  LYING  lean 12
        100%  LYING
      `,
    ),
  // The style matters only in the last three frames. With a gun the 62% frame reads LYING, rRoll
  // -20, rElbow 4, then lean 10 and the rest, so the later words refine the lying pose. The arms
  // stay as written because DIE is in FIGHTING.
  DIE: (style) =>
    once(
      1.5,
      `
        0%  AT_EASE
        20%  STAGGER
        38%  STAGGER  hipUp -0.44  hipAhead -0.16  lean 20  nod 26  lToes 30  rToes 40
        62%  ${fallen(style)}  lean 10  nod 16  hipUp -0.76
        74%  ${fallen(style)}  hipUp -0.79  lean -2
        100%  ${fallen(style)}
      `,
    ),
  RAISE: () =>
    once(
      1.5,
      `
        0%  LYING
        35%  SEATED  lean 40  nod 12
        65%  CROUCH
        100%  AT_EASE
      `,
    ),
  // It ends in LEAP and JUMP2 starts there, so a change to one of these ends must be made to the
  // other.
  JUMP1: () =>
    once(
      0.6,
      `
        0%  AT_EASE
        30%  hipUp -0.24  lean 24  lSwing -38  rSwing -38  lElbow 30  rElbow 30
        62%  hipUp 0.22  lean 2  lLift 0.22  rLift 0.18  lToes 46  rToes 46  lSwing 96  rSwing 96  lOut 20  rOut 20
        100%  LEAP
      `,
    ),
  JUMP2: () =>
    once(
      0.6,
      `
        0%  LEAP
        40%  hipUp -0.06  lToes 8  rToes 8  lOut 46  rOut 46  lSwing 30  rSwing 30
        62%  hipUp -0.26  lean 24  nod -14  lOut 30  rOut 30  lSwing 16  rSwing 16
        100%  AT_EASE
      `,
    ),
  PICKITEM: () =>
    once(
      1,
      `
        0%  AT_EASE
        42%  CROUCH  hipUp -0.46  lean 44  rSwing 58  rElbow 4  rOut 4  nod -10  turn 14
        56%  CROUCH  hipUp -0.45  lean 42  rSwing 54  rElbow 12  nod -8  turn 12
        100%  AT_EASE
      `,
    ),
  CAR_CAST: () =>
    once(
      1.1,
      `
        0%  RIDING
        35%  RIDING  hipUp -0.02  rSwing 140  rElbow 40  lean -6
        55%  RIDING  hipUp -0.02  rSwing 84  rElbow 6  lean 14
        100%  RIDING
      `,
    ),
  CAR_SKILL1: () =>
    once(
      0.9,
      `
        0%  DRIVING
        40%  DRIVING  rSwing 120  rElbow 30  turn -14
        60%  DRIVING  rSwing 78  rElbow 6  turn 16
        100%  DRIVING
      `,
    ),
  CAR_SKILL2: () =>
    once(
      0.9,
      `
        0%  DRIVING
        40%  DRIVING  lSwing 120  lElbow 30  turn 14
        60%  DRIVING  lSwing 78  lElbow 6  turn -16
        100%  DRIVING
      `,
    ),
  CAR_REFUSAL: () =>
    once(
      1.2,
      `
        0%  DRIVING
        20%  DRIVING  look 34
        45%  DRIVING  look -34
        70%  DRIVING  look 24
        100%  DRIVING
      `,
    ),
  CAR_LEAVE: () =>
    once(
      0.8,
      `
        0%  RIDING
        45%  hipUp 0.1  lLift 0.3  rLift 0.2  lSwing 40  rSwing 40  lOut 40  rOut 40
        70%  CROUCH
        100%  AT_EASE
      `,
    ),
};

/** These place the arms themselves. */
const FIGHTING: ReadonlySet<string> = new Set(['STOP3', 'ATTACK', 'ATTACK2', 'ATTACK3', 'DIE']);

const NAMES = new Map(Object.entries(AVTANI).map(([name, number]) => [number as number, name as keyof typeof AVTANI]));

/** The motion with that number, as it is done with what is in the hands. */
export function avatarMotion(number: number, style: FightingStyle): Motion {
  if (number === RIDER_MOTIONS.BALANCE) return held(poseOf('BALANCING'), 2.4);
  const name = NAMES.get(number);
  // The order matters: castingMotion throws on an unknown number, so gestures must be asked first.
  // Neither is told the style.
  if (!name) return gestureMotion(number) ?? castingMotion(number);
  const motion = MOTIONS[name](style);
  // The copy keeps length, events and looping and swaps only the pose. With ONEHAND, rSwing is
  // held at 6 plus 0.3 of the movement away from standing, so a swing of 20 from there gives 12.
  // As the hips sink towards -0.745 the seated hold takes over, or the motion's own value where
  // the weapon has none.
  return FIGHTING.has(name) ? motion : { ...motion, pose: carrying(style, motion.pose) };
}
