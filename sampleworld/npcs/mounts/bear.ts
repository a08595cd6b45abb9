/*
 * Models a bear with saddle and blanket and gives it two motions, resting upright and running. Its
 * bones, its pieces and its motions go to creature() together and are linked by bone names, which
 * pairOf() prefixes with l_ and r_. The feet named in a motion's gait are placed by that gait,
 * while play() turns the remaining bones.
 */
import type { Paint } from '../../palette';
import { pairOf } from '../../rigs/pairOf';
import { TWO_STEPS, wave } from '../../rigs/timing';
import { ball } from '../../shapes/blob';
import { spike } from '../../shapes/limb';
import { creature } from '../creature';
import { barrel, blanket, eye, saddle } from './tack';

interface Colours {
  coat: Paint;
  /** Legs and ears. */
  points: Paint;
  cloth: Paint;
  crowned?: boolean;
}

/** Degrees by which it rears up to rest. */
const UPRIGHT = 72;

/** It runs on all fours, and stands up to rest. */
export const bear = (pace: number, { coat, points, cloth, crowned }: Colours) =>
  creature(
    [
      ['body', null, [0, 0.35, 0.8], [0, -0.35, 0.8]],
      ['head', 'body', [0, -0.58, 0.92], [0, -1.05, 0.92]],
      ...pairOf([
        ['front', 'body', [0.27, -0.36, 0.76], [0.27, -0.31, 0.4]],
        ['paw', 'front', [0.27, -0.31, 0.4], [0.27, -0.38, 0.06]],
        ['hind', 'body', [0.25, 0.38, 0.76], [0.26, 0.3, 0.4]],
        ['heel', 'hind', [0.26, 0.3, 0.4], [0.26, 0.38, 0.06]],
      ]),
    ],
    (tie, pair) => {
      // The barrel's top lies at 0.8 + 0.4 = 1.2, so the saddle at z 1.22 rests just above the
      // coat.
      const body = barrel(
        [
          [-0.66, 0.88, 0.2, 0.2],
          [-0.48, 0.85, 0.34, 0.34],
          [-0.2, 0.8, 0.39, 0.4],
          [0.3, 0.8, 0.4, 0.4],
          [0.56, 0.8, 0.33, 0.32],
          [0.7, 0.8, 0.16, 0.16],
        ],
        coat,
        16,
      ).add(
        ball([0, 0.7, 0.95], [0.08, 0.08, 0.08], points),
        ball([0, 0.02, 0.5], [0.26, 0.38, 0.14], 'linen', 12),
        blanket([0, 0.05, 0.8], 0.395, 0.4, 0.26, cloth),
        saddle([0, 0.05, 1.22]),
      );
      const head = ball([0, -0.78, 0.95], [0.29, 0.27, 0.26], coat, 14).add(
        ball([0, -1.02, 0.88], [0.125, 0.12, 0.1], 'linen', 12),
        ball([0, -1.13, 0.92], [0.048, 0.03, 0.034], 'ink'),
        eye([0.115, -1.005, 1.02], 0.034).pair(),
        ball([0.2, -0.96, 0.9], [0.045, 0.03, 0.032], 'blossom').pair(),
        ball([0.22, -0.74, 1.17], [0.09, 0.045, 0.09], points).pair(),
      );
      // Without a crown the condition fails at once and no spike is made. Otherwise six spikes
      // stand 60 degrees apart on a ring of radius 0.07, with their feet at z 1.16 sunk into the
      // head and their tips spread 1.4 times as wide.
      for (let i = 0; crowned && i < 6; i++) {
        const [x, y] = [0.07 * Math.sin((i * Math.PI) / 3), 0.07 * Math.cos((i * Math.PI) / 3)];
        head.add(spike([x, y - 0.86, 1.16], [1.4 * x, 1.4 * y - 0.88, 1.33], 0.042, 'gold'));
      }
      // Fore and hind legs share x 0.265, so one y is enough to place these. The sole's underside
      // is at z 0.08 - 0.08 = 0, level with the ground.
      const sole = (y: number) => ball([0.265, y - 0.05, 0.08], [0.125, 0.17, 0.08], points);
      const joint = (y: number) => ball([0.265, y, 0.4], [0.127, 0.127, 0.127], points);
      // The joint balls are tied to the lower bones, which begin at the same point. They turn
      // almost in place and fill the gap as a leg bends.
      return tie(body, 'body').add(
        tie(head, 'head'),
        pair(spike([0.24, -0.36, 0.9], [0.27, -0.31, 0.4], 0.16, points, 0.125), 'front'),
        pair(spike([0.27, -0.31, 0.4], [0.27, -0.38, 0.07], 0.125, points, 0.11).add(joint(-0.31), sole(-0.38)), 'paw'),
        pair(spike([0.22, 0.38, 0.88], [0.26, 0.3, 0.4], 0.2, points, 0.13), 'hind'),
        pair(spike([0.26, 0.3, 0.4], [0.26, 0.38, 0.07], 0.128, points, 0.11).add(joint(0.3), sole(0.38)), 'heel'),
      );
    },
    {
      STOP: {
        seconds: 4,
        loops: true,
        gait: { pace: 0, ground: 1, lift: 0, legs: { l_hind: 0, r_hind: 0 } },
        play: (t, pull) => {
          pull('body', -UPRIGHT + 1.5 * wave(2 * t), 2 * wave(t));
          // The head hangs on the body, so the opposite turn cancels the rearing and keeps the
          // bear looking ahead.
          pull('head', UPRIGHT - 3 * wave(2 * t, 0.2));
          for (const side of ['l', 'r']) {
            // The forelegs aren't in this gait, so they are held up by hand here. The shift of 0.4
            // keeps left and right from moving in step.
            pull(`${side}_front`, 52 + 5 * wave(t, side === 'l' ? 0 : 0.4));
            pull(`${side}_paw`, -50);
          }
          return [0.015 * wave(t), 0.2, -0.02];
        },
      },
      RUN: {
        seconds: 0.467,
        loops: true,
        events: TWO_STEPS,
        gait: { pace, ground: 0.2, lift: 0.24, legs: { l_hind: 0, r_hind: 0.08, l_front: 0.5, r_front: 0.58 } },
        // All four legs are left to the gait: the hind pair lands nearly together and the front
        // pair half a loop later.
        play: (t, pull) => {
          pull('body', -5 * wave(t, 0.1));
          pull('head', 5 * wave(t));
          return [0, 0, -0.06 + 0.03 * wave(t, 0.4)];
        },
      },
    },
  );
