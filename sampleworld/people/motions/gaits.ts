import { ease, TURN } from '../../maths';
import { wave } from '../../rigs/timing';
import type { Pose } from './poses';

const { cos, max, sin } = Math;

/** A foot's way through one stride: on the ground it goes back evenly, then it swings to the front. */
function stride(
  part: number,
  ground: number,
  length: number,
  lift: number,
): { ahead: number; lift: number; toes: number } {
  const phase = ((part % 1) + 1) % 1;
  if (phase < ground) {
    const t = phase / ground;
    const toes = t < 0.15 ? -16 * (1 - t / 0.15) : 44 * max(0, (t - 0.62) / 0.38) ** 1.6;
    return { ahead: length * (0.5 - t), lift: 0, toes };
  }
  const t = (phase - ground) / (1 - ground);
  return {
    ahead: length * (ease(0, 1, t) - 0.5),
    lift: lift * sin(t * Math.PI) ** 0.9,
    toes: 44 * (1 - t) ** 1.4 - 16 * t ** 3,
  };
}

/** Metres that one cycle of the walk covers. */
export const WALK_CYCLE = 0.82 / 0.6;

export const walk = (part: number): Partial<Pose> => {
  const left = stride(part, 0.6, 0.6 * WALK_CYCLE, 0.085);
  const right = stride(part + 0.5, 0.6, 0.6 * WALK_CYCLE, 0.085);
  const swing = wave(part, 0.3);
  // biome-ignore format: a limb a line reads as a pose
  return {
    hipUp: -0.04 + 0.02 * cos((part - 0.05) * 2 * TURN + Math.PI),
    hipSide: 0.016 * wave(part, -0.03),
    hipTurn: 7 * cos(part * TURN),
    hipTilt: -2.5 * wave(part),
    turn: -12 * cos(part * TURN), lean: 4, look: 4 * cos(part * TURN), nod: -2 + 1.5 * cos(part * 2 * TURN),
    lSwing: -24 * swing + 3, rSwing: 24 * swing + 3, lElbow: 24 - 12 * swing, rElbow: 24 + 12 * swing,
    lOut: 10, rOut: 10,
    lAhead: left.ahead, lLift: left.lift, lToes: left.toes, lSide: -0.02, lYaw: 6,
    rAhead: right.ahead, rLift: right.lift, rToes: right.toes, rSide: -0.02, rYaw: 6,
  };
};

export const run = (part: number): Partial<Pose> => {
  const left = stride(part, 0.34, 1.02, 0.3);
  const right = stride(part + 0.5, 0.34, 1.02, 0.3);
  const swing = wave(part, 0.22);
  // biome-ignore format: a limb a line reads as a pose
  return {
    hipUp: -0.075 + 0.045 * cos((part - 0.17) * 2 * TURN + Math.PI),
    hipLean: 7,
    hipTurn: 11 * cos((part + 0.03) * TURN),
    hipTilt: -3 * wave(part),
    turn: -20 * cos((part + 0.03) * TURN), lean: 11, look: 8 * cos(part * TURN), nod: -13,
    lSwing: -46 * swing + 4, rSwing: 46 * swing + 4, lElbow: 82 - 16 * swing, rElbow: 82 + 16 * swing,
    lOut: 14, rOut: 14, lRoll: 8, rRoll: 8,
    lAhead: left.ahead - 0.05, lLift: left.lift, lToes: left.toes * 1.3, lSide: -0.045, lYaw: 3,
    rAhead: right.ahead - 0.05, rLift: right.lift, rToes: right.toes * 1.3, rSide: -0.045, rYaw: 3,
  };
};

/** Breathing, with the weight on one leg. */
// biome-ignore format: a limb a line reads as a pose
export const atEase = (part: number): Partial<Pose> => ({
  hipSide: 0.022 + 0.004 * wave(part),
  hipUp: -0.016 + 0.003 * wave(part, 0.1),
  hipTilt: 2.5,
  tilt: -3.5, lean: 1 + 1.2 * wave(part), turn: 1.5 * wave(part, 0.2),
  nod: -1 - 1.4 * wave(part, -0.08), headTilt: 1.5, look: 3 * wave(part, 0.35),
  lSwing: 3 + 1.5 * wave(part, -0.1), lOut: 10 + 1.2 * wave(part), lElbow: 17 + 2 * wave(part),
  rSwing: 1 + 1.5 * wave(part, -0.15), rOut: 11 + 1.2 * wave(part), rElbow: 20 + 2 * wave(part, -0.05),
  lSide: 0.01, rSide: 0.05, rAhead: 0.05, rYaw: 18,
});
