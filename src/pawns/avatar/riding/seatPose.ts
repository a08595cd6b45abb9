/** The hips and legs of a seat's motion, kept so that they stay in the seat whatever the arms do. */
import type * as THREE from 'three';
import type { Animator } from '#src/animators/Animator';
import { BoneIndex } from '#src/constants/avatar';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import { bend, RIDER_BONE_LTHIGH, RIDER_BONE_RTOE, riderBone, X, Z } from './riderPose';

/** As the motion's first frame has them. */
export interface SeatPose {
  readonly root: THREE.Vector3;
  /** By bone. */
  readonly quats: readonly (THREE.Quaternion | undefined)[];
  /** The motion is held on that frame. */
  readonly still: boolean;
}

const isSeatBone = (index: number): boolean =>
  index === BoneIndex.Pelvis || (index >= RIDER_BONE_LTHIGH && index <= RIDER_BONE_RTOE);

/** None for a motion that doesn't place the pelvis, as one that failed to load. */
export function captureCartSitPose({ data }: Pick<Animator, 'data'>, still: boolean): SeatPose | null {
  let root: THREE.Vector3 | undefined;
  const quats: THREE.Quaternion[] = [];
  for (const { type, index, frames } of data.channels) {
    if (!frames[0] || !isSeatBone(index)) continue;
    if (type === CHANNEL_TYPE.Rotation) quats[index] = (frames[0] as THREE.Quaternion).clone();
    if (type === CHANNEL_TYPE.Position && index === BoneIndex.Pelvis) root = (frames[0] as THREE.Vector3).clone();
  }
  return root && quats[BoneIndex.Pelvis] ? { root, quats, still } : null;
}

export function setCartSitBone(pose: SeatPose, skeleton: THREE.Skeleton, index: number, spread = 0, pitch = 0): void {
  const bone = riderBone(skeleton, index);
  const held = pose.quats[index];
  if (!bone || !held) return;
  copyQuietly(bone.quaternion, held);
  bend(skeleton, index, X, spread);
  bend(skeleton, index, Z, pitch);
}
