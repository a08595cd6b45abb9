import type { Paint } from '../../palette';
import { blob } from '../../shapes/blob';
import type { Place } from '../../shapes/Place';
import type { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';

/** A trunk or a skull along y: where, how high, half its width and half its height. */
export const barrel = (rings: readonly (readonly [number, number, number, number])[], paint: Paint, sides = 14) =>
  tube(
    rings.map(([y, z, width, depth]) => ({ at: [0, y, z], width, depth })),
    { sides, paint, front: [0, 0, 1], start: 0.03, end: 0.03 },
  ).light({ fall: 0.3 });

/** The left one, with its spark. */
export const eye = ([x, y, z]: Place, size: number, paint: Paint = 'ink'): Shape =>
  blob([x, y, z], [size * 0.7, size, size], { paint }).add(
    blob([x + size * 0.5, y - size * 0.4, z + size * 0.4], [size * 0.3, size * 0.3, size * 0.3], {
      paint: 'snow',
    }).tone(0.5),
  );

/** A cloth with a hem over a round back: the trunk's middle, half its width and height, and half the cloth's length. */
export function blanket([, y, z]: Place, width: number, height: number, length: number, paint: Paint): Shape {
  const layer = (lift: number, half: number, reach: number, colour: Paint) =>
    tube(
      Array.from({ length: 11 }, (_, i) => {
        const angle = (i / 5 - 1) * reach;
        const at: Place = [(width + lift) * Math.sin(angle), y, z + (height + lift) * Math.cos(angle)];
        return { at, width: 0.014, depth: half, square: 1 };
      }),
      { sides: 8, paint: colour },
    ).light();
  return layer(0.004, length + 0.035, 1.62, 'gold').add(layer(0.018, length, 1.5, paint));
}

/** On the top of a back, with a hoop for the hands. The roster's seats are measured by it. */
export function saddle([, y, z]: Place): Shape {
  const seat = barrel(
    [
      [y - 0.27, z + 0.09, 0.06, 0.05],
      [y - 0.16, z + 0.02, 0.13, 0.05],
      [y + 0.05, z + 0.01, 0.18, 0.05],
      [y + 0.2, z + 0.06, 0.17, 0.08],
      [y + 0.26, z + 0.13, 0.12, 0.05],
    ],
    'saddle',
    10,
  );
  const hoop = tube(
    [
      [0.13, 0.26, -0.03],
      [0.17, 0.33, 0.15],
      [0.13, 0.36, 0.21],
      [0, 0.37, 0.22],
    ].map(([x, ahead, up]) => ({ at: [x, y - ahead, z + up], width: 0.017 })),
    { sides: 6, paint: 'gold' },
  ).light();
  return seat.add(hoop.pair());
}
