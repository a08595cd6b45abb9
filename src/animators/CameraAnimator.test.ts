/*
 * Flies a camera along a four-frame motion and checks its path, its passes, its direction and its
 * lens. `flight` makes the motion, one second long, and can give it too few or too many channels.
 * The shared `AnimationHandler` moves time on, so the flights stop their animator before they
 * compare results.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { AnimationData } from '../loaders/models/AnimationData';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { CameraAnimator } from './CameraAnimator';

/** Four frames at 4 a second: from x = 0 to 3, looking along y, with a lens of 30, 40, 40.005 and 0 degrees. */
function flight(channelCount = 4): AnimationData {
  const data = new AnimationData();
  data.fps = data.frameCount = 4;
  const lenses = [30, 40, 40.005, 0];
  const values = [
    (frame: number) => new THREE.Vector3(frame, 0, 0),
    (frame: number) => new THREE.Vector3(frame, 5, 0),
    () => new THREE.Vector3(0, 0, 0.01),
    (frame: number) => new THREE.Vector3(lenses[frame] / 100, 0, 0),
    () => new THREE.Vector3(),
  ];
  data.channels = values.slice(0, channelCount).map((value, index) => {
    return Object.assign(new AnimationData.Channel(2, index), { frames: lenses.map((_, frame) => value(frame)) });
  });
  return data;
}

// A last pass ends on its last frame, at 0.75 s, while earlier ones run the full second, sliding
// from 3 back to 0. In the last row the first wrap counts 0 down to -1, the value that repeats for
// ever, so `complete` never comes.
test.each([
  ['for ever', undefined, [1, 2, 3, 1.5, 0], 0],
  ['once', 1, [1, 2, 3, 3, 3], 1],
  ['twice', 2, [1, 2, 3, 1.5, 0, 1, 2, 3, 3], 1],
  ['counted down from nothing', 0, [1, 2, 3, 1.5, 0, 1, 2, 3, 1.5, 0], 0],
] as const)('a flight %s', (_, count, places, completed) => {
  const camera = new THREE.PerspectiveCamera();
  const animator = new CameraAnimator(camera, flight(), new THREE.Vector3(100, 0, 0));
  let completions = 0;
  animator.on('complete', () => completions++);
  animator.play(count);
  // Half a frame more on the way from the last frame back to the first.
  const seen = places.map((_, step) => {
    AnimationHandler.update(step % 5 === 3 || step % 5 === 4 ? 0.125 : 0.25);
    // Taking off the 100 of the root position leaves the motion's own x.
    return camera.position.x - 100;
  });
  animator.stop();
  expect(seen).toEqual(places);
  expect(completions).toBe(completed);
});

test('the camera looks at its target, upright, and takes a lens that differs', () => {
  const camera = new THREE.PerspectiveCamera(50);
  const animator = new CameraAnimator(camera, flight());
  animator.play();
  const lenses = [0, 0.25, 0.25, 0.25].map((delta) => {
    AnimationHandler.update(delta);
    return Math.round(camera.fov * 1000) / 1000;
  });
  animator.stop();
  // The third lens differs from 40 by 0.005, less than the smallest change taken over, and the
  // fourth is too narrow, so 40 stays.
  expect(lenses).toEqual([30, 40, 40, 40]);
  expect(camera.getWorldDirection(new THREE.Vector3()).y).toBeCloseTo(1);
  expect(new THREE.Vector3(0, 1, 0).applyQuaternion(camera.quaternion).z).toBeCloseTo(1);
});

test.each([3, 5])('a motion of %i channels is none for a camera', (channels) => {
  expect(() => new CameraAnimator(new THREE.Camera(), flight(channels))).toThrow(
    'Camera QMO has wrong number of channels',
  );
});
