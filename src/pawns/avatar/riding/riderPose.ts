/** What all riding code reads from a pose and does to it, after the animators have written it. Nothing allocates. */
import * as THREE from 'three';
import type { Animator } from '#src/animators/Animator';
import { BoneIndex } from '#src/constants/avatar';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';

export const RIDER_BONE_BELLY = 1;
export const RIDER_BONE_CHEST = 2;
export const RIDER_BONE_NECK = 3;
export const RIDER_BONE_HEAD = 4;
export const RIDER_BONE_LCLAVICLE = 5;
export const RIDER_BONE_LUPPERARM = 6;
export const RIDER_BONE_LFOREARM = 7;
export const RIDER_BONE_LHAND = 8;
export const RIDER_BONE_RCLAVICLE = 9;
export const RIDER_BONE_RUPPERARM = 10;
export const RIDER_BONE_RFOREARM = 11;
export const RIDER_BONE_RHAND = 12;
export const RIDER_BONE_LTHIGH = 13;
export const RIDER_BONE_LCALF = 14;
export const RIDER_BONE_LFOOT = 15;
export const RIDER_BONE_RTHIGH = 17;
export const RIDER_BONE_RCALF = 18;
export const RIDER_BONE_RFOOT = 19;

const turn = new THREE.Quaternion();
const drivesRoot = new WeakMap<object, boolean>();

/** Turns a bone about an axis of its parent's space, unless a changed rig has another limb in that place. */
export function rotateRiderBone(
  skeleton: THREE.Skeleton,
  index: number,
  expectedName: string,
  axis: THREE.Vector3Like,
  angle?: number,
): void {
  const bone = skeleton.bones[index];
  if (angle && bone?.name === expectedName) bone.quaternion.premultiply(turn.setFromAxisAngle(axis, angle));
}

/** Where a bone is in the space of a node above it, whether or not the scene's matrices are up to date. */
export function boneSkeletonPos(bone: THREE.Object3D, stop: THREE.Object3D, out: THREE.Vector3): THREE.Vector3 {
  out.set(0, 0, 0);
  for (let node: THREE.Object3D | null = bone; node && node !== stop; node = node.parent) {
    out.applyQuaternion(node.quaternion).add(node.position);
  }
  return out;
}

/** How it is turned in that space. */
export function boneSkeletonQuat(bone: THREE.Object3D, stop: THREE.Object3D, out: THREE.Quaternion): THREE.Quaternion {
  out.identity();
  for (let node: THREE.Object3D | null = bone; node && node !== stop; node = node.parent) {
    out.premultiply(node.quaternion);
  }
  return out;
}

/** Whether a motion places the pelvis anew in every frame: only then may a seat's offset be added to the pose. */
export function motionDrivesRoot(animator?: Pick<Animator, 'data'> | null): boolean {
  const motion = animator?.data;
  if (!motion) return false;
  let answer = drivesRoot.get(motion);
  if (answer === undefined) {
    answer = motion.channels.some(({ type, index }) => type === CHANNEL_TYPE.Position && index === BoneIndex.Pelvis);
    drivesRoot.set(motion, answer);
  }
  return answer;
}
