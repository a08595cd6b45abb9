/*
 * Runs an item's pawn through its drop, with a stubbed `GDM` and time moved by hand. `drop` leaves
 * the thing a quarter of the way through its fall; one test then ends the motion in a single long
 * step, the other destroys the pawn in mid-air.
 */
import * as THREE from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { DataManager } from '../datamanagers/DataManager';
import { Effect } from '../effects/Effect';
import { CHANNEL_TYPE } from '../loaders/models/MotionChannel';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { ItemPawn } from './ItemPawn';

afterEach(() => vi.unstubAllGlobals());

/** A thing that glitters, and falls from two metres in a fifth of a second. */
function drop() {
  const glitter = new Effect();
  const model = Object.assign(new THREE.Object3D(), { __effects: [glitter] });
  const frames = [2, 1, 0].map((z) => new THREE.Vector3(0, 0, z));
  const data = new DataManager();
  data.provide('fielditem_models', { createForStatic: () => model });
  data.provide('fielditem_ani', {
    fps: 10,
    frameCount: 3,
    channels: [{ type: CHANNEL_TYPE.Position, index: 0, frames }],
  });
  vi.stubGlobal('GDM', data);
  const pawn = new ItemPawn();
  pawn.setModel(0);
  // Half a frame at 10 fps, midway between the heights 2 and 1: hence the 1.5 below.
  AnimationHandler.update(0.05);
  return { pawn, model, glitter, fall: pawn._dropAnim! };
}

test('a thing comes to rest on the ground, however slow the frames are', () => {
  const { model, fall } = drop();
  expect(model.position.z).toBe(1.5);
  // Far beyond the 0.2 seconds of the fall, so only the pose taken on `finish` brings the model
  // down to 0.
  AnimationHandler.update(1);
  expect([model.position.z, fall.isPlaying]).toEqual([0, false]);
});

test('of a thing that is picked up in its fall nothing plays on', () => {
  const { pawn, model, glitter, fall } = drop();
  pawn.destroy();
  expect([fall.isPlaying, glitter.isDisposed, model.__released]).toEqual([false, true, true]);
});
