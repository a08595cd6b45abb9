/*
 * Poses a two-bone chain by hand to check the rider's bone helpers, then feeds single-channel
 * motions to the pelvis check.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import { boneSkeletonPos, boneSkeletonQuat, motionDrivesRoot, rotateRiderBone } from './riderPose';

test("a bone turns in its parent's space if its name is right, and is measured below the root", () => {
  const root = new THREE.Object3D();
  root.position.set(9, 9, 9);
  const bones = ['pelvis', 'belly'].map((name) => Object.assign(new THREE.Bone(), { name }));
  const [pelvis, belly] = bones;
  root.add(pelvis.add(belly));
  pelvis.position.z = 1;
  pelvis.rotation.z = Math.PI / 2;
  belly.position.x = 1;
  belly.rotation.y = 0.3;
  const skeleton = new THREE.Skeleton(bones);
  rotateRiderBone(skeleton, 0, 'head', { x: 0, y: 1, z: 0 }, 1);
  // The belly's offset (1, 0, 0) becomes (0, 1, 0) by the pelvis's old turn and (0, 0, 1) by this
  // one; the pelvis adds z = 1, giving (0, 0, 2). Turned about its own axis instead, the pelvis
  // would put it at (0, 1, 1).
  rotateRiderBone(skeleton, 0, 'pelvis', { x: 1, y: 0, z: 0 }, Math.PI / 2);

  expect(boneSkeletonPos(belly, root, new THREE.Vector3()).distanceTo({ x: 0, y: 0, z: 2 })).toBeCloseTo(0);
  const turn = boneSkeletonQuat(belly, root, new THREE.Quaternion());
  // The root itself is unturned, so the world's rotation must agree.
  expect(turn.angleTo(belly.getWorldQuaternion(new THREE.Quaternion()))).toBeCloseTo(0);
});

test.each([
  [CHANNEL_TYPE.Position, 0, true],
  [CHANNEL_TYPE.Position, 1, false],
  [CHANNEL_TYPE.Rotation, 0, false],
])('a channel of type %i on bone %i places the pelvis: %s', (type, bone, answer) => {
  // Each row needs new data, since the answer is remembered by that object.
  const data = Object.assign(new AnimationData(), { channels: [new AnimationData.Channel(type, bone)] });
  expect(motionDrivesRoot({ data })).toBe(answer);
});
