/*
 * Runs whole visits to small sample zones against a simulated world whose files arrive when a test
 * says so. Most tests enter a zone, move the viewer with setViewerInfo and look at which chunks
 * are loaded, shown or asked for again. Others damage a file, or leave while files are still under
 * way, to pin down who is called back and what is reported. The rest cover the ground's geometry,
 * the texture sweep and the animations on hidden chunks.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { encodeHeightmap } from '#sampleworld/formats/zones/encodeHeightmap';
import { Effect } from '../effects/Effect';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { CHUNK_RETRY_MS } from './const';
import { MapManager } from './MapManager';
import { tileRotateUvs } from './terrain/tileRotateUvs';
import { enterZone, openWorld, settings } from './testing/openWorld';
import { folderOf } from './testing/testZone';

const ONE = folderOf('ONE');
const MIDDLE = { x: 5200, y: 5200 };

let world: ReturnType<typeof openWorld>;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  world = openWorld();
  // The settings object is shared by the tests, and some change the view distance.
  Object.assign(settings, { viewDistance: 300 });
});

afterEach(() => {
  // The cap is static and holds for all maps, so a value left behind would shorten the view in
  // later tests.
  MapManager.viewDistanceCap = Number.POSITIVE_INFINITY;
  vi.useRealTimers();
});

test('a zone tells the sky, the weather and the sound of itself, and lays its chunks out', () => {
  const tell = vi.fn();
  vi.stubGlobal('Weather', { setZone: tell });
  const map = enterZone(world, new MapManager(), 1);
  expect([...map.chunks.keys()]).toEqual([3232, 3332]);
  expect(map.basePath).toBe(ONE);
  // The picture begins one chunk west of chunk 32, and the place is the middle of that chunk: one
  // and a half chunks in, at 64 pixels each.
  expect(map.worldToMinimap(MIDDLE)).toEqual({ x: 1.5 * 64, y: 1.5 * 64 });
  expect(map.events).toEqual([
    { id: '32_32_1', name: 'shrine', x: 5250, y: 5250, radius: 10 },
    { id: '32_32_2', name: 'well', x: 5270, y: 5270, radius: 5 },
  ]);
  expect(map.warpPoints).toEqual([{ warpId: 7, x: 5210, y: 5190, z: 10 }]);

  const cellar = enterZone(world, new MapManager(), 2);
  expect([...cellar.chunks.keys()], 'whatever the order in the table').toEqual([3232, 3332]);
  expect(cellar.worldToMinimap(MIDDLE)).toBeNull();
  // Each call carries the zone, whether it lies outdoors, and its weather type.
  expect(tell.mock.calls).toEqual([
    [1, true, 7],
    [2, false, 0],
  ]);

  // With no chunks listed, the map lays out a single one, taken from the minimap's start cells or
  // else the centre chunk, and logs an error.
  expect([...enterZone(world, new MapManager(), 3).chunks.keys()], 'a zone that nobody listed').toEqual([3232]);
  expect(console.error).toHaveBeenCalledWith('[MapManager]', expect.stringContaining(folderOf('THREE')));
});

test('events have a rim, and the nearer of two wins', () => {
  const map = enterZone(world, new MapManager(), 1);
  const [shrine, well] = map.events;
  // Exactly 10 m from the middle still counts as on the event. Leaving is judged more loosely: 11
  // m is still inside, 13 m is not.
  expect(map.findEventAt({ x: 5240, y: 5250 })).toBe(shrine);
  expect(map.findEventAt({ x: 5239.9, y: 5250 })).toBeNull();
  expect(map.isStillInsideEvent(shrine, { x: 5239, y: 5250 })).toBe(true);
  expect(map.isStillInsideEvent(shrine, { x: 5237, y: 5250 })).toBe(false);
  // The place lies 1 m from the shrine and about 19 m from this wider well, so both hold it and
  // the distance decides.
  map.events.push({ ...well, x: 5252, radius: 100 });
  expect(map.findEventAt({ x: 5250, y: 5251 })).toBe(shrine);
});

test('what lies within the view distance is shown, the rest is not', () => {
  const map = enterZone(world, new MapManager(), 1, MIDDLE);
  const east = map.chunks.get(3332)!;
  const shown = () => [...map.chunks.values()].filter(({ rootObj }) => rootObj.parent).map(({ name }) => name);
  // Distance is measured to a chunk's edge, not its middle: chunk 32_32 reaches 80 m east of 5200,
  // so 380 m east leaves exactly 300 m. In the last case the cap of 150 beats the setting of 600,
  // and 33_32 stays in view at about 140 m.
  const cases: [name: string, x: number, viewDistance: number, cap: number, visible: string[]][] = [
    ['300 m from its edge', 5200 + 380, 300, Infinity, ['32_32', '33_32']],
    ['a step farther', 5200 + 380.01, 300, Infinity, ['33_32']],
    ['a player who looks farther', 5200 + 380.01, 600, Infinity, ['32_32', '33_32']],
    ['a screen that is hidden', 5200 + 380.01, 600, 150, ['33_32']],
  ];
  for (const [name, x, viewDistance, cap, visible] of cases) {
    settings.viewDistance = viewDistance;
    MapManager.viewDistanceCap = cap;
    const arrived = vi.fn();
    // The callback forces a full pass; without it, a step of one centimetre could be skipped as
    // hardly moving.
    map.setViewerInfo({ x, y: 5200 }, arrived);
    expect(arrived, 'everything was there already').toHaveBeenCalledOnce();
    expect(shown(), name).toEqual(visible);
  }
  expect(east.loadState).toBe(2);
  expect(map.getTerrainHeight(5200, 5230), 'out of sight, but not gone').toBe(10);
});

test('a piece of land appears together with what stands on it', () => {
  const map = new MapManager();
  map.setMap(1, () => map.setViewerInfo(MIDDLE));
  // Files are handed over step by step and the loop stops at the first piece of terrain, which
  // catches the chunk between its ground and its objects.
  while (map.terChunks.length === 0) world.deliver();
  const chunk = map.chunks.get(3232)!;
  expect([chunk.loadState, chunk.rootObj.visible], 'the ground alone').toEqual([1, false]);
  world.settle();
  expect([chunk.loadState, chunk.rootObj.visible]).toEqual([2, true]);
});

test('a viewer who hardly moves costs nothing', () => {
  const map = enterZone(world, new MapManager(), 1, MIDDLE);
  const passes = vi.spyOn(map.chunks.get(3232)!, 'load');
  // Passes with a callback don't record where the viewer was, so this first call without one still
  // streams. The next, 1 m away and at once, is skipped; 20 m is far enough.
  map.setViewerInfo(MIDDLE);
  map.setViewerInfo({ x: 5201, y: 5200 });
  expect(passes).toHaveBeenCalledTimes(1);
  map.setViewerInfo({ x: 5220, y: 5200 });
  expect(passes).toHaveBeenCalledTimes(2);
});

test('a chunk that fails holds nobody up, and is tried again', () => {
  // This is the neighbour's file, not that of the chunk under the viewer, so its failure must not
  // keep the player from entering.
  const path = `${ONE}33_32.IFO`;
  for (const [problem, damaged] of Object.entries({ missing: 404, damaged: new Uint8Array([9, 0, 0, 0]) })) {
    const whole = world.files[path];
    world.files[path] = damaged;
    // A frozen clock puts the retry under the test's control: nothing is asked for again at 0, but
    // it is at CHUNK_RETRY_MS.
    const now = vi.spyOn(performance, 'now').mockReturnValue(0);
    const entered = vi.fn();
    const map = new MapManager();
    map.setMap(1, () => map.setViewerInfo(MIDDLE, entered));
    world.settle();
    expect(entered, problem).toHaveBeenCalledOnce();
    expect(map._chunkLoadedAt(5300, 5200)).toBe(false);
    expect(map.chunks.get(3332)?.rootObj.visible, 'what came of it is shown').toBe(true);

    world.files[path] = whole;
    const count = world.asked.length;
    map.setViewerInfo(MIDDLE);
    expect(world.asked.length, 'not at once').toBe(count);
    now.mockReturnValue(CHUNK_RETRY_MS);
    // The viewer hasn't moved, so this pass also depends on the retry time being no shorter than
    // RESTREAM_INTERVAL.
    map.setViewerInfo(MIDDLE);
    world.settle();
    expect(map._chunkLoadedAt(5300, 5200), problem).toBe(true);
    expect(world.asked.slice(count), 'only what was missing').not.toContain(`${ONE}33_32.HIM`);
    now.mockRestore();
  }
});

test('without the zone, or the ground under their feet, players read what is missing, and can try again', () => {
  const tooFewHeights = encodeHeightmap({ width: 2, height: 2, gridCount: 4, patchSize: 250, map: [0, 0, 0, 0] });
  // The first two files are needed by setMap and are reported by their own path. The last two
  // belong to the chunk under the viewer, which is loaded as a whole and so is reported by its
  // name without an extension.
  const cases: [path: string, damaged: Uint8Array | number, shown: string][] = [
    [`${ONE}ONE.QON`, 404, `${ONE}ONE.QON`],
    [`${ONE}LIST_CNST.QSC`, new Uint8Array([9, 0]), `${ONE}LIST_CNST.QSC`],
    [`${ONE}32_32.TIL`, 404, `${ONE}32_32`],
    [`${ONE}32_32.HIM`, tooFewHeights, `${ONE}32_32`],
  ];
  for (const [path, damaged, shown] of cases) {
    const whole = world.files[path];
    world.files[path] = damaged;
    const entered = vi.fn();
    const map = new MapManager();
    map.setMap(1, () => map.setViewerInfo(MIDDLE, entered));
    world.settle();
    expect(entered, path).not.toHaveBeenCalled();
    expect(world.reported.at(-1), path).toEqual([shown]);

    world.files[path] = whole;
    // The file is whole again, so the retry must finish the interrupted entry and call back once,
    // without a second setMap.
    NeededLoads.retry();
    world.settle();
    expect(entered, path).toHaveBeenCalledOnce();
    expect(world.reported.at(-1)).toEqual([]);
  }

  world.files[`${ONE}ONE.QON`] = 404;
  const abandoned = new MapManager();
  abandoned.setMap(1, () => {});
  world.settle();
  abandoned.removeFromScene();
  expect(world.reported.at(-1), 'a map that is gone misses nothing').toEqual([]);
});

test('what arrives for a zone that is gone changes nothing', () => {
  const map = new MapManager();
  const entered = vi.fn();
  map.setMap(1, entered);
  // The map is left before its tables arrive, so setMap finds it torn down and never calls back.
  map.removeFromScene();
  world.settle();
  expect(entered).not.toHaveBeenCalled();

  const left = new MapManager();
  left.setMap(1, () => left.setViewerInfo(null, entered));
  // Delivers just enough for the layout to be known and the chunks to be asked for, then leaves
  // while they are on their way. The limit of three keeps a zone that never loads from looping
  // forever.
  for (let i = 0; i < 3 && !left.isLoaded; i++) world.deliver();
  left.removeFromScene();
  world.settle();
  expect(entered, 'whoever waits is told all the same').toHaveBeenCalledOnce();
  expect(left.rootObj.getObjectsByProperty('type', 'Mesh')).toEqual([]);
});

test('devices with little memory forget textures that came too late for their map', () => {
  vi.useFakeTimers();
  // One load in flight counts as busy, which must put the sweep off.
  const loader = Object.assign(TORVLoader, { inflight: 1, parseBacklog: () => 0 });
  vi.stubGlobal('APPLE_MOBILE', true);
  const here = new MapManager();
  vi.stubGlobal('GZM', { map: here });
  const arrived = (path: string) =>
    Object.assign(TextureManager.load(path), { mipmaps: [{ data: new Uint8Array(8) }] });
  // Being used by a mesh of the current map is what tells this texture from LATE.DDS, which has
  // arrived but is drawn by nothing. BOAR.DDS lies outside the maps folder, and ON_ITS_WAY.DDS has
  // no pixels yet.
  const drawn = new THREE.MeshBasicMaterial({ map: arrived('3DDATA/MAPS/HERE.DDS') });
  here.rootObj.add(new THREE.Mesh(undefined, drawn));
  arrived('3DDATA/MAPS/LATE.DDS');
  arrived('3DDATA/NPC/BOAR.DDS');
  TextureManager.load('3DDATA/MAPS/ON_ITS_WAY.DDS');

  // Leaving any map schedules the sweep, even one that was never set up.
  new MapManager().removeFromScene();
  vi.advanceTimersByTime(5000);
  expect(world.textures.size, 'the loader is busy').toBe(4);
  loader.inflight = 0;
  vi.advanceTimersByTime(5000);
  expect([...world.textures.keys()]).toEqual([
    '3DDATA/MAPS/HERE.DDS',
    '3DDATA/NPC/BOAR.DDS',
    '3DDATA/MAPS/ON_ITS_WAY.DDS',
  ]);
  expect(vi.getTimerCount()).toBe(0);
});

test('the ground is one mesh for each pair of textures, and follows the heights', () => {
  const map = enterZone(world, new MapManager(), 1);
  const [corner, rest] = map.terChunks.filter(({ name }) => name.startsWith('TER_32_32')) as THREE.Mesh[];
  expect([corner.name, rest.name]).toEqual(['TER_32_32_0', 'TER_32_32_1']);
  // A block has 4 by 4 cells of two triangles, which makes 96 indices. Of the chunk's 16 by 16
  // blocks, one has its own pair of textures and the other 255 share another.
  expect([corner, rest].map(({ geometry }) => geometry.drawRange.count)).toEqual([96, 255 * 96]);
  expect(corner.geometry.index).toBe(rest.geometry.index);
  const { position, uv, uv2, uv3 } = corner.geometry.attributes;
  const read = (attribute: THREE.BufferAttribute | THREE.InterleavedBufferAttribute, vertex: number) =>
    Array.from({ length: attribute.itemSize }, (_, i) => attribute.getComponent(vertex, i));
  // Each block has its own 5 by 5 vertices, 2.5 m apart, so vertex 4 ends the first row, 10 m
  // along.
  expect(read(position, 0)).toEqual([0, 0, 4]);
  expect(read(position, 4)).toEqual([10, 0, 4]);
  expect([read(uv, 4), read(uv2, 4), read(uv3, 4)]).toEqual([
    [1, 1],
    [0, 0],
    [4 / 64, 1],
  ]);
  // The last block of the last group ends at the chunk's north-eastern corner.
  expect(read(rest.geometry.attributes.position, 255 * 25 - 1)).toEqual([160, 160, 10]);
  const upward = corner.geometry.attributes.normal;
  expect(read(upward, 0)).toEqual([0, 0, 1]);
});

test('tiles turn as the maps were painted', () => {
  const turned = [0, 1, 2, 3, 4, 5, 6].map((rotation) => {
    // The two coordinates differ and neither is a half, so a flip of either axis and a swap of
    // both all give different results. Rotation 2 flips the first, 3 the second, 4 both; 5 swaps
    // them, and 6 swaps and then flips the second.
    const { x, y } = tileRotateUvs({ rotation }, { x: 1, y: 0.25 });
    return [x, y];
  });
  expect(turned).toEqual([
    [1, 0.25],
    [1, 0.25],
    [0, 0.25],
    [1, 0.75],
    [0, 0.75],
    [0.25, 1],
    [0.25, 0],
  ]);
});

test('what moves on a chunk rests while it is out of sight, also what arrives meanwhile', () => {
  // Other players may be running already, so counts are taken relative to this one.
  const others = AnimationHandler.count;
  const smoke = new Effect();
  let arrive = () => {};
  vi.stubGlobal('EffectManager', {
    // Holds the effect back until arrive is called, so that it can turn up while its chunk is
    // hidden.
    loadEffect: (_: string, done: (effect: Effect) => void) => (arrive = () => done(smoke)),
  });
  const map = enterZone(world, new MapManager(), 1);
  const playingFrom = (x: number) => {
    map.setViewerInfo({ x, y: MIDDLE.y }, () => {});
    return AnimationHandler.count - others;
  };
  expect([playingFrom(MIDDLE.x), playingFrom(6000)]).toEqual([1, 0]);
  arrive();
  // The smoke that came while the chunk was hidden must stay at rest, then play beside the first
  // animation once the viewer returns, and rest again with it.
  expect([playingFrom(6000), playingFrom(MIDDLE.x), playingFrom(6000)]).toEqual([0, 2, 0]);
  map.removeFromScene();
  expect(AnimationHandler.count).toBe(others);
});
