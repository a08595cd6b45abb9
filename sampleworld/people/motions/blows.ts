/*
 * Gives each fighting style its stance and three blows, written as short texts of joint values
 * that the poses module reads. A style is first reduced to a school, and that one key picks both
 * the guard and the blows, so the two belong together. Each blow leaves the guard, passes through
 * its own frames and returns to the guard, which lets one blow follow another without a jump. The
 * result also carries the length and the moment of impact, from which the caller makes its event.
 */
import type { FightingStyle } from '../../tables/motions';
import { type Pose, poseOf, through } from './poses';

/** Ready to fight, by what is in the hands. */
const GUARDS = {
  HANDS:
    'FEET_APART  lSwing 42  lElbow 100  lOut 12  lRoll 20  rSwing 26  rElbow 112  rOut 14  rRoll 20  turn -14  look 12',
  ONEHAND: 'FEET_APART  rSwing 22  rOut 22  rElbow 78  rWrist -10  lSwing 22  lElbow 62  lOut 24  turn 12  look -10',
  TWOHAND:
    'FEET_APART  rSwing 26  rOut 8  rElbow 66  rRoll 26  lSwing 46  lOut -12  lElbow 52  lRoll 34  turn 16  look -14',
  GUN: 'FEET_APART  rSwing 30  rOut 6  rElbow 56  lSwing 44  lOut -12  lElbow 50  lRoll 30  turn 12  look -10',
  BOW: 'FEET_APART  lSwing 34  lOut 16  lElbow 38  rSwing 14  rOut 20  rElbow 74  turn -22  look 20',
  CAST: 'FEET_APART  rSwing 30  rOut 20  rElbow 72  lSwing 30  lOut 22  lElbow 70  turn 4  look -4',
  CLAWS: 'FEET_APART  lSwing 40  lOut 30  lElbow 78  rSwing 40  rOut 30  rElbow 78  lean 14  nod -12',
} as const satisfies Record<string, string>;

/**
 * The schools are the keys of GUARDS, so a new guard makes the compiler ask for three blows in
 * BLOWS. A new fighting style that is neither a school nor mapped in schoolOf fails to compile
 * there. SPEAR, STAFF and WAND are the styles without a guard of their own.
 */
type School = keyof typeof GUARDS;

/** Some weapons are carried differently and used alike. */
const schoolOf = (style: FightingStyle): School =>
  style === 'SPEAR' ? 'TWOHAND' : style === 'STAFF' || style === 'WAND' ? 'CAST' : style;

/**
 * The stance between blows, on which STOP3 sways. It reads the same text that a blow uses for its
 * first and last frames, so a change to a guard moves both the waiting pose and the ends of its
 * three blows.
 */
export function guard(style: FightingStyle): Pose {
  return poseOf(GUARDS[schoolOf(style)]);
}

/**
 * One row of the table. The frames in way lie inside the motion, the first at 20 to 30% and the
 * last at 52 to 72%, since blow itself adds the guard at 0% and 100%. What remains after the last
 * frame is the recovery: 45% of 0.9 seconds, about 0.4 seconds, for the first bare-handed blow. A
 * value that should last over several frames must be written in each of them, or it falls back to
 * the guard.
 */
interface Blow {
  /**
   * The length of the whole motion. Frames and lands are shares of it, so a new value stretches
   * wind-up, impact and recovery alike: the first bow shot lands at 0.48 of 1.1 seconds, about
   * 0.53 seconds in.
   */
  seconds: number;
  /** Part of the motion at which it lands. */
  lands: number;
  /** From the guard and back to it; what a line doesn't tell stays as on guard. */
  way: string;
}

/** Three blows for each style. */
const BLOWS: Readonly<Record<School, readonly [Blow, Blow, Blow]>> = {
  HANDS: [
    {
      seconds: 0.9,
      lands: 0.4,
      way: `
        22%  turn -34  look 30  rSwing -14  rElbow 118  hipAhead -0.03  hipTurn -10
        42%  STEP_IN  turn 34  look -28  rSwing 86  rElbow 8  rOut 2  hipTurn 16  lElbow 118  lSwing 14
        55%  STEP_IN  turn 28  look -22  rSwing 80  rElbow 18  hipTurn 12
      `,
    },
    {
      seconds: 0.85,
      lands: 0.38,
      way: `
        20%  turn 24  look -20  lSwing 2  lElbow 120  hipTurn 8
        40%  turn -36  look 30  lSwing 84  lElbow 10  lOut 0  hipAhead 0.08  hipTurn -14
        52%  turn -28  look 24  lSwing 76  lElbow 24  hipAhead 0.06
      `,
    },
    {
      seconds: 1,
      lands: 0.42,
      way: `
        24%  lean 16  turn -20  hipUp -0.16  rSwing -20  rElbow 96
        44%  lean -8  turn 24  hipUp 0  hipAhead 0.1  rSwing 104  rElbow 74  rOut -6  nod -12  lSwing -12
        58%  lean -4  turn 16  hipUp -0.03  hipAhead 0.08  rSwing 96  rElbow 82
      `,
    },
  ],
  ONEHAND: [
    {
      seconds: 0.95,
      lands: 0.4,
      way: `
        24%  turn -36  look 30  rSwing 128  rOut 42  rElbow 92  lean -6  hipAhead -0.04  hipTurn -12  lSwing 46
        42%  STEP_IN  turn 34  look -26  rSwing 52  rOut -14  rElbow 12  rWrist -40  lean 20  hipTurn 14  lSwing -10  lOut 40
        56%  STEP_IN  turn 40  look -32  rSwing 20  rOut -26  rElbow 22  rWrist -44  lean 18  hipTurn 14  lOut 36
      `,
    },
    {
      seconds: 0.9,
      lands: 0.4,
      way: `
        22%  turn 40  look -34  rSwing 62  rOut -44  rElbow 88  hipTurn 12
        42%  STEP_IN  turn -26  look 24  rSwing 74  rOut 44  rElbow 12  rWrist -60  lean 9  hipTurn -12  lSwing 8  lOut 34
        55%  STEP_IN  turn -40  look 36  rSwing 48  rOut 72  rElbow 22  rWrist -50  lean 7  hipTurn -14  lOut 34
      `,
    },
    {
      seconds: 1,
      lands: 0.42,
      way: `
        26%  turn -32  look 28  rSwing 4  rOut 26  rElbow 112  rWrist -70  hipAhead -0.05  hipUp -0.12
        44%  STEP_IN  lAhead 0.42  hipAhead 0.22  hipUp -0.18  turn 36  look -30  rSwing 84  rOut 2  rElbow 4  rWrist -76  lean 14  lSwing -22  lOut 44
        58%  STEP_IN  lAhead 0.42  hipAhead 0.2  hipUp -0.17  turn 32  look -26  rSwing 80  rElbow 10  rWrist -72  lean 12  lOut 40
      `,
    },
  ],
  TWOHAND: [
    {
      seconds: 1.15,
      lands: 0.44,
      way: `
        28%  lean -12  nod 4  rSwing 152  rElbow 84  rOut 4  lSwing 150  lElbow 78  lOut -6  hipAhead -0.05  hipUp -0.02  turn -6  look 4
        45%  STEP_IN  lean 34  nod -22  rSwing 62  rElbow 10  rWrist -36  rOut -8  lSwing 66  lElbow 12  lOut -14  hipUp -0.19  turn 4  look 0
        60%  STEP_IN  lean 36  nod -24  rSwing 46  rElbow 14  rWrist -30  lSwing 50  lElbow 16  lOut -14  hipUp -0.2  turn 4  look 0
      `,
    },
    {
      seconds: 1.15,
      lands: 0.44,
      way: `
        28%  turn -58  look 46  rSwing 34  rOut 52  rElbow 54  lSwing 68  lOut -44  lElbow 34  hipTurn -18  hipAhead -0.03
        46%  STEP_IN  turn 30  look -22  rSwing 72  rOut -14  rElbow 14  rWrist -64  lSwing 70  lOut 12  lElbow 22  lean 12  hipTurn 16
        60%  STEP_IN  turn 58  look -44  rSwing 66  rOut -30  rElbow 28  rWrist -60  lSwing 58  lOut 40  lElbow 36  lean 10  hipTurn 22
      `,
    },
    {
      seconds: 1.1,
      lands: 0.42,
      way: `
        26%  turn -42  look 36  rSwing -14  rElbow 92  rWrist -60  lSwing 40  lOut -30  lElbow 66  hipAhead -0.07  hipUp -0.12
        44%  STEP_IN  lAhead 0.44  hipAhead 0.22  hipUp -0.2  turn 18  look -12  rSwing 62  rElbow 24  rWrist -70  lSwing 80  lElbow 6  lOut -10  lean 18
        60%  STEP_IN  lAhead 0.44  hipAhead 0.2  hipUp -0.19  turn 14  look -8  rSwing 56  rElbow 32  rWrist -68  lSwing 76  lElbow 12  lean 16
      `,
    },
  ],
  BOW: [
    {
      seconds: 1.1,
      lands: 0.48,
      way: `
        20%  turn -56  look 52  lSwing 40  lOut 74  lElbow 10  rSwing 62  rOut 30  rElbow 84
        44%  turn -62  look 58  lSwing 30  lOut 84  lElbow 0  rSwing 36  rOut 84  rElbow 138  lean -2
        50%  turn -62  look 58  lSwing 30  lOut 86  lElbow 0  rSwing 20  rOut 88  rElbow 118  lean -4
        66%  turn -54  look 50  lSwing 32  lOut 76  lElbow 8  rSwing 14  rOut 70  rElbow 92
      `,
    },
    {
      seconds: 1.05,
      lands: 0.46,
      way: `
        20%  turn -56  look 52  lSwing 44  lOut 76  lElbow 10  rSwing 64  rOut 30  rElbow 84  tilt -4
        42%  turn -62  look 58  lSwing 36  lOut 92  lElbow 0  rSwing 36  rOut 80  rElbow 138  tilt -9  hipAhead -0.04
        48%  turn -62  look 58  lSwing 36  lOut 94  lElbow 0  rSwing 16  rOut 84  rElbow 114  tilt -10  hipAhead -0.05
        66%  turn -54  look 50  lSwing 34  lOut 78  lElbow 8  rSwing 14  rOut 66  rElbow 92
      `,
    },
    {
      seconds: 1.2,
      lands: 0.5,
      way: `
        24%  hipUp -0.26  turn -40  look 38  lSwing 62  lOut 52  lElbow 16  rSwing 50  rOut 30  rElbow 92
        46%  hipUp -0.3  turn -58  look 54  lSwing 46  lOut 76  lElbow 0  rSwing 40  rOut 78  rElbow 136
        53%  hipUp -0.29  turn -58  look 54  lSwing 48  lOut 78  lElbow 0  rSwing 20  rOut 82  rElbow 112
        70%  hipUp -0.2  turn -46  look 42  lSwing 46  lOut 60  lElbow 14  rOut 50
      `,
    },
  ],
  GUN: [
    {
      seconds: 1.05,
      lands: 0.44,
      way: `
        24%  turn 10  look -8  rSwing 72  rOut 4  rElbow 28  lSwing 76  lOut -26  lElbow 30  lean 4
        42%  turn 10  look -8  rSwing 76  rOut 4  rElbow 18  lSwing 78  lOut -28  lElbow 22  lean 3
        50%  turn 6  look -4  rSwing 84  rOut 4  rElbow 38  lSwing 90  lOut -26  lElbow 34  lean -6  hipAhead -0.04
        68%  turn 10  look -8  rSwing 68  rElbow 32  lSwing 72  lOut -24  lElbow 32  lean 2
      `,
    },
    {
      seconds: 1,
      lands: 0.4,
      way: `
        22%  turn -8  look 8  rSwing 14  rElbow 88  lSwing 46  lOut -22  lElbow 52  hipUp -0.12
        38%  turn -8  look 8  rSwing 18  rElbow 80  lSwing 48  lOut -22  lElbow 46  hipUp -0.13
        46%  turn -18  look 16  rSwing 2  rElbow 106  lSwing 44  lOut -22  lElbow 62  lean -3  hipUp -0.11  hipAhead -0.05
        66%  turn -6  look 6  rSwing 16  rElbow 80  hipUp -0.1
      `,
    },
    {
      seconds: 1.2,
      lands: 0.48,
      way: `
        26%  hipUp -0.28  rToes 24  rSwing 76  rElbow 28  lSwing 78  lOut -26  lElbow 30  lean 9
        46%  hipUp -0.3  rToes 26  rSwing 80  rElbow 20  lSwing 82  lOut -28  lElbow 22  lean 9
        54%  hipUp -0.29  rToes 26  rSwing 86  rElbow 38  lSwing 92  lOut -26  lElbow 34  lean -1  hipAhead -0.04
        72%  hipUp -0.22  rToes 16  rSwing 66  rElbow 34  lSwing 70  lOut -22  lElbow 34
      `,
    },
  ],
  CAST: [
    {
      seconds: 1.15,
      lands: 0.46,
      way: `
        28%  lean -10  nod -4  rSwing 128  rOut 26  rElbow 58  lSwing 36  lOut 56  lElbow 30  hipAhead -0.05
        47%  STEP_IN  lean 16  rSwing 88  rOut 4  rElbow 6  rWrist -40  lSwing -18  lOut 48  lElbow 24  turn 26  look -22
        64%  STEP_IN  lean 13  rSwing 84  rOut 6  rElbow 14  rWrist -34  lOut 42  turn 22  look -18
      `,
    },
    {
      seconds: 1.1,
      lands: 0.45,
      way: `
        28%  turn 38  look -32  lSwing 50  lOut -20  lElbow 96  rSwing 30  rOut 44  rElbow 60  hipUp -0.12
        46%  STEP_IN  turn -22  look 20  lSwing 92  lOut 14  lElbow 4  lWrist -30  rSwing 10  rOut 50  rElbow 44  lean 8
        62%  STEP_IN  turn -20  look 18  lSwing 90  lOut 16  lElbow 10  lWrist -24  rOut 46  lean 6
      `,
    },
    {
      seconds: 1.3,
      lands: 0.5,
      way: `
        30%  lean 16  nod 10  hipUp -0.18  rSwing 40  rOut -8  rElbow 110  lSwing 40  lOut -8  lElbow 110
        52%  lean -14  nod -16  hipUp 0.01  rSwing 120  rOut 56  rElbow 14  lSwing 120  lOut 56  lElbow 14  rToes 20
        70%  lean -8  nod -10  hipUp -0.02  rSwing 104  rOut 60  rElbow 22  lSwing 104  lOut 60  lElbow 22
      `,
    },
  ],
  CLAWS: [
    {
      seconds: 0.8,
      lands: 0.38,
      way: `
        20%  turn -38  look 34  rSwing 60  rOut 78  rElbow 70  hipTurn -12
        40%  STEP_IN  turn 40  look -34  rSwing 64  rOut -34  rElbow 26  lean 22  hipTurn 16
        54%  STEP_IN  turn 44  look -38  rSwing 40  rOut -40  rElbow 40  lean 20
      `,
    },
    {
      seconds: 0.8,
      lands: 0.38,
      way: `
        20%  turn 38  look -34  lSwing 60  lOut 78  lElbow 70  hipTurn 12
        40%  turn -40  look 34  lSwing 64  lOut -34  lElbow 26  lean 22  hipAhead 0.1  hipTurn -16
        54%  turn -44  look 38  lSwing 40  lOut -40  lElbow 40  lean 20  hipAhead 0.08
      `,
    },
    {
      seconds: 0.95,
      lands: 0.44,
      way: `
        24%  lean -10  rSwing 120  rOut 58  rElbow 60  lSwing 120  lOut 58  lElbow 60  hipUp -0.02
        45%  STEP_IN  lean 34  nod -24  rSwing 44  rOut -22  rElbow 24  lSwing 44  lOut -22  lElbow 24  hipUp -0.2
        60%  STEP_IN  lean 30  nod -22  rSwing 30  rOut -10  rElbow 40  lSwing 30  lOut -10  lElbow 40  hipUp -0.18
      `,
    },
  ],
};

/**
 * lands goes out untouched, so it has to be kept in step with the frames by hand. In the close and
 * casting schools it falls one or two hundredths before the frame of full reach, as 0.4 does
 * before 42%. For bow and gun it falls between aiming and recoil: the first bow shot draws to
 * rElbow 138 at 44%, lands at 0.48 and has eased to 118 at 50%.
 */
export function blow(style: FightingStyle, number: 0 | 1 | 2): Blow & { pose: (part: number) => Pose } {
  // Counting starts at 0, so ATTACK, ATTACK2 and ATTACK3 take the entries in order. The tuple
  // holds exactly three and the number is limited to match, so the lookup can't come up empty. A
  // spear with 1 gets the second two-handed blow, the swing from turn -58 to 58.
  const chosen = BLOWS[schoolOf(style)][number];
  // Kept as text, not as the Pose from guard, because it is pasted into a longer text below. It
  // must come from the same school as the blow, whose frames rely on it: the two-handed blows name
  // neither rRoll nor lRoll and leave these to the guard's 26 and 34.
  const base = GUARDS[schoolOf(style)];
  // The guard serves twice: as the frames at 0% and 100%, and as the second argument, the source
  // of whatever a frame leaves out. Without the latter, unnamed joints could leave the guard in
  // mid-blow. In the first bare-handed blow the 22% frame doesn't name lSwing, so it is still 42
  // there, and the 42% frame takes it to 14.
  return { ...chosen, pose: through(`0% ${base}\n${chosen.way}\n100% ${base}`, base) };
}
