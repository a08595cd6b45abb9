/*
 * Pins down how `AnimationHandler` runs its players within a frame, and that a lazy `WorldScene`
 * agrees with a full update. The lazy switch is static, so it is reset after each test. The scene
 * test applies its steps one after another to the same nodes, and compares the matrices after
 * each.
 */
import * as THREE from 'three';
import { afterEach, expect, test } from 'vitest';
import { AnimationHandler, type Player } from './AnimationHandler';
import { WorldScene } from './WorldScene';

afterEach(() => {
  WorldScene.__tbLazyWorld = false;
});

test('players advance in order of registration, and may come and go meanwhile', () => {
  const log: string[] = [];
  const player = (name: string, onUpdate = () => {}): Player => ({
    resetBlendWeights: () => log.push(`reset ${name}`),
    update: (delta) => {
      log.push(`${name} ${delta}`);
      onUpdate();
    },
  });
  const late = player('late');
  const stopped = player('stopped');
  const first = player('first', () => {
    AnimationHandler.stop(first);
    AnimationHandler.stop(stopped);
    AnimationHandler.play(late);
  });
  const last = player('last');
  // `last` is registered twice, yet must be reset and updated once per frame.
  for (const each of [first, stopped, last, last]) AnimationHandler.play(each);

  AnimationHandler.update(0.5);
  // Players already registered are all reset before the first update. `first` stops `stopped`
  // before its turn, and `late` joins within the same frame with a delta of 0.
  expect(log.splice(0)).toEqual([
    'reset first',
    'reset stopped',
    'reset last',
    'first 0.5',
    'last 0.5',
    'reset late',
    'late 0',
  ]);
  AnimationHandler.update(0.25);
  expect(log).toEqual(['reset last', 'reset late', 'last 0.25', 'late 0.25']);
});

test('players that start each other without end let the frame go on', () => {
  let running: Player;
  let started = 0;
  const start = () => {
    // A handler that followed the chain for ever would hang the test; this makes it fail instead.
    if (++started > 100) throw new Error('The frame never ends');
    running = { resetBlendWeights() {}, update: handOver };
    AnimationHandler.play(running);
  };
  const handOver = () => {
    AnimationHandler.stop(running);
    start();
  };
  start();
  AnimationHandler.update(0.5);
  AnimationHandler.stop(running!);
  // One is started by hand, so 4 means that three players in a row were updated in the single
  // frame.
  expect(started, 'what a newcomer starts is posed too').toBeGreaterThan(3);
});

test('a lazy scene ends up with the world matrices of a full update', () => {
  const scene = new WorldScene();
  const parent = new THREE.Group();
  const child = new THREE.Object3D();
  const camera = new THREE.PerspectiveCamera();
  const still = new THREE.Object3D();
  scene.add(parent, still);
  parent.add(child);
  child.add(camera);
  child.position.set(0, 1, 0);

  const steps: Record<string, () => void> = {
    'the first update': () => {},
    'a moved parent': () => parent.position.set(5, 0, 0),
    'a turned child': () => child.rotation.set(0, 0, 1),
    'a parent that moved while its child was away': () => {
      // The parent gets a new stamp while the child is away; the stamp that the child remembers
      // then differs, so it is computed again on its return.
      parent.remove(child);
      parent.scale.setScalar(2);
      scene.updateMatrixWorld();
      parent.add(child);
    },
    'a new parent': () => still.add(child),
    'a pose that somebody already asked for': () => {
      // This brings the world matrix of `still` up to date, but not the child's. The lazy update
      // compares poses, not matrices, so it still notices the move.
      still.position.set(0, 0, 9);
      still.updateWorldMatrix(true, false);
    },
    'a matrix set by hand': () => {
      child.matrixAutoUpdate = false;
      child.matrix.makeTranslation(1, 2, 3);
      // With `matrixAutoUpdate` off the pose is not compared, so this flag alone makes the lazy
      // update take up the new matrix.
      child.matrixWorldNeedsUpdate = true;
    },
  };
  for (const [name, change] of Object.entries(steps)) {
    WorldScene.__tbLazyWorld = true;
    change();
    scene.updateMatrixWorld();
    // `toArray` copies the numbers, so the full update below can't overwrite them.
    const lazy = [parent, child, camera, still].map((node) => node.matrixWorld.toArray());
    const view = camera.matrixWorldInverse.toArray();
    WorldScene.__tbLazyWorld = false;
    scene.updateMatrixWorld(true);
    expect(lazy, name).toEqual([parent, child, camera, still].map((node) => node.matrixWorld.toArray()));
    expect(view, name).toEqual(camera.matrixWorldInverse.toArray());
  }

  WorldScene.__tbLazyWorld = true;
  scene.updateMatrixWorld();
  // Computing the matrix again would put back an x of 0, so the 77 shows whether that happened.
  still.matrixWorld.elements[12] = 77;
  scene.updateMatrixWorld();
  expect(still.matrixWorld.elements[12], 'nothing moved, nothing computed').toBe(77);
});
