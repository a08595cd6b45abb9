/*
 * Renders whole zones with a real WebGL renderer, to check what the simulated tests cannot:
 * graphics memory and draw calls. The first test enters and leaves zones in turn and compares the
 * renderer's counts, the running animation players and the cached textures between visits. The
 * second points the camera at several places and compares the draw calls with the scenery's own
 * update switched on and off.
 */
import * as THREE from 'three';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AnimationHandler, type Player } from '../platform/scene/AnimationHandler';
import type { Scenery } from '../platform/scene/Scenery';
import { MapManager } from './MapManager';
import { enterZone, openWorld } from './testing/openWorld';

const renderer = new THREE.WebGLRenderer();
const camera = new THREE.PerspectiveCamera(60, 2, 0.1, 1000);
const players = new Set<Player>();

beforeAll(() => {
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  // The real functions are taken before the spies replace them, or the spies would call
  // themselves. They return nothing, so the part after ?? runs and keeps the set in step with what
  // plays.
  const { play, stop } = AnimationHandler;
  vi.spyOn(AnimationHandler, 'play').mockImplementation((player) => play(player) ?? players.add(player));
  vi.spyOn(AnimationHandler, 'stop').mockImplementation((player) => stop(player) ?? players.delete(player));
});
beforeEach(() => {
  // Up must be set before lookAt, which uses it to orient the camera; in these maps z is the
  // height.
  camera.up.set(0, 0, 1);
  camera.position.set(5200, 5150, 40);
  camera.lookAt(5200, 5200, 10);
});
// Browsers allow few live WebGL contexts, so this one is given up at the end.
afterAll(() => renderer.forceContextLoss());

/** An effect that plays until it is stopped. */
function playSmoke(_path: string, callback: (effect: object) => void): void {
  const player = { resetBlendWeights() {}, update() {} };
  const [rootObj, rootObj2] = [new THREE.Object3D(), new THREE.Object3D()];
  const play = () => AnimationHandler.play(player);
  callback({ rootObj, rootObj2, play, setResting() {}, stop: () => AnimationHandler.stop(player) });
}

test('zones come and go, and leave nothing behind', () => {
  const world = openWorld();
  EffectManager.loadEffect = playSmoke as never;
  const visit = (zone: number) => {
    const map = enterZone(world, new MapManager(), zone);
    map.addToScene();
    map.update(0.1);
    AnimationHandler.update(0.1);
    renderer.render(scene, camera);
    const { geometries, textures } = renderer.info.memory;
    // Counted while the zone is still in the scene and drawn; left() counts again after it has
    // gone.
    const inUse = { geometries, textures, players: players.size, cached: world.textures.size };
    // Somebody who walked away has left a chunk out of sight.
    map.setViewerInfo({ x: 6000, y: 5200 }, () => {});
    map.removeFromScene();
    return inUse;
  };
  const left = () => {
    const { geometries, textures } = renderer.info.memory;
    return { geometries, textures, players: players.size, cached: world.textures.size, nodes: scene.children.length };
  };

  const first = visit(1);
  expect(first).toMatchObject({ players: 2 });
  // The first visit sets the baseline, since what is shared between zones may stay loaded. Later
  // visits must not add to it.
  const afterFirst = left();
  expect(afterFirst.geometries).toBe(0);
  for (const zone of [2, 1, 2, 1]) visit(zone);
  expect(left()).toEqual(afterFirst);
  expect(visit(1), 'the zone is built anew from intact parts').toEqual(first);
});

test('whatever is in sight is drawn, and nothing else is looked at', () => {
  const map = enterZone(openWorld(), new MapManager(), 1);
  map.addToScene();
  const { rootObj } = map.chunks.get(3232)! as { rootObj: Scenery };
  const drawn = () => {
    renderer.render(scene, camera);
    return renderer.info.render.calls;
  };
  const counts: number[] = [];
  for (const [x, y] of [
    [5200, 5200],
    [5230, 5200],
    [5200, 5100],
    [5260, 5150],
  ]) {
    camera.lookAt(x, y, 10);
    const calls = drawn();
    Object.assign(rootObj, { autoUpdate: false });
    expect(calls, `towards ${x}, ${y}`).toBe(drawn());
    Object.assign(rootObj, { autoUpdate: true });
    counts.push(calls);
  }
  // Equal draw calls would prove little if all four views showed the same things.
  expect(new Set(counts).size, 'the views differ').toBeGreaterThan(1);

  camera.lookAt(5200, 5200, 10);
  // Nothing is rendered before the update below, so the camera's matrices must be brought up to
  // date by hand after lookAt.
  camera.updateMatrixWorld();
  rootObj.update(camera);
  expect(rootObj.children.length, 'for the renderer').toBeLessThan(rootObj.children.length);
  map.removeFromScene();
});
