/*
 * Checks how the manager hands out textures, shares them, fills them late and replaces failed
 * files, without any real file. A stub of DDS.load puts each request into `loads`, and a test then
 * decides when and how that request ends by calling `arrive` or `failed`. Requests are told apart
 * by their place in `loads`, so the order in which the manager asks matters. Globals and the
 * manager are made anew before each test.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SceneTexture } from '../../platform/scene/SceneTexture';
import { _TextureManager } from './TextureManager';

interface Load {
  path: string;
  fullRes?: boolean;
  failed?: (status?: number) => void;
  /** The file arrives, with one level of this size, or in a format that nobody can draw. */
  arrive(width?: number, height?: number, format?: THREE.AnyPixelFormat): void;
}

let loads: Load[];
let manager: _TextureManager;
const reported = vi.fn();

beforeEach(() => {
  loads = [];
  reported.mockClear();
  vi.stubGlobal('APPLE_MOBILE', false);
  vi.stubGlobal('LowTextures', {
    // Only paths that begin with "small" have a smaller copy; the others go straight to the full
    // file.
    lowPathFor: (path: string) => (path.startsWith('small') ? `low/${path}` : null),
    reportFailure: reported,
  });
  vi.stubGlobal('DDS', {
    load(path: string, callback: (texture?: SceneTexture) => void, fullRes?: boolean, failed?: () => void) {
      const texture = new SceneTexture([], 0, 0);
      const arrive: Load['arrive'] = (width, height = width, format = THREE.RGBAFormat) => {
        // Without a size the callback gets no texture, which is how a file that can't be used is
        // told from one that is missing.
        if (!width || !height) return callback();
        const data = new Uint8Array(width * height * 4);
        Object.assign(texture, { mipmaps: [{ width, height, data }], image: { width, height }, format, path });
        callback(texture);
      };
      loads.push({ path, fullRes, failed, arrive });
      return texture;
    },
  });
  manager = new _TextureManager();
});

afterEach(() => vi.unstubAllGlobals());

test('one texture and one download for a path, whichever its slashes', () => {
  const callback = vi.fn();
  const texture = manager.load('a\\b.dds');
  expect(manager.load('a/b.dds', callback)).toBe(texture);
  // A known texture calls back within the call and without an argument, though nothing has arrived
  // yet.
  expect(callback).toHaveBeenCalledExactlyOnceWith();
  expect(manager.load('a/B.dds')).not.toBe(texture);
  // The loader gets the path as it was first written; only the key in the cache is normalised.
  // Case counts, so B is a second download.
  expect(loads.map((load) => load.path)).toEqual(['a\\b.dds', 'a/B.dds']);
});

test.for(['missing', 'unusable'])('a %s small copy gives way to the full file, in the same texture', (trouble) => {
  const callback = vi.fn();
  const texture = manager.load('small.dds', callback);
  // Set by a user of the texture before the file is there. The full file arrives in another
  // texture with the default wrapping, which must not overwrite this.
  texture.wrapS = texture.wrapT = THREE.ClampToEdgeWrapping;
  const [copy] = loads;
  expect(copy).toMatchObject({ path: 'low/small.dds', fullRes: true });
  if (trouble === 'unusable') copy.arrive();
  // In the unusable case this is the second sign of trouble for the same copy, and it must start
  // neither another download nor another report.
  copy.failed!();

  // Pixels moved into a texture that was perhaps drawn already are uploaded only if its version
  // goes up.
  const before = texture.version;
  loads[1].arrive(32, 16);
  expect(loads).toHaveLength(2);
  expect(loads[1]).toMatchObject({ path: 'small.dds', fullRes: undefined });
  expect(reported).toHaveBeenCalledExactlyOnceWith('small.dds');
  expect(callback).toHaveBeenCalledExactlyOnceWith(texture);
  expect(texture).toMatchObject({
    image: { width: 32, height: 16 },
    path: 'small.dds',
    wrapS: THREE.ClampToEdgeWrapping,
  });
  expect(texture.version).toBeGreaterThan(before);
});

test.for<[what: string, fail: (load: Load) => void]>([
  ['met a dead line', (load) => load.failed!(0)],
  ['came damaged', (load) => load.arrive()],
])('a file that %s is asked for again, and fills the texture that was handed out', ([, fail]) => {
  vi.useFakeTimers();
  const texture = manager.load('a.dds');
  manager.load('of a land that is left by then.dds');
  for (const load of loads) fail(load);
  expect(manager.isLoading).toBe(false);
  // Stands for a map that is torn down: what is no longer in the cache under its key isn't asked
  // for again.
  manager._cachedTextures.delete('of a land that is left by then.dds');
  vi.runAllTimers();
  vi.useRealTimers();
  expect(loads.slice(2).map(({ path }) => path)).toEqual(['a.dds']);
  // This try has a texture of its own, whose content has to end up in the one handed out at first.
  loads[2].arrive(32, 16);
  expect(texture).toMatchObject({ image: { width: 32, height: 16 }, wrapS: THREE.RepeatWrapping });
});

// An only level is halved if it stays at least 4 wide and high: 6 would give 3. RGB rows must also
// fill whole steps of four bytes: 12 pixels would become 6, or 18 bytes, while as RGBA they make
// 24. Compressed blocks can't be averaged.
test.for<[width: number, height: number, format: THREE.AnyPixelFormat, shrunk: string]>([
  [8, 8, THREE.RGBFormat, '4x4'],
  [6, 6, THREE.RGBFormat, '6x6'],
  [12, 8, THREE.RGBFormat, '12x8'],
  [12, 8, THREE.RGBAFormat, '6x4'],
  [16, 16, THREE.RGB_S3TC_DXT1_Format, '16x16'],
])('with two screens, a texture of %i x %i pixels (format %i) becomes %s', ([width, height, format, shrunk]) => {
  // The flag counts at the time of the request, so turning it off before the file arrives changes
  // nothing.
  manager.shrinkNewTextures = true;
  const texture = manager.load('a.dds');
  manager.shrinkNewTextures = false;
  loads[0].arrive(width, height, format);
  const sizes = [texture.image, texture.mipmaps![0]].map((size) => `${size.width}x${size.height}`);
  expect(sizes).toEqual([shrunk, shrunk]);
});
