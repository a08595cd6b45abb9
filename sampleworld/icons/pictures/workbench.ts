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
import { slanted } from './weapons';

/** What things are made of and refined with. */

export const log = turned(
  -25,
  solid(box(12, 30, 78, 72, 8), 'oak', 0.3),
  ['M20 42 L56 42', 'M28 60 L64 60'].map((grain) => line(grain, 3, 'oak', 0.05)),
  solid(oval(77, 51, 13, 21), 'ash', 0.62),
  line(oval(77, 51, 6, 11), 3, 'oak', 0.3),
);

const bar = (x: number, y: number): Picture =>
  placed(
    x,
    y,
    0.62,
    ground('M20 28 L80 28 L94 72 L6 72', 'iron', 0.7),
    patch('M24 32 L76 32 L79 42 L21 42', 'steel', 0.8),
  );
export const ingots = [bar(34, 68), bar(67, 68), bar(50, 38)];

export const talisman = turned(
  12,
  rod(oval(50, 16, 9), 4, 'ember'),
  solid(mirrored('M50 18 L74 30 L74 90 L50 90'), 'linen', 0.8),
  [46, 60, 74].map((y) => line(`M34 ${y} C42 ${y - 12} 58 ${y + 12} 66 ${y}`, 5, 'lake', 0.4)),
);

export const heap = (paint: Paint): Picture => [
  solid('M14 70 Q30 60 42 32 Q50 20 58 32 Q70 60 86 70', paint, 0.66),
  solid('M8 66 L92 66 Q84 88 50 88 Q16 88 8 66', 'bronze', 0.5),
];

export const runeStone = (stone: Paint, sign: Picture): Picture => [
  solid('M30 10 Q56 2 74 14 Q90 46 80 82 Q52 98 22 84 Q8 46 30 10', stone, 0.42),
  sign,
];

const carved = (paint: Paint, ...strokes: Parameters<typeof rod>[0][]): Picture =>
  strokes.map((stroke) => rod(stroke, 7, paint, 0.85));
export const knot = carved('linen', 'M50 24 L68 50 L50 76 L32 50 L50 24', 'M34 28 L66 72', 'M66 28 L34 72');
export const dive = carved('amber', 'M32 28 L50 44 L68 28', 'M32 50 L50 74 L68 50');
export const anchor = carved('snow', 'M50 22 L50 76', 'M38 34 L62 34', arc(50, 54, 22, 100, 260));
export const ring = carved('gold', oval(50, 40, 15), 'M50 55 L50 78', 'M36 78 L64 78');
export const trident = [glow(50, 50, 40, 'frost'), carved('lamp', 'M50 20 L50 82', 'M31 26 C28 62 72 62 69 26')];

export const vial = (drink: Paint): Picture => [
  solid(box(42, 6, 58, 22, 3), 'ash'),
  solid(mirrored('M50 20 L60 20 L60 42 L82 84 L78 92 L50 92'), 'silver', 0.55),
  solid(mirrored('M50 56 L63 56 L77 85 L75 88 L50 88'), drink, 0.72),
  rod('M38 22 L62 22', 6, 'silver', 0.75),
];

export const amulet = (emblem: Picture): Picture => [
  paired(rod('M50 40 L78 8', 4, 'saddle', 0.7)),
  solid(oval(50, 62, 31), 'gold', 0.55),
  solid(oval(50, 62, 23), 'night', 0.4),
  placed(50, 62, 0.42, emblem),
];

export const pin = slanted(
  ground(mirrored('M50 26 L57 26 L57 90 L50 104'), 'gold'),
  rod(oval(50, 16, 14), 8, 'gold'),
  rod('M36 36 L64 36', 7, 'bronze'),
);

export const maul = (head: Paint, grip: Paint): Picture => [
  slanted(
    rod('M50 10 L50 102', 9, 'oak', 0.6),
    rod('M50 76 L50 100', 11, grip),
    solid(box(22, 8, 78, 38, 5), head, 0.66),
  ),
  sparkle(26, 26, 13, 'snow'),
];
