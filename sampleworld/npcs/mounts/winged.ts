/*
 * Builds two winged mounts, a sphinx and a dragon, on the same four-legged frame as the horse.
 * Each draws its own neck, head, back and wing, and the two share the shapes for paws and tail.
 * The wing is drawn for the left side and handed to fourLegged with the rest; only the dragon asks
 * to fly.
 */
import type { Paint } from '../../palette';
import { ball } from '../../shapes/blob';
import { limb, plume, spike } from '../../shapes/limb';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { fourLegged } from './fourLegged';
import { barrel, blanket, eye, saddle } from './tack';

/**
 * Where the dragon's wing is rooted: the arm starts here and the skin ends here, so both must use
 * the same place.
 */
const SHOULDER: Place = [0.2, -0.4, 1.28];

const paw = (paint: Paint) =>
  ball([0, -0.01, 0.075], [0.1, 0.1, 0.08], paint).add(
    ...[-0.055, 0, 0.055].map((x) => spike([x, -0.07, 0.08], [x * 1.2, -0.14, 0.07], 0.022, 'linen')),
  );

/**
 * Four places, so widths must hold four numbers, from the root to the tip.
 */
const longTail = (widths: readonly number[], paint: Paint) =>
  limb(
    [
      [0, 0.66, 1.16],
      [0, 1.05, 1.08],
      [0, 1.45, 0.84],
      [0, 1.85, 0.8],
    ],
    widths,
    paint,
    9,
  );

/** A winged lion in a striped headdress, with a carpet to stand on. */
export function sphinx(pace: number) {
  const neck = spike([0, -0.45, 1.12], [0, -0.86, 1.66], 0.27, 'sand', 0.16);
  const head = ball([0, -0.96, 1.72], [0.19, 0.2, 0.19], 'sand', 12).add(
    ball([0.05, -1.13, 1.65], [0.07, 0.07, 0.058], 'linen').pair(),
    ball([0, -1.18, 1.7], [0.036, 0.024, 0.024], 'hide', 6),
    ball([0, -1.1, 1.585], [0.06, 0.06, 0.04], 'linen'),
    eye([0.085, -1.115, 1.775], 0.03, 'irisGreen').pair(),
    plume([0.11, -0.93, 1.85], [0.18, -0.93, 2.02], 0.06, 'sand', [0, -1, 0]).pair(),
    ball([0, -1.08, 1.88], [0.035, 0.03, 0.05], 'frost', 6),
    ...Array.from({ length: 8 }, (_, i) => {
      // Half the width of each band of the headdress, from the crown down; the list needs as many
      // numbers as there are bands.
      const width = [0.14, 0.22, 0.27, 0.3, 0.31, 0.31, 0.28, 0.24][i];
      return ball([0, -0.85 + 0.008 * i, 1.91 - 0.065 * i], [width, 0.17, 0.06], i % 2 ? 'gold' : 'lake', 12);
    }),
  );
  const wing = new Shape();
  for (let i = 0; i < 8; i++) {
    const root: Place = [0.22 + 0.085 * i, -0.42, 1.29 + 0.035 * i];
    const feather = (length: number, lift: number, paint: Paint) => {
      // The feathers fan out by 0.17 radians a step. The first points straight back; the last, at
      // 1.19 radians and 0.84 long, goes about 0.78 outwards and 0.31 back.
      const [out, back] = [Math.sin(0.17 * i) * length, Math.cos(0.17 * i) * length];
      return plume(root, [root[0] + out, root[1] + back, root[2] + 0.3 * out + lift], 0.085, paint, [0, 0, 1]);
    };
    // The short gold feathers are lifted by 0.02 and moved a little forward and up, so they lie on
    // the blue ones instead of in them.
    wing.add(feather(0.42 + 0.06 * i, 0, 'lake'), feather(0.26 + 0.025 * i, 0.02, 'gold').move(0, -0.02, 0.02));
  }
  const tail = longTail([0.06, 0.04, 0.032, 0.028], 'sand').add(plume([0, 1.78, 0.8], [0, 2.1, 0.84], 0.08, 'saddle'));
  const body = blanket([0, 0.08, 1.08], 0.26, 0.3, 0.32, 'ember');
  return fourLegged(pace, {
    coat: 'sand',
    socks: 'sand',
    sturdy: 1.45,
    foot: paw('sand'),
    body,
    neck,
    head,
    tail,
    wing,
  });
}

/** The one that flies. */
export function dragon(pace: number) {
  const neck = limb(
    [
      [0, -0.45, 1.12],
      [0, -0.72, 1.36],
      [0, -0.9, 1.74],
    ],
    [0.23, 0.15, 0.11],
    'dusk',
    10,
  ).add(
    ...[0, 1, 2].map((i) =>
      spike([0, -0.8 + 0.07 * i, 1.7 - 0.12 * i], [0, -0.6 + 0.07 * i, 1.8 - 0.12 * i], 0.045, 'amber'),
    ),
  );
  const head = barrel(
    [
      [-0.8, 1.76, 0.09, 0.09],
      [-0.96, 1.75, 0.15, 0.135],
      [-1.14, 1.69, 0.11, 0.085],
      [-1.38, 1.66, 0.085, 0.06],
    ],
    'dusk',
    10,
  ).add(
    ball([0, -1.13, 1.61], [0.09, 0.22, 0.04], 'sand'),
    eye([0.12, -1.05, 1.79], 0.034, 'lamp').pair(),
    ball([0.04, -1.35, 1.71], [0.018, 0.022, 0.016], 'ink', 6).pair(),
    spike([0.08, -0.92, 1.84], [0.17, -0.66, 2.08], 0.045, 'linen').pair(),
    plume([0.12, -0.9, 1.72], [0.28, -0.68, 1.76], 0.06, 'amber').pair(),
  );
  const wrist: Place = [0.95, -0.62, 1.6];
  const tips: Place[] = [
    [2.05, -0.3, 1.72],
    [1.6, 0.2, 1.55],
    [0.95, 0.3, 1.42],
    [0.26, -0.15, 1.26],
  ];
  const skin = new Shape();
  const middle = skin.corner(...wrist, 'rose', 0.35);
  // The rim goes from tip to tip with a hollow between each two, drawn in towards the wrist.
  // Between the first two tips x is 0.4 * (2.05 + 1.6) + 0.2 * 0.95 = 1.65, where the plain middle
  // would be 1.825.
  const rim = [...tips, SHOULDER].flatMap((tip, i, all) => {
    const next = all[i + 1] ?? tip;
    const hollow = tip.map((value, axis) => 0.4 * (value + next[axis]) + 0.2 * wrist[axis]) as unknown as Place;
    return [skin.corner(...tip, 'rose', 0.6), skin.corner(...hollow, 'rose', 0.85)];
  });
  // A fan of triangles around the wrist. Stopping two short of the end makes the shoulder, rim[8],
  // the last corner used.
  for (let i = 0; i < rim.length - 2; i++) skin.faces.push(middle, rim[i], rim[i + 1]);
  // The copy is made before add puts anything in, so it holds the bare skin and none of the bones.
  const wing = skin.add(
    skin.copy().flip(),
    spike(SHOULDER, wrist, 0.07, 'dusk', 0.04),
    ...tips.slice(0, 3).map((tip) => spike(wrist, tip, 0.034, 'dusk', 0.008)),
  );
  const tail = longTail([0.19, 0.12, 0.07, 0.025], 'dusk').add(
    plume([0, 1.75, 0.8], [0, 2.15, 0.82], 0.13, 'amber', [0, 0, 1]),
    ...[0, 1, 2, 3].map((i) =>
      spike([0, 0.8 + 0.2 * i, 1.26 - 0.115 * i], [0, 0.92 + 0.2 * i, 1.44 - 0.125 * i], 0.045, 'amber'),
    ),
  );
  const body = blanket([0, -0.03, 1.08], 0.26, 0.3, 0.28, 'night').add(saddle([0, -0.05, 1.4]));
  const parts = { body, neck, head, tail, wing, foot: paw('dusk') };
  return fourLegged(pace, { coat: 'dusk', socks: 'dusk', sturdy: 1.35, flies: true, ...parts });
}
