/*
 * Films motions of people by turning the bones of a skeleton. The pose for a part of the motion is
 * filled up from STANDING; spine and arms then follow its angles, while the legs are worked out
 * backwards from where the foot should be. `place` is shared state that carries the pelvis: the
 * legs are solved from it, so the hips must be shifted and turned before them.
 */
import * as THREE from 'three';
import { Puppet, turned } from '../rigs/Puppet';
import type { Rig } from '../rigs/Rig';
import type { Motion } from './motions/avatarMotion';
import { type Pose, STANDING } from './motions/poses';

const DEGREE = Math.PI / 180;
const FRONT = new THREE.Vector3(0, -1, 0);

/** Films a motion of people on a skeleton. */
export function film(rig: Rig, motion: Motion) {
  const poser = new Poser(rig);
  return poser.film(motion, (part) => {
    poser.strike({ ...STANDING, ...motion.pose(part) });
    // Cleared only after the strike, because the legs are solved with the hips' shift still in
    // `place`.
    if (motion.seated) poser.place.set(0, 0, 0);
  });
}

/** Puts a skeleton with two arms and two legs into the poses of people. */
class Poser extends Puppet {
  strike(pose: Pose): void {
    this.place.add(new THREE.Vector3(pose.hipSide, -pose.hipAhead, pose.hipUp));
    this.turn('b1_pelvis', turned(pose.hipLean, pose.hipTilt, pose.hipTurn));
    // The spine shares its bend, and so do neck and head.
    this.turn('b1_belly', turned(pose.lean * 0.45, pose.tilt * 0.5, pose.turn * 0.4));
    // The shares of belly and chest add up to one: a lean of 20 degrees gives 9 and 11.
    this.turn('b1_chest', turned(pose.lean * 0.55, pose.tilt * 0.5, pose.turn * 0.6));
    this.turn('b1_neck', turned(pose.nod * 0.4, pose.headTilt * 0.4, pose.look * 0.4));
    this.turn('b1_head', turned(pose.nod * 0.6, pose.headTilt * 0.6, pose.look * 0.6));
    this.#arm('l', pose.lSwing, pose.lOut, pose.lRoll, pose.lElbow, pose.lWrist);
    this.#arm('r', pose.rSwing, pose.rOut, pose.rRoll, pose.rElbow, pose.rWrist);
    this.#leg('l', pose.lAhead, pose.lSide, pose.lLift, pose.lToes, pose.lYaw);
    this.#leg('r', pose.rAhead, -pose.rSide, pose.rLift, pose.rToes, -pose.rYaw);
  }

  #arm(letter: 'l' | 'r', swing: number, out: number, roll: number, elbow: number, wrist: number): void {
    const side = letter === 'l' ? 1 : -1;
    const along = new THREE.Vector3(1, 0, 0).applyQuaternion(this.rest(this.rig.number(`b1_${letter}upperarm`)));
    // Degrees between straight down and the arm at rest, 90 for one stretched out sideways.
    // Turning by this much lets the arm hang, so `out` counts from there.
    const hang = Math.atan2(Math.abs(along.x), -along.z) / DEGREE;
    // A raised arm takes the shoulder along.
    const shrug = Math.max(0, Math.max(out, Math.abs(swing)) - 50) * 0.3;
    this.turn(`b1_${letter}clavicle`, turned(0, -side * shrug, 0));
    const rolled = new THREE.Quaternion().setFromAxisAngle(along, side * roll * DEGREE);
    // Gives back what the collarbone took, or the arm would rise past `out`: at 90 the shrug is
    // 12. The roll is the right-hand factor, so it acts first, about the arm's line at rest.
    this.turn(`b1_${letter}upperarm`, turned(-swing, side * (hang - out + shrug), 0).multiply(rolled));
    // Square to both the arm and the front, so a positive angle brings the forearm forwards on
    // either side.
    const hinge = along.clone().cross(FRONT).normalize();
    this.turn(`b1_${letter}forearm`, new THREE.Quaternion().setFromAxisAngle(hinge, elbow * DEGREE));
    this.turn(`b1_${letter}hand`, new THREE.Quaternion().setFromAxisAngle(hinge, wrist * DEGREE));
  }

  /** Puts the foot where it belongs and bends the knee to fit. */
  #leg(letter: 'l' | 'r', ahead: number, side: number, lift: number, toes: number, yaw: number): void {
    const [thigh, calf, foot] = ['thigh', 'calf', 'foot'].map((name) => this.rig.number(`b1_${letter}${name}`));
    const at = (bone: number) => new THREE.Vector3().setFromMatrixPosition(this.rig.rest[bone]);
    const upper = at(thigh).distanceTo(at(calf));
    const lower = at(calf).distanceTo(at(foot));

    const pelvis = this.carried(0);
    const hip = at(thigh).sub(at(0)).applyQuaternion(pelvis).add(this.place);
    const footTurn = turned(toes, 0, yaw);
    // The foot rolls over its ball or its heel, not over the ankle.
    const pivot = new THREE.Vector3(0, toes > 0 ? -0.11 : 0.05, -at(foot).z);
    const ankle = at(foot)
      .add(new THREE.Vector3(side, -ahead, lift))
      .add(pivot);
    // The pivot was added unturned and is taken off turned, which keeps ball or heel in place and
    // moves the ankle instead. `applyQuaternion` changes `pivot` itself, so the order counts.
    ankle.sub(pivot.applyQuaternion(footTurn));

    const reach = ankle.sub(hip);
    // Stops just short of a straight leg: a foot beyond reach isn't met, and the knee keeps a
    // slight bend.
    const distance = Math.min(reach.length(), (upper + lower) * 0.999);
    reach.normalize();
    // Law of cosines for the angle at the hip: with both bones 0.4 long and a distance of 0.6 it
    // gives 0.75, about 41 degrees. The clamp below covers a foot too near for the two lengths,
    // where acos would return NaN.
    const cosine = (upper ** 2 + distance ** 2 - lower ** 2) / (2 * upper * distance);
    const knee = Math.acos(THREE.MathUtils.clamp(cosine, -1, 1));
    const forward = FRONT.clone()
      .applyQuaternion(turned(0, 0, yaw * 0.7))
      .applyQuaternion(pelvis);
    const bend = forward.addScaledVector(reach, -forward.dot(reach)).normalize();
    const thighWay = reach.clone().multiplyScalar(Math.cos(knee)).addScaledVector(bend, Math.sin(knee));
    const calfWay = reach.clone().multiplyScalar(distance).addScaledVector(thighWay, -upper).normalize();

    this.point(thigh, thighWay, bend);
    this.point(calf, calfWay, bend);
    this.face(foot, footTurn.multiply(this.rest(foot)));
    // Toes stay flat on the ground while the heel is up.
    this.turn(`b1_${letter}toe0`, turned(-Math.max(0, Math.min(50, toes)) * 0.8, 0, 0));
  }
}
