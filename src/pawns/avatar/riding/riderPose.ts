/** What all riding code reads from a pose and does to it, after the animators have written it. Nothing allocates. */
import * as THREE from 'three';
import type { Animator } from '#src/animators/Animator';
import { BoneIndex } from '#src/constants/avatar';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import { copyQuietly } from '#src/platform/scene/quietRotation';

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
export const RIDER_BONE_LTOE = 16;
export const RIDER_BONE_RTHIGH = 17;
export const RIDER_BONE_RCALF = 18;
export const RIDER_BONE_RFOOT = 19;
export const RIDER_BONE_RTOE = 20;

/** By those numbers. */
export const RIDER_BONE_NAMES: readonly string[] = `pelvis belly chest neck head
  lclavicle lupperarm lforearm lhand rclavicle rupperarm rforearm rhand
  lthigh lcalf lfoot ltoe0 rthigh rcalf rfoot rtoe0`
  .split(/\s+/)
  .map((name) => `b1_${name}`);

/** In a bone's parent: X twists the spine and swings the arms, Y rolls it and opens the thighs, Z pitches both. */
export const X: THREE.Vector3Like = new THREE.Vector3(1, 0, 0);
export const Y: THREE.Vector3Like = new THREE.Vector3(0, 1, 0);
export const Z: THREE.Vector3Like = new THREE.Vector3(0, 0, 1);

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
  if (!angle || bone?.name !== expectedName) return;
  copyQuietly(bone.quaternion, turn.setFromAxisAngle(axis, angle).multiply(bone.quaternion));
}

/** The same for the limb that belongs in that place. */
export function bend(skeleton: THREE.Skeleton, index: number, axis: THREE.Vector3Like, angle?: number): void {
  rotateRiderBone(skeleton, index, RIDER_BONE_NAMES[index], axis, angle);
}

/** None where a changed rig has another limb in that place. */
export function riderBone({ bones }: THREE.Skeleton, index: number): THREE.Bone | undefined {
  return bones[index]?.name === RIDER_BONE_NAMES[index] ? bones[index] : undefined;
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
