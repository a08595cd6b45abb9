import * as THREE from 'three';
import { ALIGN_TYPE } from '../loaders/ParticleSystemData';

/** The directions that a plane's width, its height and its normal take. */
type Axes = Float64Array;

const flat: Axes = new Float64Array([1, 0, 0, 0, 1, 0, 0, 0, 1]);
const facing: Axes = flat.slice();
const upright: Axes = flat.slice();

const seen = new THREE.Quaternion(0, 0, 0, 0);
const rotation = new THREE.Matrix4();
const angles = new THREE.Euler();

/** How particles turn to the game's camera, as it stands now. */
export function planeAxes(alignType: number): Axes {
  if (alignType !== ALIGN_TYPE.BILLBOARD && alignType !== ALIGN_TYPE.AXIS_ALIGNED) return flat;
  if (!seen.equals(camera.quaternion)) {
    seen.copy(camera.quaternion);
    const { elements } = rotation.makeRotationFromQuaternion(seen);
    facing.set(elements.slice(0, 3), 0);
    facing.set(elements.slice(4, 7), 3);
    facing.set(elements.slice(8, 11), 6);
    const yaw = angles.setFromRotationMatrix(rotation, 'ZXY').z;
    upright.set([Math.cos(yaw), Math.sin(yaw), 0, 0, 0, 1, Math.sin(yaw), -Math.cos(yaw), 0]);
  }
  return alignType === ALIGN_TYPE.BILLBOARD ? facing : upright;
}
