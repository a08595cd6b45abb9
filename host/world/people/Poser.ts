/*
 * Works out bone rotations for a body described by angles and distances, and gathers them frame by
 * frame into motion channels. Filming strikes one pose after another; each strike goes from the
 * pelvis outwards, since a bone reads the world rotation its parent has just been given. Spine and
 * arms are turned by angles, while legs are solved backwards from where the feet stand. In these
 * axes the body faces -y, its left is +x and up is +z.
 */
import * as THREE from 'three';
import { CHANNEL_TYPE, MotionChannel } from '../../../src/loaders/MotionChannel';
import { type Pose, STANDING } from './motions/poses';
import { frame, type Rig } from './Rig';

const DEGREE = Math.PI / 180;
const FRONT = new THREE.Vector3(0, -1, 0);

/** Turns about the body's own axes: leaning forward, then tilting to the left, then turning to the left. */
function turned(lean: number, tilt: number, turn: number): THREE.Quaternion {
  // The order makes the matrix Z·X·Y, so a vector is tilted about y first, leaned about x next and
  // turned about z last. A lean of 90 takes up, (0, 0, 1), to straight ahead, (0, -1, 0).
  return new THREE.Quaternion().setFromEuler(new THREE.Euler(lean * DEGREE, tilt * DEGREE, turn * DEGREE, 'ZXY'));
}

/** Puts a skeleton into poses, and films them. */
export class Poser {
  readonly #rig: Rig;
  readonly #restTurns: THREE.Quaternion[];
  /** Of the pose in the making, by bone. */
  #local: THREE.Quaternion[] = [];
  #world: THREE.Quaternion[] = [];

  constructor(rig: Rig) {
    this.#rig = rig;
    this.#restTurns = rig.rest.map((matrix) => new THREE.Quaternion().setFromRotationMatrix(matrix));
  }

  /** Films a motion: a pose for each frame, `part` running from 0 up to 1. */
  film(frameCount: number, pose: (part: number) => Partial<Pose>, lastIsFirst: boolean): MotionChannel[] {
    const root = new MotionChannel(CHANNEL_TYPE.Position, 0);
    const turns = this.#rig.bones.map((_, bone) => new MotionChannel(CHANNEL_TYPE.Rotation, bone));
    // A loop leaves out part 1, which would repeat frame 0: four frames give 0, 0.25, 0.5 and
    // 0.75. A motion played once must end on 1, so it divides by one less and needs at least two
    // frames.
    const steps = lastIsFirst ? frameCount : frameCount - 1;
    for (let i = 0; i < frameCount; i++) {
      const { place, rotations } = this.strike({ ...STANDING, ...pose(i / steps) });
      root.frames.push(place);
      rotations.forEach((rotation, bone) => {
        const last = turns[bone].frames[i - 1] as THREE.Quaternion | undefined;
        // Neighbouring frames blend the short way around.
        if (last && last.dot(rotation) < 0) rotation.set(-rotation.x, -rotation.y, -rotation.z, -rotation.w);
        turns[bone].frames.push(rotation);
      });
    }
    return [root, ...turns];
  }

  strike(pose: Pose): { place: THREE.Vector3; rotations: THREE.Quaternion[] } {
    this.#local = this.#rig.bones.map(({ rotation }) => rotation.clone());
    this.#world = [];
    const place = new THREE.Vector3().setFromMatrixPosition(this.#rig.rest[0]);
    place.add(new THREE.Vector3(pose.hipSide, -pose.hipAhead, pose.hipUp));

    this.#turn('b1_pelvis', turned(pose.hipLean, pose.hipTilt, pose.hipTurn));
    // The spine shares its bend, and the head keeps looking ahead unless told otherwise.
    this.#turn('b1_belly', turned(pose.lean * 0.45, pose.tilt * 0.5, pose.turn * 0.4));
    this.#turn('b1_chest', turned(pose.lean * 0.55, pose.tilt * 0.5, pose.turn * 0.6));
    this.#turn('b1_neck', turned(pose.nod * 0.4, pose.headTilt * 0.4, pose.look * 0.4));
    this.#turn('b1_head', turned(pose.nod * 0.6, pose.headTilt * 0.6, pose.look * 0.6));
    this.#arm('l', pose.lSwing, pose.lOut, pose.lRoll, pose.lElbow, pose.lWrist);
    this.#arm('r', pose.rSwing, pose.rOut, pose.rRoll, pose.rElbow, pose.rWrist);
    this.#leg('l', place, pose.lAhead, pose.lSide, pose.lLift, pose.lToes, pose.lYaw);
    // Side and yaw change sign here so that positive values mean outwards for both feet.
    this.#leg('r', place, pose.rAhead, -pose.rSide, pose.rLift, pose.rToes, -pose.rYaw);
    return { place, rotations: this.#local };
  }

  /** Turns a bone from its rest, about the body's axes as its parent carries them. */
  #turn(name: string, by: THREE.Quaternion): void {
    const bone = this.#rig.number(name);
    const { parent } = this.#rig.bones[bone];
    const local = this.#local[bone].copy(by).multiply(this.#restTurns[bone]);
    // Undoing the parent's rest leaves the world rotation as parent now, inverse parent rest,
    // `by`, own rest. With no turn at all the bone simply follows its parent, which must have been
    // posed before.
    if (parent >= 0) local.premultiply(this.#restTurns[parent].clone().invert());
    this.#world[bone] = parent >= 0 ? this.#world[parent].clone().multiply(local) : local.clone();
  }

  #arm(letter: 'l' | 'r', swing: number, out: number, roll: number, elbow: number, wrist: number): void {
    const side = letter === 'l' ? 1 : -1;
    const upper = this.#rig.number(`b1_${letter}upperarm`);
    const along = new THREE.Vector3(1, 0, 0).applyQuaternion(this.#restTurns[upper]);
    // The resting arm's angle from straight down, 90 for arms held out level. Tilting by `hang -
    // out` lets `out` count from a hanging arm, whatever the rest pose is.
    const hang = Math.atan2(Math.abs(along.x), -along.z) / DEGREE;
    // A raised arm takes the shoulder along.
    const shrug = Math.max(0, Math.max(out, Math.abs(swing)) - 50) * 0.3;
    this.#turn(`b1_${letter}clavicle`, turned(0, -side * shrug, 0));
    const rolled = new THREE.Quaternion().setFromAxisAngle(along, side * roll * DEGREE);
    // The shrug added here makes up for the clavicle's: with `out` at 80 the clavicle lifts 9
    // degrees and the arm sinks 9, so without a swing it still ends at 80.
    this.#turn(`b1_${letter}upperarm`, turned(-swing, side * (hang - out + shrug), 0).multiply(rolled));
    const hinge = along.clone().cross(FRONT).normalize();
    this.#turn(`b1_${letter}forearm`, new THREE.Quaternion().setFromAxisAngle(hinge, elbow * DEGREE));
    this.#turn(`b1_${letter}hand`, new THREE.Quaternion().setFromAxisAngle(hinge, wrist * DEGREE));
  }

  /** Puts the foot where it belongs and bends the knee to fit. */
  #leg(
    letter: 'l' | 'r',
    hips: THREE.Vector3,
    ahead: number,
    side: number,
    lift: number,
    toes: number,
    yaw: number,
  ): void {
    const [thigh, calf, foot] = ['thigh', 'calf', 'foot'].map((name) => this.#rig.number(`b1_${letter}${name}`));
    const at = (bone: number) => new THREE.Vector3().setFromMatrixPosition(this.#rig.rest[bone]);
    const upper = at(thigh).distanceTo(at(calf));
    const lower = at(calf).distanceTo(at(foot));

    const pelvis = this.#world[0].clone().multiply(this.#restTurns[0].clone().invert());
    const hip = at(thigh).sub(at(0)).applyQuaternion(pelvis).add(hips);
    const footTurn = turned(toes, 0, yaw);
    // The foot rolls over its ball or its heel, not over the ankle.
    const ball = new THREE.Vector3(0, toes > 0 ? -0.11 : 0.05, -at(foot).z);
    // Adding the pivot and taking away its turned self holds that point still while the ankle
    // moves around it.
    const ankle = at(foot)
      .add(new THREE.Vector3(side, -ahead, lift))
      .add(ball)
      .sub(ball.clone().applyQuaternion(footTurn));

    const reach = ankle.sub(hip);
    // Kept just short of a straight leg; when the target is farther off, the foot stops on the way
    // to it.
    const distance = Math.min(reach.length(), (upper + lower) * 0.999);
    reach.normalize();
    // The angle at the hip between the thigh and the line to the ankle, by the law of cosines:
    // with both bones 0.45 long and 0.72 to span, its cosine is 0.8, about 37 degrees. The clamp
    // keeps a target that is too near from giving NaN.
    const knee = Math.acos(
      THREE.MathUtils.clamp((upper ** 2 + distance ** 2 - lower ** 2) / (2 * upper * distance), -1, 1),
    );
    const forward = FRONT.clone()
      .applyQuaternion(turned(0, 0, yaw * 0.7))
      .applyQuaternion(pelvis);
    const bend = forward.addScaledVector(reach, -forward.dot(reach)).normalize();
    const thighWay = reach.clone().multiplyScalar(Math.cos(knee)).addScaledVector(bend, Math.sin(knee));
    const calfWay = reach.clone().multiplyScalar(distance).addScaledVector(thighWay, -upper).normalize();

    this.#face(thigh, thighWay, bend);
    this.#face(calf, calfWay, bend);
    this.#set(foot, footTurn.clone().multiply(this.#restTurns[foot]));
    // Toes stay flat on the ground while the heel is up.
    this.#turn(`b1_${letter}toe0`, turned(-Math.max(0, Math.min(50, toes)) * 0.8, 0, 0));
  }

  #face(bone: number, along: THREE.Vector3, front: THREE.Vector3): void {
    const matrix = frame([0, 0, 0], along.toArray(), front.toArray());
    this.#set(bone, new THREE.Quaternion().setFromRotationMatrix(matrix));
  }

  #set(bone: number, world: THREE.Quaternion): void {
    this.#world[bone] = world;
    // The parent must exist and be posed already, hence thigh, calf and foot in that order.
    this.#local[bone] = this.#world[this.#rig.bones[bone].parent].clone().invert().multiply(world);
  }
}
