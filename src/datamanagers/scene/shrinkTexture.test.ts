/*
 * Checks both ways to make a texture smaller: averaging the only level, with its rounding, and
 * dropping the largest of several.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { shrinkTexture } from './shrinkTexture';

const level = (size: number, data = new Uint8Array(size * size * 4)) => ({ width: size, height: size, data });

test('averages each channel of four pixels to the nearest whole number', () => {
  const pixels = new Uint8Array(8 * 8 * 4);
  const put = (x: number, y: number, channel: number, values: number[]) => {
    // Here x and y are a pixel of the result, and i picks one of the four source pixels under it.
    // For (3, 2) and i = 3 that is column 7 of row 5.
    for (const [i, value] of values.entries()) pixels[((2 * y + (i >> 1)) * 8 + 2 * x + (i & 1)) * 4 + channel] = value;
  };
  // Two is added before the division by four: a sum of 2 gives 1, a sum of 1 gives 0, and 1019
  // gives 255.
  put(0, 0, 0, [0, 0, 0, 2]);
  put(0, 0, 1, [0, 0, 0, 1]);
  put(3, 2, 3, [255, 255, 255, 254]);
  const texture = new THREE.CompressedTexture([level(8, pixels)], 8, 8, THREE.RGBAFormat as never);
  shrinkTexture(texture);
  const { data } = texture.mipmaps![0] as { data: Uint8Array };
  expect([...data.subarray(0, 4)]).toEqual([1, 0, 0, 0]);
  expect([...data.subarray((2 * 4 + 3) * 4, (2 * 4 + 4) * 4)]).toEqual([0, 0, 0, 255]);
});

test('drops the largest of several levels', () => {
  const texture = new THREE.CompressedTexture([level(16), level(8), level(4)], 16, 16, THREE.RGBA_S3TC_DXT5_Format);
  shrinkTexture(texture);
  expect([texture.mipmaps!.length, texture.image.width]).toEqual([2, 8]);
});
