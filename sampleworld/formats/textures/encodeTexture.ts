import { CAPS, FLAGS, MAGIC, PIXEL_FORMAT_FLAGS, PIXEL_FORMAT_FOURCC } from '#src/loaders/textures/ddsHeader';
import { ByteWriter } from '../ByteWriter';
import { compressDXT } from './compressDXT';

/** RGBA pixels, top row first. */
export interface Pixels {
  width: number;
  height: number;
  data: Uint8ClampedArray;
}

/** `auto` takes DXT1 for a picture that is solid everywhere, else DXT5. */
export type TextureFormat = 'auto' | 'DXT1' | 'DXT5' | 'RGBA' | 'RGB';

/** Encodes a texture (DDS) with all its smaller levels, or with one level alone. A seamless one meets itself in each. */
export function encodeTexture(
  picture: Pixels,
  format: TextureFormat = 'auto',
  { mipmaps = true, seamless = false } = {},
): Uint8Array<ArrayBuffer> {
  const { width, height } = picture;
  const kind = format === 'auto' ? (isSolid(picture) ? 'DXT1' : 'DXT5') : format;
  const levels = [picture];
  for (let last = picture; mipmaps && (last.width > 1 || last.height > 1); levels.push(last)) last = halve(last);
  if (seamless) for (const level of levels) joinEdges(level);

  const isBlocks = kind === 'DXT1' || kind === 'DXT5';
  const out = new ByteWriter()
    .u32(MAGIC, 124, FLAGS.CAPS | FLAGS.HEIGHT | FLAGS.WIDTH | FLAGS.PIXEL_FORMAT | (mipmaps ? FLAGS.MIPMAP_COUNT : 0))
    .u32(height, width, 0, 0, mipmaps ? levels.length : 0)
    .zeros(44)
    .u32(32);
  if (isBlocks) out.u32(PIXEL_FORMAT_FLAGS.FOURCC, PIXEL_FORMAT_FOURCC[kind]).zeros(20);
  else {
    const alpha = kind === 'RGBA';
    out.u32(PIXEL_FORMAT_FLAGS.RGB | (alpha ? PIXEL_FORMAT_FLAGS.ALPHA_PIXELS : 0), 0, alpha ? 32 : 24);
    out.u32(0xff, 0xff00, 0xff0000, alpha ? 0xff000000 : 0);
  }
  out.u32(CAPS.TEXTURE | (mipmaps ? CAPS.COMPLEX | CAPS.MIPMAP : 0)).zeros(16);
  for (const level of levels) {
    if (isBlocks) out.bytes(compressDXT(level.data, level.width, level.height, kind === 'DXT5'));
    else out.bytes(kind === 'RGBA' ? level.data : withoutAlpha(level.data));
  }
  return out.toBytes();
}

/** Gives the outermost texels of opposite sides the same colour, for pictures that are laid side by side. */
function joinEdges({ width, height, data }: Pixels): void {
  const join = (a: number, b: number) => {
    for (let k = 0; k < 3; k++) data[4 * a + k] = data[4 * b + k] = (data[4 * a + k] + data[4 * b + k]) / 2;
  };
  for (let row = 0; row < height; row++) join(row * width, row * width + width - 1);
  for (let column = 0; column < width; column++) join(column, (height - 1) * width + column);
}

function isSolid({ data }: Pixels): boolean {
  for (let i = 3; i < data.length; i += 4) if (data[i] < 255) return false;
  return true;
}

function withoutAlpha(data: Uint8ClampedArray): Uint8Array {
  const colours = new Uint8Array((data.length / 4) * 3);
  for (let from = 0, to = 0; to < colours.length; from++) if ((from & 3) < 3) colours[to++] = data[from];
  return colours;
}

/** Half the size; colours count by their alpha, so that what is clear doesn't darken the edges. */
function halve({ width, height, data }: Pixels): Pixels {
  const half = { width: Math.max(1, width >> 1), height: Math.max(1, height >> 1) };
  const pixels = new Uint8ClampedArray(half.width * half.height * 4);
  for (let y = 0, to = 0; y < half.height; y++) {
    for (let x = 0; x < half.width; x++, to += 4) {
      let [r, g, b, a] = [0, 0, 0, 0];
      for (let i = 0; i < 4; i++) {
        const fromX = Math.min(width - 1, 2 * x + (i & 1));
        const fromY = Math.min(height - 1, 2 * y + (i >> 1));
        const from = (fromY * width + fromX) * 4;
        const weight = data[from + 3] + 0.01;
        r += data[from] * weight;
        g += data[from + 1] * weight;
        b += data[from + 2] * weight;
        a += weight;
      }
      pixels[to] = r / a;
      pixels[to + 1] = g / a;
      pixels[to + 2] = b / a;
      pixels[to + 3] = a / 4;
    }
  }
  return { ...half, data: pixels };
}
