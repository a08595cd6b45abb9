/*
 * Checks that a camera file is read back field by field, and that applying it moves and turns a
 * three.js camera without touching its lens.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { encodeCamera } from '#sampleworld/formats/models/encodeCamera';
import { BinaryReader } from '../../util/BinaryReader';
import { CameraSpecs } from './CameraSpecs';

test('places a camera in metres and leaves its projection alone', () => {
  const stored = {
    projectionType: -1,
    fieldOfView: 45,
    aspectRatio: 1.5,
    nearPlane: 1,
    farPlane: 5000,
    eye: new THREE.Vector3(1, 2, 3),
    center: new THREE.Vector3(1, 12, 3),
    up: new THREE.Vector3(0, 0, 1),
  };
  const file = encodeCamera(stored);
  expect(file.length).toBe(191);
  const specs = new CameraSpecs(new BinaryReader(file.buffer));
  expect(specs).toEqual(stored);

  const camera = new THREE.PerspectiveCamera(60);
  specs.applyToCamera(camera);
  // The file holds a field of view of 45, yet the camera keeps its 60.
  expect([camera.position, camera.fov]).toEqual([stored.eye, 60]);
  // From eye to center is (0, 10, 0), so the view runs along +y.
  expect(camera.getWorldDirection(new THREE.Vector3()).distanceTo(new THREE.Vector3(0, 1, 0))).toBeCloseTo(0);
  // One byte short of the full 191 is enough to fail.
  expect(() => new CameraSpecs(new BinaryReader(file.buffer.slice(0, 190)))).toThrow(RangeError);
});
