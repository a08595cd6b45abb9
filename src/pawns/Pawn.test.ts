/*
 * Checks how often a pawn is posed, how it turns, how its pick box and shadow take their size, and
 * when its effects end. Frames are stepped by hand, and an effect arrives only when a test calls
 * its entry in `coming`.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Effect } from '../effects/Effect';
import { SpareEffects } from '../effects/SpareEffects';
import { GameObject } from '../objects/GameObject';
import { Pawn } from './Pawn';

/** Each lets an effect that was asked for arrive. */
let coming: (() => Effect)[];

beforeEach(() => {
  coming = [];
  vi.useFakeTimers();
  vi.stubGlobal('scene', new THREE.Scene());
  vi.stubGlobal('document', { hidden: false });
  vi.stubGlobal('EffectManager', {
    loadEffectByIdx(_row: number, callback: (effect: Effect) => void) {
      const effect = new Effect();
      coming.push(() => {
        callback(effect);
        return effect;
      });
    },
  });
});
afterEach(() => {
  SpareEffects.clear();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const camera = new THREE.PerspectiveCamera(45, 1, 0.1, 1000);

test.each<[string, number, (pawn: Pawn) => unknown, number]>([
  ['near', 25, () => {}, 6],
  ['in the middle distance', 50, () => {}, 3],
  ['far', 51, () => {}, 2],
  ['behind the camera', -20, () => {}, 0],
  ['behind it, but the player', -20, (pawn) => Object.assign(pawn, { owner: new GameObject('local') }), 6],
  ['behind it, in a preview', -20, (pawn) => new THREE.Scene().add(pawn.rootObj), 6],
  ['behind it, with bent bones', -20, (pawn) => Object.assign(pawn, { layersOnPose: () => true }), 6],
])('of six frames, a pawn %s is posed in its share', (_, distance, prepare, poses) => {
  const pawn = new Pawn();
  // Only a direct child of the global `scene` may skip poses; the preview case moves the root out
  // of it again.
  scene.add(pawn.rootObj);
  pawn.setPosition({ x: 0, y: 0, z: -distance });
  prepare(pawn);
  // Six frames divide evenly by the strides 1, 2 and 3, so the count depends neither on the pawn's
  // salt nor on the frame number.
  const posed = (view?: THREE.Camera) =>
    Array.from({ length: 6 }).filter(() => {
      Pawn.beginFrame(view);
      pawn.update(0);
      return !pawn.poseCulled;
    }).length;
  expect([posed(camera), posed()]).toEqual([poses, 6]);
});

test('a pawn turns the short way round', () => {
  const { degToRad, radToDeg } = THREE.MathUtils;
  const pawn = new Pawn();
  pawn.rootObj.rotation.z = degToRad(170);
  pawn.setDirection(degToRad(-170));
  const headings = [1, 2, 3].map(() => {
    pawn.update(1 / 60);
    return Math.round(radToDeg(pawn.rootObj.rotation.z));
  });
  // The turn is 9 degrees a frame: 540 a second over 60. From 188 only 2 are left, so the heading
  // is set to the target itself, -170 and not 190.
  expect(headings).toEqual([179, 188, -170]);
});

// The least pick size of 0.6 m, divided by the scale of 0.5, gives 1.2 for an effect's body, and
// 1.1 times that is the shadow's 1.32. Without an effect the box stays at 0.25, and the shadow
// falls back to its minimum of 0.9.
test.each([
  [2, false, 2, 2.2],
  [0.25, false, 0.25, 0.9],
  [0.25, true, 1.2, 1.32],
])('a body of %f m at half its size (an effect: %s) has its pick box and shadow', (size, isEffect, pick, shadow) => {
  const pawn = Object.assign(new Pawn(), { bodyIsEffect: isEffect });
  pawn._initBlobShadow();
  pawn.rootObj.scale.setScalar(0.5);
  pawn._addBoundsGeometry(new THREE.Mesh(new THREE.BoxGeometry(size, size, size)));
  expect([pawn.boundingBox.max.x, pawn.boundingBoxObj.scale.x]).toEqual([size / 2, pick]);
  expect(pawn.blobShadow!.scale.x).toBeCloseTo(shadow);
});

test.each<[string, (pawn: Pawn, effect: Effect) => unknown]>([
  ['its end', (_, effect) => effect.emit('finish')],
  ['five seconds', () => vi.advanceTimersByTime(5000)],
  ['the pawn', (pawn) => pawn.destroy()],
])('a spark goes with %s', (_, end) => {
  const pawn = new Pawn();
  pawn.playHitEffect(1);
  const spark = coming[0]();
  expect([spark.isPlaying, spark.rootObj.parent, spark.rootObj.position.z]).toEqual([true, pawn.rootObj, 1.2]);
  end(pawn, spark);
  // No timer may be left either: stopping the handle also clears the five-second limit.
  expect([spark.isPlaying, pawn.rootObj.children, vi.getTimerCount()]).toEqual([false, [pawn.boundingBoxObj], 0]);
});

test('an effect that was stopped on its way never shows, and a cell without a number plays none', () => {
  const pawn = new Pawn();
  expect(['', 'x', -1].map((cell) => pawn.playSkillEffect(cell, 999))).toEqual([undefined, undefined, undefined]);
  pawn.playSkillEffect('7', '999')!.stop();
  // The single entry also proves that the three bad cells asked for no effect.
  expect(coming.map((arrive) => arrive())).toMatchObject([{ isPlaying: false, rootObj: { parent: null } }]);
});
