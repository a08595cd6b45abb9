/*
 * Shows gestures as small figures built from thick strokes, or as a face or a single hand, with a
 * few marks for movement. Limbs, trunk and head are layered so that the nearer part comes later.
 */
import { line, paired, patch, placed, rod, solid, sparkle, turned } from '../painting/layers';
import { oval } from '../painting/outlines';
import { hand } from './clothes';
import { note } from './signs';

/** What people say without a word. */

export const wave = [
  placed(50, 53, 0.82, turned(14, hand('skin'))),
  ['M22 20 Q12 30 12 44', 'M84 34 Q92 46 88 60'].map((swish) => line(swish, 5, 'frost', 0.9)),
];

/**
 * A bending figure; the bow in weapons shares its name but is another picture.
 */
export const bow = [
  rod('M35 48 L38 86 L48 87', 13, 'linen', 0.75),
  rod('M36 42 L58 35', 20, 'ember', 0.75),
  rod('M58 38 L58 56 L47 54', 8, 'skin'),
  solid(oval(76, 40, 12), 'skin', 0.7),
];

export const cheer = [
  paired(rod('M53 66 L62 88', 11, 'linen', 0.75), rod('M57 46 L71 36 L76 16', 8, 'skin'), sparkle(84, 56, 11, 'snow')),
  rod('M50 48 L50 62', 20, 'ember', 0.75),
  solid(oval(50, 26, 11), 'skin', 0.7),
];

export const laugh = [
  solid(oval(50, 50, 37), 'skin', 0.7),
  paired(line('M57 42 Q65 29 73 42', 5, 'oak', 0.1)),
  patch('M28 53 L72 53 Q69 79 50 79 Q31 79 28 53', 'ember', 0.1),
  patch('M32 54 L68 54 L66 61 L34 61', 'snow', 1),
];

export const dance = [
  placed(79, 30, 0.34, note('frost')),
  rod('M43 60 L38 88', 11, 'linen', 0.75),
  rod('M48 60 L66 62 L70 78', 11, 'linen', 0.75),
  rod('M20 14 L20 30 L36 39 L52 40 L66 48', 8, 'skin'),
  rod('M42 41 L45 55', 19, 'ember', 0.75),
  solid(oval(42, 21, 11), 'skin', 0.7),
];

/**
 * The folded fingers get shorter downwards: at heights 52, 61 and 69 they end at about 63, 60 and
 * 56. The stretched one runs on to 86.
 */
export const point = [
  solid('M22 38 Q36 26 52 36 L56 66 Q40 76 22 66', 'skin', 0.66),
  [52, 61, 69].map((y) => rod(`M46 ${y} L${84 - y / 2.5} ${y}`, 10, 'skin', 0.6)),
  rod('M44 40 L86 40', 12, 'skin'),
  rod('M17 38 L17 66', 13, 'ember', 0.7),
];
