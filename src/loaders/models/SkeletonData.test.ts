/*
 * Builds two skeletons from one hand-made record, moving the root in between, and checks that rest
 * pose, parents and record are unaffected.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { SkeletonData } from './SkeletonData';

test('builds skeletons of their own, at rest wherever they stand', () => {
  const node = (parent: number, name: string, x: number) => ({
    parent,
    name,
    position: new THREE.Vector3(x, 0, 0),
    rotation: new THREE.Quaternion().setFromAxisAngle(new THREE.Vector3(0, 0, 1), Math.PI / 2),
  });
  // Dummies count their parents through the bones first: 1 is the head, 2 the first dummy.
  const data = Object.assign(new SkeletonData(), {
    bones: [node(-1, 'pelvis', 1), node(0, 'head', 2)],
    dummies: [node(1, 'cap', 3), node(2, 'feather', 4)],
  });
  const root = new THREE.Group();
  const first = data.create(root);
  root.position.set(50, 60, 70);
  root.updateMatrixWorld(true);
  const second = data.create(root);

  expect(root.children).toEqual([first.bones[0], second.bones[0]]);
  expect(second.boneInverses).toEqual(first.boneInverses);
  // At rest a bone's inverse takes its place in the body back to the origin.
  const place = new THREE.Vector3(1, 2, 0).applyMatrix4(first.boneInverses[1]);
  // The pelvis stands at x = 1, and its quarter turn swings the head's offset of 2 from x to y:
  // (1, 2, 0).
  expect(place.length()).toBeCloseTo(0);
  expect(first.dummies.map(({ name, parent }) => [name, parent?.name])).toEqual([
    ['cap', 'head'],
    ['feather', 'cap'],
  ]);
  // Nodes hold copies of the positions, so posing one skeleton changes neither the other nor the
  // record.
  first.bones[1].position.x = 9;
  expect([second.bones[1].position.x, data.bones[1].position.x]).toEqual([2, 2]);
});
