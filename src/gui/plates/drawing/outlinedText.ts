import { Font } from '#src/util/Font';
import type { Pen } from '../Sketch';

const MEASURE_CACHE_MAX = 2048;

const NAME_FONT = Font.getFont(Font.FONT.NORMAL_OUTLINE);
const nameFont = cssFont(NAME_FONT);

/** Where the black copies lie around the text. */
const OUTLINE_OFFSETS = [
  [0, 1],
  [1, 0],
  [0, 0],
  [2, 1],
  [1, 2],
  [2, 2],
] as const;

interface Size {
  readonly x: number;
  readonly y: number;
  /** How far the pen moves on: less than x, which has the outline in it. */
  readonly advance: number;
}

const sizes = new Map<string, Size>();
let ruler: Pen | undefined;

function cssFont({ weight, size, family }: Font): string {
  return `${weight} ${size}pt ${family}`;
}

/** The room that a line in the plates' font takes, with its outline. */
export function measureName(text: string): Size {
  const known = sizes.get(text);
  if (known) return known;
  ruler ??= document.createElement('canvas').getContext('2d')!;
  ruler.font = nameFont;
  const { width, fontBoundingBoxAscent, fontBoundingBoxDescent } = ruler.measureText(text);
  const size = { x: outlined(width), y: outlined(fontBoundingBoxAscent + fontBoundingBoxDescent), advance: width };
  if (sizes.size >= MEASURE_CACHE_MAX) sizes.clear();
  sizes.set(text, size);
  return size;
}

/** Even, so that a centred line begins on a whole pixel. */
function outlined(length: number): number {
  return Math.round((length + 3) / 2) * 2;
}

/** A line in the plates' font; y is where the letters stand, less one. */
export function drawName(pen: Pen, text: string, x: number, y: number, colour: string): void {
  pen.font = nameFont;
  pen.fillStyle = 'black';
  for (const [right, down] of OUTLINE_OFFSETS) pen.fillText(text, x + right, y + down);
  pen.fillStyle = colour;
  pen.fillText(text, x + 1, y + 1);
}

/** Cuts a name that is too wide, with an ellipsis. */
export function shortenName(text: string, width: number): string {
  if (measureName(text).x <= width) return text;
  const letters = [...text];
  while (letters.length > 1 && measureName(`${letters.join('').trimEnd()}…`).x > width) letters.pop();
  return `${letters.join('').trimEnd()}…`;
}
