/** Puts the levels of a texture that is given as bytes on the graphics card. */
import * as THREE from 'three';
import { decodeDXT, dxtBlockSize } from '#src/loaders/textures/decodeDXT';

export interface Level {
  data: ArrayBufferView & ArrayLike<number>;
  width: number;
  height: number;
}

const BC_FORMATS: Readonly<Record<number, GPUTextureFormat | undefined>> = {
  [THREE.RGB_S3TC_DXT1_Format]: 'bc1-rgba-unorm',
  [THREE.RGBA_S3TC_DXT3_Format]: 'bc2-rgba-unorm',
  [THREE.RGBA_S3TC_DXT5_Format]: 'bc3-rgba-unorm',
};
/** Texels along the side of a block. */
const BLOCK = 4;

export const PLAIN_FORMAT = 'rgba8unorm';

/** Blocks stay blocks if the device takes them, and the texture ends with whole ones. */
export function gpuFormatOf(format: number, { width, height }: Level, bc: boolean): GPUTextureFormat {
  return (bc && width % BLOCK === 0 && height % BLOCK === 0 && BC_FORMATS[format]) || PLAIN_FORMAT;
}

export function writeLevels(queue: GPUQueue, texture: GPUTexture, levels: readonly Level[], format: number): void {
  levels.forEach((level, mipLevel) => {
    const { width, height } = level;
    if (texture.format === PLAIN_FORMAT) {
      const pixels = toRGBA(level, format) as Uint8Array<ArrayBuffer>;
      queue.writeTexture({ texture, mipLevel }, pixels, { bytesPerRow: 4 * width }, [width, height]);
      return;
    }
    // The smallest levels are written as whole blocks too.
    const across = Math.ceil(width / BLOCK);
    const down = Math.ceil(height / BLOCK);
    const bytesPerRow = across * dxtBlockSize(format as THREE.CompressedPixelFormat);
    const blocks = level.data as Uint8Array<ArrayBuffer>;
    queue.writeTexture({ texture, mipLevel }, blocks, { bytesPerRow }, [across * BLOCK, down * BLOCK]);
  });
}

function toRGBA({ data, width, height }: Level, format: number): ArrayBufferView {
  if (BC_FORMATS[format]) return decodeDXT(data, width, height, format as THREE.CompressedPixelFormat);
  return format === THREE.RGBFormat ? expandToRGBA(data, width * height) : data;
}

function expandToRGBA(rgb: ArrayLike<number>, texels: number): Uint8Array {
  const pixels = new Uint8Array(4 * texels).fill(255);
  for (let i = 0; i < 3 * texels; i++) pixels[i + Math.floor(i / 3)] = rgb[i];
  return pixels;
}
