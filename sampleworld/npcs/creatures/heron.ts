/*
 * Builds a tall wader on two legs, with a neck of several bones, and its acts. Pulls add up along
 * the neck, from the body through neck and nape to the head, so most poses pull one joint against
 * the next to keep the bill where it should point. Two helpers hold what the acts share: leaning
 * over straight legs, and spreading both wings alike. In the run, the gait plants the feet after
 * the pose, so there the body is tipped without a counter-pull on the thighs.
 */
import { pairOf } from '../../rigs/pairOf';
import { BLOW, bump, rise, TWO_STEPS, wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { creature, type Pull } from '../creature';

/** Marsh Heron: taller than most who meet it, and better tempered only when asleep. */
export const heron = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0.06, 0.98], [0, -0.22, 1.08]],
      ['tail', 'body', [0, 0.3, 0.92], [0, 0.55, 0.84]],
      ['neck', 'body', [0, -0.22, 1.08], [0, -0.3, 1.38]],
      ['nape', 'neck', [0, -0.3, 1.38], [0, -0.22, 1.68]],
      ['head', 'nape', [0, -0.22, 1.68], [0, -0.5, 1.72]],
      ...pairOf([
        ['wing', 'body', [0.12, -0.08, 1.08], [0.2, 0.34, 0.98]],
        ['thigh', 'body', [0.07, 0.04, 0.86], [0.08, -0.02, 0.5]],
        ['shin', 'thigh', [0.08, -0.02, 0.5], [0.08, 0.03, 0.03]],
        ['toes', 'shin', [0.08, 0.03, 0.03], [0.08, -0.16, 0.01]],
      ]),
    ],
    (tie, pair) => {
      const body = tube(
        [
          { at: [0, -0.26, 1.1], width: 0.05 },
          { at: [0, -0.16, 1.07], width: 0.125, depth: 0.12 },
          { at: [0, 0.02, 1.0], width: 0.165, depth: 0.15 },
          { at: [0, 0.22, 0.95], width: 0.13, depth: 0.11 },
          { at: [0, 0.42, 0.89], width: 0.07, depth: 0.04 },
          { at: [0, 0.58, 0.83], width: 0.05, depth: 0.012 },
        ],
        { sides: 10, paint: 'snow', front: [0, 0, 1] },
      ).light();
      const neck = limb(
        [
          [0, -0.2, 1.08],
          [0, -0.3, 1.2],
          [0, -0.3, 1.36],
          [0, -0.22, 1.5],
          [0, -0.18, 1.62],
          [0, -0.22, 1.7],
        ],
        [0.085, 0.06, 0.047, 0.042, 0.042, 0.045],
        'snow',
        9,
      );
      const head = blob([0, -0.26, 1.72], [0.056, 0.09, 0.058], { sides: 9, rows: 6, paint: 'snow' }).light();
      const bill = limb(
        [
          [0, -0.32, 1.715],
          [0, -0.46, 1.705],
          [0, -0.64, 1.685],
        ],
        [0.027, 0.017, 0.003],
        'gold',
      );
      const crest = limb(
        [
          [0, -0.24, 1.765],
          [0, -0.1, 1.78],
          [0, 0.08, 1.7],
        ],
        [0.028, 0.021, 0.003],
        'night',
      );
      const mask = blob([0.034, -0.3, 1.735], [0.024, 0.045, 0.02], { sides: 7, paint: 'night' });
      const eye = blob([0.05, -0.312, 1.737], [0.009, 0.013, 0.013], { sides: 7, paint: 'lamp' }).tone(0.3);
      const bib = limb(
        [
          [0, -0.31, 1.2],
          [0, -0.33, 1.06],
          [0, -0.26, 0.9],
        ],
        [0.04, 0.042, 0.004],
        'dusk',
      );
      const wing = tube(
        [
          { at: [0.1, -0.16, 1.08], width: 0.03, depth: 0.06 },
          { at: [0.17, 0, 1.05], width: 0.04, depth: 0.14 },
          { at: [0.17, 0.22, 1.0], width: 0.034, depth: 0.13 },
          { at: [0.12, 0.46, 0.93], width: 0.02, depth: 0.07 },
          { at: [0.08, 0.62, 0.88], width: 0.006, depth: 0.015 },
        ],
        { sides: 8, paint: 'dusk', front: [0, 0, 1] },
      ).light({ contrast: 0.2, fall: 0.4 });
      // Three dark feathers below the wing, each starting 0.035 lower than the last and ending
      // 0.05 shorter. The drop counts only half at their ends, so they draw together toward the
      // back. They join the wing before it is mirrored, and move with its bone.
      const tips = [0, 0.035, 0.07].map((drop, i) =>
        limb(
          [
            [0.185, 0.12, 0.97 - drop],
            [0.16, 0.36, 0.91 - drop * 0.8],
            [0.11, 0.6 - i * 0.05, 0.85 - drop * 0.5],
          ],
          [0.014, 0.022, 0.003],
          'night',
        ),
      );
      const thigh = limb(
        [
          [0.07, 0.04, 0.9],
          [0.08, 0, 0.7],
          [0.08, -0.02, 0.5],
        ],
        [0.05, 0.026, 0.018],
        'snow',
      );
      const shin = limb(
        [
          [0.08, -0.02, 0.5],
          [0.08, 0.03, 0.03],
        ],
        [0.018, 0.014],
        'gold',
      );
      // Three toes point forward and one back, out of the same ankle.
      const toes = new Shape().add(
        ...[
          [0.02, -0.13],
          [0.08, -0.16],
          [0.14, -0.12],
          [0.08, 0.12],
        ].map(([x, y]) =>
          limb(
            [
              [0.08, 0.03, 0.025],
              [x, y, 0.008],
            ],
            [0.014, 0.006],
            'gold',
            5,
          ),
        ),
      );
      // The neck is one piece over four bones, which lets it curve. The head, bill and eyes hang
      // on the head alone and keep their form.
      return tie(body, 'body', 'tail').add(
        tie(neck, 'body', 'neck', 'nape', 'head'),
        tie(head.add(bill, crest, mask.pair(), eye.pair()), 'head'),
        tie(bib, 'neck'),
        pair(wing.add(...tips), 'wing'),
        pair(thigh, 'thigh'),
        pair(shin, 'shin'),
        pair(toes, 'toes'),
      );
    },
    {
      STOP: {
        seconds: 4.2,
        loops: true,
        play: (t, pull) => {
          // One look to the left, then one to the right. The nape takes 0.4 of it and the head 0.6
          // on top, so a look of 30 is 12 + 18 degrees.
          const look = 30 * bump(t, 0.2, 0.48) - 34 * bump(t, 0.52, 0.84);
          pull('neck', 4 * wave(t));
          pull('nape', -5 * wave(t, -0.1), 0, look * 0.4);
          pull('head', 3 * wave(t), 0, look * 0.6);
          pull('tail', 4 * wave(2 * t));
          return [0, 0, 0.006 * wave(t)];
        },
      },
      RUN: stalk(pace),
      ATTACK: {
        seconds: 1,
        events: [[0.42, BLOW]],
        play: (t, pull) => {
          // The neck folds back, then shoots out. At full stab, body, neck and nape lean 20 + 46 +
          // 16 = 82 degrees, which would drive the bill almost straight down; the head takes back
          // 46, so that it strikes at 36.
          const [coil, stab] = [bump(t, 0, 0.42), bump(t, 0.32, 0.66)];
          lean(pull, -8 * coil + 20 * stab);
          pull('neck', -30 * coil + 46 * stab);
          pull('nape', 34 * coil + 16 * stab);
          pull('head', -6 * coil - 46 * stab);
          flap(pull, 50 * coil + 20 * stab);
          return [0, -0.05 * coil + 0.2 * stab, 0];
        },
      },
      HIT: {
        seconds: 0.5,
        play: (t, pull) => {
          const shock = bump(t, 0, 0.9);
          lean(pull, -14 * shock);
          pull('neck', -22 * shock, 10 * shock);
          pull('nape', 26 * shock);
          flap(pull, 56 * shock);
          return [0, -0.1 * shock, 0];
        },
      },
      DIE: {
        seconds: 1.6,
        play: (t, pull) => {
          // The legs fold first, and the fall to the side starts before they are done.
          const [sink, fall] = [rise(t, 0.1, 0.5), rise(t, 0.4, 0.8)];
          pull('body', 6 * sink, 84 * fall);
          pull('neck', 30 * sink + 20 * fall);
          pull('nape', 30 * sink);
          pull('head', 20 * fall);
          flap(pull, 60 * bump(t, 0.1, 0.6) + 16 * fall);
          for (const side of ['l', 'r']) {
            pull(`${side}_thigh`, -50 * sink + 30 * fall);
            pull(`${side}_shin`, 84 * sink - 30 * fall);
          }
          // The root sinks by 0.82 in all, from 0.98 to 0.16, which is about the body's half
          // width: it lies on its side.
          return [-0.3 * fall, 0, -0.36 * sink - 0.46 * fall];
        },
      },
    },
  );

/** Tips the body over the legs, which stay upright. */
function lean(pull: Pull, by: number): void {
  // Shins and toes hang on the thighs, so one pull against the body's straightens the whole leg:
  // 20 − 20 = 0.
  pull('body', by);
  for (const side of ['l', 'r']) pull(`${side}_thigh`, -by);
}

/**
 * Opens both wings by the same amount. The signs differ because a tilt or turn to the left raises
 * or spreads one wing and folds the other: an open of 50 tilts them 60 degrees and turns them 45,
 * in opposite directions.
 */
function flap(pull: Pull, open: number): void {
  pull('l_wing', 0, -open * 1.2, open * 0.9);
  pull('r_wing', 0, open * 1.2, -open * 0.9);
}

/**
 * Each foot stands for 0.4 of the round and the two are half a round apart, so both are off the
 * ground for a tenth of it, twice. At a pace of 4, a foot goes back 4 × 0.6 × 0.4 = 0.96 metres
 * while it stands.
 */
function stalk(pace: number) {
  return {
    seconds: 0.6,
    loops: true,
    events: TWO_STEPS,
    gait: { pace, ground: 0.4, lift: 0.24, legs: { l_thigh: 0, r_thigh: 0.5 } },
    play: (t: number, pull: Pull) => {
      pull('body', 6, 3 * wave(t));
      // The head waits for the body, then catches up.
      pull('neck', 6 + 10 * wave(2 * t));
      pull('nape', -12 * wave(2 * t));
      // The waves of neck, nape and head cancel out, 10 − 12 + 2, and the steady leans leave 6 + 6
      // − 10 = 2 degrees. So the head goes to and fro while the bill stays nearly level.
      pull('head', 2 * wave(2 * t) - 10);
      flap(pull, 14 + 8 * wave(2 * t));
      return [0, 0, -0.1 + 0.015 * wave(2 * t, -0.15)] as const;
    },
  };
}
