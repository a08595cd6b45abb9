/*
 * Draws weapons, shields and lanterns in layers, from the parts behind to the fittings that hide
 * the joints. Long weapons stand upright around x 50, with y running below 0 and above 100, and
 * slanted then turns and shrinks them to fit. The sword, the arrow and the lantern are exported
 * without the slant, so that other pictures can lay them at an angle or scale of their own.
 * Because the pictures are computed on loading, slanted, grip and SHIELD must stay above their
 * first use.
 */
import type { Paint } from '../../palette';
import {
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

/** Weapons are drawn upright and longer than the square, into whose diagonal they are then laid. */
export const slanted = (...weapon: Picture[]): Picture => placed(50, 51, 0.93, turned(45, weapon));

/**
 * The pommel is centred 2 below the end of the handle: with a bottom of 96 it sits at 98 and
 * reaches 105.
 */
const grip = (top: number, bottom: number, pommel: Paint): Picture => [
  rod(`M50 ${top} L50 ${bottom}`, 9, 'saddle'),
  solid(oval(50, bottom + 2, 7), pommel),
];

/**
 * Left upright on purpose of reuse: slanted lays the tip, 58 above the middle, about 38 across and
 * 38 up, while undertowCut in deeds turns the same sword by 75. The guard comes last and covers
 * the joint between blade and grip.
 */
export const sword: Picture = [
  ground(mirrored('M50 -8 L60 8 L59 72 L50 72'), 'steel'),
  grip(74, 96, 'gold'),
  rod('M32 70 Q50 78 68 70', 8, 'gold'),
];

export const reedcutter = slanted(
  ground('M43 72 C46 46 46 20 35 -4 C66 10 72 42 59 72', 'steel'),
  grip(74, 96, 'bronze'),
  rod('M38 73 L63 73', 7, 'bronze'),
);

export const mallet = slanted(
  rod('M50 8 L50 102', 9, 'ash'),
  grip(80, 99, 'iron'),
  solid(box(22, 10, 78, 42, 6), 'oak', 0.75),
  paired(solid(box(65, 8, 73, 44), 'iron', 0.65)),
);

export const oarblade = slanted(
  rod('M50 50 L50 106', 8, 'ash'),
  ground(mirrored('M50 -10 Q66 -4 67 12 L63 52 L54 66 L50 66'), 'steel'),
  solid(mirrored('M50 4 Q58 6 58 16 L55 66 L50 66'), 'oak', 0.8),
  [70, 77, 84].map((y) => rod(`M44 ${y} L56 ${y}`, 6, 'lake')),
);

export const eelSpear = slanted(
  rod('M50 36 L50 108', 7, 'oak', 0.75),
  paired(rod('M50 38 Q67 36 66 16', 5, 'steel'), ground('M66 2 L73 21 L60 19', 'steel')),
  rod('M50 40 L50 6', 5, 'steel'),
  ground('M50 -12 L58 10 L42 10', 'steel'),
  rod('M50 42 L50 50', 10, 'ember'),
);

export const axe = slanted(
  rod('M54 4 L54 104', 9, 'oak', 0.75),
  ground('M66 16 L46 16 Q34 14 26 4 Q8 30 26 56 Q34 40 46 36 L66 34', 'steel'),
  solid(box(47, 12, 62, 39), 'iron', 0.6),
  rod('M54 80 L54 96', 11, 'hide', 0.75),
);

export const arrow: Picture = [
  paired(solid('M50 76 L62 86 L62 104 L50 96', 'ember', 0.7)),
  rod('M50 12 L50 100', 5, 'ash', 0.75),
  ground(mirrored('M50 -6 L62 21 L50 16'), 'steel'),
];

/**
 * The arrow's end at 100 lands at 38 + 0.76 * 50, which is 76, right by the bend of the string at
 * 74. A new place or scale for the arrow needs a new bend.
 */
export const bow = slanted(
  line('M-1 56 L50 74 L101 56', 2, 'linen', 1),
  rod('M-3 55 Q6 56 14 46 Q50 10 86 46 Q94 56 103 55', 8, 'ash', 0.7),
  rod('M42 29 L58 29', 11, 'leaf'),
  placed(50, 38, 0.76, arrow),
);

export const pistol = turned(
  -24,
  rod(arc(42, 54, 10, 80, 240), 3.5, 'gold'),
  rod('M32 38 L25 26', 5, 'steel'),
  solid('M36 35 L76 35 L88 30 L88 52 L76 47 L36 49', 'steel'),
  solid('M60 46 L58 55 L36 56 Q28 62 28 76 L10 76 Q8 46 28 37 L44 37 L46 46', 'oak', 0.75),
  solid(oval(19, 77, 11, 6), 'gold'),
  rod('M70 35 L70 47', 5, 'gold'),
  sparkle(94, 41, 9),
);

export const heronStaff = [
  rod('M24 94 L48 52', 8, 'oak', 0.75),
  ground('M62 14 L96 34 L60 27', 'gold'),
  solid('M46 12 L20 12 L42 24', 'lake'),
  rod('M47 54 C58 38 38 36 46 20', 10, 'snow'),
  solid(oval(54, 19, 13, 10), 'snow'),
  patch(oval(57, 18, 2.6), 'ink', 0),
  solid(oval(46, 56, 8), 'frost'),
];

export const lantern: Picture = [
  glow(50, 54, 62, 'lamp'),
  rod(oval(50, 14, 8), 5, 'bronze'),
  solid(mirrored('M50 32 L72 32 Q80 56 68 80 L50 80'), 'lamp', 0.7),
  patch(oval(50, 58, 8, 14), 'snow', 1),
  solid(mirrored('M50 18 L58 20 L78 36 L50 36'), 'bronze'),
  solid(box(30, 78, 70, 88), 'bronze'),
];

/**
 * The lantern's ring, at 14 in its own picture, comes to about 20 here, with its top near 15, so
 * it hangs on the end of the stick at 67 16.
 */
export const lanternWand = [rod('M12 92 L38 26 Q48 4 67 16', 7, 'oak', 0.78), placed(67, 44, 0.66, lantern)];

/**
 * The claws are copied by shifting, not by mirroring, so they all bend the same way: each tip lies
 * 9 to the left of its x.
 */
export const claws = slanted(
  [32, 50, 68].map((x) => ground(`M${x - 6} 60 Q${x - 5} 28 ${x - 9} 6 Q${x + 12} 24 ${x + 6} 60`, 'steel')),
  solid(mirrored('M50 58 L74 58 L64 92 L50 94'), 'saddle', 0.68),
  rod('M27 59 L73 59', 10, 'bronze'),
  rod('M36 82 L64 82', 5, 'hide'),
);

export const crossbow = slanted(
  line('M8 42 L50 62 L92 42', 2, 'linen', 1),
  solid(mirrored('M50 12 L56 12 L56 70 L60 100 L50 102'), 'oak', 0.72),
  rod('M8 42 Q50 2 92 42', 8, 'iron', 0.65),
  rod('M50 10 L50 60', 4, 'linen'),
  ground('M50 -8 L59 13 L41 13', 'gold'),
);

export const barrelLid = [
  solid(oval(50, 50, 38), 'oak', 0.75),
  paired(line('M58 15 L58 85', 2, 'oak', 0.05), line('M73 23 L73 77', 2, 'oak', 0.05)),
  rod(oval(50, 50, 38), 7, 'iron', 0.62),
  solid(box(30, 44, 70, 56, 4), 'ash', 0.7),
  paired(solid(oval(63, 50, 2.5), 'steel')),
];

/**
 * One outline serves the face and the rim, so the rim follows any change of shape by itself.
 */
const SHIELD = mirrored('M50 9 Q66 19 84 18 C86 56 74 78 50 92');

export const shield = (face: Paint, rim: Paint): Picture => [ground(SHIELD, face, 0.6), rod(SHIELD, 7, rim)];

export const lakeglassShield = [
  shield('lake', 'gold'),
  glow(50, 48, 30, 'frost'),
  ground(mirrored('M50 27 L65 47 L50 72'), 'frost'),
];

export const harpoonThrower = slanted(
  rod('M50 36 L50 8', 6, 'steel'),
  ground(mirrored('M50 -12 L65 20 L50 12'), 'steel'),
  rod('M56 76 L76 82', 10, 'oak', 0.75),
  solid(mirrored('M50 28 L65 28 L62 90 Q58 100 50 100'), 'bronze', 0.62),
  [32, 62].map((y) => rod(`M36 ${y} L64 ${y}`, 7, 'iron', 0.65)),
);

/**
 * The mirroring comes outside the slant, which crosses the two blades. A single upright blade is
 * symmetrical, so mirroring it before the slant would show just one.
 */
export const twinMinnows = paired(
  placed(
    50,
    51,
    0.9,
    slanted(
      ground(mirrored('M50 -2 Q72 26 55 70 L50 70'), 'steel'),
      patch(oval(50, 16, 3), 'ink', 0),
      rod('M50 72 L50 92', 9, 'lake'),
      solid(mirrored('M50 88 L62 104 L50 100'), 'gold'),
      rod('M40 71 L60 71', 6, 'gold'),
    ),
  ),
);
