import { clamp } from '../../maths';

/**
 * How a body stands, in degrees and metres; what isn't told stays as in standing at ease.
 *
 * Forward, left and up count as positive. An arm hangs straight down at 0: `swing` lifts it to the front, `out` to its
 * own side. Feet are placed on the ground, and the legs follow.
 */
export interface Pose {
  hipSide: number;
  hipAhead: number;
  hipUp: number;
  hipLean: number;
  hipTilt: number;
  hipTurn: number;
  lean: number;
  tilt: number;
  turn: number;
  nod: number;
  headTilt: number;
  look: number;
  lSwing: number;
  lOut: number;
  lRoll: number;
  lElbow: number;
  lWrist: number;
  rSwing: number;
  rOut: number;
  rRoll: number;
  rElbow: number;
  rWrist: number;
  lAhead: number;
  lSide: number;
  lLift: number;
  lToes: number;
  lYaw: number;
  rAhead: number;
  rSide: number;
  rLift: number;
  rToes: number;
  rYaw: number;
}

// biome-ignore format: a limb a line reads as a pose
export const STANDING: Pose = {
  hipSide: 0, hipAhead: 0, hipUp: -0.012, hipLean: 0, hipTilt: 0, hipTurn: 0,
  lean: 0, tilt: 0, turn: 0, nod: 0, headTilt: 0, look: 0,
  lSwing: 2, lOut: 9, lRoll: 0, lElbow: 16, lWrist: 0, rSwing: 2, rOut: 9, rRoll: 0, rElbow: 16, rWrist: 0,
  lAhead: 0, lSide: 0.015, lLift: 0, lToes: 0, lYaw: 9, rAhead: 0, rSide: 0.015, rLift: 0, rToes: 0, rYaw: 9,
};

const KEYS = Object.keys(STANDING) as (keyof Pose)[];

/** Poses that others start from. */
const POSES: Readonly<Record<string, string>> = {
  AT_EASE: `hipSide 0.022  hipUp -0.016  hipTilt 2.5  tilt -3.5  lean 1  nod -1  headTilt 1.5  lSwing 3  lOut 10
    lElbow 17  rSwing 1  rOut 11  rElbow 20  lSide 0.01  rSide 0.05  rAhead 0.05  rYaw 18`,
  FEET_APART: `hipUp -0.07  hipAhead 0.01  lean 7  nod -5
    lAhead 0.16  lSide 0.05  lYaw 8  rAhead -0.17  rSide 0.06  rYaw 34`,
  STEP_IN: 'lAhead 0.32  hipAhead 0.14  hipUp -0.13  rToes 26',
  // Cross-legged, hands on the knees. The hips lie 0.44 behind the origin: the character room puts them on its stools so.
  SEATED: `hipUp -0.775  hipAhead -0.44  hipLean -6  lean 13  nod -5
    lAhead -0.13  rAhead -0.22  lSide -0.17  rSide -0.16  lYaw 108  rYaw 108  lToes 0  rToes 0
    lSwing 26  lElbow 38  lOut 16  lRoll 10  rSwing 24  rElbow 42  rOut 16  rRoll 10`,
  CROUCH: `hipUp -0.42  hipAhead -0.12  hipLean 18  lean 30  nod -22
    lSwing 44  rSwing 40  lElbow 34  rElbow 30  lToes 10  rToes 24  rAhead -0.08`,
  // In a cart's seat, the hands on what steers.
  DRIVING: `hipUp -0.1  hipLean -4  lean 6  nod -2
    lAhead 0.42  rAhead 0.42  lLift 0.36  rLift 0.36  lSide 0.06  rSide 0.06  lToes -8  rToes -8
    lSwing 52  rSwing 52  lElbow 36  rElbow 36  lOut 4  rOut 4`,
  // In a saddle.
  RIDING: `hipUp -0.1  hipLean -4  lean 3  nod -2
    lAhead 0.08  rAhead 0.08  lLift 0.2  rLift 0.2  lSide 0.22  rSide 0.22  lYaw 16  rYaw 16  lToes -8  rToes -8
    lSwing 34  rSwing 34  lElbow 56  rElbow 56  lOut 4  rOut 4`,
  // Side-on, on a creature's back.
  BALANCING: `hipUp -0.12  hipTurn -55  lean 8  turn 16  look 38  lOut 52  rOut 46  lElbow 28  rElbow 34  lSwing 12
    lAhead 0.28  rAhead -0.28  lSide -0.03  rSide -0.03  lYaw -30  rYaw 75`,
  LYING: `hipUp -0.8  hipAhead -0.3  hipLean -84  lean -4  nod 6  look 26
    lAhead 0.6  rAhead 0.54  lToes -62  rToes -56  lSide 0.08  rSide 0.13  lYaw 24  rYaw 34
    lSwing -12  lOut 58  lElbow 10  rSwing -8  rOut 40  rElbow 26  lRoll -100  rRoll -100`,
  STAGGER: `hipUp -0.16  hipAhead -0.1  hipLean -12  lean -18  nod 14  turn 12
    lSwing 34  lOut 46  lElbow 40  rSwing 20  rOut 54  rElbow 50  rAhead -0.2  rToes 20`,
  LEAP: `hipUp 0.34  lLift 0.42  rLift 0.38  lToes 30  rToes 30
    lSwing 70  rSwing 70  lOut 40  rOut 40`,
};

/** Reads a pose written as names of other poses and values, such as "CROUCH lean 40": later words win. */
export function poseOf(text: string, base: Pose = STANDING): Pose {
  const pose = { ...base };
  const words = text.trim().split(/\s+/);
  for (let i = 0; i < words.length; i++) {
    const word = words[i];
    if (word in POSES) Object.assign(pose, partOf(POSES[word]));
    else if (word in pose) pose[word as keyof Pose] = Number(words[++i]);
    else if (word) throw new RangeError(`"${word}" in "${text}" is neither a pose nor a part of one.`);
  }
  return pose;
}

/** Only what a text of values tells. */
export function partOf(text: string): Partial<Pose> {
  const words = text.match(/\S+/g) ?? [];
  return Object.fromEntries(words.flatMap((word, i) => (i % 2 ? [] : [[word, Number(words[i + 1])]])));
}

/**
 * Goes smoothly through the poses of a text, one a line behind the percentage of the motion at which it is reached.
 * What a line doesn't tell stays as in the base.
 */
export function through(text: string, base = ''): (part: number) => Pose {
  const start = poseOf(base);
  const keys = Array.from(text.matchAll(/(\d+)%([^%]*?)(?=\d+%|$)/g), ([, percent, pose]): [number, Pose] => [
    Number(percent) / 100,
    poseOf(pose, start),
  ]);
  return (part) => {
    const next = Math.min(
      keys.length - 1,
      Math.max(
        1,
        keys.findIndex(([at]) => at >= part),
      ),
    );
    const around = [next - 2, next - 1, next, next + 1].map((i) => keys[Math.min(keys.length - 1, Math.max(0, i))]);
    const pose = { ...STANDING };
    for (const key of KEYS)
      pose[key] = smooth(
        around.map(([at, { [key]: value }]) => [at, value]),
        part,
      );
    return pose;
  };
}

/** Between the second and the third of four values; one that is a turning point is rounded off. */
function smooth([before, from, to, after]: number[][], part: number): number {
  const span = to[0] - from[0];
  const t = clamp((part - from[0]) / span);
  const speed = (a: number[], b: number[], c: number[]) =>
    (b[1] - a[1]) * (c[1] - b[1]) <= 0 ? 0 : ((c[1] - a[1]) / (c[0] - a[0])) * span;
  const [t2, t3] = [t * t, t * t * t];
  return (
    from[1] * (2 * t3 - 3 * t2 + 1) +
    speed(before, from, to) * (t3 - 2 * t2 + t) +
    to[1] * (3 * t2 - 2 * t3) +
    speed(from, to, after) * (t3 - t2)
  );
}
