/** What horses, the sphinx and the dragon share: their bones, their legs and their gallop. */
import type { Paint } from '../../palette';
import { pairOf, SIDES } from '../../rigs/pairOf';
import { bump, STEP, wave } from '../../rigs/timing';
import { limb } from '../../shapes/limb';
import type { Shape } from '../../shapes/Shape';
import { creature, type Pull } from '../creature';
import { barrel } from './tack';

/**
 * Coordinates for these shapes are those of the standing animal, except for the foot, which is
 * modelled once at the origin and moved under each leg.
 */
interface Build {
  coat: Paint;
  /** Of the lower legs. */
  socks: Paint;
  /** 1 for a horse's legs. */
  sturdy: number;
  /** The left forefoot, standing at the origin. */
  foot: Shape;
  /** What is tied to each of these bones; the wing is the left one. */
  body: Shape;
  neck: Shape;
  head: Shape;
  tail: Shape;
  wing?: Shape;
  /** It travels on its wings. */
  flies?: boolean;
}

/**
 * Each animal gets the wing bones, winged or not, so the motions can turn them without asking. The
 * shapes left in parts are body, neck, head and tail.
 */
export const fourLegged = (pace: number, { coat, socks, sturdy, foot, flies, wing, ...parts }: Build) =>
  creature(
    [
      ['body', null, [0, 0.1, 1.08], [0, -0.45, 1.08]],
      ['neck', 'body', [0, -0.5, 1.2], [0, -0.88, 1.7]],
      ['head', 'neck', [0, -0.88, 1.7], [0, -1.3, 1.52]],
      ['tail', 'body', [0, 0.75, 1.24], [0, 1.1, 1.1]],
      ['tip', 'tail', [0, 1.1, 1.1], [0, 1.5, 0.8]],
      ...pairOf([
        ['front', 'body', [0.16, -0.42, 0.92], [0.16, -0.45, 0.48]],
        ['shin', 'front', [0.16, -0.45, 0.48], [0.16, -0.42, 0.02]],
        ['hind', 'body', [0.17, 0.52, 0.98], [0.17, 0.66, 0.5]],
        ['hock', 'hind', [0.17, 0.66, 0.5], [0.17, 0.58, 0.02]],
        ['wing', 'body', [0.2, -0.4, 1.28], [0.9, -0.4, 1.5]],
      ]),
    ],
    (tie, pair) => {
      const trunk = barrel(
        [
          [-0.68, 1.1, 0.13, 0.17],
          [-0.52, 1.1, 0.23, 0.29],
          [-0.25, 1.08, 0.26, 0.3],
          [0.15, 1.08, 0.26, 0.29],
          [0.48, 1.12, 0.27, 0.28],
          [0.7, 1.12, 0.21, 0.22],
          [0.8, 1.12, 0.1, 0.12],
        ],
        coat,
      );
      // Only joints at or below z 0.9 are thickened, so the tops keep the width that fits the
      // trunk. With sturdy at 1.5, the foreleg's 0.08 at z 0.7 becomes 0.12 while its 0.125 at z
      // 0.95 stays.
      const leg = (paint: Paint, ...joints: (readonly [y: number, z: number, width: number])[]) =>
        limb(
          joints.map(([y, z]) => [0.165, y, z]),
          joints.map(([, z, width]) => width * (z > 0.9 ? 1 : sturdy)),
          paint,
          9,
        );
      // Upper and lower legs overlap around the joint, in front from z 0.45 to 0.52, so bending
      // opens no gap. The foot is copied for each use because both pairs need it unmoved, and its
      // y matches the end of the lower leg. The tail is shared by two bones so that it can curve.
      const whole = tie(trunk.add(parts.body), 'body').add(
        tie(parts.neck, 'neck'),
        tie(parts.head, 'head'),
        tie(parts.tail, 'tail', 'tip'),
        pair(leg(coat, [-0.42, 1.15, 0.08], [-0.42, 0.95, 0.125], [-0.43, 0.7, 0.08], [-0.45, 0.45, 0.056]), 'front'),
        pair(leg(socks, [-0.45, 0.52, 0.06], [-0.44, 0.3, 0.043], [-0.42, 0.08, 0.056]), 'shin'),
        pair(foot.copy().move(0.165, -0.42, 0), 'shin'),
        pair(leg(coat, [0.52, 1.25, 0.08], [0.52, 1, 0.16], [0.58, 0.72, 0.1], [0.66, 0.47, 0.058]), 'hind'),
        pair(leg(socks, [0.66, 0.54, 0.062], [0.62, 0.3, 0.045], [0.58, 0.08, 0.056]), 'hock'),
        pair(foot.copy().move(0.165, 0.58, 0), 'hock'),
      );
      return wing ? whole.add(pair(wing, 'wing')) : whole;
    },
    {
      STOP: {
        seconds: 5,
        loops: true,
        gait: { pace: 0, ground: 1, lift: 0, legs: { l_front: 0, r_front: 0, l_hind: 0, r_hind: 0 } },
        play: (t, pull) => {
          pull('neck', 2 * wave(t) + 9 * bump(t, 0.55, 0.9), 0, 7 * wave(t, 0.2));
          pull('head', 5 * wave(2 * t, 0.1), 0, 6 * wave(t, 0.1));
          pull('tail', 0, 0, 14 * wave(2 * t));
          pull('tip', 0, 0, 18 * wave(2 * t, -0.15));
          // The wings are held folded, and the sign mirrors them. On an animal without wings this
          // turns bones that carry no skin.
          for (const [side, sign] of SIDES) pull(`${side}_wing`, 0, -sign * (14 + 3 * wave(2 * t)), sign * 48);
          return [0.008 * wave(t), 0, -0.01 + 0.006 * wave(2 * t)];
        },
      },
      RUN: flies ? FLIGHT : gallop(pace),
    },
  );

/**
 * The share of time on the ground shrinks as the pace grows: 1.6 / 4 = 0.4, but 1.6 / 8 = 0.2. The
 * pace must therefore not be zero. The resting motion states a pace of 0 in its own gait and
 * doesn't come through here.
 */
function gallop(pace: number) {
  return {
    seconds: 0.5,
    loops: true,
    events: [
      [0.02, STEP],
      [0.5, STEP],
    ] as const,
    gait: { pace, ground: 1.6 / pace, lift: 0.34, legs: { l_hind: 0, r_hind: 0.12, l_front: 0.44, r_front: 0.57 } },
    // The legs belong to the gait, so only the trunk, neck, tail and wings are turned. The head
    // takes back part of the neck's swing, leaving 4 + 4 * wave of the two together.
    play: (t: number, pull: Pull) => {
      pull('body', -4 * wave(t, 0.1));
      pull('neck', 14 + 7 * wave(t, -0.3));
      pull('head', -10 - 3 * wave(t, -0.3));
      pull('tail', 24 + 9 * wave(t, -0.1));
      pull('tip', 14 + 14 * wave(t, -0.3));
      for (const [side, sign] of SIDES) pull(`${side}_wing`, 0, sign * (4 + 9 * wave(t)), sign * 22);
      return [0, 0, -0.07 + 0.035 * wave(t, 0.3)] as const;
    },
  };
}

/**
 * There is no gait and there are no step events, as no foot touches the ground. One constant
 * serves every flying mount, and the pace has no effect on it.
 */
const FLIGHT = {
  seconds: 0.8,
  loops: true,
  play: (t: number, pull: Pull) => {
    pull('body', 3 + 2 * wave(t));
    pull('neck', 22 - 4 * wave(t));
    // Body, neck and head add up to 3 - 2 * wave, so the head stays almost level while the neck
    // works.
    pull('head', -22);
    pull('tail', 12 + 7 * wave(t, -0.15));
    pull('tip', 14 + 12 * wave(t, -0.35));
    for (const [side, sign] of SIDES) {
      pull(`${side}_wing`, 0, sign * (14 + 34 * wave(t)));
      // With no gait to place the legs, each bone gets its angle here: the forelegs stay tucked
      // and the hind legs trail with a slight sway.
      pull(`${side}_front`, -30);
      pull(`${side}_shin`, 110);
      pull(`${side}_hind`, 48 + 5 * wave(t, -0.2));
      pull(`${side}_hock`, 20);
    }
    // The body rides about 0.4 above its standing height and bobs by 0.08 with the wingbeat.
    return [0, 0, 0.4 + 0.08 * wave(t, -0.1)] as const;
  },
};
