import { GESTURE_MOTIONS } from '../../tables/motions';
import type { Motion } from './avatarMotion';
import { through } from './poses';

/** From standing at ease and back to it; the way's poses are told on top of `base`. */
const gesture = (seconds: number, base: string, way: string): Motion => ({
  seconds,
  pose: through(`0% AT_EASE ${way.replaceAll('%', `% ${base} `)} 100% AT_EASE`),
});

/** Goes back and forth between two poses, in so many steps from one percentage to another. */
const toAndFro = (from: number, to: number, count: number, ...poses: string[]): string =>
  Array.from({ length: count }, (_, i) => {
    return `${Math.round(from + ((to - from) * i) / (count - 1))}% ${poses[i % poses.length]}`;
  }).join(' ');

const ARMS_UP = 'lOut 150  rOut 150  lSwing 0  rSwing 0  lElbow 12  rElbow 12  lean -8  nod -20';
const FISTS_DOWN = 'hipUp -0.16  lean 6  lOut 72  rOut 72  lElbow 105  rElbow 105';
const DIP = 'hipUp -0.17  lean 6  lOut 55  rOut 55  lElbow 95  rElbow 95  lRoll -50  rRoll -50';

/** What one hand does, the left does: the right may hold a weapon. */
const GESTURES: Readonly<Record<keyof typeof GESTURE_MOTIONS, Motion>> = {
  WAVE: gesture(
    2.2,
    'AT_EASE  lRoll -85  nod -5  headTilt -6',
    toAndFro(18, 80, 7, 'lOut 104  lElbow 24  tilt -5', 'lOut 116  lElbow 78  tilt -8'),
  ),
  BOW: gesture(
    2.4,
    'lSwing 34  lOut 4  lElbow 104  lRoll 72  rSwing -26  rOut 34  rElbow 14',
    `
      18%  lean -3  nod -4
      42%  hipAhead -0.12  hipUp -0.06  hipLean 28  lean 30  nod 16  rAhead -0.18  rToes 20
      64%  hipAhead -0.13  hipUp -0.07  hipLean 30  lean 32  nod 18  rAhead -0.18  rToes 20
      86%  lean 4  rOut 18  rSwing -8
    `,
  ),
  CHEER: gesture(
    2,
    'lRoll -80  rRoll -80',
    toAndFro(16, 78, 6, FISTS_DOWN, `${ARMS_UP}  hipUp 0.16  lLift 0.15  rLift 0.15  lToes 34  rToes 34`),
  ),
  LAUGH: gesture(
    2.6,
    'lSwing 8  lOut 24  lElbow 84  lRoll 66  rSwing -8  rOut 34  rElbow 60  rRoll 40  lSide 0.05  rSide 0.05',
    `${toAndFro(14, 44, 6, 'hipAhead 0.05  lean -20  nod -28', 'hipAhead 0.04  hipUp -0.04  lean -12  nod -20')}
     ${toAndFro(58, 84, 5, 'hipAhead -0.07  hipUp -0.11  lean 36  nod 4', 'hipAhead -0.06  hipUp -0.07  lean 26  nod -4')}`,
  ),
  DANCE: gesture(
    4.8,
    'lSide 0.06  rSide 0.06',
    toAndFro(
      ...([7, 93, 17, DIP] as const),
      `hipSide 0.1  hipTilt 8  tilt -14  hipTurn 16  rLift 0.26  rAhead 0.2  rToes 20
       lOut 140  lRoll -80  lElbow 44  rOut 62  rElbow 24`,
      DIP,
      `hipSide -0.1  hipTilt -8  tilt 14  hipTurn -16  lLift 0.26  lAhead 0.2  lToes 20
       rOut 140  rRoll -80  rElbow 44  lOut 62  lElbow 24`,
    ),
  ),
  POINT: gesture(
    2,
    'lAhead 0.2  hipAhead 0.06  hipUp -0.04  turn -24  look 22  rSwing -14  rOut 22',
    `
      18%  lSwing 70  lOut 16  lElbow 104  lean -4  hipAhead 0  lAhead 0.08  lLift 0.05
      32%  lSwing 104  lOut 20  lElbow 2  lean 9  nod -8
      74%  lSwing 101  lOut 20  lElbow 4  lean 7  nod -7
    `,
  ),
};

/** What people do to be understood without a word; none if the number is no gesture's. */
export function gestureMotion(number: number): Motion | undefined {
  const [name] = Object.entries(GESTURE_MOTIONS).find(([, each]) => each === number) ?? [];
  return GESTURES[name as keyof typeof GESTURES];
}
