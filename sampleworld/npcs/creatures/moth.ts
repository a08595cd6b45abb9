/*
 * Builds a flying creature with one call to creature(): a list of bones, a function that models
 * the body and ties each piece to a bone, and a table of motions. Pieces that come in twos are
 * modelled at positive x only and mirrored by pair(), with wing() making the two wing sheets of
 * that side. The motions turn bones through pull() and return an offset for the whole body. Idling
 * and running both come from hover(), and every motion flaps through beat(), so a change there
 * shows in all of them.
 */
import { pairOf, SIDES } from '../../rigs/pairOf';
import { BLOW, bump, rise, wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { limb } from '../../shapes/limb';
import { Shape } from '../../shapes/Shape';
import { creature, type Pull } from '../creature';

/** A wing as a fan of broad scales, with a lamp's eye on it. */
function wing(
  points: readonly (readonly [x: number, z: number])[],
  y: number,
  eye: readonly [number, number, number],
): Shape {
  const shape = new Shape();
  const [rootX, rootZ] = [0.05, 0.94];
  // Points are measured from the wing root, and y climbs by 0.12 for each unit of x, so the sheet
  // slants upward as it leaves the body. The upper wing's eye at x 0.44, z 0.2 lands at about
  // (0.49, 0.083, 1.14).
  const place = (x: number, z: number) => [rootX + x, y + 0.12 * x, rootZ + z] as const;
  const root = shape.corner(...place(0, 0), 'dusk', 0.2);
  const inner = points.map(([x, z]) => shape.corner(...place(x * 0.62, z * 0.62), 'dusk', 0.5));
  const outer = points.map(([x, z]) => shape.corner(...place(x, z), 'dusk', 0.95));
  // The points must follow one another along the edge. Each neighbouring pair gives a triangle
  // from the root to the inner row and a quad from there to the edge, so seven points make six
  // strips and the fan stays open between its last and first point.
  for (let i = 0; i + 1 < points.length; i++) {
    shape.faces.push(root, inner[i], inner[i + 1]);
    shape.quad(inner[i], outer[i], outer[i + 1], inner[i + 1]);
  }
  const spot = (size: number, lift: number, paint: 'lamp' | 'ink' | 'ember', tone: number) => {
    const disc = new Shape();
    const [x, z] = eye;
    const centre = disc.corner(...place(x, z), paint, tone);
    const rim = Array.from({ length: 9 }, (_, i) => {
      const angle = (i / 9) * 2 * Math.PI;
      return disc.corner(...place(x + size * Math.cos(angle), z + size * Math.sin(angle)), paint, tone);
    });
    // The modulo joins rim corner 8 back to corner 0, which closes the disc.
    for (const [i, corner] of rim.entries()) disc.faces.push(centre, corner, rim[(i + 1) % 9]);
    // Seen from both sides.
    return disc
      .copy()
      .move(0, -lift, 0)
      .add(disc.flip().move(0, lift, 0));
  };
  const size = eye[2];
  // add() changes the shape it is called on, so the front is a copy and the flipped shape becomes
  // the back. The discs lift further as they shrink, so that no smaller one is buried under a
  // larger: for a size of 0.085 the radii are 0.085, 0.056 and 0.026, at lifts of 0.004, 0.007 and
  // 0.01.
  return shape
    .copy()
    .add(
      shape.flip(),
      spot(size, 0.004, 'ember', 0.5),
      spot(size * 0.66, 0.007, 'lamp', 0.7),
      spot(size * 0.3, 0.01, 'ink', 0.3),
    );
}

/** Lantern Moth: it was a lamp that flew to the moths. */
export const moth = () =>
  creature(
    [
      ['body', null, [0, 0, 0.94], [0, 0, 1.1]],
      ['belly', 'body', [0, 0.02, 0.84], [0, 0.08, 0.5]],
      ['head', 'body', [0, -0.03, 1.04], [0, -0.08, 1.2]],
      ...pairOf([
        ['upper', 'body', [0.05, 0.03, 0.98], [0.6, 0.1, 1.25]],
        ['lower', 'body', [0.05, 0.04, 0.92], [0.42, 0.1, 0.62]],
        ['feeler', 'head', [0.035, -0.08, 1.16], [0.14, -0.2, 1.36]],
        ['leg', 'body', [0.05, -0.06, 0.88], [0.07, -0.14, 0.66]],
      ]),
    ],
    (tie, pair) => {
      const lamp = blob([0, 0.04, 0.66], [0.105, 0.105, 0.19], { sides: 10, rows: 8, paint: 'lamp' }).light({
        contrast: 0.05,
        fall: -0.3,
        middle: 0.75,
      });
      // The belly tapers away from its middle at z 0.66, so the outer bands can be narrower and
      // still stand out. At z 0.56 the belly's radius is about 0.089 against the band's 0.096; in
      // the middle it is 0.105 against 0.11.
      const bands = [0.56, 0.66, 0.76].map((z, i) =>
        blob([0, 0.04, z], [0.1 + (i === 1 ? 0.01 : -0.004), 0.1 + (i === 1 ? 0.01 : -0.004), 0.011], {
          sides: 10,
          rows: 4,
          paint: 'saddle',
        }).light(),
      );
      // Nine tufts stand in a ring, alternating between z 0.99 and 1.01 for a ragged edge. As nine
      // is odd, the last and the first are neighbours at the same height.
      const collar = Array.from({ length: 9 }, (_, i) => {
        const angle = (i / 9) * 2 * Math.PI;
        return blob([0.075 * Math.sin(angle), -0.075 * Math.cos(angle), 0.99 + 0.02 * (i % 2)], [0.06, 0.06, 0.07], {
          sides: 7,
          paint: 'snow',
        }).light();
      });
      const chest = blob([0, 0, 0.92], [0.1, 0.1, 0.12], { sides: 9, rows: 6, paint: 'sand' }).light();
      const head = blob([0, -0.05, 1.11], [0.088, 0.085, 0.08], { sides: 10, rows: 6, paint: 'sand' }).light();
      const eye = blob([0.062, -0.098, 1.12], [0.042, 0.038, 0.048], { sides: 9, rows: 6, paint: 'ink' }).light();
      const glint = blob([0.076, -0.132, 1.142], [0.011, 0.008, 0.012], { paint: 'eyeWhite' }).tone(0.4);
      const feeler = limb(
        [
          [0.035, -0.08, 1.17],
          [0.09, -0.15, 1.3],
          [0.16, -0.2, 1.34],
        ],
        [0.01, 0.02, 0.004],
        'wheat',
      );
      const leg = limb(
        [
          [0.05, -0.06, 0.88],
          [0.09, -0.13, 0.76],
          [0.06, -0.13, 0.66],
        ],
        [0.014, 0.011, 0.005],
        'saddle',
      );
      const upper = wing(
        [
          [0.1, 0.06],
          [0.3, 0.36],
          [0.56, 0.46],
          [0.72, 0.36],
          [0.7, 0.14],
          [0.52, -0.02],
          [0.2, -0.06],
        ],
        0.03,
        [0.44, 0.2, 0.085],
      );
      // Both wings slant alike, and this one lies 0.015 further along y, so the sheets don't cut
      // through each other at rest where they overlap.
      const lower = wing(
        [
          [0.16, -0.02],
          [0.44, -0.04],
          [0.52, -0.2],
          [0.42, -0.38],
          [0.24, -0.34],
          [0.06, -0.12],
        ],
        0.045,
        [0.32, -0.18, 0.06],
      );
      // Each piece is tied to its bone before the pieces are joined, so every tie covers only its
      // own piece. Collar, bands and eyes are added first because they must follow the part they
      // sit on.
      return tie(chest.add(...collar), 'body').add(
        tie(lamp.add(...bands), 'belly'),
        tie(head.add(eye.pair(), glint.pair()), 'head'),
        pair(feeler, 'feeler'),
        pair(leg, 'leg'),
        pair(upper, 'upper'),
        pair(lower, 'lower'),
      );
    },
    {
      STOP: hover(0.9, 0, 2),
      RUN: hover(0.3, 22, 2),
      ATTACK: {
        seconds: 0.9,
        events: [[0.44, BLOW]],
        play: (t, pull) => {
          // The two windows overlap from 0.3 to 0.4, so the dive starts while the rearing back is
          // still easing off. The blow at 0.44 falls inside the dive.
          const [back, dive] = [bump(t, 0, 0.4), bump(t, 0.3, 0.72)];
          beat(pull, 3 * t);
          pull('body', -26 * back + 40 * dive);
          pull('belly', 20 * back - 70 * dive);
          pull('head', 14 * back - 30 * dive);
          return [0, -0.12 * back + 0.36 * dive, 0.16 * back - 0.16 * dive];
        },
      },
      HIT: {
        seconds: 0.45,
        play: (t, pull) => {
          const shock = bump(t, 0, 0.9);
          beat(pull, 2 * t);
          pull('body', -26 * shock, 16 * shock);
          return [0.06 * shock, -0.14 * shock, -0.1 * shock];
        },
      },
      DIE: {
        seconds: 1.3,
        play: (t, pull) => {
          const fall = rise(t, 0.05, 0.7);
          // As fall nears 1 both the phase and the strength of the beat go to nothing, leaving the
          // wings still at the small resting angles of beat().
          beat(pull, 4 * t * (1 - fall), 1 - fall);
          pull('body', 84 * fall, 20 * bump(t, 0.1, 0.7), 120 * fall);
          pull('belly', -20 * fall);
          // The body's bone starts at z 0.94, so the full drop of 0.84 leaves it about 0.1 above
          // the ground, with a small bounce after landing.
          return [0, 0, -0.84 * fall + 0.05 * bump(t, 0.7, 0.85)];
        },
      },
    },
  );

/**
 * At strength 0 the upper wings still keep 4 degrees and the lower ones 4 * 0.8 + 6 = 9.2. The
 * sign mirrors the turn, so both sides rise and sink together.
 */
function beat(pull: Pull, t: number, strength = 1): void {
  const up = 34 * wave(t) * strength + 4;
  for (const [side, sign] of SIDES) {
    pull(`${side}_upper`, 0, -sign * up * 0.5, -sign * up);
    pull(`${side}_lower`, 0, -sign * up * 0.3, -sign * (up * 0.8 + 6));
  }
}

function hover(seconds: number, lean: number, beats: number) {
  return {
    seconds: seconds * 2,
    loops: true,
    play: (t: number, pull: Pull) => {
      // The loop lasts twice the given seconds and holds beats * 2 wingbeats. Idling makes 4 beats
      // in 1.8 seconds, running 4 in 0.6. Keep that product whole, or the wings jump where the
      // loop restarts.
      beat(pull, beats * 2 * t);
      pull('body', lean + 3 * wave(t));
      pull('belly', lean * 0.6 + 6 * wave(t, -0.15));
      // The head hangs on the body's bone, so it turns back by 0.7 of the lean: at a lean of 22 it
      // gets -15.4 and stays nearly level.
      pull('head', -lean * 0.7, 0, 8 * wave(t));
      for (const side of ['l', 'r']) {
        pull(`${side}_feeler`, 8 * wave(2 * t));
        pull(`${side}_leg`, lean * 0.8 + 8 * wave(t, 0.2));
      }
      return [0.03 * wave(t), 0, 0.05 * wave(t, 0.25) + 0.012 * wave(beats * 2 * t, 0.5)] as const;
    },
  };
}
