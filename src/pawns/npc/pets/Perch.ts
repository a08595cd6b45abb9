import * as THREE from 'three';
import { PetEmotes, SIT_EMOTE } from '#src/gamedata/pets/PetEmotes';
import { distanceBetween } from '#src/util/distanceBetween';
import { slerp1d } from '#src/util/slerp1d';
import type { CharPawn } from '../../avatar/CharPawn';
import { boneSkeletonPos, RIDER_BONE_LUPPERARM, riderBone } from '../../avatar/riding/riderPose';
import { ENDLESS } from '../../SkelAnimPawn';
import type { NpcPawn } from '../NpcPawn';
import { seatHeight } from './seatHeight';

/** On the shoulder it holds one frame of its trick "Sit". */
const PERCH_SIT_CLIP = PetEmotes.byId(SIT_EMOTE)!.motion;
const PERCH_SIT_FRAME = 60;
const PERCH_FPS = 30;
const PERCH_SCALE = 0.4;
/** From the shoulder's joint, to the owner's left and back; the height serves when none can be measured. */
const PERCH_OFFSET = new THREE.Vector3(0.05, 0.06, 0.04);
/** Radians outwards. */
const PERCH_TURN = 0.4;
const PERCH_BONE = RIDER_BONE_LUPPERARM;

const SEAT_MEASURE_SECONDS = 1;
/** Metres. */
const SEAT_EASE_PER_SECOND = 0.3;

/** From right beside the shoulder, more for each metre, and at the most. */
const HOP_SECONDS = { least: 0.35, perMetre: 0.04, most: 1 };
const HOP_HEIGHT = { least: 0.45, perMetre: 0.06, most: 1.6 };
/** So far up, the plate goes. */
const PLATE_UNTIL = 0.5;

const { clamp, lerp, smoothstep } = THREE.MathUtils;
const shoulder = new THREE.Vector3();
const ground = new THREE.Vector3();

const hopOver = (metres: number, { least, perMetre, most }: typeof HOP_HEIGHT) =>
  Math.min(most, least + perMetre * metres);

/** One pet's hop to its owner's shoulder and back. How far it has come is its pawn's `_perchT`. */
export class Perch {
  owner: CharPawn | null = null;
  shouldBeUp = false;
  readonly pet: NpcPawn;
  /** The pet as it took off. */
  #baseScale = 1;
  #fromYaw = 0;
  #hadPlate = true;
  /** Metres above the joint: as last measured, and as far as the seat has followed. */
  #seatGoal = 0;
  #seatZ: number | null = null;
  #measureIn = 0;

  constructor(pet: NpcPawn) {
    this.pet = pet;
  }

  /** Once the owner's pose is final. */
  place(owner: CharPawn, delta: number): void {
    const { pet } = this;
    if (!this.shouldBeUp && pet._perchT === 0) return;
    const bone = owner.skel && riderBone(owner.skel, PERCH_BONE);
    if (!bone) {
      this.drop();
      return;
    }
    if (pet._perchT === 0) this.#takeOff();
    this.#findShoulder(owner, bone, delta);
    this.#hop(owner, delta);
    if (!this.shouldBeUp) this.#release();
    else if (pet._perchT === 1) this.#sit();
    if (pet._perchT === 0) this.#land();
  }

  /** On its own feet at once. Its pawn places and turns it again from the next frame on. */
  drop(): void {
    if (this.pet._perchT > 0) this.#land();
  }

  #takeOff(): void {
    const { rootObj, nameTag } = this.pet;
    this.#baseScale = rootObj.scale.x;
    this.#fromYaw = rootObj.rotation.z;
    this.#hadPlate = nameTag?.visible ?? true;
    this.#seatZ = null;
    this.#measureIn = 0;
  }

  #land(): void {
    const { pet } = this;
    this.#release();
    pet._perchT = 0;
    pet.rootObj.scale.setScalar(this.#baseScale);
    if (pet.nameTag) pet.nameTag.visible = this.#hadPlate;
  }

  #findShoulder(owner: CharPawn, bone: THREE.Object3D, delta: number): void {
    const root = owner.rootObj;
    boneSkeletonPos(bone, root, shoulder);
    shoulder.x += PERCH_OFFSET.x;
    shoulder.y += PERCH_OFFSET.y;

    this.#measureIn -= delta;
    if (this.#measureIn <= 0) {
      this.#measureIn = SEAT_MEASURE_SECONDS;
      const top = seatHeight(owner, shoulder, PERCH_TURN, this.#baseScale * PERCH_SCALE);
      this.#seatGoal = top === null ? PERCH_OFFSET.z : Math.max(0, top - shoulder.z);
    }
    const step = SEAT_EASE_PER_SECOND * delta;
    this.#seatZ ??= this.#seatGoal;
    this.#seatZ += clamp(this.#seatGoal - this.#seatZ, -step, step);
    shoulder.z += this.#seatZ;
    shoulder.applyQuaternion(root.quaternion).add(root.position);
  }

  #hop(owner: CharPawn, delta: number): void {
    const { pet, shouldBeUp } = this;
    const { rootObj: root } = pet;
    const object = pet.owner!;
    ground.copy(object.position).z += pet.groundOffset;
    const far = distanceBetween(shoulder, ground);
    const t = clamp(pet._perchT + (shouldBeUp ? delta : -delta) / hopOver(far, HOP_SECONDS), 0, 1);
    const eased = smoothstep(t, 0, 1);
    pet._perchT = t;

    root.position.lerpVectors(ground, shoulder, eased).z += hopOver(far, HOP_HEIGHT) * Math.sin(Math.PI * t);
    root.scale.setScalar(this.#baseScale * lerp(1, PERCH_SCALE, eased));
    const from = shouldBeUp ? this.#fromYaw : object.direction;
    // Both, or its own pawn would turn it back.
    pet.direction = root.rotation.z = from + slerp1d(owner.rootObj.rotation.z + PERCH_TURN, from) * eased;
    if (pet.nameTag) pet.nameTag.visible = this.#hadPlate && t < PLATE_UNTIL;
  }

  #sit(): void {
    if (this.pet._perchHolding) return;
    this.pet._perchHolding = true;
    this.pet.playMotion(PERCH_SIT_CLIP, 0, ENDLESS, (sitting) => {
      sitting.currentTime = PERCH_SIT_FRAME / PERCH_FPS;
    });
  }

  #release(): void {
    if (!this.pet._perchHolding) return;
    this.pet._perchHolding = false;
    this.pet.resumeStance();
  }
}
