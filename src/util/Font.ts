import * as THREE from 'three';

const WEIGHT = { NORMAL: 'normal', BOLD: 'bold' } as const;

/** A bit set. */
const STYLE = { NORMAL: 0, OUTLINE: 1 } as const;

/** In points. */
const SIZE = {
  SMALL: 8,
  NORMAL: 9,
  LARGE: 12,
  FIXED_11: 11,
  FIXED_12: 12,
  FIXED_14: 14,
  FIXED_16: 16,
  FIXED_18: 18,
  FIXED_24: 24,
} as const;

const FONT = {
  NORMAL: 0,
  LARGE: 1,
  SMALL: 2,
  NORMAL_BOLD: 3,
  LARGE_BOLD: 4,
  SMALL_BOLD: 5,
  TITLE: 6,
  DESCRIPTION: 7,
  NORMAL_OUTLINE: 8,
  OUTLINE_BOLD_18: 9,
  OUTLINE_BOLD_14: 10,
  OUTLINE_BOLD_24: 11,
  OUTLINE_BOLD_16: 12,
  OUTLINE_BOLD_11: 13,
  BOLD_12: 14,
  BOLD_14: 15,
  OUTLINE_BOLD_12: 16,
} as const;

type Look = readonly [size: number, weight: string, style: number];

const PLAIN: Look = [SIZE.NORMAL, WEIGHT.NORMAL, STYLE.NORMAL];

/** Every other number is plain. */
const LOOKS: Readonly<Record<number, Look>> = {
  [FONT.LARGE]: [SIZE.LARGE, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.SMALL]: [SIZE.SMALL, WEIGHT.NORMAL, STYLE.NORMAL],
  [FONT.NORMAL_BOLD]: [SIZE.NORMAL, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.LARGE_BOLD]: [SIZE.LARGE, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.SMALL_BOLD]: [SIZE.SMALL, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.NORMAL_OUTLINE]: [SIZE.NORMAL, WEIGHT.NORMAL, STYLE.OUTLINE],
  [FONT.OUTLINE_BOLD_18]: [SIZE.FIXED_18, WEIGHT.BOLD, STYLE.OUTLINE],
  [FONT.OUTLINE_BOLD_14]: [SIZE.FIXED_14, WEIGHT.BOLD, STYLE.OUTLINE],
  [FONT.OUTLINE_BOLD_24]: [SIZE.FIXED_24, WEIGHT.BOLD, STYLE.OUTLINE],
  [FONT.OUTLINE_BOLD_16]: [SIZE.FIXED_16, WEIGHT.BOLD, STYLE.OUTLINE],
  [FONT.OUTLINE_BOLD_11]: [SIZE.FIXED_11, WEIGHT.BOLD, STYLE.OUTLINE],
  [FONT.BOLD_12]: [SIZE.FIXED_12, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.BOLD_14]: [SIZE.FIXED_14, WEIGHT.BOLD, STYLE.NORMAL],
  [FONT.OUTLINE_BOLD_12]: [SIZE.FIXED_12, WEIGHT.BOLD, STYLE.OUTLINE],
};

/** Where the black copies of an outlined text lie, from the left edge and from the middle line. */
const OUTLINE_OFFSETS = [
  [0, 2],
  [1, 1],
  [0, 1],
  [2, 2],
  [1, 3],
  [2, 3],
] as const;

const TEXTURE_CACHE_MAX = 2048;
/** What a line of the page has beyond the height of its letters, in pixels. */
const LINE_GAP = 1;
const textures = new Map<string, THREE.Texture>();

/** A text style, and the textures that show white lettering in it (damage numbers, the quest trail's distance). */
export class Font {
  static readonly WEIGHT = WEIGHT;
  static readonly STYLE = STYLE;
  static readonly SIZE = SIZE;
  static readonly FONT = FONT;

  family = 'Arial';
  weight: string;
  size: number;
  style: number;

  constructor(size: number, weight: string, style: number) {
    this.size = size;
    this.weight = weight;
    this.style = style;
  }

  static getFont(number: number): Font {
    return new Font(...(LOOKS[number] ?? PLAIN));
  }

  /** The texture is shared by everybody who shows this text: colour, opacity and scale belong to the sprite. */
  static createTEXTure(number: number, text: string): THREE.Texture {
    const key = `${number}|${text}`;
    const known = textures.get(key);
    if (known) return known;

    const texture = new THREE.CanvasTexture(draw(Font.getFont(number), text));
    // Sprites on screen may still show the old ones, so they are let go and not released.
    if (textures.size >= TEXTURE_CACHE_MAX) textures.clear();
    textures.set(key, texture);
    return texture;
  }
}

function draw(font: Font, text: string): HTMLCanvasElement {
  const outlined = (font.style & STYLE.OUTLINE) !== 0;
  const { width, height } = measure(font, text);
  const canvas = document.createElement('canvas');
  canvas.width = outlined ? nextEven(width) : width;
  canvas.height = outlined ? nextEven(height) : height;

  const pen = penOf(canvas, font);
  // Large letters are taller than half the canvas: they move down rather than lose their tops.
  const middle = Math.max(canvas.height / 2, Math.ceil(pen.measureText(text).actualBoundingBoxAscent) - 1);
  if (outlined) {
    pen.fillStyle = 'black';
    for (const [x, y] of OUTLINE_OFFSETS) pen.fillText(text, x, middle + y);
  }
  pen.fillStyle = 'white';
  pen.fillText(text, 1, middle + 2);
  return canvas;
}

/** On a canvas: an element would have the whole page laid out for each new number of a fight. */
function measure(font: Font, text: string): { width: number; height: number } {
  const pen = penOf(document.createElement('canvas'), font);
  const { width, fontBoundingBoxAscent, fontBoundingBoxDescent } = pen.measureText(text);
  return { width: Math.ceil(width), height: Math.ceil(fontBoundingBoxAscent + fontBoundingBoxDescent) + LINE_GAP };
}

function penOf(canvas: HTMLCanvasElement, { weight, size, family }: Font): CanvasRenderingContext2D {
  return Object.assign(canvas.getContext('2d')!, { font: `${weight} ${size}pt ${family}` });
}

function nextEven(length: number): number {
  return 2 * Math.floor(length / 2) + 2;
}

declare global {
  var Font: typeof import('./Font').Font;
}
globalThis.Font = Font;
