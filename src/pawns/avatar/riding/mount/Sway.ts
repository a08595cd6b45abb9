import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import type { MountSeat } from '#src/gamedata/pets/MOUNTS';
import * as rider from '../riderPose';
import { bend, X, Y, Z } from '../riderPose';
import { levelRiderHead } from './levelRiderHead';

/** Gains are radians, or metres, for each m/s². */
export const MOUNT_SWAY = {
  torso: { hz: 1.5, damp: 0.45 },
  head: { hz: 2.2, damp: 0.5 },
  arm: { hz: 1.1, damp: 0.3 },
  leg: { hz: 1.3, damp: 0.3 },
  /** Of the pelvis's tilt, what the spine leans back out of. */
  balance: 0.5,
  surge: 0.012,
  heave: 0.008,
  sway: 0.01,
  turn: 0.015,
  nod: 0.006,
  /** Of the spine's sway, what the neck takes back. */
  headHold: 0.6,
  armSwing: 0.02,
  legSwing: 0.015,
  crouch: 0.006,
  /** Radians, at the core of a zone to dodge. */
  dodgeLean: 0.5,
  dodgeRoll: 0.35,
  /** One hitch is not a launch. */
  maxAccel: 40,
  limit: { pitch: 0.45, roll: 0.3, head: 0.3, arm: 0.6, leg: 0.5, crouch: 0.06 },
  followHz: 4,
  /** Seconds: what counts as a held turn, and from one lean to the other. */
  turnTau: 0.4,
  gaitTau: 0.25,
  /** Metres in one frame. */
  teleport: 1.5,
} as const;

/** Steps this short make the sway the same at any frame rate. */
const STEPS_A_SECOND = 120;
const LONGEST_FRAME = 0.1;
/** A spring winds up to so many times what it can show. */
const WIND_UP = 3;
const [BELLY_SHARE, CHEST_SHARE, NECK_SHARE] = [0.4, 0.6, 0.3];

const { clamp } = THREE.MathUtils;
const saddle = new THREE.Vector3();
const scratch = new THREE.Vector3();
const toHips = new THREE.Quaternion();
const toRider = new THREE.Quaternion();

class Spring {
  #value = 0;
  #speed = 0;
  readonly #rate: number;
  readonly #damp: number;
  readonly #limit: number;

  constructor({ hz, damp }: { hz: number; damp: number }, limit: number) {
    this.#rate = 2 * Math.PI * hz;
    this.#damp = damp;
    this.#limit = limit;
  }

  /** Nears its limit, and never stops at it. */
  get shown(): number {
    return this.#limit * Math.tanh(this.#value / this.#limit);
  }

  step(target: number, seconds: number): void {
    const rate = this.#rate;
    this.#speed += (rate * rate * (target - this.#value) - 2 * this.#damp * rate * this.#speed) * seconds;
    this.#value = clamp(this.#value + this.#speed * seconds, -WIND_UP * this.#limit, WIND_UP * this.#limit);
  }
}

/** How a rider's body answers the saddle: springs that follow its measured acceleration, not the gait's beat. */
export class Sway {
  readonly pitch = new Spring(MOUNT_SWAY.torso, MOUNT_SWAY.limit.pitch);
  readonly roll = new Spring(MOUNT_SWAY.torso, MOUNT_SWAY.limit.roll);
  readonly head = new Spring(MOUNT_SWAY.head, MOUNT_SWAY.limit.head);
  readonly arm = new Spring(MOUNT_SWAY.arm, MOUNT_SWAY.limit.arm);
  readonly leg = new Spring(MOUNT_SWAY.leg, MOUNT_SWAY.limit.leg);
  readonly crouch = new Spring(MOUNT_SWAY.leg, MOUNT_SWAY.limit.crouch);
  /** The saddle of the last frame, in the world and under the rider. The first frame is a leap from nowhere. */
  readonly #last = new THREE.Vector3(Infinity, 0, 0);
  readonly #lastLocal = new THREE.Vector3();
  /** Trails the saddle, which smooths the network's steps; its acceleration is what the body feels. */
  readonly #follower = new THREE.Vector3();
  readonly #velocity = new THREE.Vector3();
  readonly #tilt = new THREE.Vector3();
  readonly #dodge = new THREE.Vector3();
  #slot: number | null = null;
  #hasNewClip = false;
  #isMoving: boolean;
  #heldTurn = 0;
  /** From 0 at rest to 1 on the way. */
  #gait: number;

  constructor(isMoving: boolean) {
    this.#isMoving = isMoving;
    this.#gait = Number(isMoving);
  }

  /** This frame's tilt of the pelvis, its push out of a zone to dodge, and the creature's clip. */
  feel(tilt: THREE.Vector3, dodge: THREE.Vector3, isMoving: boolean, slot: number | null): void {
    this.#tilt.copy(tilt);
    this.#dodge.copy(dodge);
    this.#isMoving = isMoving;
    this.#hasNewClip = slot !== this.#slot;
    this.#slot = slot;
  }

  /** After the seat has placed the pelvis. */
  move(root: THREE.Object3D, skeleton: THREE.Skeleton, row: MountSeat, delta: number): void {
    const pelvis = skeleton.bones[BoneIndex.Pelvis];
    saddle.copy(pelvis.position).applyQuaternion(root.quaternion).add(root.position);
    this.#forgiveJumps(root, pelvis, delta);

    // Who stands side-on leans on axes of their own.
    toHips.identity();
    if (row.standMotion) {
      const forward = scratch.copy(Y).applyQuaternion(pelvis.quaternion);
      toHips.setFromAxisAngle(Z, -Math.atan2(forward.x, -forward.y));
      this.#tilt.applyQuaternion(toHips);
      this.#dodge.applyQuaternion(toHips);
    }
    toRider.copy(root.quaternion).invert().premultiply(toHips);

    const seconds = clamp(delta, 0, LONGEST_FRAME);
    const steps = Math.ceil(seconds * STEPS_A_SECOND - 1e-9);
    const balance = (row.follow ?? 0) >= 1 ? 0 : MOUNT_SWAY.balance;
    for (let k = 1; k <= steps; k++)
      this.#step(scratch.lerpVectors(this.#last, saddle, k / steps), seconds / steps, balance);
    this.#last.copy(saddle);
    this.#pose(skeleton, row);
  }

  /** A teleport, a creature that snaps into another clip and a stalled frame are no jolts. */
  #forgiveJumps(root: THREE.Object3D, pelvis: THREE.Object3D, delta: number): void {
    const shift = scratch.set(0, 0, 0);
    if (saddle.distanceTo(this.#last) > MOUNT_SWAY.teleport) {
      this.#follower.copy(this.#last.copy(saddle));
      this.#velocity.set(0, 0, 0);
    } else if (this.#hasNewClip) shift.subVectors(pelvis.position, this.#lastLocal).applyQuaternion(root.quaternion);
    else if (delta > LONGEST_FRAME) shift.subVectors(saddle, this.#last);
    this.#follower.add(shift);
    this.#last.add(shift);
    this.#lastLocal.copy(pelvis.position);
  }

  /** Uses up `place`. */
  #step(place: THREE.Vector3, seconds: number, balance: number): void {
    const { followHz, maxAccel, turnTau, gaitTau, surge, heave, sway, turn, dodgeLean, dodgeRoll } = MOUNT_SWAY;
    const rate = 2 * Math.PI * followHz;
    const felt = place
      .sub(this.#follower)
      .multiplyScalar(rate * rate)
      .addScaledVector(this.#velocity, -2 * rate);
    this.#follower.addScaledVector(this.#velocity.addScaledVector(felt, seconds), seconds);
    const { x, y, z } = felt.applyQuaternion(toRider).clampScalar(-maxAccel, maxAccel);
    this.#heldTurn += ((x - this.#heldTurn) * seconds) / turnTau;
    this.#gait += ((Number(this.#isMoving) - this.#gait) * seconds) / gaitTau;

    const held = this.#heldTurn;
    this.pitch.step(-balance * this.#tilt.x + surge * y + heave * z - dodgeLean * this.#dodge.y, seconds);
    this.roll.step(balance * this.#tilt.y + sway * (x - held) - turn * held - dodgeRoll * this.#dodge.x, seconds);
    this.head.step(MOUNT_SWAY.nod * z, seconds);
    this.arm.step(-MOUNT_SWAY.armSwing * y, seconds);
    this.leg.step(-MOUNT_SWAY.legSwing * y, seconds);
    this.crouch.step(MOUNT_SWAY.crouch * z, seconds);
  }

  #pose(skeleton: THREE.Skeleton, { lean: atRest = 0, runLean = atRest, stand, grips }: MountSeat): void {
    const lean = THREE.MathUtils.lerp(atRest, runLean, this.#gait);
    const pitch = this.pitch.shown;
    const roll = this.roll.shown;
    bend(skeleton, rider.RIDER_BONE_BELLY, Z, BELLY_SHARE * (lean + pitch));
    bend(skeleton, rider.RIDER_BONE_CHEST, Z, CHEST_SHARE * (lean + pitch));
    bend(skeleton, rider.RIDER_BONE_BELLY, Y, BELLY_SHARE * roll);
    bend(skeleton, rider.RIDER_BONE_CHEST, Y, CHEST_SHARE * roll);
    bend(skeleton, rider.RIDER_BONE_NECK, Z, -NECK_SHARE * lean - MOUNT_SWAY.headHold * pitch);
    bend(skeleton, rider.RIDER_BONE_NECK, Y, -MOUNT_SWAY.headHold * roll);
    levelRiderHead(skeleton, this.head.shown);

    if (stand) {
      skeleton.bones[BoneIndex.Pelvis].position.z -= Math.max(0, this.crouch.shown);
      return;
    }
    const leg = this.leg.shown;
    bend(skeleton, rider.RIDER_BONE_LCALF, Z, -leg);
    bend(skeleton, rider.RIDER_BONE_RCALF, Z, -leg);
    if (grips) return;
    const arm = this.arm.shown;
    bend(skeleton, rider.RIDER_BONE_LUPPERARM, X, arm);
    bend(skeleton, rider.RIDER_BONE_RUPPERARM, X, -arm);
  }
}
