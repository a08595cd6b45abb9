/*
 * Builds a four-legged creature out of bones, skin pieces and acts, in metres, with the front
 * toward −y, left toward +x and the ground at z 0. The skin is modelled in the rest pose around
 * the same points as the bones, so a joint that moves in one list has to move in the other. Each
 * act turns its time, from 0 to 1, into pulls on bones and a shift of the whole body; in the run,
 * the gait plants the feet after that pose.
 */
import { pairOf } from '../../rigs/pairOf';
import { BLOW, bump, rise, TWO_STEPS, wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import { tube } from '../../shapes/tube';
import { creature, type Pull } from '../creature';

/** Bog Boar: a thicket with tusks. */
export const boar = (pace: number) =>
  creature(
    [
      ['body', null, [0, 0.1, 0.72], [0, -0.34, 0.78]],
      ['rump', 'body', [0, 0.1, 0.72], [0, 0.62, 0.68]],
      ['head', 'body', [0, -0.42, 0.8], [0, -0.86, 0.6]],
      ['tail', 'rump', [0, 0.64, 0.78], [0, 0.84, 0.7]],
      ...pairOf([
        ['ear', 'head', [0.13, -0.5, 0.95], [0.2, -0.46, 1.1]],
        ['front', 'body', [0.17, -0.26, 0.55], [0.17, -0.28, 0.26]],
        ['hoof', 'front', [0.17, -0.28, 0.26], [0.17, -0.3, 0.02]],
        ['hind', 'rump', [0.17, 0.46, 0.55], [0.17, 0.54, 0.28]],
        ['hock', 'hind', [0.17, 0.54, 0.28], [0.17, 0.46, 0.02]],
      ]),
    ],
    (tie, pair) => {
      const trunk = tube(
        [
          { at: [0, -0.5, 0.8], width: 0.15, depth: 0.17 },
          { at: [0, -0.34, 0.8], width: 0.245, depth: 0.29, back: 0.27 },
          { at: [0, -0.1, 0.76], width: 0.28, depth: 0.3, back: 0.29 },
          { at: [0, 0.2, 0.71], width: 0.265, depth: 0.25, back: 0.25 },
          { at: [0, 0.46, 0.7], width: 0.235, depth: 0.22, back: 0.22 },
          { at: [0, 0.64, 0.7], width: 0.13, depth: 0.14 },
        ],
        { sides: 12, paint: 'hide', front: [0, 0, 1], start: 0.03, end: 0.03 },
      ).light({ contrast: 0.3, fall: 0.35 });
      // Eleven tufts from y −0.5 to 0.55. Their roots sit 0.08 below the line of the tops, which
      // puts them inside the hide.
      const bristles = Array.from({ length: 11 }, (_, i) => {
        const t = i / 10;
        const y = -0.5 + t * 1.05;
        // The line falls from 1.08 to 0.88 toward the rump. The first two tufts, at t 0 and 0.1,
        // drop by another 0.1, because the trunk is lower at its front end: the first comes to
        // 0.98.
        const top = 1.08 - 0.2 * t - (t < 0.12 ? 0.1 : 0);
        return limb(
          [
            [0, y, top - 0.08],
            [0, y + 0.05, top + 0.03],
            [0, y + 0.15, top + 0.085 - 0.04 * t],
          ],
          [0.05, 0.042, 0.004],
          i % 3 === 1 ? 'moss' : 'saddle',
        );
      });
      const moss = [
        [0.16, 0.02, 1.0, 0.12],
        [-0.17, -0.2, 1.02, 0.1],
        [0.1, 0.34, 0.92, 0.1],
      ].map(([x, y, z, size]) =>
        blob([x, y, z], [size, size * 1.2, 0.05], { sides: 8, rows: 5, paint: 'moss' }).light(),
      );
      const head = tube(
        [
          { at: [0, -0.44, 0.82], width: 0.16, depth: 0.17 },
          { at: [0, -0.58, 0.78], width: 0.145, depth: 0.15 },
          { at: [0, -0.74, 0.67], width: 0.09, depth: 0.09 },
          { at: [0, -0.88, 0.6], width: 0.076, depth: 0.07 },
        ],
        { sides: 10, paint: 'hide', front: [0, 0, 1], start: 0.03 },
      ).light();
      const snout = blob([0, -0.89, 0.6], [0.08, 0.025, 0.07], { sides: 9, rows: 4, paint: 'blush' }).light();
      const nostril = blob([0.03, -0.912, 0.605], [0.014, 0.01, 0.02], { paint: 'ink' });
      const eye = blob([0.115, -0.635, 0.81], [0.02, 0.024, 0.024], { sides: 7, paint: 'lamp' })
        .tone(0.1)
        .add(blob([0.13, -0.65, 0.812], [0.009, 0.012, 0.016], { paint: 'ink' }));
      const brow = limb(
        [
          [0.07, -0.7, 0.835],
          [0.13, -0.62, 0.86],
          [0.14, -0.54, 0.85],
        ],
        [0.02, 0.03, 0.01],
        'saddle',
      );
      const tusk = limb(
        [
          [0.075, -0.8, 0.57],
          [0.15, -0.88, 0.62],
          [0.16, -0.9, 0.76],
        ],
        [0.027, 0.023, 0.003],
        'snow',
      );
      const ear = limb(
        [
          [0.12, -0.48, 0.92],
          [0.19, -0.46, 1.02],
          [0.21, -0.5, 1.12],
        ],
        [0.05, 0.05, 0.006],
        'saddle',
      );
      const tail = limb(
        [
          [0, 0.64, 0.78],
          [0, 0.74, 0.76],
          [0, 0.84, 0.66],
        ],
        [0.022, 0.016, 0.028],
        'saddle',
      );
      const front = limb(
        [
          [0.16, -0.26, 0.66],
          [0.17, -0.27, 0.44],
          [0.17, -0.28, 0.26],
        ],
        [0.115, 0.08, 0.056],
        'hide',
      );
      // Starts at z 0.28, which is 0.02 above the lower end of the front leg. The two pieces hang
      // on different bones, so the overlap covers the seam when the joint bends.
      const hoof = limb(
        [
          [0.17, -0.28, 0.28],
          [0.17, -0.29, 0.09],
        ],
        [0.054, 0.046],
        'saddle',
      ).add(
        limb(
          [
            [0.17, -0.3, 0.1],
            [0.17, -0.31, 0.0],
          ],
          [0.05, 0.062],
          'ink',
        ),
      );
      const hind = limb(
        [
          [0.15, 0.44, 0.66],
          [0.17, 0.5, 0.44],
          [0.17, 0.54, 0.28],
        ],
        [0.14, 0.09, 0.052],
        'hide',
      );
      const hock = limb(
        [
          [0.17, 0.54, 0.29],
          [0.17, 0.48, 0.09],
        ],
        [0.05, 0.043],
        'saddle',
      ).add(
        limb(
          [
            [0.17, 0.47, 0.1],
            [0.17, 0.46, 0.0],
          ],
          [0.046, 0.058],
          'ink',
        ),
      );
      // Pieces modelled at +x come out twice. Those on the head are mirrored first and share one
      // bone, while ears and legs go through pair, which needs bone names without their l_ or r_.
      // The trunk hangs on both body and rump, so that the hide bends between them.
      return tie(trunk.add(...bristles, ...moss), 'body', 'rump').add(
        tie(head.add(snout, nostril.pair(), eye.pair(), brow.pair(), tusk.pair()), 'head'),
        tie(tail, 'tail'),
        pair(ear, 'ear'),
        pair(front, 'front'),
        pair(hoof, 'hoof'),
        pair(hind, 'hind'),
        pair(hock, 'hock'),
      );
    },
    {
      STOP: {
        seconds: 3.2,
        loops: true,
        play: (t, pull) => {
          const sniff = bump(t, 0.3, 0.8);
          pull('head', 18 * sniff + 5 * sniff * wave(6 * t) + 2 * wave(t), 0, 10 * wave(t, 0.2));
          pull('tail', 0, 0, 26 * wave(3 * t));
          for (const side of ['l', 'r']) pull(`${side}_ear`, 10 * bump(t, 0.05, 0.15) + 10 * bump(t, 0.85, 0.95));
          return [0, 0, 0.006 * wave(t)];
        },
      },
      RUN: trot(pace),
      ATTACK: {
        seconds: 1,
        events: [[0.46, BLOW]],
        play: (t, pull) => {
          // The toss starts at 0.34, before the brace ends at 0.42, so one flows into the other,
          // and the blow at 0.46 falls while the head is on its way up. The head adds its own lean
          // to the body's: 8 + 34 = 42 degrees down at full brace, 12 + 50 = 62 up at full toss.
          const [brace, toss] = [bump(t, 0, 0.42), bump(t, 0.34, 0.74)];
          pull('body', 8 * brace - 12 * toss);
          pull('head', 34 * brace - 50 * toss, 0, 12 * toss);
          for (const side of ['l', 'r']) {
            pull(`${side}_front`, 20 * brace - 26 * toss);
            pull(`${side}_hind`, -10 * brace + 22 * toss);
          }
          return [0, -0.1 * brace + 0.34 * toss, -0.04 * brace + 0.05 * toss];
        },
      },
      HIT: {
        seconds: 0.45,
        play: (t, pull) => {
          const shock = bump(t, 0, 0.9);
          pull('body', -7 * shock, 7 * shock);
          pull('head', -24 * shock, 10 * shock, 16 * shock);
          return [0, -0.1 * shock, -0.02 * shock];
        },
      },
      DIE: {
        seconds: 1.5,
        play: (t, pull) => {
          // The knees give way first, and the roll begins just before they are done. The forward
          // lean fades with the roll, which leaves a plain tilt of 86 degrees.
          const [knees, over] = [rise(t, 0.05, 0.4), rise(t, 0.35, 0.75)];
          pull('body', 10 * knees * (1 - over), 86 * over);
          pull('head', 20 * knees, 6 * over);
          for (const side of ['l', 'r']) {
            pull(`${side}_front`, -60 * knees + 40 * over);
            pull(`${side}_hoof`, 100 * knees - 70 * over);
            pull(`${side}_hind`, -20 * knees + 16 * bump(t, 0.76, 0.9));
          }
          // Both parts together lower the root by 0.47, from 0.72 to 0.25. That is close to the
          // trunk's half width of 0.28, so the boar ends up lying on its side.
          return [-0.2 * over, 0, -0.22 * knees - 0.25 * over];
        },
      },
    },
  );

/** Legs across from each other go together. */
function trot(pace: number) {
  // Each foot is down for 0.36 of the act, less than half, so twice in each round all four are in
  // the air, for 0.14 of it. At a pace of 5, a round covers 2 metres and a foot goes back 5 × 0.4
  // × 0.36 = 0.72 of them while it stands.
  return {
    seconds: 0.4,
    loops: true,
    events: TWO_STEPS,
    gait: { pace, ground: 0.36, lift: 0.15, legs: { l_front: 0, r_hind: 0, r_front: 0.5, l_hind: 0.5 } },
    play: (t: number, pull: Pull) => {
      pull('body', 0, 2 * wave(t));
      pull('head', 6 + 5 * wave(2 * t, 0.2));
      pull('tail', -30, 0, 16 * wave(t));
      for (const side of ['l', 'r']) pull(`${side}_ear`, -14 + 10 * wave(2 * t));
      // Without as const this would be a list of numbers of unknown length, which is no Place.
      return [0, 0, -0.07 - 0.018 * wave(2 * t, -0.11)] as const;
    },
  };
}
