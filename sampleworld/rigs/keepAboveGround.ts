import * as THREE from 'three';
import type { Shape } from '../shapes/Shape';
import type { Film } from './Puppet';
import type { Rig } from './Rig';

/** Metres that a body may press into the grass. */
const GIVE = 0.03;

/** Raises a body, in each frame of a motion, as far as any of its skin lies under the ground. */
export function keepAboveGround(motion: Film, rig: Rig, skin: Shape): Film {
  const [root] = motion.channels;
  const point = new THREE.Vector3();
  (root.frames as THREE.Vector3[]).forEach((rootPlace, frame) => {
    const moves = movesAt(motion, rig, frame);
    let lowest = -GIVE;
    for (const { place, bind = [] } of skin.corners) {
      const z = bind.reduce((sum, [bone, weight]) => sum + weight * point.copy(place).applyMatrix4(moves[bone]).z, 0);
      lowest = Math.min(lowest, z);
    }
    rootPlace.z -= lowest + GIVE;
  });
  return motion;
}

/** What takes the skin of each bone from its rest to its place in a frame. */
export function movesAt({ channels: [root, ...turns] }: Film, rig: Rig, frame: number): THREE.Matrix4[] {
  const posed: THREE.Matrix4[] = [];
  for (const [bone, { parent, position }] of rig.bones.entries()) {
    const own = new THREE.Matrix4().makeRotationFromQuaternion(turns[bone].frames[frame] as THREE.Quaternion);
    if (parent < 0) posed.push(own.setPosition(root.frames[frame] as THREE.Vector3));
    else posed.push(own.setPosition(position).premultiply(posed[parent]));
  }
  return posed.map((matrix, bone) => matrix.multiply(rig.rest[bone].clone().invert()));
}
