import type { PixelFormat } from './ddsHeader';

/** Bytes of texels; the clamped kind comes out of a conversion. */
export type Pixels = Uint8Array<ArrayBuffer> | Uint8ClampedArray<ArrayBuffer>;

/** How far a colour channel lies from the pixel's lowest bit. */
export function getMaskShift(mask: number): number {
  return 31 - Math.clz32(mask & -mask);
}

/** The factor that widens a channel to eight bits; a single bit gives 256, so results must be clamped. */
export function getMaskScale(mask: number): number {
  const top = 31 - Math.clz32(mask) - getMaskShift(mask);
  return top === 0 ? 256 : 256 / 2 ** (top + 1);
}

const IN_PLACE = [0xff, 0xff00, 0xff0000, 0xff000000];

/** Turns pixels of any layout into RGBA bytes, or RGB for a format without alpha; what is so already stays in place. */
export function unpackPixels(data: Pixels, { bitCount, maskR, maskG, maskB, maskA }: PixelFormat): Pixels {
  const masks = maskA ? [maskR, maskG, maskB, maskA] : [maskR, maskG, maskB];
  if (bitCount === 8 * masks.length && masks.every((mask, i) => mask === IN_PLACE[i])) return data;

  const channels = masks.map((mask) => ({ mask, shift: getMaskShift(mask), scale: getMaskScale(mask) }));
  const size = Math.ceil(bitCount / 8);
  const pixels = new Uint8ClampedArray((data.length / size) * channels.length);
  for (let from = 0, to = 0; to < pixels.length; from += size) {
    const pixel = data[from] | (data[from + 1] << 8) | (data[from + 2] << 16) | (data[from + 3] << 24);
    for (const { mask, shift, scale } of channels) pixels[to++] = Math.floor(((pixel & mask) >>> shift) * scale);
  }
  return pixels;
}
