import * as THREE from 'three';

type DxtFormat = THREE.CompressedPixelFormat | THREE.PixelFormat;

/** The four colours of a block: as bytes, which round and clamp what is stored, and as whole texels. */
const palette = new Uint8ClampedArray(16);
const colours = new Uint32Array(palette.buffer);
const alphas = new Uint8Array(16);
const alphaTable = new Uint8Array(8);

/** Bytes of one block of 4 x 4 texels. */
export function dxtBlockSize(format: DxtFormat): number {
  return format === THREE.RGB_S3TC_DXT1_Format ? 8 : 16;
}

/** Unpacks DXT blocks to RGBA texels, top row first. Bytes that are missing at the end count as zero. */
export function decodeDXT(
  data: ArrayLike<number>,
  width: number,
  height: number,
  format: DxtFormat,
): Uint8ClampedArray<ArrayBuffer> {
  const blockSize = dxtBlockSize(format);
  const across = Math.ceil(width / 4);
  const down = Math.ceil(height / 4);
  let blocks = data;
  if (data.length < across * down * blockSize) {
    const whole = new Uint8Array(across * down * blockSize);
    whole.set(data);
    blocks = whole;
  }

  const texels = new Uint32Array(width * height);
  const hasAlpha = blockSize === 16;
  for (let row = 0, at = 0; row < down; row++) {
    for (let column = 0; column < across; column++, at += blockSize) {
      const colourAt = hasAlpha ? at + 8 : at;
      readPalette(blocks, colourAt, !hasAlpha);
      if (format === THREE.RGBA_S3TC_DXT3_Format) readExplicitAlpha(blocks, at);
      else if (hasAlpha) readInterpolatedAlpha(blocks, at);

      const rows = Math.min(4, height - row * 4);
      const columns = Math.min(4, width - column * 4);
      for (let y = 0; y < rows; y++) {
        const codes = blocks[colourAt + 4 + y];
        const start = (row * 4 + y) * width + column * 4;
        for (let x = 0; x < columns; x++) {
          const colour = colours[(codes >> (2 * x)) & 3];
          texels[start + x] = hasAlpha ? (colour & 0xffffff) | (alphas[4 * y + x] << 24) : colour;
        }
      }
    }
  }
  return new Uint8ClampedArray(texels.buffer);
}

/** Two stored colours and two mixed ones; a DXT1 block may have a hole in place of the last. */
function readPalette(blocks: ArrayLike<number>, at: number, mayHaveHoles: boolean): void {
  const c0 = blocks[at] | (blocks[at + 1] << 8);
  const c1 = blocks[at + 2] | (blocks[at + 3] << 8);
  widen(c0, 0);
  widen(c1, 4);
  const punchThrough = mayHaveHoles && c0 <= c1;
  for (let i = 0; i < 3; i++) {
    const a = palette[i];
    const b = palette[4 + i];
    palette[8 + i] = punchThrough ? (a + b) / 2 : (2 * a + b) / 3;
    palette[12 + i] = punchThrough ? 0 : (a + 2 * b) / 3;
  }
  palette[3] = palette[7] = palette[11] = 255;
  palette[15] = punchThrough ? 0 : 255;
}

/** From 5-6-5 bits, by repeating the top ones. */
function widen(colour: number, to: number): void {
  const r = colour >> 11;
  const g = (colour >> 5) & 63;
  const b = colour & 31;
  palette[to] = (r << 3) | (r >> 2);
  palette[to + 1] = (g << 2) | (g >> 4);
  palette[to + 2] = (b << 3) | (b >> 2);
}

function readExplicitAlpha(blocks: ArrayLike<number>, at: number): void {
  for (let i = 0; i < 8; i++) {
    alphas[2 * i] = (blocks[at + i] & 15) * 17;
    alphas[2 * i + 1] = (blocks[at + i] >> 4) * 17;
  }
}

function readInterpolatedAlpha(blocks: ArrayLike<number>, at: number): void {
  const a0 = blocks[at];
  const a1 = blocks[at + 1];
  const steps = a0 > a1 ? 7 : 5;
  // Both forms start with the two stored values; the shorter one ends with clear and solid.
  alphaTable[6] = 0;
  alphaTable[7] = 255;
  alphaTable[0] = a0;
  alphaTable[1] = a1;
  for (let i = 1; i < steps; i++) alphaTable[i + 1] = ((steps - i) * a0 + i * a1) / steps;
  for (let run = 0; run < 2; run++) {
    const from = at + 2 + 3 * run;
    const bits = blocks[from] | (blocks[from + 1] << 8) | (blocks[from + 2] << 16);
    for (let i = 0; i < 8; i++) alphas[8 * run + i] = alphaTable[(bits >> (3 * i)) & 7];
  }
}
