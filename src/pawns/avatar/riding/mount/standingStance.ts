/** For creatures that are ridden standing. */
import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import { RIDER_BONE_LTHIGH, RIDER_BONE_RTOE, riderBone } from '../riderPose';
import { type SeatPose, setCartSitBone } from '../seatPose';

/** Each bone of the riding rig: feet close and turned out, knees a little bent, arms folded. */
const MOUNT_STAND_POSE = [
  [-Math.SQRT1_2, 0, -Math.SQRT1_2, 0],
  [0, 0, -0.03814, 0.99927],
  [0, 0, -0.03003, 0.99955],
  [0, 0, 0.09403, 0.99557],
  [0, 0, 0.0254, 0.99968],
  [-0.654, -0.12819, -0.7238, -0.17876],
  [-0.00756, 0.41351, -0.38854, 0.8234],
  [0.12833, 0.16144, -0.61476, 0.76128],
  [-0.87236, 0.40314, -0.22333, 0.16308],
  [0.57627, -0.04666, -0.81541, -0.02916],
  [-0.21741, -0.0911, -0.67704, 0.69717],
  [0.03029, 0.02327, -0.50316, 0.86335],
  [0.96001, -0.03151, -0.00402, 0.27817],
  [0.06158, -0.97236, -0.2246, 0.01652],
  [-0.00562, -0.00857, 0.03566, 0.99931],
  [-0.11933, -0.02408, 0.01763, 0.99241],
  [0, 0, Math.SQRT1_2, Math.SQRT1_2],
  [0.06158, -0.97236, 0.2246, -0.01653],
  [0.00562, 0.00857, 0.03566, 0.99931],
  [0.11933, 0.02408, 0.01763, 0.99241],
  [0, 0, Math.SQRT1_2, Math.SQRT1_2],
].map((numbers) => new THREE.Quaternion().fromArray(numbers).normalize());

/** For a rider without a motion to stand in. Another rig is left alone. */
export function applyStandingPose(skeleton: THREE.Skeleton): void {
  if (!riderBone(skeleton, BoneIndex.Pelvis) || !riderBone(skeleton, RIDER_BONE_RTOE)) return;
  for (let i = 0; i < MOUNT_STAND_POSE.length; i++) copyQuietly(skeleton.bones[i].quaternion, MOUNT_STAND_POSE[i]);
}

/** Hips and legs keep their stance while another motion has the arms. */
export function holdMountStance(skeleton: THREE.Skeleton, pose: SeatPose): void {
  if (!riderBone(skeleton, BoneIndex.Pelvis)) return;
  setCartSitBone(pose, skeleton, BoneIndex.Pelvis);
  for (let i = RIDER_BONE_LTHIGH; i <= RIDER_BONE_RTOE; i++) setCartSitBone(pose, skeleton, i);
}
