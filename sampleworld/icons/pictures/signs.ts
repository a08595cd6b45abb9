/*
 * Supplies simple emblems, drawn at full size around the middle of the square, which other picture
 * modules shrink, turn and combine. Most are functions of one paint that vary its tone for light
 * and shade; those with fixed colours are plain constants. Nothing here draws on another picture
 * module, so it can be loaded before the ones that use it on loading.
 */
import type { Paint } from '../../palette';
import { around, ground, line, type Picture, paired, patch, rod, solid, turned } from '../painting/layers';
import { arc, mirrored, oval, spiral, star } from '../painting/outlines';

/** Bold shapes that skills and statuses share. They must be known at the size of a letter. */

export const heart = (paint: Paint): Picture => [
  solid(mirrored('M50 30 C58 8 92 12 91 40 C90 62 64 76 50 90'), paint, 0.68),
  line('M20 38 Q22 26 33 25', 5, 'snow', 1, 0.75),
];

export const cross = (paint: Paint): Picture =>
  solid(mirrored('M50 14 L62 14 L62 38 L86 38 L86 62 L62 62 L62 86 L50 86'), paint, 0.8);

/**
 * It points straight up and is centred on 50, so a caller can turn it to any direction; trade in
 * deeds uses 90 and 270.
 */
export const upArrow = (paint: Paint): Picture => solid(mirrored('M50 8 L90 54 L67 54 L67 90 L50 90'), paint, 0.85);

/** Against the clock. */
export const turningArrow = (paint: Paint): Picture => [
  rod(arc(50, 52, 31, -10, 270), 13, paint, 0.75),
  solid('M24 24 L54 3 L54 42', paint, 0.8),
];

export const flame = [
  solid('M52 6 C54 26 80 38 80 62 C80 98 20 98 20 62 Q20 46 32 34 Q32 46 39 48 Q36 22 52 6', 'amber', 0.5),
  patch('M52 42 C54 56 67 60 66 73 C64 92 35 92 34 73 Q34 58 52 42', 'lamp', 0.9),
];

export const bolt = (paint: Paint): Picture => ground('M52 5 L76 5 L58 39 L80 39 L32 96 L44 55 L22 55', paint, 0.75);

const LIDS = 'M6 50 Q50 4 94 50 Q50 96 6 50';

/**
 * The order is white, iris, pupil, glint. The glint sits at 43 43, off the middle, partly on the
 * pupil and partly on the iris.
 */
export const eye = (iris: Paint): Picture => [
  solid(LIDS, 'snow', 0.8),
  solid(oval(50, 50, 19), iris, 0.68),
  patch(oval(50, 50, 9), 'ink', 0),
  patch(oval(43, 43, 4), 'snow', 1),
];

export const struckOut = rod('M20 82 L80 18', 11, 'amber', 0.6);

/**
 * Each tick runs from 40 to 20 away from the middle, so it crosses the ring of radius 30 halfway.
 */
export const crosshairs = (paint: Paint): Picture => [
  rod(oval(50, 50, 30), 8, paint, 0.8),
  around(4, rod('M50 10 L50 30', 8, paint, 0.8)),
];

export const burst = (paint: Paint): Picture => [
  solid(star(50, 50, 8, 46, 21), paint, 0.65),
  patch(star(50, 50, 8, 24, 12), 'snow', 1),
];

export const skull = (paint: Paint): Picture => [
  solid(mirrored('M50 10 C86 10 94 52 72 66 L70 88 L50 88'), paint, 0.8),
  paired(patch(oval(65, 47, 10, 11), 'ink', 0), line('M57 76 L57 88', 4, 'ink', 0)),
  patch('M50 57 L56 68 L44 68', 'ink', 0),
];

/** Head and shoulders. */
export const person = (shirt: Paint): Picture => [
  solid(mirrored('M50 54 Q84 54 85 90 L50 90'), shirt, 0.72),
  solid(oval(50, 35, 20, 22), 'skin', 0.68),
  solid('M28 38 C22 2 78 2 72 38 Q66 26 56 23 Q44 32 28 38', 'chestnut', 0.75),
];

export const speech = [
  solid(
    'M30 14 L70 14 Q90 14 90 34 L90 48 Q90 68 70 68 L50 68 L24 90 L30 68 Q10 68 10 48 L10 34 Q10 14 30 14',
    'snow',
    0.8,
  ),
];

export const coin = [
  solid(oval(50, 50, 38), 'gold', 0.6),
  line(oval(50, 50, 28), 3, 'gold', 0.25),
  line('M38 37 L62 37 L38 63 L62 63', 7, 'gold', 0.1),
];

export const rune = (paint: Paint): Picture => [
  rod(oval(50, 50, 35), 8, paint, 0.65),
  ground(star(50, 50, 4, 44, 13), paint, 0.8),
];

/**
 * Both heads lie over the feet of the stems. The second is the first moved by 40 and -10, just
 * like the stems, so the slope of the beam and that of the heads agree.
 */
export const note = (paint: Paint): Picture => [
  rod('M40 72 L40 24 L80 14 L80 62', 9, paint, 0.8),
  solid(oval(29, 74, 15, 12), paint, 0.8),
  solid(oval(69, 64, 15, 12), paint, 0.8),
];

export const feather = turned(
  40,
  solid('M50 0 C78 24 76 62 50 80 C30 66 26 52 30 44 L40 48 L30 34 Q34 14 50 0', 'snow', 0.8),
  line('M50 22 L50 100', 4, 'silver', 0.5),
);

export const moon = solid('M56 9 C-4 10 -4 90 56 91 Q78 88 88 68 C48 80 30 34 56 9', 'lamp', 0.7);

/**
 * 720 degrees make two full turns.
 */
export const whirl = (paint: Paint): Picture => rod(spiral(52, 52, 40, 720), 10, paint, 0.75);

export const mask = [
  solid(mirrored('M50 34 Q74 22 95 26 C96 72 66 80 50 60'), 'gold', 0.7),
  paired(patch('M59 50 Q68 36 84 41 Q78 60 59 50', 'ink', 0)),
];
