/*
 * Names the constants of the DDS header and reads that header into plain objects. loadHeader goes
 * through lists of field names in file order, so the order of those lists is the file layout.
 * Nothing is validated here: the caller has to compare magic with MAGIC and judge the pixel
 * format.
 */
import type { BinaryReader } from '../../util/BinaryReader';

/** Four characters as one word. */
export function makeFourCC(text: string): number {
  // The first character lands in the lowest byte, so 'DXT1' gives 0x31545844. The unsigned shift
  // keeps the word comparable with readUint32 even when its top bit is set.
  return (
    (text.charCodeAt(0) | (text.charCodeAt(1) << 8) | (text.charCodeAt(2) << 16) | (text.charCodeAt(3) << 24)) >>> 0
  );
}

export const MAGIC = makeFourCC('DDS ');

export const FLAGS = {
  CAPS: 0x1,
  HEIGHT: 0x2,
  WIDTH: 0x4,
  PITCH: 0x8,
  PIXEL_FORMAT: 0x1000,
  MIPMAP_COUNT: 0x20000,
  LINEAR_SIZE: 0x80000,
  DEPTH: 0x800000,
} as const;

export const CAPS = { COMPLEX: 0x8, MIPMAP: 0x400000, TEXTURE: 0x1000 } as const;

export const CAPS2 = {
  CUBEMAP: 0x200,
  CUBEMAP_POSITIVEX: 0x400,
  CUBEMAP_NEGATIVEX: 0x800,
  CUBEMAP_POSITIVEY: 0x1000,
  CUBEMAP_NEGATIVEY: 0x2000,
  CUBEMAP_POSITIVEZ: 0x4000,
  CUBEMAP_NEGATIVEZ: 0x8000,
  VOLUME: 0x200000,
} as const;

export const PIXEL_FORMAT_FLAGS = {
  ALPHA_PIXELS: 0x1,
  ALPHA: 0x2,
  FOURCC: 0x4,
  RGB: 0x40,
  YUV: 0x200,
  LUMINANCE: 0x20000,
} as const;

export const PIXEL_FORMAT_FOURCC = {
  DXT1: makeFourCC('DXT1'),
  DXT3: makeFourCC('DXT3'),
  DXT5: makeFourCC('DXT5'),
} as const;

/** How the pixels of a file are stored. */
export class PixelFormat {
  size = 0;
  flags = 0;
  fourCC = 0;
  bitCount = 0;
  maskR = 0;
  maskG = 0;
  maskB = 0;
  /**
   * Zero means no alpha channel; plain pixels then become RGB instead of RGBA.
   */
  maskA = 0;
}

export class Header {
  static readonly PixelFormat = PixelFormat;

  magic = 0;
  size = 0;
  flags = 0;
  height = 0;
  width = 0;
  pitch = 0;
  depth = 0;
  mipmaps = 0;
  pixelFormat = new PixelFormat();
  caps1 = 0;
  caps2 = 0;
  caps3 = 0;
  caps4 = 0;
}

const HEADER = ['magic', 'size', 'flags', 'height', 'width', 'pitch', 'depth', 'mipmaps'] as const;
const PIXELS = ['size', 'flags', 'fourCC', 'bitCount', 'maskR', 'maskG', 'maskB', 'maskA'] as const;
const CAPABILITIES = ['caps1', 'caps2', 'caps3', 'caps4'] as const;

/** Reads the header as it stands, and leaves the reader at the first level. */
export function loadHeader(file: BinaryReader): Header {
  const header = new Header();
  for (const field of HEADER) header[field] = file.readUint32();
  // A count of zero still means one level, the picture itself.
  header.mipmaps ||= 1;
  file.skip(44);
  for (const field of PIXELS) header.pixelFormat[field] = file.readUint32();
  for (const field of CAPABILITIES) header[field] = file.readUint32();
  // Completes the 128 bytes: 32 + 44 + 32 + 16 + 4.
  file.skip(4);
  return header;
}
