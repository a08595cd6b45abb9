import * as THREE from 'three';
import { ALIGN_TYPE } from '../../loaders/effects/ParticleSystemData';

/** The directions that a plane's width, its height and its normal take. */
type Axes = Float64Array;

const flat: Axes = new Float64Array([1, 0, 0, 0, 1, 0, 0, 0, 1]);
const facing: Axes = flat.slice();
const upright: Axes = new Float64Array([1, 0, 0, 0, 0, 1, 0, -1, 0]);

const seen = new THREE.Quaternion(0, 0, 0, 0);
const rotation = new THREE.Matrix4();
const columns = new THREE.Matrix3();
const angles = new THREE.Euler();

/** How particles turn to the game's camera, as it stands now. */
export function planeAxes(alignType: number): Axes {
  if (alignType !== ALIGN_TYPE.BILLBOARD && alignType !== ALIGN_TYPE.AXIS_ALIGNED) return flat;
  if (!seen.equals(camera.quaternion)) {
    seen.copy(camera.quaternion);
    rotation.makeRotationFromQuaternion(seen);
    facing.set(columns.setFromMatrix4(rotation).elements);
    const yaw = angles.setFromRotationMatrix(rotation, 'ZXY').z;
    upright[0] = Math.cos(yaw);
    upright[1] = upright[6] = Math.sin(yaw);
    upright[7] = -upright[0];
  }
  return alignType === ALIGN_TYPE.BILLBOARD ? facing : upright;
}
