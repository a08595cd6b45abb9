import * as THREE from 'three';
import type { Puppet } from '../rigs/Puppet';
import type { Rig } from '../rigs/Rig';
import type { Shape } from '../shapes/Shape';

/** Metres that a body may press into the grass. */
const GIVE = 0.03;

type Film = ReturnType<Puppet['film']>;

/** Raises a body, in each frame of a motion, as far as any of its skin lies under the ground. */
export function keepAboveGround(motion: Film, rig: Rig, skin: Shape): Film {
  const [root, ...turns] = motion.channels;
  const point = new THREE.Vector3();
  (root.frames as THREE.Vector3[]).forEach((rootPlace, frame) => {
    const posed: THREE.Matrix4[] = [];
    for (const [bone, { parent, position }] of rig.bones.entries()) {
      const own = new THREE.Matrix4().makeRotationFromQuaternion(turns[bone].frames[frame] as THREE.Quaternion);
      posed.push(parent < 0 ? own.setPosition(rootPlace) : own.setPosition(position).premultiply(posed[parent]));
    }
    const moves = posed.map((matrix, bone) => matrix.multiply(rig.rest[bone].clone().invert()));
    let lowest = -GIVE;
    for (const { place, bind = [] } of skin.corners) {
      const z = bind.reduce((sum, [bone, weight]) => sum + weight * point.copy(place).applyMatrix4(moves[bone]).z, 0);
      lowest = Math.min(lowest, z);
    }
    rootPlace.z -= lowest + GIVE;
  });
  return motion;
}
