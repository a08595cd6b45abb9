/*
 * Runs the egg event's world against a small fake map and checks what players would see, what can
 * be pressed and what is left behind. The helper `arena` fills the global `DragonEgg` state and
 * returns the handles that a test drives: `layOut` delivers the route, and `frameAfter` moves the
 * clock and then syncs the world once. Nothing moves between those calls, so the order of calls in
 * a test is its timeline. The burst list and the spark texture are shared by the whole module, so
 * the tests that build a world end by clearing it or by leaving its map.
 */
import * as THREE from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { ESCORT_ROUTE } from '#sampleworld/tables/zones/escortRoute';
import '../../gamedata/escorts/DragonEgg';
import type { EscortState } from '../../gamedata/escorts/DragonEgg';
import { EGG, EGG_FX, GUARD } from '../../net/packets/game/escorts/dragonEgg';
import { DragonEggModel } from './DragonEggModel';
import { DragonEggWorld } from './DragonEggWorld';
import { liveBursts } from './props/Burst';
import { spark } from './props/materials';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * Only `Date` is faked, as the frames here are timed by it. `DragonEgg` outlives a test, so it is
 * reset before `state` is laid over the defaults.
 */
function arena(state: Partial<EscortState> = {}) {
  vi.useFakeTimers({ toFake: ['Date'] });
  const eggRequestLayout = vi.fn();
  vi.stubGlobal('netGame', { eggRequestLayout });
  vi.stubGlobal('MC', null);
  const neighbour = { loadState: 2 };
  const lateParts: THREE.Object3D[] = [];
  const map = {
    mapIdx: 100,
    rootObj: new THREE.Object3D(),
    chunks: new Map([[0, neighbour]]),
    lateParts,
    getTerrainHeight: () => 10,
    // The height tells which floor was found: 10 is bare terrain, 40 the neighbour's floor once
    // loaded, and each late part adds 1.
    findHighPoint: () => (neighbour.loadState === 2 ? 40 + lateParts.length : 10),
  };
  const world = new DragonEggWorld();
  DragonEgg.reset();
  DragonEgg.updateState({
    active: true,
    registered: true,
    phase: 3,
    phaseEndsAt: 0,
    serverNow: 0,
    eventId: 1,
    eggState: EGG.RESTING,
    eggPos: ESCORT_ROUTE.altar,
    lureMask: 0,
    guardState: 0,
    ...state,
  });
  const frameAfter = (ms: number) => {
    vi.setSystemTime(Date.now() + ms);
    world.sync(map, DragonEgg);
  };
  // Event 1 and map 100 match the state and the map above.
  const layOut = () => DragonEgg.setLayout({ ...ESCORT_ROUTE, eventId: 1, arenaMap: 100 });
  return { world, map, neighbour, frameAfter, layOut, eggRequestLayout };
}

test('the layout is asked for sparingly; what happened long before it came never plays; all goes with the map', () => {
  const { world, map, frameAfter, layOut, eggRequestLayout } = arena({ lureMask: 1, guardState: GUARD.BLOCKING });
  const happen = (kind: number) => world.onFx({ kind, objectIdx: 0, pos: ESCORT_ROUTE.altar, value: 0 });
  // Five seconds old by the time the layout comes, while the two effects further down are reported
  // in the same instant as it.
  happen(EGG_FX.SPAWN);
  for (let i = 0; i < 5; i++) frameAfter(1000);
  expect(eggRequestLayout).toHaveBeenCalledTimes(2);
  happen(EGG_FX.BRIDGE_BUILT);
  happen(EGG_FX.SWITCH_OFF);
  layOut();
  frameAfter(16);
  expect(liveBursts).toHaveLength(2);
  // The layout belongs to map 100, so the next sync has to take everything down, including the
  // texture that the props share.
  map.mapIdx = 2;
  frameAfter(16);
  expect([map.rootObj.children, liveBursts, spark.texture]).toEqual([[], [], null]);
});

test('a chunk that never comes holds nothing up for good, and what stood on the lava rises with each late floor', () => {
  const { world, map, neighbour, frameAfter, layOut } = arena();
  neighbour.loadState = 1;
  layOut();
  frameAfter(16);
  const nest = world.built!.stations.nest.rootObj;
  expect(nest.visible).toBe(false);
  // The wait for the chunk has run out, so the nest shows on the terrain at 10 although the
  // neighbour is still loading.
  frameAfter(3100);
  expect([nest.visible, nest.position.z]).toEqual([true, 10]);
  const heights = () => [nest, world.built!.egg.model.rootObj].map(({ position }) => position.z);
  neighbour.loadState = 2;
  frameAfter(400);
  // The egg rests 0.35 above the nest's foot, and both must be lifted together.
  expect(heights()).toEqual([40, 40.35]);
  map.lateParts.push(new THREE.Object3D());
  frameAfter(400);
  expect(heights()).toEqual([41, 41.35]);
  world.clear();
});

test.each([
  ['the egg', {}, [5200, 5100], false, 'egg'],
  ['beside it', {}, [5201.5, 5100], false, undefined],
  ['beside it, with a finger', {}, [5201.5, 5100], true, 'egg'],
  ['a switch', {}, [5224, 5138], false, 'switch'],
  ['a switch, as the carrier', { role: 2 }, [5224, 5138], false, undefined],
  ['a fruit', { guardState: GUARD.BLOCKING }, [5176, 5187], false, 'lure'],
  ['a fruit that is gone', { guardState: GUARD.BLOCKING, lureMask: 1 }, [5176, 5187], false, undefined],
] as const)('a press on %s', (_, state, [x, y], isTouch, kind) => {
  const { world, frameAfter, layOut } = arena(state);
  layOut();
  frameAfter(16);
  // Starts above the floor at 40 and looks straight down, so x and y alone decide what is hit.
  const fromAbove = new THREE.Raycaster(new THREE.Vector3(x, y, 60), new THREE.Vector3(0, 0, -1));
  expect(world.pick(fromAbove, isTouch)?.kind).toBe(kind);
  world.clear();
});

test('eggs share one shape, which is asked for again after a failure; a disposed one gets none', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const shape = { positions: [0, 0, 0], normals: [0, 0, 1], uvs: [0, 0], indices: [0, 0, 0] };
  // The first request fails and the second brings a single triangle. Three models are made, yet no
  // more answers than these two are prepared.
  vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new Error('down')).mockResolvedValueOnce(Response.json(shape));
  const [gone, one, other] = [new DragonEggModel(), new DragonEggModel(), new DragonEggModel()];
  gone.dispose();
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  await expect.poll(() => one.mesh).not.toBeNull();
  expect([gone.mesh, other.mesh!.geometry]).toEqual([null, one.mesh!.geometry]);
  for (const egg of [one, other]) egg.dispose();
});
