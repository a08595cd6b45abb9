import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import { boneSkeletonQuat, RIDER_BONE_HEAD, riderBone } from '../riderPose';

/** Where the face looks, in the head's own space. */
const MOUNT_HEAD_FACE = new THREE.Vector3(0.10258, 0.99472, 0).normalize();
/** Radians: how far a rider looks above the road, and how far the head is turned for that at most. */
const MOUNT_GAZE = 0.1;
const MOUNT_GAZE_MAX = 0.6;

const inRider = new THREE.Quaternion();
const turn = new THREE.Quaternion();
const face = new THREE.Vector3();
const target = new THREE.Vector3();

/** Keeps the eyes on the road, whatever spine and creature do. */
export function levelRiderHead(skeleton: THREE.Skeleton, nod: number): void {
  const head = riderBone(skeleton, RIDER_BONE_HEAD);
  if (!head) return;
  boneSkeletonQuat(head, skeleton.bones[BoneIndex.Pelvis].parent!, inRider);
  face.copy(MOUNT_HEAD_FACE).applyQuaternion(inRider);
  const level = Math.sqrt(face.x ** 2 + face.y ** 2);
  if (level < 1e-6) return;
  const elevation = MOUNT_GAZE - nod;
  target
    .copy(face)
    .multiplyScalar(Math.cos(elevation) / level)
    .setZ(Math.sin(elevation));
  const angle = Math.min(face.angleTo(target), MOUNT_GAZE_MAX);
  const axis = face.cross(target);
  if (axis.lengthSq() < 1e-18) return;
  turn.setFromAxisAngle(axis.normalize().applyQuaternion(inRider.invert()), angle);
  copyQuietly(head.quaternion, turn.premultiply(head.quaternion));
}
