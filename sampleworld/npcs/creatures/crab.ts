/*
 * Describes a low creature with six legs and two pincers, along with its acts. One list of leg
 * offsets shapes both the leg bones and their skin, and its indexes name the bones that the acts
 * pull. Standing, running, attacking and flinching move the pincers through one shared helper,
 * which keeps left and right mirrored. The run leaves the feet to its gait, which plants them once
 * the body is posed.
 */
import type { BoneSpan } from '../../rigs/pairOf';
import { pairOf, SIDES } from '../../rigs/pairOf';
import { BLOW, bump, rise, TWO_STEPS, wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import { Shape } from '../../shapes/Shape';
import type { Pull } from '../creature';
import { creature } from '../creature';

/**
 * Where the legs start along the body, from front to back. The index goes into the bone names:
 * −0.14 is leg0, with its knee at −0.21 and its foot near −0.27. The gait in scuttle names the
 * legs by hand, so a change in their number has to be made there too.
 */
const LEGS = [-0.14, 0, 0.14];

/** Silt Crab: a stone that walks off sideways. */
export const crab = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0, 0.26], [0, -0.2, 0.26]],
      ...pairOf([
        ['eye', 'body', [0.08, -0.2, 0.34], [0.09, -0.24, 0.5]],
        ['arm', 'body', [0.24, -0.16, 0.26], [0.42, -0.32, 0.3]],
        ['claw', 'arm', [0.42, -0.32, 0.3], [0.34, -0.6, 0.32]],
        ['thumb', 'claw', [0.36, -0.42, 0.33], [0.3, -0.6, 0.36]],
        ...LEGS.flatMap((y, i): BoneSpan[] => [
          [`leg${i}`, 'body', [0.26, y, 0.24], [0.46, y * 1.5, 0.36]],
          [`foot${i}`, `leg${i}`, [0.46, y * 1.5, 0.36], [0.58, y * 1.9, 0.01]],
        ]),
      ]),
    ],
    (tie, pair) => {
      // The bend squeezes what lies below z 0.22 to about a third: the lowest point goes from 0.14
      // to 0.192.
      const shell = blob([0, 0, 0.29], [0.34, 0.26, 0.15], { sides: 14, rows: 8, paint: 'lake' })
        .bend((place) => {
          // A ridge in front, and a flat belly.
          if (place.z < 0.22) place.z = 0.22 + (place.z - 0.22) * 0.35;
          // The foremost point goes from y −0.26 to −0.281, which brings it up to the rim at
          // −0.285.
          if (place.y < -0.1) place.y *= 1.08;
        })
        .light({ contrast: 0.35, fall: 0.4, middle: 0.42 });
      const warts = [
        [0.12, -0.05, 0.42, 0.05],
        [-0.14, 0.04, 0.42, 0.06],
        [0.02, 0.13, 0.42, 0.045],
        [-0.04, -0.12, 0.41, 0.035],
      ].map(([x, y, z, size]) =>
        blob([x, y, z], [size, size, size * 0.6], { sides: 6, rows: 4, paint: 'sand' })
          .facet()
          .light(),
      );
      const weed = [-0.06, 0.05, 0.12].map((x, i) =>
        limb(
          [
            [x, 0.1, 0.42],
            [x + 0.03, 0.16, 0.52 - i * 0.02],
            [x, 0.25, 0.56 - i * 0.03],
          ],
          [0.016, 0.02, 0.004],
          'moss',
        ),
      );
      const rim = limb(
        [
          [-0.3, -0.12, 0.25],
          [-0.16, -0.255, 0.25],
          [0, -0.285, 0.25],
          [0.16, -0.255, 0.25],
          [0.3, -0.12, 0.25],
        ],
        [0.02, 0.026, 0.028, 0.026, 0.02],
        'sand',
      );
      const stalk = limb(
        [
          [0.08, -0.2, 0.34],
          [0.09, -0.24, 0.47],
        ],
        [0.018, 0.014],
        'ember',
      ).add(
        blob([0.092, -0.25, 0.5], [0.042, 0.042, 0.046], { sides: 8, paint: 'eyeWhite' }).light(),
        blob([0.096, -0.283, 0.505], [0.022, 0.014, 0.026], { sides: 7, paint: 'ink' }),
      );
      // Makes both halves of a pincer. The first number lifts the piece, the second slants it
      // sideways in proportion to the distance from its middle: with 0.25, the tip 0.14 ahead
      // moves 0.035 inward. The size changes width and height but not the length, so the thin
      // thumb still reaches as far as the claw.
      const claw = (from: number, to: number, size: number) =>
        blob([0.36, -0.46, 0.31], [0.085 * size, 0.14, 0.07 * size], { sides: 8, rows: 6, paint: 'ember' })
          .bend((place) => {
            place.z += from;
            place.x += (place.y + 0.46) * to;
          })
          .light();
      const whole = tie(shell.add(...warts, ...weed, rim), 'body').add(
        pair(stalk, 'eye'),
        pair(
          limb(
            [
              [0.24, -0.16, 0.26],
              [0.36, -0.22, 0.34],
              [0.42, -0.32, 0.3],
            ],
            [0.04, 0.045, 0.035],
            'ember',
          ),
          'arm',
        ),
        pair(claw(-0.02, 0.25, 1), 'claw'),
        pair(claw(0.065, 0.35, 0.62), 'thumb'),
      );
      // add changes the shape in place, so its answer can be dropped here. The points repeat those
      // of the leg bones and have to change with them.
      for (const [i, y] of LEGS.entries()) {
        whole.add(
          pair(
            limb(
              [
                [0.26, y, 0.24],
                [0.46, y * 1.5, 0.36],
              ],
              [0.032, 0.026],
              'ember',
            ),
            `leg${i}`,
          ),
          pair(
            limb(
              [
                [0.46, y * 1.5, 0.36],
                [0.55, y * 1.75, 0.2],
                [0.58, y * 1.9, 0.005],
              ],
              [0.026, 0.022, 0.006],
              'saddle',
            ),
            `foot${i}`,
          ),
        );
      }
      return new Shape().add(whole);
    },
    {
      STOP: {
        seconds: 2.6,
        loops: true,
        play: (t, pull) => {
          // The two bumps don't overlap, so the thumbs open twice in a row, from 10 to 20 degrees.
          claws(pull, 4 * wave(t), 10 + 10 * bump(t, 0.55, 0.75) + 10 * bump(t, 0.8, 0.95));
          for (const side of ['l', 'r']) pull(`${side}_eye`, 6 * wave(t), 8 * wave(t, side === 'l' ? 0 : 0.2));
          return [0, 0, 0.008 * wave(t)];
        },
      },
      RUN: scuttle(pace),
      ATTACK: {
        seconds: 0.95,
        events: [[0.44, BLOW]],
        play: (t, pull) => {
          // Arms go up and thumbs open while the body draws back; then both reverse as it lunges.
          // The thumbs end 8 degrees past their rest, which shuts the pincers.
          const [back, snap] = [bump(t, 0, 0.4), bump(t, 0.32, 0.75)];
          pull('body', -12 * back + 14 * snap);
          claws(pull, -46 * back + 16 * snap, 34 * back - 8 * snap);
          return [0, -0.06 * back + 0.2 * snap, 0.05 * back];
        },
      },
      HIT: {
        seconds: 0.4,
        play: (t, pull) => {
          const shock = bump(t, 0, 0.9);
          pull('body', -12 * shock, 10 * shock);
          claws(pull, 20 * shock, 0);
          return [0, -0.09 * shock, -0.04 * shock];
        },
      },
      DIE: {
        seconds: 1.2,
        play: (t, pull) => {
          const over = rise(t, 0.15, 0.6);
          pull('body', 0, 176 * over);
          const twitch = 10 * bump(t, 0.65, 0.78) + 6 * bump(t, 0.82, 0.94);
          for (const side of ['l', 'r']) {
            pull(`${side}_eye`, 80 * over);
            for (const i of LEGS.keys()) pull(`${side}_leg${i}`, 0, (side === 'l' ? 1 : -1) * (34 * over + twitch));
          }
          // The hop gives the wide shell room to turn over. Afterwards the root lies at 0.16,
          // about as high as the shell's top stood over it, so the crab rests on its back.
          return [0, 0, 0.36 * bump(t, 0.15, 0.6) - 0.1 * over];
        },
      },
    },
  );

/**
 * A lean tips the front end down, so a negative lift raises the arms, and the thumb is pulled by
 * −open to rise off the claw. The sign turns the two sides opposite ways: an open of 34 gives 13.6
 * degrees each.
 */
function claws(pull: Pull, lift: number, open: number): void {
  for (const [side, sign] of SIDES) {
    pull(`${side}_arm`, lift, 0, sign * lift * 0.3);
    pull(`${side}_thumb`, -open, 0, sign * open * 0.4);
  }
}

/** Three legs stand while the three between them swing. */
function scuttle(pace: number) {
  // Neighbours on a side, and the two legs of a pair, are half a round apart. With ground at 0.5,
  // one group lands just as the other lifts, so three feet are down throughout.
  const legs = { l_leg0: 0, r_leg1: 0, l_leg2: 0, r_leg0: 0.5, l_leg1: 0.5, r_leg2: 0.5 };
  return {
    seconds: 1 / 3,
    loops: true,
    events: TWO_STEPS,
    gait: { pace, ground: 0.5, lift: 0.09, legs },
    play: (t: number, pull: Pull) => {
      pull('body', 0, 3 * wave(t), 3 * wave(t, 0.2));
      claws(pull, 6 * wave(t) - 10, 12);
      return [0, 0, 0.008 * wave(2 * t)] as const;
    },
  };
}
