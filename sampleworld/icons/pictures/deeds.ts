/*
 * Composes pictures for commands and skills, mostly by shrinking pictures from the sister modules
 * and laying them over one another; the small figures are put together here from limbs, trunk and
 * head. Nearly everything is computed while the module loads, so the imported modules must be
 * complete by then. If one of them imported from here, the cycle could read a constant before it
 * has its value. In a list, what should be in front comes last.
 */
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
import { arc, box, mirrored, oval, spiral } from '../painting/outlines';
import { boot, hand } from './clothes';
import { cartFrame, leaf, wheel } from './goods';
import { burst, coin, cross, crosshairs, eye, flame, heart, note, person, skull, speech, upArrow } from './signs';
import { barrelLid, lantern, shield, slanted, sword } from './weapons';

/** Commands, gestures and skills. Round buttons cut their corners off, so what matters lies in the middle. */

export const pickUp = [
  placed(50, 68, 0.52, coin),
  rod('M62 34 L71 50 L68 60', 10, 'skin', 0.45),
  rod('M40 32 Q24 44 30 62', 12, 'skin'),
  rod('M58 28 Q80 38 74 62', 12, 'skin'),
  solid('M36 18 L62 16 Q72 26 66 38 Q50 34 38 42 Q28 32 36 18', 'skin', 0.66),
  solid(box(31, 7, 67, 21, 4), 'ember', 0.7),
];

/**
 * The arm follows the trunk so that it lies across it; in the jump below, the arms come first and
 * pass behind.
 */
export const sit = [
  rod('M30 66 L27 88', 6, 'oak', 0.75),
  rod('M50 66 L53 88', 6, 'oak', 0.75),
  rod('M24 68 L56 68', 7, 'oak', 0.8),
  rod('M40 57 L66 57 L68 84 L77 85', 12, 'linen', 0.75),
  rod('M41 38 L39 54', 19, 'ember', 0.75),
  rod('M43 37 L52 48 L64 47', 8, 'skin'),
  solid(oval(44, 18, 11), 'skin', 0.7),
];

export const jump = [
  ['M34 78 L30 90', 'M50 80 L50 93', 'M66 78 L70 90'].map((streak) => line(streak, 4, 'frost', 0.9)),
  rod('M26 64 L40 68 L49 52 L66 52 L64 68', 10, 'linen', 0.75),
  rod('M24 20 L36 33 L64 33 L77 19', 8, 'skin'),
  rod('M50 35 L49 48', 18, 'ember', 0.75),
  solid(oval(50, 17, 10), 'skin', 0.7),
];

/**
 * The skull has to fit inside the ring, whose inner edge is 26 from the middle. Its top is 40
 * above its own middle, and 40 * 0.46 is about 18.
 */
export const nearestFoe = [crosshairs('lamp'), placed(50, 50, 0.46, skull('linen'))];

/**
 * The sword is laid aslant before it is mirrored, which makes two crossed blades. Mirrored
 * upright, it would fall on itself.
 */
export const attack = placed(50, 50, 0.88, paired(slanted(sword)));

/**
 * The frame's hubs at 28 and 64 move to about 30 and 63 when it is scaled by 0.9 around 50, and
 * their height of 77 becomes about 66. The wheels are set over these points, so moving or scaling
 * the frame means moving the wheels too.
 */
export const drive = [placed(50, 42, 0.9, cartFrame), [30, 64].map((x) => placed(x, 70, 0.38, wheel))];

export const befriend = [placed(42, 48, 0.82, person('lake')), placed(71, 66, 0.46, heart('rose'))];

export const party = [
  placed(27, 42, 0.54, person('moss')),
  placed(73, 42, 0.54, person('ember')),
  placed(50, 58, 0.68, person('lake')),
];

/**
 * The two turns differ by 180 degrees, so the arrows point opposite ways.
 */
export const trade = [
  placed(60, 30, 0.56, turned(90, upArrow('lamp'))),
  placed(40, 70, 0.56, turned(270, upArrow('frost'))),
  placed(24, 31, 0.3, coin),
  placed(76, 69, 0.3, coin),
];

/**
 * The awning is five strips, 11.2 wide at the top and 16 at the bottom. Strip 0 runs from 22 to
 * 33.2 above and from 10 to 26 below; strip 1 begins at 33.2 and 26, so neighbours share an edge.
 * Even strips are ember, which gives both ends the same colour.
 */
export const stall = [
  paired(rod('M76 40 L76 70', 5, 'ash')),
  placed(50, 59, 0.26, coin),
  solid(box(18, 66, 82, 86), 'oak', 0.75),
  [0, 1, 2, 3, 4].map((i) =>
    solid(
      `M${22 + 11.2 * i} 16 L${33.2 + 11.2 * i} 16 L${26 + 16 * i} 38 Q${18 + 16 * i} 50 ${10 + 16 * i} 38`,
      i % 2 ? 'linen' : 'ember',
      0.75,
    ),
  ),
];

export const offerRide = [placed(42, 58, 0.74, wheel), placed(68, 34, 0.56, turned(20, hand('skin')))];

export const sitDown = [
  solid(oval(50, 82, 38, 7), 'meadow', 0.7),
  paired(rod('M50 66 L78 71 L46 80', 11, 'linen', 0.75), rod('M58 43 L68 55 L76 63', 8, 'skin')),
  rod('M50 46 L50 60', 21, 'ember', 0.75),
  solid(oval(50, 23, 12), 'skin', 0.7),
];

export const lookAround = [
  placed(50, 40, 0.84, eye('irisBlue')),
  paired(placed(68, 76, 0.3, turned(90, upArrow('lamp')))),
];

/**
 * A wave of water, private to this module; the wave in gestures is a raised hand.
 */
const wave: Picture = [
  solid('M8 84 C20 70 18 20 56 18 Q80 18 82 42 C62 28 48 52 62 68 Q74 78 92 76 L90 86', 'frost', 0.35),
  line('M28 46 C36 18 72 14 79 38', 6, 'snow', 1),
];

export const undertowCut = [placed(48, 48, 0.95, wave), placed(54, 64, 0.7, turned(75, sword))];

export const turningTide = [
  around(3, solid('M36 10 C74 0 98 34 88 62 C84 34 64 18 36 10', 'frost', 0.6)),
  placed(50, 50, 0.66, slanted(sword)),
];

export const hobble = [placed(46, 52, 0.82, boot('sand', 'linen')), placed(66, 38, 0.46, burst('amber'))];

/**
 * Each pair is the middle of a scale that reaches 11 to either side, 8 up and 13 down. The two at
 * 39 and 61 therefore touch at 50. The lowest scale comes first, so that the tips of the next row,
 * at 62, lie over its top edge at 54.
 */
export const thickHide = [
  placed(50, 51, 0.94, shield('saddle', 'sand')),
  [
    [50, 62],
    [39, 49],
    [61, 49],
    [50, 35],
  ].map(([x, y]) =>
    solid(
      `M${x - 11} ${y - 8} L${x + 11} ${y - 8} Q${x + 11} ${y + 8} ${x} ${y + 13} Q${x - 11} ${y + 8} ${x - 11} ${y - 8}`,
      'bronze',
      0.7,
    ),
  ),
];

export const longBreath = [
  placed(44, 58, 0.74, heart('ember')),
  [oval(76, 36, 9), oval(62, 18, 6), oval(80, 15, 4)].map((bubble) => solid(bubble, 'frost', 0.6)),
];

export const barrelStance = [placed(46, 54, 0.84, barrelLid), placed(72, 28, 0.44, burst('lamp'))];

export const lightBolt = slanted(
  glow(50, 30, 50, 'lamp'),
  patch(mirrored('M50 16 Q68 20 64 40 L50 108'), 'lamp', 0.45),
  patch(mirrored('M50 20 L57 34 L50 84'), 'lamp', 1),
  paired(line('M70 52 L66 78', 3, 'lamp', 0.8)),
  sparkle(50, 28, 32, 'snow'),
);

export const callToShore = [
  paired(solid('M60 56 Q66 26 94 20 Q94 34 86 39 L91 41 Q86 54 78 55 L81 59 Q72 68 60 66', 'snow', 0.8)),
  placed(50, 52, 0.74, lantern),
];

const logs = paired(rod('M24 84 L74 70', 11, 'oak', 0.7));

export const hearthFire = [glow(50, 50, 50, 'lamp'), logs, placed(50, 43, 0.78, flame)];

/**
 * The side flames come before the middle one, and the log last, to cover the feet of the fire.
 */
export const wideHearth = [
  paired(placed(73, 56, 0.46, flame)),
  placed(50, 46, 0.66, flame),
  rod('M18 80 L82 80', 11, 'oak', 0.7),
];

export const whittling = [
  rod('M22 80 L74 68', 19, 'oak', 0.8),
  rod(spiral(70, 44, 15, 560), 5, 'beach', 0.8),
  turned(-38, ground('M44 44 L59 44 Q62 70 44 86', 'steel'), rod('M51 12 L51 42', 13, 'ember')),
];

export const marketEar = [
  solid('M18 40 C16 4 72 4 70 40 C68 58 54 62 52 76 C48 94 24 90 24 72', 'skin', 0.68),
  line('M30 40 C32 18 60 20 57 42 Q44 38 44 50 Q44 60 36 62', 5, 'skin', 0.05),
  placed(73, 69, 0.46, coin),
];

/**
 * The leaf is turned around its own middle before it is shrunk and moved to its place, and the
 * mirroring comes last, so the two leaves lean opposite ways.
 */
export const mendingLight = [
  glow(50, 48, 52, 'willow'),
  paired(placed(70, 70, 0.42, turned(55, leaf('leaf')))),
  placed(50, 45, 0.78, cross('snow')),
  sparkle(76, 22, 11),
];

export const rousingWord = [placed(50, 54, 0.92, speech), placed(50, 45, 0.5, upArrow('ember'))];

export const stillWater = [
  [oval(50, 72, 39, 14), oval(50, 72, 22, 7)].map((ring) => line(ring, 4, 'frost', 0.7)),
  glow(50, 40, 42, 'charm'),
  placed(50, 41, 0.66, shield('charm', 'silver')),
];

/**
 * The arc is centred on 90 degrees, the right-hand side, and paired repeats it on the left.
 */
export const rousingChorus = [
  paired(line(arc(50, 50, 40, 55, 125), 5, 'lamp', 0.8)),
  placed(49, 52, 0.74, note('lamp')),
];
