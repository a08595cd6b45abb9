import * as THREE from 'three';

/** Narrower or lower than this, a texture stays as it is. */
const SMALLEST = 4;

/** Makes a texture that isn't uploaded yet one size smaller: without its largest level, or with its only one averaged. */
export function shrinkTexture(texture: THREE.CompressedTexture): void {
  const levels = texture.mipmaps;
  if (!levels?.length) return;
  if (levels.length > 1) {
    levels.shift();
  } else {
    const half = averaged(levels[0], texture.format);
    if (!half) return;
    levels[0] = half;
  }
  const { width, height } = levels[0];
  Object.assign(texture.image as object, { width, height });
}

type Level = THREE.CompressedTextureMipmap;

/** The level at half its size, if its pixels are plain bytes and the result is one that can be uploaded. */
function averaged(level: Level, format: THREE.AnyPixelFormat): Level | undefined {
  const channels = format === THREE.RGBAFormat ? 4 : format === THREE.RGBFormat ? 3 : 0;
  const width = level.width >> 1;
  const height = level.height >> 1;
  if (!channels || !level.data || width < SMALLEST || height < SMALLEST) return undefined;
  // Rows are uploaded in steps of four bytes.
  if (channels === 3 && width % 4 !== 0) return undefined;

  const source = level.data as Uint8Array;
  const data = new Uint8Array(width * height * channels);
  const row = level.width * channels;
  let out = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      let at = 2 * y * row + 2 * x * channels;
      for (let channel = 0; channel < channels; channel++, at++) {
        data[out++] = (source[at] + source[at + channels] + source[at + row] + source[at + row + channels] + 2) >> 2;
      }
    }
  }
  return { data, width, height };
}
