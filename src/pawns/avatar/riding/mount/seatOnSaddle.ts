import * as THREE from 'three';
import type { MountSeat } from '#src/gamedata/pets/MOUNTS';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import { boneSkeletonPos, boneSkeletonQuat } from '../riderPose';

const SADDLE_FOLLOW = 0.4;
/** Radians. */
const SADDLE_MAX_TILT = 0.35;
const NO_TURN = 1e-6;

const seatPos = new THREE.Vector3();
const turn = new THREE.Quaternion();
const undo = new THREE.Quaternion();

/**
 * Puts the pelvis on its spot of the back, and gives it a share of the back's turn since the reference. That share is
 * written to `tilt`, as an axis that is as long as the angle.
 */
export function seatOnSaddle(
  pelvis: THREE.Object3D,
  { saddle, scale, follow = SADDLE_FOLLOW, maxTilt = SADDLE_MAX_TILT }: MountSeat,
  seatBone: THREE.Object3D,
  creature: THREE.Object3D,
  reference: { position: THREE.Vector3; rotation: THREE.Quaternion },
  tilt: THREE.Vector3,
): void {
  boneSkeletonPos(seatBone, creature, seatPos);
  boneSkeletonQuat(seatBone, creature, turn);
  if (saddle) pelvis.position.fromArray(saddle).applyQuaternion(turn).add(seatPos).multiplyScalar(scale);
  else pelvis.position.addScaledVector(seatPos.sub(reference.position), scale);

  turn.multiply(undo.copy(reference.rotation).invert());
  const sine = tilt.set(turn.x, turn.y, turn.z).length();
  if (sine < NO_TURN) {
    tilt.set(0, 0, 0);
    return;
  }
  // The short way round.
  tilt.divideScalar(turn.w < 0 ? -sine : sine);
  const whole = 2 * Math.atan2(sine, Math.abs(turn.w));
  const angle = saddle ? Math.min(whole * follow, maxTilt) : whole;
  copyQuietly(pelvis.quaternion, turn.setFromAxisAngle(tilt, angle).multiply(pelvis.quaternion));
  tilt.multiplyScalar(angle);
}
