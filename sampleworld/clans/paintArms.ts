/*
 * Paints a clan's flag and group portrait from its field colour, sign and members' shirts. Both
 * pictures are drawn as layers on a square easel as high as the result, and cutOut then takes the
 * middle of that square and brings it to the wanted width. What matters in a picture therefore has
 * to stay inside its breadth.
 */
import type { Pixels } from '../formats/textures/encodeTexture';
import { Easel } from '../icons/painting/Easel';
import { glow, line, type Picture, paired, patch, placed, rod, solid, sparkle } from '../icons/painting/layers';
import { box, mirrored, oval } from '../icons/painting/outlines';
import { moon, person } from '../icons/pictures/signs';
import type { Paint } from '../palette';

export interface Arms {
  field: Paint;
  sign: Picture;
  /** The shirts of those who sit for the portrait. */
  members: readonly Paint[];
}

/** Of a house whose clan has sent no picture. */
export const EMPTY_HALL: Arms = { field: 'lake', sign: moon, members: [] };

/** The shares of the easel's square that a flag and a portrait are wide. */
export const FLAG_BREADTH = 640 / 1024;
export const PORTRAIT_BREADTH = 846 / 1024;

const SHIELD = mirrored('M50 8 Q70 16 88 12 Q94 70 50 96');
/**
 * Across, down and scale, taken by the members in order: left, right, then the larger one in the
 * middle. There are three seats, so a clan can have at most three members.
 */
const SEATS = [
  [31, 76, 0.3],
  [69, 76, 0.3],
  [50, 78, 0.36],
] as const;

export function paintFlag({ field, sign }: Arms, width: number, height: number): Pixels {
  const folds = [24, 38, 54, 70].map((x) => line(`M${x} 0 Q${x + 4} 50 ${x + 1} 100`, 4, field, 0.2, 0.22));
  // Of the 100 units across, the flag keeps 18.75 to 81.25, which is why its gold border runs from
  // 21.5 to 78.5.
  return cutOut(FLAG_BREADTH, width, height, field, [
    patch(box(0, 0, 100, 100), field, 0.55),
    folds,
    patch('M0 100 L0 98 L50 70 L100 98 L100 100', field, 0.15),
    line('M10 92 L50 70 L90 92', 3.5, 'gold', 0.75),
    line([...box(21.5, 2.5, 78.5, 97.5), [76.5, 2.5]], 2.6, 'gold', 0.7),
    glow(50, 36, 28, 'lamp', 0.45),
    placed(50, 36, 0.46, sign),
    sparkle(50, 86, 6),
  ]);
}

/** The clan's shield over the lake at night, and its people below. */
export function paintPortrait({ field, sign, members }: Arms, width: number, height: number): Pixels {
  // About 8.7 to 91.3 across stays visible. The lights on the water narrow downwards, with half
  // widths of 20, 16, 12 and 8.
  return cutOut(PORTRAIT_BREADTH, width, height, 'dusk', [
    glow(50, 62, 70, 'rose', 0.8),
    glow(50, 66, 40, 'lamp', 0.9),
    paired(sparkle(19, 12, 3), sparkle(25, 34, 2), sparkle(14, 46, 1.6)),
    patch('M0 70 Q16 50 34 66 Q52 74 66 62 Q84 48 100 66 L100 100 L0 100', 'dusk', 0.35),
    patch(box(-5, 72, 105, 105), 'lake', 0.4),
    [77, 83, 89, 95].map((y, i) => patch(oval(50, y, 20 - 4 * i, 0.8), 'lamp', 0.6, 0.7)),
    placed(50, 31, 0.54, solid(SHIELD, field), rod([...SHIELD, SHIELD[0]], 5, 'gold'), placed(50, 47, 0.56, sign)),
    members.map((shirt, i) => placed(SEATS[i][0], SEATS[i][1] + 8, SEATS[i][2], person(shirt))),
  ]);
}

/** The middle of a painted square, stretched to a size. */
function cutOut(breadth: number, width: number, height: number, backdrop: Paint, picture: Picture): Pixels {
  const { pixels } = new Easel(height).backdrop(backdrop, 1).paint(picture);
  // The easel has three bytes a pixel and the result four; the fill leaves the fourth at 255,
  // opaque.
  const data = new Uint8ClampedArray(4 * width * height).fill(255);
  for (let i = 0; i < width * height; i++) {
    // Takes the column under each pixel's middle. At height 384, width 240 and breadth 0.625, the
    // first pixel gives 72.5 and the last 311.5, so columns 72 to 311 are copied one to one.
    // Another width repeats or skips columns.
    const column = Math.floor(height * (0.5 + breadth * (((i % width) + 0.5) / width - 0.5)));
    const from = 3 * (Math.floor(i / width) * height + column);
    data.set(pixels.subarray(from, from + 3), 4 * i);
  }
  return { width, height, data };
}
