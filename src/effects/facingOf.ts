import * as THREE from 'three';
import { ALIGN_TYPE } from '../loaders/ParticleSystemData';

const UP = new THREE.Vector3(0, 0, 1);
const seen = new THREE.Quaternion(0, 0, 0, 0);
const angles = new THREE.Euler();
const upright = new THREE.Quaternion();

/** How particles turn to the game's camera; nothing for those that don't. Only lent. */
export function facingOf(alignType: number): THREE.Quaternion | null {
  const { quaternion } = camera;
  if (alignType === ALIGN_TYPE.BILLBOARD) return quaternion;
  if (alignType !== ALIGN_TYPE.AXIS_ALIGNED) return null;
  if (!seen.equals(quaternion)) {
    seen.copy(quaternion);
    upright.setFromAxisAngle(UP, angles.setFromQuaternion(quaternion, 'ZXY').z);
  }
  return upright;
}
