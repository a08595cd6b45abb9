/*
 * Draws supplies, reading matter, gems, materials and parts of vehicles as layers from back to
 * front. Functions take a paint, or for a book a whole emblem, and return a fresh picture;
 * constants are computed on loading and often reuse those functions, so the callee must be defined
 * higher up. It takes the arrow and the slant from weapons, also on loading, so weapons must not
 * import from here in turn. Small parts such as the leaf, the wheel and the cart frame are drawn
 * at full size and shrunk where they are used.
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
import { arc, box, mirrored, oval, spiral, star } from '../painting/outlines';
import { arrow, slanted } from './weapons';

/** What is used up, read, set in sockets or made into something. */

export const parcel = [
  solid(box(16, 28, 84, 84, 7), 'sand', 0.68),
  ['M50 28 L50 84', 'M16 56 L84 56'].map((cord) => rod(cord, 5, 'linen', 0.8)),
  paired(rod('M50 28 C58 6 80 18 50 28', 4, 'linen', 0.8)),
];

/**
 * The drink is painted over the glass but kept inside its outline, ending at 88 against 92, so
 * that a rim of glass stays visible. The shine comes last, over both.
 */
export const flask = (drink: Paint): Picture => [
  solid(box(42, 7, 58, 24, 3), 'ash'),
  solid(mirrored('M50 22 L59 22 L59 36 C90 48 88 92 50 92'), 'silver', 0.55),
  solid(mirrored('M50 52 L73 52 C82 68 72 88 50 88'), drink, 0.66),
  rod('M39 23 L61 23', 6, 'silver', 0.75),
  line(arc(50, 64, 20, 265, 315), 4, 'snow', 1, 0.85),
];

export const leaf = (paint: Paint): Picture => [
  solid(mirrored('M50 6 C76 28 84 66 50 84'), paint, 0.7),
  line('M50 26 L50 94', 4, paint, 0.15),
  paired(line('M50 66 L63 50', 3, paint, 0.15)),
];

/**
 * The handle is painted before the cup, which hides its ends, and the surface of the tea is
 * smaller than the pale oval under it, which leaves a rim.
 */
export const tea = [
  solid(oval(47, 83, 36, 8), 'snow', 0.5),
  rod(arc(76, 57, 13, -10, 210), 7, 'irisBlue', 0.7),
  solid('M15 42 L77 42 Q78 80 56 83 L36 83 Q14 80 15 42', 'irisBlue', 0.68),
  solid(oval(46, 42, 31, 9), 'snow', 0.8),
  patch(oval(46, 43, 25, 5.5), 'irisGreen', 0.75),
  placed(66, 28, 0.42, turned(35, leaf('leaf'))),
  ['M30 30 C22 22 36 18 30 9', 'M45 29 C37 21 51 16 45 7'].map((steam) => line(steam, 3.5, 'snow', 1, 0.7)),
];

/**
 * The body is one thick stroke. The tail fin lies under its end near 30 81, and the head is
 * painted over its start at 66 22, so neither end of the stroke shows bare.
 */
export const eel = (paint: Paint): Picture => [
  solid('M32 76 L7 66 L12 80 L8 93 L32 86', paint, 0.45),
  rod('M66 22 C16 14 16 48 50 50 C90 52 86 88 30 81', 15, paint, 0.62),
  solid('M58 12 Q80 8 92 27 Q76 36 58 31', paint, 0.66),
  patch(oval(76, 20, 4), 'snow', 1),
  patch(oval(77, 20, 2), 'ink', 0),
];

export const hammer = slanted(
  rod('M50 10 L50 102', 9, 'ash', 0.7),
  rod('M50 78 L50 100', 11, 'ember'),
  ground('M24 12 L60 12 Q78 16 84 36 Q72 28 60 32 L24 34', 'steel'),
  solid(box(18, 9, 30, 37, 3), 'steel'),
);

/**
 * The emblem sits at 53, not at the middle of the cover, because the spine takes up the left side
 * as far as 26.5. The free face from there to 80 has its middle at about 53, and at 0.52 a
 * full-sized emblem spans 27 to 79.
 */
export const book = (cover: Paint, emblem: Picture): Picture =>
  turned(
    -8,
    solid(box(20, 20, 82, 90, 5), cover, 0.35),
    solid(box(23, 20, 80, 86, 3), 'linen', 0.85),
    solid(box(18, 10, 80, 78, 5), cover, 0.58),
    rod('M22 15 L22 84', 9, cover, 0.42),
    [24, 68].map((y) => rod(`M18 ${y} L26 ${y}`, 4, 'gold')),
    placed(53, 44, 0.52, emblem),
  );

/**
 * The thread is four short bars 12 apart, each rising by 8 to the right; the first goes from 52 to
 * 44.
 */
export const drill = slanted(
  ground(mirrored('M50 30 L58 30 L58 88 L50 106'), 'steel'),
  [52, 64, 76, 88].map((y) => rod(`M41 ${y} L59 ${y - 8}`, 5, 'steel', 0.7)),
  rod('M24 20 L76 20', 15, 'oak', 0.78),
  solid(box(42, 11, 58, 36, 3), 'gold'),
);

export const drop = (paint: Paint): Picture => [
  solid(mirrored('M50 8 C60 30 79 46 79 63 C79 82 64 91 50 91'), paint, 0.6),
  line(arc(50, 63, 18, 240, 300), 5, 'snow', 1, 0.8),
];

/**
 * The drop inside the can and the one at the spout are the same picture at two scales.
 */
export const oilCan = [
  rod(arc(24, 58, 14, 170, 370), 6, 'bronze'),
  solid('M60 62 L84 22 L90 26 L68 78', 'bronze'),
  solid('M34 40 L54 40 Q70 56 72 87 L18 87 Q18 56 34 40', 'bronze', 0.66),
  solid(box(33, 30, 55, 42, 4), 'gold'),
  placed(45, 66, 0.32, drop('lamp')),
  placed(89, 46, 0.2, drop('lamp')),
];

export const chest = [
  solid(box(12, 48, 88, 85, 3), 'ash', 0.5),
  line('M14 68 L86 68', 2, 'ash', 0.05),
  solid(mirrored('M50 19 L72 19 Q90 22 89 49 L50 49'), 'ash', 0.68),
  paired(rod('M72 21 L74 84', 8, 'iron', 0.62)),
  rod('M12 49 L88 49', 5, 'iron', 0.62),
  solid(box(41, 41, 59, 63, 4), 'gold'),
  line('M50 50 L50 56', 4, 'ink', 0),
];

export const medal = (ribbon: Paint): Picture => [
  paired(solid('M60 7 L82 7 L60 48 L42 44', ribbon, 0.66)),
  solid(oval(50, 65, 26), 'gold', 0.5),
  ground(star(50, 66, 5, 19, 8.5), 'lamp', 0.7),
];

/** A brilliant, seen from the side. */
export const gem = (paint: Paint): Picture => [
  solid('M29 20 L71 20 L90 43 L50 88 L10 43', paint),
  patch('M10 43 L33 43 L50 88', paint, 0.55),
  patch('M33 43 L67 43 L50 88', paint, 0.32),
  patch('M67 43 L90 43 L50 88', paint, 0.05),
  patch('M29 20 L50 20 L33 43 L10 43', paint, 0.95),
  patch('M50 20 L67 43 L33 43', paint, 0.72),
  patch('M50 20 L71 20 L90 43 L67 43', paint, 0.45),
  sparkle(29, 22, 13, 'snow'),
];

/**
 * The gem is shrunk to 0.72 so that the points of the gold star stand out around it.
 */
export const radiantGem = (paint: Paint): Picture => [
  solid(mirrored('M50 3 L60 26 L83 17 L74 40 L97 50 L74 60 L83 83 L60 74 L50 97'), 'gold', 0.7),
  placed(50, 53, 0.72, gem(paint)),
];

export const roughGem = (paint: Paint): Picture => [
  ground('M58 84 L62 50 L80 38 L86 58 L72 84', paint, 0.45),
  ground('M32 84 L26 38 L44 12 L64 34 L62 84', paint, 0.6),
  solid('M16 88 Q20 74 36 78 Q60 72 82 82 L84 88', 'stone', 0.5),
];

export const gemPick = [
  placed(72, 73, 0.45, gem('charm')),
  placed(
    46,
    48,
    0.92,
    slanted(rod('M50 14 L50 102', 9, 'oak', 0.75), ground('M8 38 Q50 -12 92 38 Q50 20 8 38', 'steel')),
  ),
];

/**
 * The gem comes first so that the jaws close over it. Gem and tongs are slanted together and keep
 * their places.
 */
export const gemTongs = slanted(
  placed(50, 14, 0.42, gem('charm')),
  paired(rod('M66 10 Q78 34 50 50 Q36 62 38 98', 7, 'gold'), rod('M37 78 L38 98', 10, 'ember')),
  solid(oval(50, 50, 6), 'steel'),
);

export const driftwood = [
  rod('M48 54 Q44 36 32 20', 11, 'earth', 0.7),
  solid('M7 72 Q36 58 50 44 Q66 26 86 20 L82 28 L93 33 Q72 44 62 60 Q42 78 18 90 L18 80', 'earth', 0.75),
  ['M22 74 Q42 64 52 52', 'M62 44 Q70 34 80 29'].map((grain) => line(grain, 2, 'earth', 0.1)),
  line(oval(56, 54, 3), 2, 'earth', 0.1),
];

/**
 * The stalks bow towards the middle, opposite to their ends, which gives the sheaf a waist. For
 * -18 the ends lie near 32 but the curve is pulled towards 64.5 and 46.5. At half height the sheaf
 * spans about 38 to 63, and the cords are cut to that width. The outer stalks come first, so the
 * middle one is on top.
 */
export const bundle = (paint: Paint, cord: Paint): Picture =>
  turned(
    42,
    [-18, 18, -9, 9, 0].map((x) =>
      solid(`M${50 + x} 2 Q${60 - x / 4} 56 ${54 + x} 94 L${46 + x} 94 Q${42 - x / 4} 56 ${50 + x} 2`, paint, 0.7),
    ),
    [54, 61].map((y) => rod(`M39 ${y} L61 ${y}`, 6, cord)),
  );

/**
 * The legs start at 70, under the edge of the shell, which is painted after them and hides their
 * roots.
 */
export const carapace = turned(
  30,
  paired(
    [30, 50, 68].map((y) => ground(`M70 ${y - 8} L91 ${y + 6} L70 ${y + 8}`, 'beach')),
    solid('M51 34 L76 32 C82 60 72 84 53 94', 'leaf', 0.66),
    [oval(63, 50, 4.5), oval(62, 68, 3.5)].map((spot) => patch(spot, 'willow', 1)),
  ),
  solid(mirrored('M50 11 Q72 12 76 34 Q62 38 50 44'), 'willow', 0.6),
);

/**
 * The copies are 20 apart both across and down, so they lie side by side instead of in one line.
 */
export const arrows = [40, 60].map((at) => placed(at, at, 0.85, slanted(arrow)));

export const shot = [solid(oval(50, 33, 19), 'iron', 0.66), paired(solid(oval(70, 67, 19), 'iron', 0.66))];

export const clayShell = [
  rod('M58 30 Q64 10 80 18', 4, 'linen'),
  solid('M50 22 L68 30 L62 44 L44 36', 'russet', 0.5),
  solid(oval(45, 61, 30), 'russet', 0.68),
  line('M18 52 Q38 74 72 70', 4, 'linen', 0.7),
  sparkle(82, 19, 14),
];

/**
 * The seal covers the tip of the flap at 58, so the two have to move together.
 */
export const letter = turned(
  -10,
  solid(box(11, 24, 89, 78, 3), 'linen', 0.75),
  line('M13 76 L50 46 L87 76', 1.8, 'linen', 0.15),
  solid('M12 25 L88 25 L50 58', 'linen', 0.85),
  solid(oval(50, 55, 11), 'ember', 0.62),
  line(oval(50, 55, 5), 1.8, 'ember', 0.15),
);

/**
 * The spokes run from the middle to 34 away from it. The wooden rim covers 31 to 41 and the hub
 * the innermost 10, so both ends of each spoke are hidden.
 */
export const wheel: Picture = [
  around(8, rod('M50 50 L50 16', 6, 'ash', 0.7)),
  rod(oval(50, 50, 36), 10, 'oak', 0.75),
  rod(oval(50, 50, 41), 3, 'iron', 0.7),
  solid(oval(50, 50, 10), 'gold'),
];

/**
 * It has no wheels of its own, just gold hubs at 28 and 64. The drive picture in deeds sets wheels
 * over these two points and depends on them.
 */
export const cartFrame = [
  rod('M66 66 L94 74', 6, 'ash'),
  solid(box(12, 22, 32, 50, 6), 'ember', 0.66),
  solid('M8 40 L38 40 Q46 52 60 46 L68 36 L84 36 L76 72 L16 72', 'oak', 0.78),
  line('M14 58 L78 58', 2, 'oak', 0.1),
  rod('M15 72 L77 72', 6, 'iron'),
  [28, 64].map((x) => solid(oval(x, 77, 6), 'gold')),
];

/**
 * The cogwheel is eight bars from the middle under a disc of 30; the bars reach 42, so their ends
 * stand out as teeth.
 */
export const kettle = [
  rod(arc(44, 42, 22, -90, 90, 28), 6, 'iron', 0.7),
  solid('M66 62 Q80 58 80 40 L92 38 Q92 74 68 80', 'bronze'),
  solid(oval(44, 33, 6), 'gold'),
  solid('M30 38 L58 38 C78 48 80 76 70 87 L18 87 C8 76 10 48 30 38', 'copper', 0.75),
  placed(
    44,
    64,
    0.36,
    around(8, rod('M50 50 L50 8', 18, 'gold')),
    solid(oval(50, 50, 30), 'gold'),
    patch(oval(50, 50, 13), 'ink', 0.5),
  ),
  line('M86 30 C78 22 94 18 86 8', 4, 'snow', 1, 0.75),
];

export const scroll = turned(
  -30,
  solid(box(8, 35, 88, 65, 6), 'linen', 0.75),
  solid(oval(86, 50, 8, 15), 'linen', 0.45),
  line(spiral(86, 50, 6, 540), 2, 'linen', 0),
  ['M46 64 L38 84', 'M48 64 L58 82', 'M47 36 L47 64'].map((ribbon) => rod(ribbon, 8, 'lake', 0.7)),
);

export const bell = [
  solid(oval(50, 84, 10), 'iron'),
  solid(mirrored('M50 14 C80 14 68 52 86 74 L86 81 L50 81'), 'bronze', 0.72),
  rod(oval(50, 13, 6), 5, 'gold'),
];

export const mushroom = (cap: Paint): Picture => [
  glow(50, 44, 52, cap),
  solid(mirrored('M50 50 L58 50 Q58 74 65 86 Q58 92 50 91'), 'linen', 0.75),
  solid(mirrored('M50 13 C74 13 88 36 89 54 Q70 62 50 61'), cap, 0.5),
  [oval(34, 36, 7, 6), oval(58, 27, 6, 5), oval(70, 45, 6, 5)].map((spot) => patch(spot, 'snow', 1)),
];

/**
 * The three bands leave one point at 56 46 and share edges at 46 and 60 on the right, which leaves
 * no gap between them. The prism is painted afterwards and hides the point where they start.
 */
export const prism = [
  line('M4 62 L40 48', 5, 'snow', 1),
  patch('M56 46 L98 32 L98 46', 'ember', 0.9),
  patch('M56 46 L98 46 L98 60', 'lamp', 0.6),
  patch('M56 46 L98 60 L98 74', 'frost', 0.4),
  ground('M48 12 L82 84 L14 84', 'frost', 0.6),
  sparkle(48, 16, 12, 'snow'),
];
