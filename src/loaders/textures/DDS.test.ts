/*
 * Checks without a real graphics card how texture files become mipmaps: block decoding to exact
 * bytes, the choice of pixel format, the levels dropped by quality, and the handling of damage.
 * Most tests encode a generated picture, sometimes patch bytes of its header or first block, and
 * pass it to the load helper, which delivers it and hands back the filled texture. The renderer is
 * a stub that only answers whether the card takes S3TC blocks.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { encodeTexture, type TextureFormat } from '#sampleworld/formats/textures/encodeTexture';
import { config } from '../../config';
import type { SceneTexture } from '../../platform/scene/SceneTexture';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { serveFiles } from '../testing/serveFiles';
import { DDS } from './DDS';

const DXT1 = THREE.RGB_S3TC_DXT1_Format;
const DXT3 = THREE.RGBA_S3TC_DXT3_Format;
const DXT5 = THREE.RGBA_S3TC_DXT5_Format;

/**
 * The stub reads this at each call, so a test can switch the card between two loads.
 */
let s3tc = true;
const picture = (size: number, alpha = 255) => {
  const data = new Uint8ClampedArray(size * size * 4);
  // The array clamps: from the 65th texel on i is above 255, so red stays at 255 and green at 0.
  for (let i = 0; i < data.length; i += 4) data.set([i, 255 - i, 90, alpha], i);
  return { width: size, height: size, data };
};

beforeEach(() => {
  globalThis.renderer = { supportsCompressedTextureS3TC: () => s3tc } as typeof renderer;
  s3tc = true;
  config.textureQuality = 'high';
});

/**
 * Also checks that the texture handed out at once is empty and is the very object that gets filled
 * later. Gives undefined for a file that can't be shown, and throws if the callback was never
 * called.
 */
function load(file: Uint8Array, path = 'A.DDS', fullRes?: boolean): SceneTexture | undefined {
  const files = serveFiles({ [path]: file });
  const arrived = vi.fn<(texture?: SceneTexture) => void>();
  const texture = DDS.load(path, arrived, fullRes);
  expect([texture.mipmaps, texture.version]).toEqual([[], 0]);
  files.deliver();
  const [answer] = arrived.mock.lastCall!;
  if (answer) expect(answer).toBe(texture);
  return answer;
}

/** A block with these colours, whose first row takes codes 0 to 3. */
const colours = (c0: number, c1: number) => [c0, c0 >> 8, c1, c1 >> 8, 0b11100100, 0, 0, 0];
/**
 * Takes the first 16 bytes of a decoded 4 x 4 block as four RGBA texels.
 */
const firstRow = (block: number[], format: THREE.CompressedPixelFormat) =>
  [0, 4, 8, 12].map((at) => Array.from(DDS.decodeDXT(new Uint8Array(block), 4, 4, format).slice(at, at + 4)));

test('decodes blocks to the very byte', () => {
  const [black, red, grey] = [0x0000, 0xf800, 0x8410];
  const clear = new Array(8).fill(0);
  expect(firstRow(colours(red, black), DXT1)).toEqual([
    [255, 0, 0, 255],
    [0, 0, 0, 255],
    [170, 0, 0, 255],
    [85, 0, 0, 255],
  ]);
  // With the lesser colour first there is a hole, and halves go to the even neighbour.
  expect(firstRow(colours(black, red), DXT1).slice(2)).toEqual([
    [128, 0, 0, 255],
    [0, 0, 0, 0],
  ]);
  // Equal colours count as the form with a hole too, since the test is c0 <= c1.
  expect(firstRow(colours(grey, grey), DXT1)[3]).toEqual([0, 0, 0, 0]);
  // The low half of each byte comes first, so 0x10 and 0xf2 give 0, 1, 2 and 15, times 17: 0, 17,
  // 34 and 255. Here black before red makes no hole, because only DXT1 blocks may have one.
  expect(firstRow([0x10, 0xf2, ...clear.slice(2), ...colours(black, red)], DXT3)).toEqual([
    [0, 0, 0, 0],
    [255, 0, 0, 17],
    [85, 0, 0, 34],
    [170, 0, 0, 255],
  ]);
  const alphas = (a0: number, a1: number) => {
    // Read from the lowest bit up, three bits at a time, these bytes hold the codes 0 to 7 in
    // order, so the result lists the whole alpha table.
    const codes = [0b10001000, 0b11000110, 0b11111010];
    const texels = DDS.decodeDXT(new Uint8Array([a0, a1, ...codes, ...clear, 0, 0, 0]), 4, 2, DXT5);
    return Array.from(texels.filter((_, i) => i % 4 === 3));
  };
  // Mixed values are cut, not rounded: 6 * 255 / 7 is 218.57 and becomes 218.
  expect(alphas(255, 0)).toEqual([255, 0, 218, 182, 145, 109, 72, 36]);
  expect(alphas(0, 255)).toEqual([0, 255, 51, 102, 153, 204, 0, 255]);
  // A 6 x 6 picture needs four blocks, 32 bytes; the missing 24 count as zero and the surplus
  // texels of the edge blocks are left out.
  expect(DDS.decodeDXT(new Uint8Array(8), 6, 6, DXT1).length).toBe(6 * 6 * 4);
});

test.each<[TextureFormat, number, number]>([
  ['DXT1', DXT1, 255],
  ['DXT5', DXT5, 128],
  ['RGBA', THREE.RGBAFormat, 128],
  ['RGB', THREE.RGBFormat, 255],
])('%s goes to the graphics card without a copy', (format, code, alpha) => {
  const files = encodeTexture(picture(16, alpha), format);
  const texture = load(files)!;
  expect([texture.format, texture.image, texture.version]).toEqual([code, { width: 16, height: 16 }, 1]);
  expect(texture.mipmaps.map(({ width }) => width)).toEqual([16, 8, 4, 2, 1]);
  // One buffer as long as the file shows that the levels are views into it, even after plain
  // pixels were unpacked.
  const buffers = new Set(texture.mipmaps.map(({ data }) => data.buffer));
  expect([...buffers].map(({ byteLength }) => byteLength)).toEqual([files.length]);
});

test('a card without DXT gets pixels, solid ones for DXT1 even where the block has holes', () => {
  s3tc = false;
  const file = encodeTexture(picture(4), 'DXT1', { mipmaps: false });
  // Offset 128 is the end of the header, so this replaces the first block with one whose texels
  // are all holes.
  file.set([0, 0, 255, 255, 255, 255, 255, 255], 128);
  const texture = load(file)!;
  expect(texture.format).toBe(THREE.RGBAFormat);
  expect(Array.from(texture.mipmaps[0].data.slice(0, 4))).toEqual([0, 0, 0, 255]);
  s3tc = true;
  expect(load(encodeTexture(picture(6), 'DXT1'))!.format, 'no card takes a size that is no whole block').toBe(
    THREE.RGBAFormat,
  );
});

test('the tier drops the largest levels, but never the last, and fewer of whole costumes', () => {
  const file = encodeTexture(picture(32));
  const width = (...args: [path?: string, fullRes?: boolean]) => load(file, ...args)!.image.width;
  expect(width()).toBe(32);
  config.textureQuality = 'low';
  // Two levels go at this tier, 32 to 8; fullRes keeps all, and the FullSet folder, matched in any
  // case, limits the loss to one level, 32 to 16.
  expect([width(), width('A.DDS', true), width('X/FullSet/A.DDS')]).toEqual([8, 32, 16]);
  const { data } = load(file)!.mipmaps[0];
  expect(data.buffer.byteLength, 'the dropped levels leave the memory').toBe(data.length);
  // With a single level the skip is cut to 0, so the full size stays.
  expect(load(encodeTexture(picture(32), 'auto', { mipmaps: false }))!.image.width).toBe(32);
});

test('widens the channels of any layout', () => {
  expect([0xf800, 0x7e0, 0xff, 1].map((mask) => [DDS.getMaskShift(mask), DDS.getMaskScale(mask)])).toEqual([
    [11, 8],
    [5, 4],
    [0, 1],
    [0, 256],
  ]);
  const file = encodeTexture(picture(1), 'RGBA', { mipmaps: false });
  const view = new DataView(file.buffer);
  const layout = [16, 0x7c00, 0x3e0, 0x1f, 0x8000];
  // Offset 88 holds the bit count, followed by the masks for red, green, blue and alpha.
  for (let i = 0; i < 5; i++) view.setUint32(88 + 4 * i, layout[i], true);
  // Red 31 times 8 gives 248 and green 1 times 8 gives 8; the single alpha bit must come out as
  // 255.
  view.setUint16(128, 0b1_11111_00001_00000, true);
  expect(Array.from(load(file)!.mipmaps[0].data)).toEqual([248, 8, 0, 255]);
});

test('a texture that lost its last byte keeps its larger levels, and says so', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // The levels take 64, 16, 16 and 16 bytes, so the last one finds only 15 and is left out.
  const texture = load(encodeTexture(picture(8), 'DXT5').slice(0, -1), 'CUT.DDS');
  expect(texture?.mipmaps.map(({ width }) => width)).toEqual([8, 4, 2]);
  expect(warn).toHaveBeenLastCalledWith(expect.stringContaining('CUT.DDS is damaged'));
});

test('damage ends in a texture or in none', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const empty = encodeTexture(picture(8), 'RGB');
  new DataView(empty.buffer).setUint32(88, 0, true);
  expect(load(empty), 'pixels of no bits would fill the card with nothing').toBeUndefined();
  for (const format of ['DXT5', 'RGB'] as const) {
    checkDamagedFiles({
      file: encodeTexture(picture(8), format),
      // DDS.load reports an unreadable file by calling back without a texture, which is turned
      // into a failure here.
      load: (path, callback, errorCallback) =>
        DDS.load(path, (texture) => (texture ? callback(texture) : errorCallback(0))),
    });
  }
});
