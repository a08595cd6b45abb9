/*
 * Builds the lower legs of a figure, barefoot or in boots, and ties them to the bones of calf,
 * foot and toes. One leg is modelled at positive x, with z up from the ground and the toes towards
 * negative y; `pair` makes two of it, and skinFigure gives each half the bones of its own side.
 * For women `slim` narrows the widths to 0.9 but leaves the given depths alone.
 */
import type { Paint } from '../palette';
import { blob } from '../shapes/blob';
import type { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { type Gender, skinFigure } from './figure';

export interface FeetLook {
  boot: Paint;
  sole: Paint;
  cuff: Paint;
  /** Height of the boot's top, up to just below the knee. */
  height: number;
}

/**
 * The x of the leg's middle, the same in every ring, so that the leg stands upright.
 */
const HIP = 0.092;

/** Shins and feet. */
export function feet(gender: Gender, look: FeetLook | 'bare'): Shape {
  const slim = gender === 'male' ? 1 : 0.9;
  return skinFigure((look === 'bare' ? bare(slim) : shod(slim, look)).pair(), gender, '', 'calf foot toe0');
}

function bare(slim: number): Shape {
  const shin = tube(
    [
      { at: [HIP, 0.018, 0.04], width: 0.033 * slim, depth: 0.042 },
      { at: [HIP, 0.014, 0.11], width: 0.031 * slim, depth: 0.035 },
      { at: [HIP, 0.006, 0.27], width: 0.05 * slim, depth: 0.048, back: 0.06 },
      { at: [HIP, 0, 0.42], width: 0.046 * slim },
    ],
    { sides: 8, paint: 'skin', start: false, end: false },
  );
  const foot = tube(
    [
      { at: [HIP, 0.058, 0.03], width: 0.024 * slim, depth: 0.028 },
      { at: [HIP, 0.0, 0.042], width: 0.035 * slim, depth: 0.042 },
      { at: [HIP, -0.07, 0.027], width: 0.042 * slim, depth: 0.027 },
      { at: [HIP, -0.122, 0.016], width: 0.044 * slim, depth: 0.016 },
    ],
    { sides: 8, paint: 'skin', front: [0, 0, 1], start: 0.008, end: 0.004 },
  );
  // From the inner side outwards, the biggest first: for a man x runs from 0.064 to 0.124. The
  // height of a toe's middle equals its radius, so it rests on the ground at z = 0.
  const toes = [0.0135, 0.0105, 0.01, 0.009].map((size, i) =>
    blob([HIP + (0.02 * i - 0.028) * slim, -0.134 + 0.005 * i, size], [size, 0.022, size], {
      sides: 5,
      rows: 4,
      paint: 'skin',
    }),
  );
  return shin.add(foot, ...toes).light();
}

function shod(slim: number, { boot, sole, cuff, height }: FeetLook): Shape {
  const shaft = tube(
    [
      { at: [HIP, 0.016, 0.05], width: 0.042 * slim, depth: 0.05 },
      { at: [HIP, 0.012, 0.11], width: 0.043 * slim, depth: 0.045 },
      { at: [HIP, 0.008, 0.25], width: 0.056 * slim, depth: 0.058, back: 0.066 },
      { at: [HIP, 0, height], width: 0.066 * slim, depth: 0.068 },
    ],
    { sides: 8, paint: boot, end: false },
  );
  const shin = tube(
    [
      { at: [HIP, 0.01, height - 0.02], width: 0.042 * slim, depth: 0.044 },
      { at: [HIP, 0.006, 0.27], width: 0.05 * slim, depth: 0.05, back: 0.06 },
      { at: [HIP, 0, 0.42], width: 0.046 * slim },
    ],
    { sides: 8, paint: 'skin', start: false, end: false },
  );
  // Flares out past the boot's top, then turns in to 0.06, less than the shaft's 0.066, so that no
  // gap shows between the two.
  const top = tube(
    [
      { at: [HIP, 0, height - 0.04], width: 0.069 * slim, depth: 0.071 },
      { at: [HIP, 0, height + 0.012], width: 0.077 * slim, depth: 0.079 },
      { at: [HIP, 0, height + 0.008], width: 0.06 * slim, depth: 0.06 },
    ],
    { sides: 8, paint: cuff, start: false, end: false },
  );
  // The upper side sinks towards the tip while the underside stays level. The boot's part, from
  // 0.014 to 0.098, is down to 0.049 at the tip: middle 0.0315, half the height 0.0175. Half of
  // `to` must stay above `from`, or that depth turns negative.
  const shoe = (from: number, to: number, grow: number, paint: Paint) =>
    tube(
      [
        { at: [HIP, 0.066, (from + to) / 2], width: 0.03 * slim + grow, depth: (to - from) / 2 },
        { at: [HIP, 0.03, (from + to) / 2], width: 0.041 * slim + grow, depth: (to - from) / 2 },
        { at: [HIP, -0.06, (from + to * 0.86) / 2], width: 0.048 * slim + grow, depth: (to * 0.86 - from) / 2 },
        { at: [HIP, -0.13, (from + to * 0.66) / 2], width: 0.046 * slim + grow, depth: (to * 0.66 - from) / 2 },
        { at: [HIP, -0.17, (from + to * 0.5) / 2], width: 0.028 * slim + grow, depth: (to * 0.5 - from) / 2 },
      ],
      { sides: 8, paint, front: [0, 0, 1], start: 0.008, end: 0.01 },
    );
  // Skin shows only above a boot lower than 0.3; the shin then starts 0.02 below the boot's top,
  // so that they overlap.
  return shaft
    .add(shoe(0.014, 0.098, 0, boot))
    .light()
    .add(top.light(), shoe(0, 0.022, 0.006, sole).light(), ...(height < 0.3 ? [shin.light()] : []));
}
