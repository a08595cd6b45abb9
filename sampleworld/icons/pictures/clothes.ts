/*
 * Builds pictures of worn things as nested lists of layers on a square whose middle is at 50,
 * where a later layer covers an earlier one. Some entries are finished pictures, others are
 * functions that take paints, so that one shape serves several colourings. The finished ones are
 * computed while the module loads, so a function such as hatIn must stand above the constant that
 * calls it. Symmetrical parts are drawn on the right and doubled by paired or mirrored: an x of 73
 * appears at 27 too.
 */
import type { Paint } from '../../palette';
import {
  around,
  glow,
  ground,
  line,
  type Picture,
  paired,
  patch,
  placed,
  rod,
  solid,
  sparkle,
  turned,
} from '../painting/layers';
import { arc, box, mirrored, oval } from '../painting/outlines';

/** What is worn, in the colours that it has on a figure. */

export const glasses = turned(
  -12,
  paired(
    rod('M88 48 L78 22 Q74 16 68 22', 4, 'gold', 0.4),
    patch(oval(73, 56, 17), 'frost', 0.45, 0.6),
    rod(oval(73, 56, 17), 5, 'gold'),
  ),
  rod('M43 50 Q50 42 57 50', 5, 'gold'),
  [27, 73].map((x) => line(arc(x, 56, 10, 280, 350), 3, 'snow', 1)),
);

/**
 * The trim ends with the crown's own lower curve, from 74 58 to 50 68, so that their bottom edges
 * coincide. A change to that curve in one outline needs the same change in the other.
 */
export const hatIn = (cloth: Paint, trim: Paint): Picture =>
  turned(
    -12,
    solid(oval(50, 62, 45, 20), cloth, 0.68),
    line(arc(50, 61, 36, 70, 290, 14), 1.5, cloth, 0.25),
    solid(mirrored('M50 22 C68 22 73 36 74 58 Q66 68 50 68'), cloth, 0.72),
    solid(mirrored('M50 56 Q65 56 73 48 L74 58 Q66 68 50 68'), trim),
    line('M34 39 Q50 47 66 39', 1.5, cloth, 0.3),
  );
export const strawHat = hatIn('thatch', 'ember');

/**
 * The dark opening and its silver edge share one outline, so both strings must change together.
 */
export const hoodIn = (cloth: Paint, trim: Paint): Picture => [
  solid(mirrored('M50 58 L72 62 Q86 70 90 82 Q70 86 50 94'), cloth, 0.75),
  solid(mirrored('M50 7 C64 14 80 30 79 52 Q76 70 50 78'), cloth, 0.85),
  patch(mirrored('M50 28 Q67 38 67 54 Q64 66 50 71'), 'ink', 0),
  rod(mirrored('M50 28 Q67 38 67 54 Q64 66 50 71'), 3.5, 'silver', 0.35),
  solid(oval(50, 77, 6), trim),
];
export const hood = hoodIn('night', 'gold');

/**
 * The sleeves come first because the body has to cover their inner ends: they reach in to 64,
 * while the body's shoulder goes out to 72.
 */
const tunic = (sleeves: Paint, body: Paint): Picture => [
  paired(solid('M64 15 Q80 17 85 28 L95 52 L79 59 L68 38', sleeves, 0.55)),
  solid(mirrored('M50 22 L60 13 L72 18 Q70 42 70 58 L76 87 Q62 92 50 91'), body, 0.64),
];
const belt = (strap: Paint, buckle: Paint): Picture => [
  solid(box(28, 60, 72, 69), strap),
  solid(box(44, 58, 56, 71), buckle),
];

export const shirt = [
  tunic('linen', 'linen'),
  patch('M41 15 L50 40 L59 15 L50 20', 'hide', 0.4),
  rod('M39 14 L50 38 L61 14', 4, 'linen', 0.9),
  paired(line('M60 74 L62 86', 2, 'linen', 0.2)),
  belt('saddle', 'bronze'),
];

/**
 * The leather halves stop at 52 and 53, short of the middle, which leaves a slit about 4 wide for
 * the linen to show through. The lace zigzags from 44 to 56 to bridge it, and the belt hides the
 * lower part of the slit.
 */
export const jerkin = [
  tunic('linen', 'linen'),
  paired(solid('M60 13 L73 18 Q68 42 71 58 L77 87 L53 91 L52 42', 'saddle', 0.68)),
  line('M44 40 L56 46 L44 51 L56 56', 2.2, 'linen', 0.9),
  belt('hide', 'iron'),
];

/**
 * Without plates the slot holds an empty list, which is a picture with no layers. Given plates,
 * they go on after the cloth and trims so that they cover the sleeves' shoulders; the belt closes
 * the coat last.
 */
export const coatIn = (cloth: Paint, trim: Paint, plates?: Paint): Picture => [
  tunic(cloth, cloth),
  rod('M50 26 L50 90', 4, trim),
  rod('M25 87 Q50 94 75 87', 4, trim),
  rod('M39 13 L50 27 L61 13', 6, 'night', 0.8),
  plates ? paired(solid('M64 15 Q86 10 92 36 Q74 38 66 28', plates)) : [],
  belt('saddle', trim),
];
export const coat = coatIn('lake', 'gold', 'steel');

/** Open, with its thumb to the left. */
export const hand = (paint: Paint): Picture => [
  ['M39 48 L35 19', 'M50 46 L49 13', 'M60 47 L63 17', 'M68 52 L76 28'].map((finger) => rod(finger, 11, paint)),
  rod('M40 66 Q28 60 21 46', 12, paint),
  solid('M33 44 Q52 36 73 46 Q73 66 65 76 L40 76 Q31 62 33 44', paint, 0.64),
];

export const ropeGlove = turned(
  14,
  hand('ash'),
  ['M34 52 L72 58', 'M37 75 L68 75', 'M36 82 L69 82', 'M36 89 L69 89'].map((turn) => rod(turn, 7, 'thatch', 0.7)),
);

export const gauntlet = turned(
  14,
  hand('steel'),
  rod('M34 45 Q52 38 72 47', 7, 'steel'),
  solid('M38 68 L67 68 L76 91 Q52 98 29 91', 'steel'),
  rod('M37 69 L68 69', 6, 'gold'),
);

/**
 * The sole starts at 79 and the leather ends at 81, an overlap that keeps a gap from opening
 * between them. The cuff is last and covers the top of the leg.
 */
export const boot = (leather: Paint, cuff: Paint): Picture => [
  solid('M26 18 L58 18 L57 50 Q62 60 78 63 Q92 67 90 81 L23 81 Q21 66 28 54', leather, 0.72),
  solid('M22 79 L91 79 L89 87 L52 87 L44 84 L42 89 L23 89', 'hide', 0.55),
  rod('M28 58 Q42 66 58 56', 5, cuff, 0.5),
  solid('M21 11 L63 11 L60 30 L24 30', cuff, 0.66),
];

/**
 * What is carried is painted before the wicker, which hides its lower part: the round one reaches
 * down to 52, but the wall begins at 46 and the rim runs along 47.
 */
export const basket = [
  rod(arc(50, 46, 30, -90, 90, 36), 6, 'oak', 0.7),
  solid('M52 44 Q54 18 76 20 Q78 36 68 46', 'leaf', 0.7),
  solid(oval(39, 39, 13), 'ember', 0.7),
  solid(mirrored('M50 46 L85 46 Q82 76 72 89 L50 90'), 'thatch', 0.62),
  paired(line('M57 50 L55 88', 2, 'oak', 0.35), line('M71 50 L66 87', 2, 'oak', 0.35)),
  ['M19 62 L81 62', 'M23 76 L77 76'].map((weave) => line(weave, 2, 'oak', 0.35)),
  rod('M15 47 L85 47', 8, 'thatch', 0.7),
];

/**
 * The wing roots stop at 52 on the right and 48 on the left. The body spans 45 to 55 and is
 * painted last, so it closes that gap.
 */
export const wings = [
  paired(
    solid('M52 54 C70 48 96 66 88 82 C76 90 58 72 52 54', 'charm', 0.5),
    solid('M52 50 C56 26 84 6 95 18 C100 36 74 50 52 50', 'frost', 0.55),
    line('M55 47 Q70 32 88 21', 1.6, 'frost', 0),
    line('M55 57 L83 78', 1.6, 'charm', 0),
  ),
  solid(oval(50, 54, 5, 15), 'gold'),
];

export const featheredWings = (long: Paint, short: Paint): Picture => [
  paired(
    solid('M53 56 Q60 20 96 12 Q97 32 88 40 Q95 52 81 58 Q86 72 70 72 Q68 88 54 80', long, 0.6),
    solid('M53 58 Q58 24 88 16 Q84 36 74 40 Q75 54 64 55 Q62 68 53 66', short, 0.75),
  ),
];

export const mothWings = [
  paired(
    solid('M52 54 C72 48 94 68 84 84 C70 92 56 74 52 54', 'charm', 0.35),
    solid('M52 52 C54 24 84 6 95 18 C102 42 76 56 52 52', 'dusk', 0.7),
    solid(oval(78, 31, 8), 'lamp'),
  ),
  solid(oval(50, 54, 5, 15), 'night'),
];

export const pack = [
  solid(box(22, 30, 78, 90, 12), 'saddle', 0.6),
  solid(box(35, 58, 65, 82, 6), 'hide', 0.7),
  rod('M20 26 L80 26', 24, 'moss', 0.7),
  paired(rod('M64 15 L64 48', 6, 'sand')),
];

export const banner = [
  rod('M50 6 L50 96', 6, 'oak'),
  solid('M26 18 L74 18 L74 86 L50 68 L26 86', 'lake', 0.6),
  solid('M50 28 L62 43 L50 58 L38 43', 'gold', 0.7),
  rod('M21 18 L79 18', 7, 'gold'),
];

export const scallop = (paint: Paint): Picture => [
  solid(box(34, 70, 66, 86, 3), paint, 0.45),
  solid(mirrored('M50 14 Q60 12 65 20 Q78 18 81 31 Q93 35 89 50 Q78 70 50 84'), paint, 0.64),
  paired(line('M53 76 L64 24', 2.4, paint, 0.12), line('M57 76 L79 35', 2.4, paint, 0.12)),
];

/**
 * At 0.6 the scallop's foot, 36 below its middle, lands at 31 + 0.6 * 36, about 53. The ring's top
 * is at 39, so the shell covers it and seems to be set on it.
 */
export const shellRing = [rod(oval(50, 63, 25, 24), 10, 'gold'), placed(50, 31, 0.6, scallop('blossom'))];

export const pendant = [
  rod('M20 10 Q22 34 50 42 Q78 34 80 10', 4, 'gold'),
  glow(50, 68, 36, 'lamp', 0.5),
  solid(mirrored('M50 40 C60 50 72 60 71 74 Q68 91 50 92'), 'amber'),
  solid(box(43, 36, 57, 48, 4), 'gold'),
  line('M47 70 L54 76', 4, 'amber', 0),
];

export const hook = [
  rod('M60 26 L60 66 C60 94 24 94 24 66 L24 56', 8, 'steel'),
  ground('M21 40 L37 64 L20 62', 'steel'),
  rod(oval(60, 18, 8), 5, 'steel'),
  solid(oval(60, 40, 9), 'frost'),
  sparkle(80, 70, 10, 'frost'),
];

export const lanternDress = [
  paired(solid('M60 12 Q78 12 86 38 L72 44 L62 30', 'ember')),
  solid(mirrored('M50 44 L62 44 C92 54 92 80 72 89 L50 91'), 'lamp', 0.55),
  paired(line('M54 48 Q64 68 57 88', 2, 'ember', 0.6), line('M61 48 Q82 68 68 87', 2, 'ember', 0.6)),
  solid(mirrored('M50 20 L58 10 L65 14 L62 46 L50 46'), 'ember', 0.68),
  rod('M37 45 L63 45', 6, 'gold'),
  rod('M29 88 Q50 94 71 88', 6, 'ember'),
];

/**
 * The angles count from the top, so 90 to 270 is the near half of the ring. It is drawn again,
 * thicker, after the leaves, so that they rise from behind the front of the band.
 */
export const circlet = turned(
  -10,
  rod(oval(50, 56, 37, 19), 9, 'willow', 0.45),
  paired(solid('M56 68 Q62 40 84 36 Q82 60 56 68', 'leaf', 0.75)),
  rod(arc(50, 56, 37, 90, 270, 19), 11, 'willow', 0.7),
  placed(50, 70, 0.4, around(5, solid(oval(50, 24, 17, 22), 'blossom', 0.75)), solid(oval(50, 50, 14), 'gold')),
);

/**
 * The rim takes the plume's paint unless a third one is given. The ink goes under the metal, whose
 * outline leaves the space between 36 and 64 open below the brow: the darkness seen there is that
 * first patch.
 */
export const helmIn = (plume: Paint, metal: Paint, rim = plume): Picture => [
  solid('M46 30 C40 2 80 2 90 30 Q76 18 56 32', plume, 0.7),
  patch(box(26, 56, 74, 84), 'ink', 0),
  solid(mirrored('M50 24 C74 24 81 44 80 60 L78 82 L64 91 L64 64 L50 62'), metal),
  rod('M21 57 Q50 50 79 57', 7, rim),
  solid(mirrored('M50 24 L54 24 L55 74 L50 80'), rim),
];
export const helm = helmIn('ember', 'steel', 'gold');

export const kerchief = [
  solid('M74 62 Q94 62 94 82 Q78 80 74 62', 'ember', 0.6),
  solid('M74 62 Q78 84 62 92 Q58 74 74 62', 'ember', 0.6),
  solid('M9 58 C8 8 80 4 80 62 Q44 50 9 58', 'ember', 0.7),
  [oval(30, 38, 4), oval(47, 29, 4), oval(63, 41, 4), oval(46, 44, 3)].map((dot) => patch(dot, 'linen', 1)),
  rod('M11 58 Q44 50 76 62', 9, 'ember', 0.6),
  solid(oval(76, 63, 8), 'ember', 0.75),
];
