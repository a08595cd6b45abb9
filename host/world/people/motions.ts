/*
 * Describes how a body moves, as functions from a part of the motion, 0 to 1, to a pose, and finds
 * the motion for a number. Cyclic ones are built from strides and waves of whole turns, so that
 * the end meets the start; the others pass through key poses. Blows lay the guard of their style
 * under their own keys. Named poses are shared, so that one motion can take up where another ends,
 * and a change to such a pose reaches each motion that uses it. The tables are filled on loading,
 * and the lookup at the end reads them.
 */
import { AVTANI } from '../../../src/constants/avatar';
import type { FightingStyle } from '../tables/motions';
import { type Pose, through } from './Poser';

/** A motion of people: how long it takes, how the body stands at each part of it, and what happens on the way. */
export interface Motion {
  /**
   * Filming rounds this to whole frames at 30 a second: 0.84 seconds become 25 frames.
   */
  seconds: number;
  /** Ends as it began, to be played for ever. */
  loops?: boolean;
  /**
   * Filming fills what a pose leaves out from STANDING, so an omitted field means standing, not
   * the value of the frame before. A loop is filmed up to, but not including, part 1.
   */
  pose: (part: number) => Partial<Pose>;
  /**
   * Parts are measured over the whole motion, as for the pose. They are rounded to frames when
   * filmed, so events closer together than a frame can fall on the same one, where just one code
   * fits.
   */
  events?: readonly (readonly [part: number, code: number])[];
}

/**
 * Codes for events. None may be 0, since that marks a frame without an event. Walking and running
 * place the steps at 0.02 and 0.52, just after the left foot lands at 0 and the right one at 0.5.
 */
const LEFT_STEP = 1;
const RIGHT_STEP = 2;
const BLOW = 31;

const TURN = 2 * Math.PI;
const { cos, max, sin } = Math;
/**
 * One full wave while `part` runs from 0 to 1, so it closes on itself. The shift is a share of a
 * turn, not radians: 0.25 starts at the crest, and a negative shift makes the wave come later.
 */
const wave = (part: number, shift = 0) => sin((part + shift) * TURN);

/** A foot's way through one stride: on the ground it goes back evenly, then it swings to the front. */
function stride(
  part: number,
  ground: number,
  length: number,
  lift: number,
): { ahead: number; lift: number; toes: number } {
  // Wraps the part into 0 up to 1, negative ones too: 1.2 gives 0.2 and -0.2 gives 0.8. This is
  // what lets the right foot ask for `part + 0.5` without a thought for the end of the stride.
  const phase = ((part % 1) + 1) % 1;
  if (phase < ground) {
    const t = phase / ground;
    // The foot lands on its heel with the toes 16 degrees up, lies flat from 0.15 of its time on
    // the ground, and raises the heel from 0.62 on, up to 44 degrees. Before 0.62 the difference
    // is negative, and `max` keeps it from the fractional power, which would give NaN.
    const toes = t < 0.15 ? -16 * (1 - t / 0.15) : 44 * max(0, (t - 0.62) / 0.38) ** 1.6;
    // With a length of 0.82 the foot goes from 0.41 ahead to 0.41 behind. The swing has to begin
    // and end at these same places, or the foot would jump.
    return { ahead: length * (0.5 - t), lift: 0, toes };
  }
  const t = (phase - ground) / (1 - ground);
  // Smoothstep: slow at both ends and fastest in the middle. A quarter of the way through the
  // swing the foot has covered only about 0.16 of the distance, halfway exactly half.
  const ease = t * t * (3 - 2 * t);
  // The toes take over at 44 from the push and reach -16 for the landing, the values the ground
  // phase ends and starts with. Halfway, `ahead` is 0, the lift is at its full height and the toes
  // are at about 15.
  return {
    ahead: length * (ease - 0.5),
    lift: lift * sin(t * Math.PI) ** 0.9,
    toes: 44 * (1 - t) ** 1.4 - 16 * t ** 3,
  };
}

/**
 * Each foot is down for 0.6 of the stride and they are half a stride apart, so both are down from
 * 0 to 0.1 and from 0.5 to 0.6. The hips bob twice a stride: lowest, at -0.06, in the middle of
 * those spans, at 0.05 and 0.55, and highest, at -0.02, at 0.3 and 0.8. Whoever changes the share
 * on the ground should move the 0.05 in `hipUp` with it.
 */
const walk = (part: number): Partial<Pose> => {
  const left = stride(part, 0.6, 0.82, 0.085);
  const right = stride(part + 0.5, 0.6, 0.82, 0.085);
  // The arms go against the legs: at part 0, with the left foot in front, the wave is about 0.95,
  // which puts the left arm at -20 and the right one at 26. The arm in front also bends more, its
  // elbow at 35 against 13.
  const swing = wave(part, 0.3);
  return {
    hipUp: -0.04 + 0.02 * cos((part - 0.05) * 2 * TURN + Math.PI),
    hipSide: 0.016 * wave(part, -0.03),
    hipTurn: 7 * cos(part * TURN),
    hipTilt: -2.5 * wave(part),
    ...{ turn: -12 * cos(part * TURN), lean: 4, look: 4 * cos(part * TURN), nod: -2 + 1.5 * cos(part * 2 * TURN) },
    ...{
      lSwing: -24 * swing + 3,
      rSwing: 24 * swing + 3,
      lElbow: 24 - 12 * swing,
      rElbow: 24 + 12 * swing,
      lOut: 10,
      rOut: 10,
    },
    ...{ lAhead: left.ahead, lLift: left.lift, lToes: left.toes, lSide: -0.02, lYaw: 6 },
    ...{ rAhead: right.ahead, rLift: right.lift, rToes: right.toes, rSide: -0.02, rYaw: 6 },
  };
};

/**
 * Each foot is down for only 0.34 of the stride, so neither touches the ground from 0.34 to 0.5
 * and from 0.84 to 1. The hips follow that: lowest, at -0.12, at 0.17, when the left foot is
 * halfway through its time on the ground, and highest, at -0.03, at 0.42, in the middle of the
 * flight.
 */
const run = (part: number): Partial<Pose> => {
  // Below, both feet are set 0.05 back, so they run from 0.46 ahead to 0.56 behind the resting
  // place, which suits the forward lean. The toes are scaled by 1.3: 44 becomes 57.2 at the push,
  // of which the Poser counts at most 50 for bending the toe bones.
  const left = stride(part, 0.34, 1.02, 0.3);
  const right = stride(part + 0.5, 0.34, 1.02, 0.3);
  const swing = wave(part, 0.22);
  return {
    hipUp: -0.075 + 0.045 * cos((part - 0.17) * 2 * TURN + Math.PI),
    hipLean: 7,
    hipTurn: 11 * cos((part + 0.03) * TURN),
    hipTilt: -3 * wave(part),
    ...{ turn: -20 * cos((part + 0.03) * TURN), lean: 11, look: 8 * cos(part * TURN), nod: -13 },
    ...{ lSwing: -46 * swing + 4, rSwing: 46 * swing + 4, lElbow: 82 - 16 * swing, rElbow: 82 + 16 * swing },
    ...{ lOut: 14, rOut: 14, lRoll: 8, rRoll: 8 },
    ...{ lAhead: left.ahead - 0.05, lLift: left.lift, lToes: left.toes * 1.3, lSide: -0.045, lYaw: 3 },
    ...{ rAhead: right.ahead - 0.05, rLift: right.lift, rToes: right.toes * 1.3, rSide: -0.045, rYaw: 3 },
  };
};

/** Breathing, with the weight on one leg. */
const atEase = (part: number): Partial<Pose> => ({
  hipSide: 0.022 + 0.004 * wave(part),
  hipUp: -0.016 + 0.003 * wave(part, 0.1),
  hipTilt: 2.5,
  ...{ tilt: -3.5, lean: 1 + 1.2 * wave(part), turn: 1.5 * wave(part, 0.2) },
  ...{ nod: -1 - 1.4 * wave(part, -0.08), headTilt: 1.5, look: 3 * wave(part, 0.35) },
  ...{ lSwing: 3 + 1.5 * wave(part, -0.1), lOut: 10 + 1.2 * wave(part), lElbow: 17 + 2 * wave(part) },
  ...{ rSwing: 1 + 1.5 * wave(part, -0.15), rOut: 11 + 1.2 * wave(part), rElbow: 20 + 2 * wave(part, -0.05) },
  ...{ lSide: 0.01, rSide: 0.05, rAhead: 0.05, rYaw: 18 },
});

/** Ready to fight, by what is in the hands. */
const GUARDS: Readonly<Record<Style, Partial<Pose>>> = {
  HANDS: {
    lSwing: 42,
    lElbow: 100,
    lOut: 12,
    lRoll: 20,
    rSwing: 26,
    rElbow: 112,
    rOut: 14,
    rRoll: 20,
    turn: -14,
    look: 12,
  },
  ONEHAND: { rSwing: 22, rOut: 22, rElbow: 78, rWrist: -10, lSwing: 22, lElbow: 62, lOut: 24, turn: 12, look: -10 },
  TWOHAND: {
    rSwing: 26,
    rOut: 8,
    rElbow: 66,
    rRoll: 26,
    lSwing: 46,
    lOut: -12,
    lElbow: 52,
    lRoll: 34,
    turn: 16,
    look: -14,
  },
  SHOOT: { lSwing: 34, lOut: 16, lElbow: 38, rSwing: 14, rOut: 20, rElbow: 74, turn: -22, look: 20 },
  CAST: { rSwing: 30, rOut: 20, rElbow: 72, lSwing: 30, lOut: 22, lElbow: 70, turn: 4, look: -4 },
  CLAWS: { lSwing: 40, lOut: 30, lElbow: 78, rSwing: 40, rOut: 30, rElbow: 78, lean: 14, nod: -12 },
};

/**
 * The left foot stands in front, the right one behind and turned out. This goes under the guard of
 * each style, which may override it: CLAWS brings its own `lean` and `nod`, the others keep 7 and
 * -5.
 */
const FEET_APART: Partial<Pose> = {
  ...{ hipUp: -0.07, hipAhead: 0.01, lean: 7, nod: -5 },
  ...{ lAhead: 0.16, lSide: 0.05, lYaw: 8, rAhead: -0.17, rSide: 0.06, rYaw: 34 },
};

/**
 * Asked only at part 0, so the empty key at 1 merely gives the path its other end. The result is
 * taken as a whole pose, not a partial one, which lets others calculate with its fields.
 */
const guard = (style: FightingStyle): Pose =>
  through([
    [0, { ...FEET_APART, ...GUARDS[style] }],
    [1, {}],
  ])(0);

function onGuard(style: FightingStyle): Motion['pose'] {
  // Worked out once for the motion, not again for each frame.
  const base = guard(style);
  // The guard stays as it is but for small waves on a few fields. Their shifts differ, so hips,
  // chest and arms don't move in step, yet each makes one whole turn and the loop closes. The
  // hips, at -0.07 in the guard, move between -0.072 and -0.092.
  return (part) => ({
    ...base,
    hipUp: base.hipUp - 0.012 - 0.01 * wave(part),
    hipAhead: base.hipAhead + 0.012 * wave(part, 0.25),
    lean: base.lean + 1.6 * wave(part, 0.1),
    lSwing: base.lSwing + 3 * wave(part, -0.1),
    rSwing: base.rSwing + 3 * wave(part, -0.18),
    lElbow: base.lElbow + 3 * wave(part, 0.1),
    rElbow: base.rElbow + 3 * wave(part, 0.02),
  });
}

/**
 * Taken from `through` itself, so that the keys written here keep fitting what it accepts.
 */
type Keys = Parameters<typeof through>[0];
/** A blow: from the guard over its poses and back; it lands at the part that is given. */
const blow = (style: FightingStyle, seconds: number, lands: number, keys: Keys): Motion => {
  const base = guard(style);
  // Each key lies over the guard, not over the key before it, so a field left out goes back to the
  // guard. In the first blow of HANDS the left elbow is at 118 in the key at 0.42; the key at 0.55
  // doesn't name it, so there it is at 100 again.
  const full = keys.map(([part, pose]) => [part, { ...base, ...pose }] as const);
  // The guard holds both ends, so the keys themselves must lie between 0 and 1, in rising order.
  // As a blow starts and ends in the same pose as the others of its style, they can follow one
  // another without a jump.
  return { seconds, pose: through([[0, base], ...full, [1, base]]), events: [[lands, BLOW]] };
};

/**
 * The front foot goes farther out, the hips follow and sink, and the right heel comes up. Keys
 * spread this first, so that what they name after it wins: the third blow of ONEHAND reaches 0.42
 * with the left foot instead of 0.32.
 */
const STEP_IN: Partial<Pose> = { lAhead: 0.32, hipAhead: 0.14, hipUp: -0.13, rToes: 26 };

/** Three blows for each style. */
const BLOWS: Readonly<Record<Style, readonly [Motion, Motion, Motion]>> = {
  HANDS: [
    blow('HANDS', 0.9, 0.4, [
      [0.22, { turn: -34, look: 30, rSwing: -14, rElbow: 118, hipAhead: -0.03, hipTurn: -10 }],
      [0.42, { ...STEP_IN, turn: 34, look: -28, rSwing: 86, rElbow: 8, rOut: 2, hipTurn: 16, lElbow: 118, lSwing: 14 }],
      [0.55, { ...STEP_IN, turn: 28, look: -22, rSwing: 80, rElbow: 18, hipTurn: 12 }],
    ]),
    blow('HANDS', 0.85, 0.38, [
      [0.2, { turn: 24, look: -20, lSwing: 2, lElbow: 120, hipTurn: 8 }],
      [0.4, { turn: -36, look: 30, lSwing: 84, lElbow: 10, lOut: 0, hipAhead: 0.08, hipTurn: -14 }],
      [0.52, { turn: -28, look: 24, lSwing: 76, lElbow: 24, hipAhead: 0.06 }],
    ]),
    blow('HANDS', 1, 0.42, [
      [0.24, { lean: 16, turn: -20, hipUp: -0.16, rSwing: -20, rElbow: 96 }],
      [0.44, { lean: -8, turn: 24, hipUp: 0, hipAhead: 0.1, rSwing: 104, rElbow: 74, rOut: -6, nod: -12, lSwing: -12 }],
      [0.58, { lean: -4, turn: 16, hipUp: -0.03, hipAhead: 0.08, rSwing: 96, rElbow: 82 }],
    ]),
  ],
  ONEHAND: [
    blow('ONEHAND', 0.95, 0.4, [
      [
        0.24,
        { turn: -36, look: 30, rSwing: 128, rOut: 42, rElbow: 92, lean: -6, hipAhead: -0.04, hipTurn: -12, lSwing: 46 },
      ],
      [
        0.42,
        {
          ...STEP_IN,
          turn: 34,
          look: -26,
          rSwing: 52,
          rOut: -14,
          rElbow: 12,
          rWrist: 14,
          lean: 20,
          hipTurn: 14,
          lSwing: -10,
          lOut: 40,
        },
      ],
      [0.56, { ...STEP_IN, turn: 40, look: -32, rSwing: 20, rOut: -26, rElbow: 22, lean: 18, hipTurn: 14, lOut: 36 }],
    ]),
    blow('ONEHAND', 0.9, 0.4, [
      [0.22, { turn: 40, look: -34, rSwing: 62, rOut: -44, rElbow: 88, hipTurn: 12 }],
      [
        0.42,
        {
          ...STEP_IN,
          turn: -26,
          look: 24,
          rSwing: 74,
          rOut: 44,
          rElbow: 12,
          lean: 9,
          hipTurn: -12,
          lSwing: 8,
          lOut: 34,
        },
      ],
      [0.55, { ...STEP_IN, turn: -40, look: 36, rSwing: 48, rOut: 72, rElbow: 22, lean: 7, hipTurn: -14, lOut: 34 }],
    ]),
    blow('ONEHAND', 1, 0.42, [
      [0.26, { turn: -32, look: 28, rSwing: 4, rOut: 26, rElbow: 112, rWrist: 30, hipAhead: -0.05, hipUp: -0.12 }],
      [
        0.44,
        {
          ...STEP_IN,
          lAhead: 0.42,
          hipAhead: 0.22,
          hipUp: -0.18,
          turn: 36,
          look: -30,
          rSwing: 84,
          rOut: 2,
          rElbow: 4,
          rWrist: 58,
          lean: 14,
          lSwing: -22,
          lOut: 44,
        },
      ],
      [
        0.58,
        {
          ...STEP_IN,
          lAhead: 0.42,
          hipAhead: 0.2,
          hipUp: -0.17,
          turn: 32,
          look: -26,
          rSwing: 80,
          rElbow: 10,
          rWrist: 52,
          lean: 12,
          lOut: 40,
        },
      ],
    ]),
  ],
  TWOHAND: [
    blow('TWOHAND', 1.15, 0.44, [
      [
        0.28,
        {
          lean: -12,
          nod: 4,
          rSwing: 152,
          rElbow: 84,
          rOut: 4,
          lSwing: 150,
          lElbow: 78,
          lOut: -6,
          hipAhead: -0.05,
          hipUp: -0.02,
          turn: -6,
          look: 4,
        },
      ],
      [
        0.45,
        {
          ...STEP_IN,
          lean: 34,
          nod: -22,
          rSwing: 48,
          rElbow: 10,
          rOut: -8,
          lSwing: 54,
          lElbow: 12,
          lOut: -14,
          hipUp: -0.19,
          turn: 4,
          look: 0,
        },
      ],
      [
        0.6,
        {
          ...STEP_IN,
          lean: 36,
          nod: -24,
          rSwing: 34,
          rElbow: 14,
          lSwing: 40,
          lElbow: 16,
          lOut: -14,
          hipUp: -0.2,
          turn: 4,
          look: 0,
        },
      ],
    ]),
    blow('TWOHAND', 1.15, 0.44, [
      [
        0.28,
        {
          turn: -58,
          look: 46,
          rSwing: 34,
          rOut: 52,
          rElbow: 54,
          lSwing: 68,
          lOut: -44,
          lElbow: 34,
          hipTurn: -18,
          hipAhead: -0.03,
        },
      ],
      [
        0.46,
        {
          ...STEP_IN,
          turn: 30,
          look: -22,
          rSwing: 72,
          rOut: -14,
          rElbow: 14,
          lSwing: 70,
          lOut: 12,
          lElbow: 22,
          lean: 12,
          hipTurn: 16,
        },
      ],
      [
        0.6,
        {
          ...STEP_IN,
          turn: 58,
          look: -44,
          rSwing: 66,
          rOut: -30,
          rElbow: 28,
          lSwing: 58,
          lOut: 40,
          lElbow: 36,
          lean: 10,
          hipTurn: 22,
        },
      ],
    ]),
    blow('TWOHAND', 1.1, 0.42, [
      [
        0.26,
        {
          turn: -42,
          look: 36,
          rSwing: -14,
          rElbow: 92,
          lSwing: 40,
          lOut: -30,
          lElbow: 66,
          hipAhead: -0.07,
          hipUp: -0.12,
        },
      ],
      [
        0.44,
        {
          ...STEP_IN,
          lAhead: 0.44,
          hipAhead: 0.22,
          hipUp: -0.2,
          turn: 18,
          look: -12,
          rSwing: 62,
          rElbow: 24,
          rWrist: 40,
          lSwing: 80,
          lElbow: 6,
          lOut: -10,
          lean: 18,
        },
      ],
      [
        0.6,
        {
          ...STEP_IN,
          lAhead: 0.44,
          hipAhead: 0.2,
          hipUp: -0.19,
          turn: 14,
          look: -8,
          rSwing: 56,
          rElbow: 32,
          rWrist: 36,
          lSwing: 76,
          lElbow: 12,
          lean: 16,
        },
      ],
    ]),
  ],
  SHOOT: [
    blow('SHOOT', 1.1, 0.48, [
      [0.2, { turn: -56, look: 52, lSwing: 40, lOut: 74, lElbow: 10, rSwing: 62, rOut: 30, rElbow: 84 }],
      [0.44, { turn: -62, look: 58, lSwing: 30, lOut: 84, lElbow: 0, rSwing: 36, rOut: 84, rElbow: 138, lean: -2 }],
      [0.5, { turn: -62, look: 58, lSwing: 30, lOut: 86, lElbow: 0, rSwing: 20, rOut: 88, rElbow: 118, lean: -4 }],
      [0.66, { turn: -54, look: 50, lSwing: 32, lOut: 76, lElbow: 8, rSwing: 14, rOut: 70, rElbow: 92 }],
    ]),
    blow('SHOOT', 1.05, 0.44, [
      [0.24, { turn: -14, look: 12, lSwing: 78, lOut: -8, lElbow: 24, rSwing: 74, rOut: 4, rElbow: 36, lean: 4 }],
      [0.42, { turn: -14, look: 12, lSwing: 84, lOut: -10, lElbow: 14, rSwing: 84, rOut: 0, rElbow: 22, lean: 3 }],
      [
        0.48,
        {
          turn: -16,
          look: 14,
          lSwing: 100,
          lOut: -8,
          lElbow: 30,
          rSwing: 102,
          rOut: 2,
          rElbow: 42,
          lean: -6,
          hipAhead: -0.04,
        },
      ],
      [0.66, { turn: -14, look: 12, lSwing: 80, lElbow: 26, rSwing: 78, rElbow: 36, lean: 2 }],
    ]),
    blow('SHOOT', 1.2, 0.5, [
      [0.24, { hipUp: -0.26, turn: -40, look: 38, lSwing: 62, lOut: 52, lElbow: 16, rSwing: 50, rOut: 30, rElbow: 92 }],
      [0.46, { hipUp: -0.3, turn: -58, look: 54, lSwing: 46, lOut: 76, lElbow: 0, rSwing: 40, rOut: 78, rElbow: 136 }],
      [0.53, { hipUp: -0.29, turn: -58, look: 54, lSwing: 48, lOut: 78, lElbow: 0, rSwing: 20, rOut: 82, rElbow: 112 }],
      [0.7, { hipUp: -0.2, turn: -46, look: 42, lSwing: 46, lOut: 60, lElbow: 14, rOut: 50 }],
    ]),
  ],
  CAST: [
    blow('CAST', 1.15, 0.46, [
      [
        0.28,
        { lean: -10, nod: -4, rSwing: 128, rOut: 26, rElbow: 58, lSwing: 36, lOut: 56, lElbow: 30, hipAhead: -0.05 },
      ],
      [
        0.47,
        {
          ...STEP_IN,
          lean: 16,
          rSwing: 88,
          rOut: 4,
          rElbow: 6,
          rWrist: 20,
          lSwing: -18,
          lOut: 48,
          lElbow: 24,
          turn: 26,
          look: -22,
        },
      ],
      [0.64, { ...STEP_IN, lean: 13, rSwing: 84, rOut: 6, rElbow: 14, rWrist: 14, lOut: 42, turn: 22, look: -18 }],
    ]),
    blow('CAST', 1.1, 0.45, [
      [
        0.28,
        { turn: 38, look: -32, lSwing: 50, lOut: -20, lElbow: 96, rSwing: 30, rOut: 44, rElbow: 60, hipUp: -0.12 },
      ],
      [
        0.46,
        {
          ...STEP_IN,
          turn: -22,
          look: 20,
          lSwing: 92,
          lOut: 14,
          lElbow: 4,
          lWrist: -30,
          rSwing: 10,
          rOut: 50,
          rElbow: 44,
          lean: 8,
        },
      ],
      [0.62, { ...STEP_IN, turn: -20, look: 18, lSwing: 90, lOut: 16, lElbow: 10, lWrist: -24, rOut: 46, lean: 6 }],
    ]),
    blow('CAST', 1.3, 0.5, [
      [0.3, { lean: 16, nod: 10, hipUp: -0.18, rSwing: 40, rOut: -8, rElbow: 110, lSwing: 40, lOut: -8, lElbow: 110 }],
      [
        0.52,
        {
          lean: -14,
          nod: -16,
          hipUp: 0.01,
          rSwing: 120,
          rOut: 56,
          rElbow: 14,
          lSwing: 120,
          lOut: 56,
          lElbow: 14,
          rToes: 20,
        },
      ],
      [0.7, { lean: -8, nod: -10, hipUp: -0.02, rSwing: 104, rOut: 60, rElbow: 22, lSwing: 104, lOut: 60, lElbow: 22 }],
    ]),
  ],
  CLAWS: [
    blow('CLAWS', 0.8, 0.38, [
      [0.2, { turn: -38, look: 34, rSwing: 60, rOut: 78, rElbow: 70, hipTurn: -12 }],
      [0.4, { ...STEP_IN, turn: 40, look: -34, rSwing: 64, rOut: -34, rElbow: 26, lean: 22, hipTurn: 16 }],
      [0.54, { ...STEP_IN, turn: 44, look: -38, rSwing: 40, rOut: -40, rElbow: 40, lean: 20 }],
    ]),
    blow('CLAWS', 0.8, 0.38, [
      [0.2, { turn: 38, look: -34, lSwing: 60, lOut: 78, lElbow: 70, hipTurn: 12 }],
      [0.4, { turn: -40, look: 34, lSwing: 64, lOut: -34, lElbow: 26, lean: 22, hipAhead: 0.1, hipTurn: -16 }],
      [0.54, { turn: -44, look: 38, lSwing: 40, lOut: -40, lElbow: 40, lean: 20, hipAhead: 0.08 }],
    ]),
    blow('CLAWS', 0.95, 0.44, [
      [0.24, { lean: -10, rSwing: 120, rOut: 58, rElbow: 60, lSwing: 120, lOut: 58, lElbow: 60, hipUp: -0.02 }],
      [
        0.45,
        {
          ...STEP_IN,
          lean: 34,
          nod: -24,
          rSwing: 44,
          rOut: -22,
          rElbow: 24,
          lSwing: 44,
          lOut: -22,
          lElbow: 24,
          hipUp: -0.2,
        },
      ],
      [
        0.6,
        {
          ...STEP_IN,
          lean: 30,
          nod: -22,
          rSwing: 30,
          rOut: -10,
          rElbow: 40,
          lSwing: 30,
          lOut: -10,
          lElbow: 40,
          hipUp: -0.18,
        },
      ],
    ]),
  ],
};

/** On the ground, knees up, hands around them. */
const SEATED: Partial<Pose> = {
  ...{ hipUp: -0.745, hipAhead: -0.2, hipLean: -14, lean: 26, nod: -8 },
  ...{ lAhead: 0.3, rAhead: 0.24, lSide: 0.03, rSide: 0.05, lYaw: 14, rYaw: 18 },
  ...{ lSwing: 52, lElbow: 40, lOut: 12, lRoll: 20, rSwing: 50, rElbow: 44, rOut: 14, rRoll: 20 },
};
/**
 * The way down to the ground and up again leads through this pose, as does picking something up.
 * Only the hips are lowered here; no pose names a knee, as the Poser bends it to fit between hip
 * and foot.
 */
const CROUCH: Partial<Pose> = {
  ...{ hipUp: -0.42, hipAhead: -0.12, hipLean: 18, lean: 30, nod: -22 },
  ...{ lSwing: 44, rSwing: 40, lElbow: 34, rElbow: 30, lToes: 10, rToes: 24, rAhead: -0.08 },
};

/** In a cart's or a saddle's seat, the hands on what steers. */
const DRIVING: Partial<Pose> = {
  ...{ hipUp: -0.1, hipLean: -4, lean: 6, nod: -2 },
  ...{ lAhead: 0.42, rAhead: 0.42, lLift: 0.36, rLift: 0.36, lSide: 0.06, rSide: 0.06, lToes: -8, rToes: -8 },
  ...{ lSwing: 52, rSwing: 52, lElbow: 36, rElbow: 36, lOut: 4, rOut: 4 },
};
/**
 * Takes over from DRIVING whatever it doesn't name, such as the height of the hips and the toes,
 * so a change there shows here as well. The feet come back from 0.42 to 0.08 ahead and move out
 * from 0.06 to 0.22 on each side, and the later `lean` of 3 replaces the 6.
 */
const RIDING: Partial<Pose> = {
  ...DRIVING,
  ...{ lAhead: 0.08, rAhead: 0.08, lLift: 0.2, rLift: 0.2, lSide: 0.22, rSide: 0.22, lYaw: 16, rYaw: 16, lean: 3 },
  ...{ lSwing: 34, rSwing: 34, lElbow: 56, rElbow: 56 },
};

/**
 * On the back: the pelvis leans back by 84 degrees and carries spine, head and arms along, so
 * their own angles stay small. The feet aren't carried by it; they are placed from where they
 * rest, so they need their own distance ahead, and toes turned well up over the heel.
 */
const LYING: Partial<Pose> = {
  ...{ hipUp: -0.8, hipAhead: -0.3, hipLean: -84, lean: -4, nod: 6, look: 26 },
  ...{ lAhead: 0.48, rAhead: 0.4, lToes: -58, rToes: -50, lSide: 0.08, rSide: 0.13, lYaw: 24, rYaw: 34 },
  ...{ lSwing: 8, lOut: 62, lElbow: 24, rSwing: 4, rOut: 48, rElbow: 52 },
};
/**
 * The pelvis leans back by 12 and the spine by 18 more, while the nod of 14 brings the head
 * forward again. The right foot goes 0.2 back to catch the weight. HIT uses it softened, with the
 * hips less low; FALL and DIE pass through it on the way to LYING.
 */
const STAGGER: Partial<Pose> = {
  ...{ hipUp: -0.16, hipAhead: -0.1, hipLean: -12, lean: -18, nod: 14, turn: 12 },
  ...{ lSwing: 34, lOut: 46, lElbow: 40, rSwing: 20, rOut: 54, rElbow: 50, rAhead: -0.2, rToes: 20 },
};

const still = (base: Partial<Pose>, seconds: number): Motion => {
  // Makes the pose whole before anything is added to it. SEATED, for one, names no `look`, and
  // adding a wave to a missing field would give NaN.
  const full = through([
    [0, base],
    [1, base],
  ])(0);
  return {
    seconds,
    loops: true,
    // Only spine and head stir, by one whole wave each, so that the loop closes; hips, hands and
    // feet stay put. For SEATED the lean moves between 24.6 and 27.4.
    pose: (part) => ({
      ...full,
      lean: full.lean + 1.4 * wave(part),
      nod: full.nod - 1.6 * wave(part, -0.08),
      look: full.look + 4 * wave(part, 0.3),
    }),
  };
};
/**
 * Without `loops`, filming reaches part 1 and the last key is shown in full. Motions that follow
 * each other rely on this: JUMP1 ends in the pose JUMP2 starts with, and FALL and DIE end in
 * LYING, where RAISE begins.
 */
const once = (seconds: number, keys: Keys): Motion => ({ seconds, pose: through(keys) });
/**
 * The first moment of STOP1, held still, from which the motions of someone standing start and to
 * which they return, so that they join it without a jump. It has to stand above PLAIN, which reads
 * it while the module loads.
 */
const ease = atEase(0);

/** What people do, whatever they hold. */
const PLAIN: Readonly<Partial<Record<keyof typeof AVTANI, Motion>>> = {
  STOP1: { seconds: 3.6, loops: true, pose: atEase },
  STOP2: once(4.4, [
    [0, ease],
    [0.16, { ...ease, look: 46, turn: 12, nod: -4 }],
    [0.34, { ...ease, look: 40, turn: 10, nod: 2 }],
    [0.5, { ...ease, rSwing: 96, rOut: 26, rElbow: 128, look: -20, turn: -6, nod: 4 }],
    [0.64, { ...ease, rSwing: 100, rOut: 30, rElbow: 132, look: -38, turn: -10, nod: 0 }],
    [0.8, { ...ease, look: -8, nod: 3 }],
    [1, ease],
  ]),
  WALK: {
    seconds: 0.84,
    loops: true,
    pose: walk,
    events: [
      [0.02, LEFT_STEP],
      [0.52, RIGHT_STEP],
    ],
  },
  RUN: {
    seconds: 0.62,
    loops: true,
    pose: run,
    events: [
      [0.02, LEFT_STEP],
      [0.52, RIGHT_STEP],
    ],
  },
  SITTING: once(1.1, [
    [0, ease],
    [0.45, CROUCH],
    [0.85, { ...SEATED, lean: 32 }],
    [1, SEATED],
  ]),
  SIT: still(SEATED, 4),
  STANDUP: once(1, [
    [0, SEATED],
    [0.3, { ...SEATED, lean: 46, hipAhead: -0.12 }],
    [0.6, CROUCH],
    [1, ease],
  ]),
  HIT: once(0.5, [
    [0, ease],
    [0.24, { ...STAGGER, hipAhead: -0.05, hipUp: -0.08 }],
    [0.55, { ...STAGGER, lean: -6, hipAhead: -0.03, hipUp: -0.05, nod: 4 }],
    [1, ease],
  ]),
  FALL: once(0.9, [
    [0, ease],
    [0.35, STAGGER],
    [0.8, { ...LYING, lean: 12 }],
    [1, LYING],
  ]),
  DIE: once(1.5, [
    [0, ease],
    [0.2, STAGGER],
    [0.38, { ...STAGGER, hipUp: -0.44, hipAhead: -0.16, lean: 20, nod: 26, lToes: 30, rToes: 40 }],
    [0.62, { ...LYING, lean: 10, nod: 16, hipUp: -0.76 }],
    [0.74, { ...LYING, hipUp: -0.79, lean: -2 }],
    [1, LYING],
  ]),
  RAISE: once(1.5, [
    [0, LYING],
    [0.35, { ...SEATED, lean: 40, nod: 12 }],
    [0.65, CROUCH],
    [1, ease],
  ]),
  JUMP1: once(0.6, [
    [0, ease],
    [0.3, { hipUp: -0.24, lean: 24, lSwing: -38, rSwing: -38, lElbow: 30, rElbow: 30 }],
    [
      0.62,
      {
        hipUp: 0.22,
        lean: 2,
        lLift: 0.22,
        rLift: 0.18,
        lToes: 46,
        rToes: 46,
        lSwing: 96,
        rSwing: 96,
        lOut: 20,
        rOut: 20,
      },
    ],
    [1, { hipUp: 0.34, lLift: 0.42, rLift: 0.38, lToes: 30, rToes: 30, lSwing: 70, rSwing: 70, lOut: 40, rOut: 40 }],
  ]),
  JUMP2: once(0.6, [
    [0, { hipUp: 0.34, lLift: 0.42, rLift: 0.38, lToes: 30, rToes: 30, lSwing: 70, rSwing: 70, lOut: 40, rOut: 40 }],
    [0.4, { hipUp: -0.06, lToes: 8, rToes: 8, lOut: 46, rOut: 46, lSwing: 30, rSwing: 30 }],
    [0.62, { hipUp: -0.26, lean: 24, nod: -14, lOut: 30, rOut: 30, lSwing: 16, rSwing: 16 }],
    [1, ease],
  ]),
  PICKITEM: once(1, [
    [0, ease],
    [0.42, { ...CROUCH, hipUp: -0.46, lean: 44, rSwing: 58, rElbow: 4, rOut: 4, nod: -10, turn: 14 }],
    [0.56, { ...CROUCH, hipUp: -0.45, lean: 42, rSwing: 54, rElbow: 12, nod: -8, turn: 12 }],
    [1, ease],
  ]),
  CAR_SIT: still(DRIVING, 3),
  CAR_RIDE: still(RIDING, 3),
  CAR_CAST: once(1.1, [
    [0, RIDING],
    [0.35, { ...RIDING, hipUp: -0.02, rSwing: 140, rElbow: 40, lean: -6 }],
    [0.55, { ...RIDING, hipUp: -0.02, rSwing: 84, rElbow: 6, lean: 14 }],
    [1, RIDING],
  ]),
  CAR_SKILL1: once(0.9, [
    [0, DRIVING],
    [0.4, { ...DRIVING, rSwing: 120, rElbow: 30, turn: -14 }],
    [0.6, { ...DRIVING, rSwing: 78, rElbow: 6, turn: 16 }],
    [1, DRIVING],
  ]),
  CAR_SKILL2: once(0.9, [
    [0, DRIVING],
    [0.4, { ...DRIVING, lSwing: 120, lElbow: 30, turn: 14 }],
    [0.6, { ...DRIVING, lSwing: 78, lElbow: 6, turn: -16 }],
    [1, DRIVING],
  ]),
  CAR_REFUSAL: once(1.2, [
    [0, DRIVING],
    [0.2, { ...DRIVING, look: 34 }],
    [0.45, { ...DRIVING, look: -34 }],
    [0.7, { ...DRIVING, look: 24 }],
    [1, DRIVING],
  ]),
  CAR_LEAVE: once(0.8, [
    [0, RIDING],
    [0.45, { hipUp: 0.1, lLift: 0.3, rLift: 0.2, lSwing: 40, rSwing: 40, lOut: 40, rOut: 40 }],
    [0.7, CROUCH],
    [1, ease],
  ]),
};

/**
 * Motions that depend on what is held, as functions of the style. None of these names occurs in
 * PLAIN, which is asked first and would hide them.
 */
const STYLED: Readonly<Partial<Record<keyof typeof AVTANI, (style: FightingStyle) => Motion>>> = {
  // Built anew at each request, while the attacks below hand out the motions that BLOWS already
  // holds. Those are shared between callers, so they mustn't be changed.
  STOP3: (style) => ({ seconds: 1.6, loops: true, pose: onGuard(style) }),
  ATTACK: (style) => BLOWS[style][0],
  ATTACK2: (style) => BLOWS[style][1],
  ATTACK3: (style) => BLOWS[style][2],
};

/** The motion with that number, held in that style. */
export function avatarMotion(number: number, style: FightingStyle): Motion {
  // Searches the table backwards, from number to name. Should two names share a number, the first
  // one is taken; for an unknown number `name` stays undefined.
  const name = (Object.keys(AVTANI) as (keyof typeof AVTANI)[]).find((key) => AVTANI[key] === number);
  // An unknown number skips both tables, and a name that neither of them has also ends as
  // undefined, so one check covers both cases.
  const motion = name && (PLAIN[name] ?? STYLED[name]?.(style));
  // The message gives the name when the number has one, and otherwise the bare number, which tells
  // a motion that isn't drawn from a number that doesn't exist.
  if (!motion) throw new RangeError(`Nobody has drawn the avatar motion ${name ?? number} yet.`);
  return motion;
}
