/*
 * Builds a horse in the colours it is given, and with a horn or stars if those are among them. It
 * draws the neck with its mane, the head, the tail, one foot and what lies on the back, then
 * leaves the joints, the legs and the acts to fourLegged.
 */
import type { Paint } from '../../palette';
import { ball } from '../../shapes/blob';
import { limb, plume, spike } from '../../shapes/limb';
import { Shape } from '../../shapes/Shape';
import { fourLegged } from './fourLegged';
import { barrel, blanket, eye, saddle } from './tack';

interface Colours {
  coat: Paint;
  mane: Paint;
  socks: Paint;
  cloth: Paint;
  /**
   * Left out, there is no horn and the hooves are painted 'hide'; given, it colours both.
   */
  horn?: Paint;
  /** Small lights on its flanks. */
  stars?: Paint;
}

/** On the left side. */
const STARS = [
  [0.265, 0.42, 1.2],
  [0.235, 0.6, 1.24],
  [0.32, 0.52, 1.02],
  [0.2, 0.48, 1.31],
  [0.275, -0.45, 1.02],
  [0.2, -0.5, 1.26],
] as const;

export function horse(pace: number, { coat, mane, socks, cloth, horn, stars }: Colours) {
  // The neck is narrowed before the mane is added, so the plumes keep their full width.
  const neck = limb(
    [
      [0, -0.42, 1.12],
      [0, -0.64, 1.38],
      [0, -0.8, 1.6],
      [0, -0.9, 1.76],
    ],
    [0.25, 0.19, 0.14, 0.11],
    coat,
    12,
  ).scale(0.8, 1, 1);
  for (let i = 0; i < 8; i++) {
    // Plumes go down the neck from y -0.88 to -0.565, leaning left and right by turns: even ones
    // to x -0.07, odd ones to 0.07.
    const [y, z, x] = [-0.88 + 0.045 * i, 1.85 - 0.052 * i, i % 2 ? 0.07 : -0.07];
    neck.add(plume([0, y - 0.04, z], [x, y + 0.24, z - 0.08], 0.075, mane));
  }
  const head = barrel(
    [
      [-0.82, 1.76, 0.08, 0.09],
      [-0.95, 1.72, 0.115, 0.14],
      [-1.1, 1.64, 0.095, 0.115],
      [-1.25, 1.55, 0.072, 0.082],
    ],
    coat,
    12,
  ).add(
    ball([0, -1.28, 1.53], [0.08, 0.085, 0.082], socks),
    ball([0.04, -1.345, 1.555], [0.014, 0.014, 0.018], 'ink', 6).pair(),
    eye([0.098, -1.02, 1.75], 0.027).pair(),
    plume([0.06, -0.88, 1.82], [0.1, -0.87, 2.02], 0.042, coat, [0.5, -1, 0]).pair(),
    plume([0, -0.88, 1.88], [0.02, -1.1, 1.79], 0.06, mane, [0, 0, 1]),
    barrel(
      [
        [-1.17, 1.598, 0.091, 0.106],
        [-1.195, 1.583, 0.087, 0.1],
      ],
      cloth,
      12,
    ),
  );
  if (horn) head.add(spike([0, -1, 1.82], [0, -1.2, 2.18], 0.036, horn));
  const body = blanket([0, -0.03, 1.08], 0.26, 0.3, 0.3, cloth).add(saddle([0, -0.05, 1.4]));
  // The places are all at positive x; pair() puts the same stars on the other flank.
  if (stars) body.add(...STARS.map((at) => ball(at, [0.018, 0.022, 0.022], stars, 6).tone(0.4).pair()));
  const tail = new Shape().add(
    ...[-0.05, 0, 0.05].map((x, i) =>
      limb(
        [
          [0, 0.74, 1.25],
          [x, 0.95, 1.24],
          [x * 1.4, 1.1 + 0.03 * i, 0.98],
          [x * 2, 1.14 + 0.06 * i, 0.52 + 0.08 * i],
        ],
        [0.04, 0.07, 0.085, 0.008],
        mane,
      ),
    ),
  );
  const foot = spike([0, -0.01, 0], [0, 0, 0.1], 0.074, horn ?? 'hide', 0.056);
  return fourLegged(pace, { coat, socks, sturdy: 1, foot, body, neck, head, tail });
}
