import * as THREE from 'three';
import { SceneTexture } from '../../platform/scene/SceneTexture';
import type { BinaryReader } from '../../util/BinaryReader';
import { messageOf } from '../../util/text/messageOf';
import { ENDS_EARLY, noteDamage, refuseDamage, tellDamage } from '../reading/damage';
import { insist } from '../transfer/insist';
import type { StatusCallback } from '../types';
import {
  CAPS,
  CAPS2,
  FLAGS,
  Header,
  loadHeader,
  MAGIC,
  makeFourCC,
  PIXEL_FORMAT_FLAGS,
  PIXEL_FORMAT_FOURCC,
} from './ddsHeader';
import { decodeDXT, dxtBlockSize } from './decodeDXT';
import { detectQualityTier, QUALITY_MIP_SKIP, qualityMipSkip } from './textureQuality';
import { getMaskScale, getMaskShift, type Pixels, unpackPixels } from './unpackPixels';

/** One level of a texture. */
class Mipmap {
  width: number;
  height: number;
  data: Pixels = new Uint8Array();

  constructor(width: number, height: number) {
    this.width = width;
    this.height = height;
  }
}

type AnyFormat = THREE.CompressedPixelFormat | THREE.PixelFormat;

/** Art that is shared by costumes of the whole body loses fewer levels. */
const FULLSET_PATH = /[\\/]FULLSET[\\/]/i;
const FULLSET_MAX_MIP_SKIP = 1;

const DXT_FORMATS: Readonly<Record<number, THREE.CompressedPixelFormat | undefined>> = {
  [PIXEL_FORMAT_FOURCC.DXT1]: THREE.RGB_S3TC_DXT1_Format,
  [PIXEL_FORMAT_FOURCC.DXT3]: THREE.RGBA_S3TC_DXT3_Format,
  [PIXEL_FORMAT_FOURCC.DXT5]: THREE.RGBA_S3TC_DXT5_Format,
};

/**
 * Answers an empty texture at once. The callback gets it filled, or nothing for a file that can't be shown. Blocks that
 * its user can't take come as pixels.
 */
function load(
  path: string,
  callback?: ((texture?: SceneTexture) => void) | null,
  fullRes = false,
  errorCallback?: StatusCallback | null,
  takesBlocks = cardTakesBlocks,
): SceneTexture {
  const texture = new SceneTexture([], 0, 0);
  const read = (file: BinaryReader) => {
    let filled = false;
    try {
      fill(texture, file, path, fullRes, takesBlocks);
      tellDamage(file, path);
      filled = true;
    } catch (error) {
      noteDamage(file, messageOf(error));
      console.warn(`DDS: ${path} can't be shown`, error);
    }
    callback?.(filled ? texture : undefined);
  };
  TORVLoader.load(path, read, errorCallback);
  return texture;
}

/** No card takes them when the texture doesn't end with a whole block. */
function cardTakesBlocks({ width, height }: Mipmap): boolean {
  return renderer.supportsCompressedTextureS3TC() && width % 4 === 0 && height % 4 === 0;
}

function fill(
  texture: SceneTexture,
  file: BinaryReader,
  path: string,
  fullRes: boolean,
  takesBlocks: typeof cardTakesBlocks,
): void {
  const header = loadHeader(file);
  if (header.magic !== MAGIC) throw new Error('the file is no DDS file');
  if (header.caps2 & (CAPS2.CUBEMAP | CAPS2.VOLUME)) throw new Error('cube maps and volumes are not supported');
  const { pixelFormat } = header;
  const dxtFormat = pixelFormat.flags & PIXEL_FORMAT_FLAGS.FOURCC ? DXT_FORMATS[pixelFormat.fourCC] : undefined;
  const isPlain = pixelFormat.flags & PIXEL_FORMAT_FLAGS.RGB && pixelFormat.bitCount > 0;
  if (!dxtFormat && !isPlain) throw new Error('its pixel format is not supported');

  const levels = readLevels(file, header, dxtFormat);
  const kept = fullRes ? levels : levels.slice(Math.min(mipSkip(path), levels.length - 1));
  // Levels share the file's bytes, so the dropped ones would stay in memory with them.
  if (kept.length < levels.length) for (const level of kept) level.data = level.data.slice();
  const { width, height } = kept[0];
  let format: AnyFormat;
  if (!dxtFormat) {
    for (const level of kept) level.data = unpackPixels(level.data, pixelFormat);
    format = pixelFormat.maskA ? THREE.RGBAFormat : THREE.RGBFormat;
  } else if (takesBlocks(kept[0])) {
    format = dxtFormat;
  } else {
    for (const level of kept) level.data = decodeLevel(level, dxtFormat);
    format = THREE.RGBAFormat;
  }
  // Without its smaller levels a texture flickers in the distance.
  if (kept.length > 1 && texture.minFilter === THREE.LinearFilter) texture.minFilter = THREE.LinearMipmapLinearFilter;
  texture.format = format as THREE.CompressedPixelFormat;
  texture.image = { width, height };
  texture.mipmaps = kept;
  texture.path = path;
  texture.needsUpdate = true;
}

/** The levels' bytes in place, largest first. */
function readLevels(file: BinaryReader, header: Header, dxtFormat: THREE.CompressedPixelFormat | undefined): Mipmap[] {
  let { width, height } = header;
  if (width === 0 || height === 0) throw new RangeError('the texture has no size');
  const levels: Mipmap[] = [];
  // More levels than the size allows can only be a damaged count.
  const count = Math.min(header.mipmaps, 1 + Math.floor(Math.log2(Math.max(width, height))));
  for (let i = 0; i < count; i++) {
    const level = new Mipmap(width, height);
    const size = dxtFormat
      ? Math.ceil(width / 4) * Math.ceil(height / 4) * dxtBlockSize(dxtFormat)
      : width * height * Math.ceil(header.pixelFormat.bitCount / 8);
    if (size > file.buffer.length - file.tell()) {
      noteDamage(file, ENDS_EARLY);
      break;
    }
    level.data = file.readUint8Array(size);
    levels.push(level);
    width = Math.max(1, width >>> 1);
    height = Math.max(1, height >>> 1);
  }
  if (levels.length === 0) refuseDamage(file);
  return levels;
}

function mipSkip(path: string): number {
  return FULLSET_PATH.test(path) ? Math.min(qualityMipSkip(), FULLSET_MAX_MIP_SKIP) : qualityMipSkip();
}

/** Opaque for DXT1, as the graphics card shows it. */
function decodeLevel({ data, width, height }: Mipmap, format: THREE.CompressedPixelFormat): Pixels {
  const pixels = decodeDXT(data, width, height, format);
  if (format === THREE.RGB_S3TC_DXT1_Format) for (let i = 3; i < pixels.length; i += 4) pixels[i] = 255;
  return pixels;
}

/** The largest level as a picture for the windows; nothing without one. */
function toCanvas(texture?: SceneTexture | null): HTMLCanvasElement | null {
  const level = texture?.mipmaps?.[0];
  if (!texture || !level) return null;
  const { width, height } = texture.image;
  const pixels = toRGBA(level.data as Pixels, width, height, texture.format);
  if (!pixels) return null;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  canvas.getContext('2d')!.putImageData(new ImageData(pixels, width, height), 0, 0);
  return canvas;
}

function toRGBA(data: Pixels, width: number, height: number, format: AnyFormat): Uint8ClampedArray<ArrayBuffer> | null {
  switch (format) {
    case THREE.RGB_S3TC_DXT1_Format:
    case THREE.RGBA_S3TC_DXT3_Format:
    case THREE.RGBA_S3TC_DXT5_Format:
      return decodeDXT(data, width, height, format);
    case THREE.RGBAFormat:
      return new Uint8ClampedArray(data);
    case THREE.RGBFormat: {
      const pixels = new Uint8ClampedArray(width * height * 4).fill(255);
      for (let from = 0, to = 0; to < pixels.length; to += 4) {
        for (let i = 0; i < 3; i++) pixels[to + i] = data[from++];
      }
      return pixels;
    }
    default:
      console.warn('DDS.toCanvas: unsupported pixel format', format);
      return null;
  }
}

/** The picture of a file at its full size; nothing when it can't be had, and the picture later if it still comes. */
function loadCanvas(path: string, callback: (canvas: HTMLCanvasElement | null) => void): void {
  insist<HTMLCanvasElement>({ arrived: callback, missed: () => callback(null) }, (done, failed) => {
    const show = (texture?: SceneTexture) => {
      let canvas: HTMLCanvasElement | null = null;
      try {
        canvas = toCanvas(texture);
      } catch (error) {
        console.warn(`DDS.loadCanvas: failed to decode ${path}:`, error);
      }
      if (canvas) done(canvas);
      else failed(new Error(`${path} can't be shown`));
    };
    // A canvas shows the holes that a card would fill.
    load(path, show, true, failed, () => true);
  });
}

/** The texture files of the game, for the scene and for the windows. */
export const DDS = {
  MAGIC,
  FLAGS,
  CAPS,
  CAPS2,
  PIXEL_FORMAT_FLAGS,
  PIXEL_FORMAT_FOURCC,
  QUALITY_MIP_SKIP,
  FULLSET_PATH,
  FULLSET_MAX_MIP_SKIP,
  Header,
  Mipmap,
  loadHeader,
  load,
  decodeDXT,
  toCanvas,
  loadCanvas,
  qualityMipSkip,
  detectQualityTier,
  makeFourCC,
  getMaskShift,
  getMaskScale,
};

declare global {
  var DDS: typeof import('./DDS').DDS;
}
globalThis.DDS = DDS;
