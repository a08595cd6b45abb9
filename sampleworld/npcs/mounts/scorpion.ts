/*
 * Builds a riding scorpion whose joints and shapes come from the same three tables, TAIL, LEGS and
 * ARM, so that a place changed there moves the bone and what is drawn on it together. The tail is
 * a chain in which each bone hangs on the one before, while claws and legs hang on the body and
 * are paired left and right. Both acts share the leg timing from footfalls.
 */
import { pairOf } from '../../rigs/pairOf';
import { STEP, wave } from '../../rigs/timing';
import { ball } from '../../shapes/blob';
import { spike } from '../../shapes/limb';
import type { Place } from '../../shapes/Place';
import { creature } from '../creature';
import { eye } from './tack';

/** The joints of the tail, up to the sting's point. */
const TAIL: readonly Place[] = [
  [0, 0.8, 0.58],
  [0, 1.35, 0.95],
  [0, 1.55, 1.6],
  [0, 1.35, 2.25],
  [0, 0.95, 2.55],
  [0, 0.6, 2.45],
];
/**
 * Knees and feet fan out from the hips: the foremost hip at y -0.4 has its knee at -0.56 and its
 * foot at -0.72. The names made here are used again for joints, ties and gait, so they must agree.
 */
const LEGS = [-0.4, -0.05, 0.3, 0.6].map((y, i) => ({
  name: `leg${i}`,
  hip: [0.42, y, 0.52] as Place,
  knee: [0.92, y * 1.4, 0.82] as Place,
  foot: [1.25, y * 1.8, 0.02] as Place,
}));
/**
 * Shoulder, elbow and wrist. The claw's single bone runs from the first to the last, so the elbow
 * is drawn but can't bend.
 */
const ARM: readonly Place[] = [
  [0.3, -0.7, 0.52],
  [0.72, -0.98, 0.58],
  [0.5, -1.4, 0.58],
];

/** Broad enough to stand on. At rest its sting comes forward over its own back. */
export const scorpion = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0, 0.55], [0, -0.6, 0.55]],
      ...TAIL.slice(1).map((to, i) => [`tail${i}`, i ? `tail${i - 1}` : 'body', TAIL[i], to] as const),
      ...pairOf([
        ['claw', 'body', ARM[0], ARM[2]],
        ...LEGS.flatMap(({ name, hip, knee, foot }) => [
          [name, 'body', hip, knee] as const,
          [`${name}tip`, name, knee, foot] as const,
        ]),
      ]),
    ],
    (tie, pair) => {
      const body = ball([0, -0.72, 0.55], [0.36, 0.3, 0.19], 'ember', 12).add(
        ball([0, 0, 0.5], [0.5, 0.88, 0.2], 'raven', 14),
        eye([0.13, -0.94, 0.66], 0.05, 'lamp').pair(),
        spike([0.1, -0.95, 0.48], [0.04, -1.14, 0.42], 0.05, 'amber').pair(),
        ...[0.48, 0.55, 0.56, 0.5, 0.36].flatMap((width, i) => [
          ball([0, -0.42 + 0.28 * i, 0.6], [width, 0.26, i < 4 ? 0.21 : 0.17], 'ember', 12),
          ball([width - 0.04, -0.42 + 0.28 * i, 0.66], [0.045, 0.06, 0.04], 'lamp', 6).pair(),
        ]),
      );
      const claw = spike(ARM[0], ARM[1], 0.09, 'raven', 0.08).add(
        ball(ARM[1], [0.11, 0.11, 0.11], 'ember'),
        spike(ARM[1], ARM[2], 0.09, 'ember', 0.11),
        ball(ARM[2], [0.2, 0.26, 0.14], 'ember', 12),
        spike([0.58, -1.55, 0.58], [0.46, -1.95, 0.58], 0.1, 'amber'),
        spike([0.4, -1.55, 0.58], [0.32, -1.85, 0.58], 0.075, 'amber'),
      );
      // Six places make five bones, tail0 to tail4: slice(1) gives the end of each, and TAIL[i]
      // its start.
      const tail = TAIL.slice(1).map((to, i) => {
        const size = 0.2 - 0.02 * i;
        // The last bone has i = 4, which is TAIL.length - 2 because the list holds one place more
        // than there are bones.
        const isSting = i === TAIL.length - 2;
        const joint = isSting ? ball(TAIL[i], [0.17, 0.19, 0.17], 'lamp') : ball(TAIL[i], [size, size, size], 'raven');
        return tie(
          joint.add(isSting ? spike(TAIL[i], to, 0.1, 'amber') : spike(TAIL[i], to, size, 'ember', size * 0.75)),
          `tail${i}`,
        );
      });
      const legs = LEGS.flatMap(({ name, hip, knee, foot }) => [
        pair(spike(hip, knee, 0.075, 'ember', 0.055).add(ball(knee, [0.075, 0.075, 0.075], 'amber', 7)), name),
        pair(spike(knee, foot, 0.062, 'raven', 0.014), `${name}tip`),
      ]);
      return tie(body, 'body').add(pair(claw, 'claw'), ...tail, ...legs);
    },
    {
      STOP: {
        seconds: 4,
        loops: true,
        gait: { pace: 0, ground: 1, lift: 0, legs: footfalls() },
        play: (t, pull) => {
          // The sting's own bone, tail4, isn't turned; it is carried by the four below it.
          for (let i = 0; i < 4; i++) pull(`tail${i}`, 1 + 3 * wave(t, -0.04 * i), 2 * wave(t, 0.25));
          pull('l_claw', 0, 0, 9 * wave(2 * t));
          pull('r_claw', 0, 0, -9 * wave(2 * t, 0.2));
          return [0, 0, 0.015 * wave(2 * t)];
        },
      },
      RUN: {
        seconds: 0.267,
        loops: true,
        events: [[0.02, STEP]],
        gait: { pace, ground: 0.3, lift: 0.2, legs: footfalls() },
        play: (t, pull) => {
          // Turns add up along the chain: -5 at each of four bones tips the sting by about -20.
          for (let i = 0; i < 4; i++) pull(`tail${i}`, -5 + wave(t, -0.1 * i));
          for (const side of ['l', 'r']) pull(`${side}_claw`, -10);
          return [0, 0, 0.008 * wave(2 * t)];
        },
      },
    },
  );

/** Each leg comes down between its neighbours. */
function footfalls(): Record<string, number> {
  // Gives 0 or 0.5 by turns, along a side and across. Left leg0, right leg1, left leg2 and right
  // leg3 get 0, the other four 0.5, so neighbours never share a beat.
  return Object.fromEntries(
    LEGS.flatMap(({ name }, i) => ['l', 'r'].map((side, k) => [`${side}_${name}`, ((i + k) % 2) / 2])),
  );
}
