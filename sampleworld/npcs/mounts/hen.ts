/*
 * Builds a riding hen from a table of joints, a function that draws the parts and ties them to
 * those joints, and two looping acts, STOP and RUN. Wings and legs are drawn once, for the left,
 * and paired over to the right, so their joints have no side in the table but are addressed as l_
 * and r_ in the acts. The thighs are named in the gait, while play turns body, head, tail and
 * wings and returns a small shift along z.
 */
import { pairOf } from '../../rigs/pairOf';
import { TWO_STEPS, wave } from '../../rigs/timing';
import { ball } from '../../shapes/blob';
import { limb, plume, spike } from '../../shapes/limb';
import { creature } from '../creature';
import { barrel, blanket, eye, saddle } from './tack';

/** A hen that has outgrown every coop. */
export const hen = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0.1, 1.02], [0, -0.4, 1.02]],
      ['head', 'body', [0, -0.48, 1.15], [0, -0.7, 1.75]],
      ['tail', 'body', [0, 0.5, 1.15], [0, 0.85, 1.5]],
      ...pairOf([
        ['wing', 'body', [0.3, 0.12, 1.12], [0.36, 0.6, 1.05]],
        ['thigh', 'body', [0.17, 0.05, 0.85], [0.17, 0.2, 0.46]],
        ['shin', 'thigh', [0.17, 0.2, 0.46], [0.17, 0.03, 0.04]],
        ['toes', 'shin', [0.17, 0.03, 0.04], [0.17, -0.2, 0.03]],
      ]),
    ],
    (tie, pair) => {
      // The blanket's 0.32 by 0.32 repeats the two middle rings of the trunk, so the cloth lies
      // close on the back. Widen one and the other must follow.
      const body = barrel(
        [
          [-0.62, 1.06, 0.13, 0.15],
          [-0.45, 1.02, 0.27, 0.3],
          [-0.2, 1, 0.32, 0.32],
          [0.2, 1, 0.32, 0.32],
          [0.48, 1.08, 0.23, 0.23],
          [0.66, 1.2, 0.1, 0.1],
        ],
        'linen',
      ).add(blanket([0, -0.03, 1], 0.32, 0.32, 0.2, 'lake'), saddle([0, -0.05, 1.34]));
      // The comb's four balls follow a shallow arch that peaks between the second and third: for i
      // = 0 to 3 their heights are about 1.866, 1.898, 1.890 and 1.842.
      const head = limb(
        [
          [0, -0.46, 1.1],
          [0, -0.63, 1.4],
          [0, -0.7, 1.66],
        ],
        [0.22, 0.15, 0.12],
        'wheat',
        10,
      ).add(
        ball([0, -0.73, 1.72], [0.145, 0.16, 0.15], 'wheat', 12),
        spike([0, -0.85, 1.71], [0, -1.06, 1.66], 0.065, 'amber'),
        eye([0.115, -0.81, 1.76], 0.034).pair(),
        ball([0.025, -0.87, 1.58], [0.028, 0.04, 0.075], 'ember').pair(),
        ...[0, 1, 2, 3].map((i) =>
          ball([0, -0.83 + 0.075 * i, 1.9 - 0.02 * (i - 1.3) ** 2], [0.028, 0.05, 0.09], 'ember'),
        ),
      );
      const tail = plume([0, 0.52, 1.15], [0, 0.78, 1.85], 0.12, 'lake').add(
        ...[0, 1, 2].map((i) =>
          plume([0.03, 0.52, 1.15], [0.14, 0.92 + 0.12 * i, 1.72 - 0.22 * i], 0.11, i === 1 ? 'lake' : 'copper').pair(),
        ),
      );
      const wing = plume([0.3, 0.15, 1.12], [0.3, 0.75, 1.16], 0.11, 'wheat').add(
        plume([0.32, 0.15, 1.05], [0.31, 0.7, 0.98], 0.11, 'copper'),
      );
      const toes = spike([0.17, 0.03, 0.04], [0.17, 0.16, 0.02], 0.028, 'amber').add(
        ...[-0.12, 0, 0.12].map((x) => spike([0.17, 0.03, 0.04], [0.17 + x, -0.22, 0.02], 0.036, 'amber', 0.014)),
      );
      // Thigh and shin overlap at the knee, which lies at height 0.46: one reaches down to 0.44,
      // the other starts at 0.48, so no gap shows when it bends.
      return tie(body, 'body').add(
        tie(head, 'head'),
        tie(tail, 'tail'),
        pair(wing, 'wing'),
        pair(spike([0.17, 0.04, 0.9], [0.17, 0.2, 0.44], 0.16, 'linen', 0.055), 'thigh'),
        pair(spike([0.17, 0.2, 0.48], [0.17, 0.03, 0.03], 0.042, 'amber', 0.034), 'shin'),
        pair(toes, 'toes'),
      );
    },
    {
      STOP: {
        seconds: 3,
        loops: true,
        gait: { pace: 0, ground: 1, lift: 0, legs: { l_thigh: 0, r_thigh: 0 } },
        play: (t, pull) => {
          // The tanh turns a smooth swing into a glance that is held: a wave of 0.5 already gives
          // 24 * 0.987, about 23.7 of the full 24.
          pull('head', 4 * wave(3 * t), 0, 24 * Math.tanh(5 * wave(t)));
          pull('tail', 4 * wave(2 * t));
          return [0, 0, -0.015 + 0.01 * wave(2 * t)];
        },
      },
      RUN: {
        seconds: 0.467,
        loops: true,
        events: TWO_STEPS,
        gait: { pace, ground: 0.24, lift: 0.3, legs: { l_thigh: 0, r_thigh: 0.5 } },
        play: (t, pull) => {
          pull('body', 6, 3 * wave(t));
          pull('head', 14 + 7 * wave(2 * t));
          pull('tail', -14 + 6 * wave(2 * t, 0.2));
          pull('l_wing', 14, 0, -30 + 14 * wave(2 * t));
          // The third turn changes sign from left to right, the first doesn't; that keeps the two
          // wings mirrored.
          pull('r_wing', 14, 0, 30 - 14 * wave(2 * t));
          return [0, 0, -0.08 - 0.025 * wave(2 * t)];
        },
      },
    },
  );
