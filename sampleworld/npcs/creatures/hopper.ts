/*
 * Builds a small jumper with six legs, a pair of feelers and its acts. The hind knees stand higher
 * than the back, so folding and stretching those legs takes opposite pulls on thigh and shin,
 * which a helper keeps in proportion. Acts answer with a shift of the whole body for leaps and
 * falls. In the run all six feet belong to the gait, whose time on the ground has to match the
 * flight in the pose.
 */
import { pairOf } from '../../rigs/pairOf';
import { BLOW, bump, rise, STEP, wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import { tube } from '../../shapes/tube';
import type { Pull } from '../creature';
import { creature } from '../creature';

/** Reed Hopper: knee-high, all legs and curiosity. */
export const hopper = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0.05, 0.36], [0, -0.2, 0.4]],
      ['head', 'body', [0, -0.2, 0.42], [0, -0.36, 0.44]],
      ['tail', 'body', [0, 0.1, 0.36], [0, 0.5, 0.32]],
      ...pairOf([
        ['thigh', 'body', [0.1, 0.12, 0.36], [0.17, 0.3, 0.66]],
        ['shin', 'thigh', [0.17, 0.3, 0.66], [0.18, 0.34, 0.02]],
        ['arm', 'body', [0.08, -0.16, 0.34], [0.2, -0.26, 0.02]],
        ['paw', 'body', [0.1, -0.02, 0.34], [0.25, -0.02, 0.02]],
        ['feeler', 'head', [0.04, -0.34, 0.5], [0.1, -0.5, 0.74]],
      ]),
    ],
    (tie, pair) => {
      const trunk = tube(
        [
          { at: [0, -0.24, 0.42], width: 0.07 },
          { at: [0, -0.14, 0.41], width: 0.125, depth: 0.12 },
          { at: [0, 0.02, 0.38], width: 0.13, depth: 0.125 },
          { at: [0, 0.2, 0.35], width: 0.105, depth: 0.1 },
          { at: [0, 0.4, 0.33], width: 0.06 },
          { at: [0, 0.52, 0.34], width: 0.015 },
        ],
        { sides: 10, paint: 'moss', front: [0, 0, 1] },
      ).light();
      // The turn goes about the origin, not the cover's own middle, so besides slanting it also
      // shifts the cover by a few centimetres.
      const cover = blob([0.055, 0.14, 0.44], [0.055, 0.36, 0.05], { sides: 8, rows: 6, paint: 'wheat' })
        .turn(-0.1)
        .light();
      const head = blob([0, -0.32, 0.46], [0.1, 0.095, 0.12], { sides: 10, rows: 7, paint: 'moss' }).light();
      const eye = blob([0.078, -0.35, 0.51], [0.045, 0.045, 0.055], { sides: 8, paint: 'ink' }).light();
      const glint = blob([0.1, -0.385, 0.535], [0.012, 0.012, 0.014], { paint: 'eyeWhite' }).tone(0.4);
      const cheek = blob([0.045, -0.39, 0.4], [0.03, 0.03, 0.026], { paint: 'wheat' }).light();
      const feeler = limb(
        [
          [0.04, -0.36, 0.55],
          [0.07, -0.46, 0.72],
          [0.12, -0.6, 0.76],
        ],
        [0.009, 0.007, 0.004],
        'hide',
      );
      const thigh = limb(
        [
          [0.1, 0.12, 0.36],
          [0.13, 0.2, 0.5],
          [0.17, 0.3, 0.66],
        ],
        [0.05, 0.056, 0.024],
        'moss',
      );
      // The last point is the foot, 0.1 ahead of the heel. It has no bone of its own and turns
      // with the shin.
      const shin = limb(
        [
          [0.17, 0.3, 0.66],
          [0.18, 0.35, 0.3],
          [0.18, 0.34, 0.03],
          [0.18, 0.24, 0.015],
        ],
        [0.024, 0.016, 0.014, 0.008],
        'wheat',
      );
      const arm = limb(
        [
          [0.08, -0.16, 0.34],
          [0.18, -0.22, 0.22],
          [0.2, -0.27, 0.015],
        ],
        [0.022, 0.015, 0.009],
        'wheat',
      );
      const paw = limb(
        [
          [0.1, -0.02, 0.34],
          [0.22, -0.02, 0.22],
          [0.25, -0.03, 0.015],
        ],
        [0.022, 0.015, 0.009],
        'wheat',
      );
      // The trunk hangs on the head bone as well, so it stretches at the throat and doesn't tear
      // off when the head turns.
      const whole = tie(trunk, 'body', 'tail', 'head');
      whole.add(tie(head.add(eye.pair(), glint.pair(), cheek.pair()), 'head'), tie(cover.pair(), 'body', 'tail'));
      whole.add(pair(feeler, 'feeler'), pair(thigh, 'thigh'), pair(shin, 'shin'), pair(arm, 'arm'), pair(paw, 'paw'));
      return whole;
    },
    {
      STOP: {
        seconds: 2.4,
        loops: true,
        play: (t, pull) => {
          pull('body', 1.5 * wave(t));
          pull('head', 3 * wave(2 * t), 10 * bump(t, 0.3, 0.6), 16 * bump(t, 0.25, 0.65));
          pull('tail', 5 * wave(t, 0.2));
          for (const side of ['l', 'r'])
            pull(`${side}_feeler`, 16 * wave(2 * t, side === 'l' ? 0 : 0.3), 0, 10 * wave(t));
          return [0, 0, 0.008 * wave(t)];
        },
      },
      RUN: hop(pace),
      ATTACK: {
        seconds: 0.9,
        events: [[0.42, BLOW]],
        play: (t, pull) => {
          // It crouches, then springs forward and up. The head leans against the body, −24 + 26 at
          // full leap, so it looks straight ahead while the body points upward.
          const [coil, leap] = [bump(t, 0, 0.34), bump(t, 0.28, 0.72)];
          pull('body', 14 * coil - 24 * leap);
          pull('head', -8 * coil + 26 * leap);
          legs(pull, 22 * coil - 50 * leap);
          for (const side of ['l', 'r']) pull(`${side}_arm`, -70 * leap);
          return [0, 0.34 * leap, -0.07 * coil + 0.24 * leap];
        },
      },
      HIT: {
        seconds: 0.45,
        play: (t, pull) => {
          const shock = bump(t, 0, 0.9);
          pull('body', -18 * shock, 8 * shock);
          pull('head', -16 * shock, 0, 18 * shock);
          return [0, -0.1 * shock, 0.03 * shock];
        },
      },
      DIE: {
        seconds: 1.1,
        play: (t, pull) => {
          const over = rise(t, 0.1, 0.55);
          pull('body', 0, 92 * over);
          pull('head', -20 * over);
          // The two kicks come after the roll has ended at 0.55, and each is weaker than the one
          // before: 40 degrees of fold, then 14 more, then 8.
          legs(pull, 40 * over + 14 * bump(t, 0.6, 0.75) + 8 * bump(t, 0.8, 0.92));
          for (const leg of ['arm', 'paw']) {
            pull(`l_${leg}`, -30 * over, 24 * over);
            pull(`r_${leg}`, -30 * over, -24 * over);
          }
          // A jump carries it through the roll; at the end the root lies 0.28 lower than it stood.
          return [0, 0, 0.3 * bump(t, 0.1, 0.55) - 0.28 * over];
        },
      },
    },
  );

/**
 * Positive folds, negative stretches. The shin hangs on the thigh and has to undo its lean before
 * it can swing the other way: a fold of −50 lays the thigh back by 50 and pulls the shin by 85,
 * which leaves it 35 degrees the other way, with the leg kicked out behind.
 */
function legs(pull: Pull, fold: number): void {
  for (const side of ['l', 'r']) {
    pull(`${side}_thigh`, fold);
    pull(`${side}_shin`, -fold * 1.7);
  }
}

/**
 * All six feet land together, hence a single step sound for each round. They stand for a quarter
 * of 0.4 seconds: at a pace of 4, that is 0.4 of the 1.6 metres covered.
 */
function hop(pace: number) {
  return {
    seconds: 0.4,
    loops: true,
    events: [[0.02, STEP]] as const,
    gait: { pace, ground: 0.25, lift: 0.2, legs: { l_thigh: 0, r_thigh: 0, l_arm: 0, r_arm: 0, l_paw: 0, r_paw: 0 } },
    play: (t: number, pull: Pull) => {
      // Flight starts at 0.25, the same number as the gait's ground; if one changes alone, the
      // body rises with its feet still planted, or hangs low after they lift.
      const air = bump(t, 0.25, 1);
      // Nose up while it climbs, down while it drops. The head undoes half of that: at −12 it
      // leans 6 forward, which leaves 6 up.
      const nose = -12 * bump(t, 0.25, 0.62) + 10 * bump(t, 0.62, 1);
      pull('body', nose);
      pull('head', -nose / 2);
      for (const side of ['l', 'r']) pull(`${side}_feeler`, -24 * air);
      return [0, 0, 0.2 * air - 0.025 * (1 - bump(t, 0, 0.25))] as const;
    },
  };
}
