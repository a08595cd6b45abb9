/** Lets any avatar hold an egg overhead, over whatever its legs do. All is in the space of the pawn's root; metres. */
import * as THREE from 'three';
import { AnimationHandler, type Player } from '../../platform/scene/AnimationHandler';
import { copyQuietly } from '../../platform/scene/quietRotation';
import type { CharPawn } from './CharPawn';
import { boneSkeletonPos, boneSkeletonQuat, RIDER_BONE_NAMES, RIDER_BONE_RHAND, X } from './riding/riderPose';

/**
 * Whoever hands the egg over keeps it: the carry hangs `rootObj` on the pawn's root, moves and
 * hides it, and later only detaches it.
 */
export interface CarriedEgg {
  readonly rootObj: THREE.Object3D;
  setMode(mode: 'carried'): void;
}

/**
 * Each bone after the clavicle must be a child of the one before, since `raiseArm` reads the
 * children's `position` as limb lengths.
 */
type Arm = readonly [clavicle: THREE.Bone, upper: THREE.Bone, fore: THREE.Bone, hand: THREE.Bone];

interface CarryRig {
  /** From the belly up, each with its turn at rest and as this frame's motions left it. */
  readonly joints: readonly { bone: THREE.Bone; rest: THREE.Quaternion; saved: THREE.Quaternion }[];
  readonly belly: THREE.Bone;
  readonly chest: THREE.Bone;
  readonly head: THREE.Bone;
  readonly arms: readonly Arm[];
  readonly bellyRest: THREE.Quaternion;
  readonly root: THREE.Object3D;
  /**
   * True from `apply` to the next `restore`; only then do the `saved` turns mean anything.
   */
  applied: boolean;
}

/** So far, and so many radians a second. */
type Wave = readonly [size: number, rate: number];

/** From the head to the left hand, and from there to where its fingers point. */
const HOLD = { side: 0.175, y: -0.045, z: 0.285 };
/**
 * `side` is multiplied by the arm's sign, so a negative value points inwards: the hand at +0.175
 * has fingers going 0.15 back towards the middle and 0.25 up.
 */
const FINGERS = { side: -0.15, z: 0.25 };
const ELBOW_BACK = 0.15;
/**
 * A share of the arm's full length. Staying below 1 keeps a bend in the elbow, so there is still a
 * direction for it to point.
 */
const LONGEST_REACH = 0.985;
const CHEST_PITCH = -0.035;
const SHOULDER_RAISE = 0.035;
const EGG_DROP = 0.035;
const SWAY: Wave = [0.014, 1.8];
const BREATH: Wave = [0.008, 1.8];
const BOB_MOVING: Wave = [0.012, 10];
const BOB_STANDING: Wave = [0.004, 2.2];

/**
 * The order counts: `resolveRig` takes belly, chest and head from places 0, 1 and 3, and the arms
 * from 4 and 8.
 */
const UPPER_BODY = RIDER_BONE_NAMES.slice(1, RIDER_BONE_RHAND + 1);

/**
 * Null is remembered too, so a skeleton that doesn't fit is searched once. Its first bone must
 * therefore have its parent before anyone asks.
 */
const rigs = new WeakMap<THREE.Skeleton, CarryRig | null>();
/** Each is a player of the frame, which gives the bones back before the motions pose them. */
const carries = new WeakMap<CharPawn, Player & { egg: CarriedEgg; time: number }>();

/**
 * Shared scratch. `aim` overwrites `from`, `to`, `turn` and `change`, and `face` overwrites
 * `parentTurn`, so nothing kept across those calls may live there.
 */
const [shoulder, target, way, elbow, from, to] = Array.from({ length: 6 }, () => new THREE.Vector3());
const [turn, change, parentTurn] = Array.from({ length: 3 }, () => new THREE.Quaternion());

const wave = (of: Wave, time: number): number => of[0] * Math.sin(of[1] * time);

function rigOf(skeleton: THREE.Skeleton): CarryRig | null {
  if (!rigs.has(skeleton)) rigs.set(skeleton, resolveRig(skeleton));
  return rigs.get(skeleton) ?? null;
}

function resolveRig({ bones, boneInverses }: THREE.Skeleton): CarryRig | null {
  const named = (name: string) => bones.find((bone) => bone.name === name);
  // Undefined for a node that isn't among the bones, which makes the filter below drop its child
  // and the length check fail.
  const inverseOf = (node: THREE.Object3D | null) => boneInverses[bones.indexOf(node as THREE.Bone)];
  const upper = UPPER_BODY.flatMap((name) => named(name) ?? []).filter(
    (bone) => inverseOf(bone) && inverseOf(bone.parent),
  );
  const root = bones[0]?.parent;
  const isAvatar = bones.length === RIDER_BONE_NAMES.length && named(RIDER_BONE_NAMES[0]);
  if (!root || !isAvatar || upper.length !== UPPER_BODY.length) return null;
  const [belly, chest, , head] = upper;
  const arms = [4, 8].map((i): Arm => [upper[i], upper[i + 1], upper[i + 2], upper[i + 3]]);
  if (!arms.every((arm) => arm.every((bone, i) => i === 0 || bone.parent === arm[i - 1]))) return null;

  const undoing = (node: THREE.Object3D | null) => new THREE.Quaternion().setFromRotationMatrix(inverseOf(node));
  // An inverse bind matrix undoes a bone's turn at rest, so the parent's undoing times the bone's
  // own turn gives the rest turn relative to the parent.
  const joints = upper.map((bone) => ({
    bone,
    rest: undoing(bone.parent).multiply(undoing(bone).invert()),
    saved: new THREE.Quaternion(),
  }));
  return { joints, belly, chest, head, arms, bellyRest: undoing(belly).invert(), root, applied: false };
}

/** Gives a bone that turn in the root's space. */
function face({ root }: CarryRig, bone: THREE.Bone, rotation: THREE.Quaternion): void {
  // The parent's turn is read as it stands now, so parents must be posed before their children.
  copyQuietly(bone.quaternion, boneSkeletonQuat(bone.parent!, root, parentTurn).invert().multiply(rotation));
}

/** Turns a bone the shortest way, until a point of its own lies towards the goal. */
function aim(rig: CarryRig, bone: THREE.Bone, point: THREE.Vector3Like, goal: THREE.Vector3): void {
  from
    .copy(point)
    .applyQuaternion(boneSkeletonQuat(bone, rig.root, turn))
    .normalize();
  to.subVectors(goal, boneSkeletonPos(bone, rig.root, to)).normalize();
  // The change is measured in the root's space, hence it goes in front of the bone's present turn.
  face(rig, bone, turn.premultiply(change.setFromUnitVectors(from, to)));
}

function raiseArm(rig: CarryRig, arm: Arm, time: number, moving: boolean): void {
  // Worked from clavicle to hand, because each turn moves the bones that hang on it. The shoulder
  // is measured only after the clavicle has been raised.
  const [clavicle, upper, fore, hand] = arm;
  boneSkeletonPos(upper, rig.root, target).z += SHOULDER_RAISE;
  aim(rig, clavicle, upper.position, target);

  boneSkeletonPos(upper, rig.root, shoulder);
  boneSkeletonPos(rig.head, rig.root, target);
  const side = shoulder.x < target.x ? -1 : 1;
  const bob = wave(moving ? BOB_MOVING : BOB_STANDING, time);
  // The sway has no `side` factor: both hands drift the same way and keep their distance from each
  // other.
  target.add(way.set(side * HOLD.side + wave(SWAY, time), HOLD.y, HOLD.z + bob));

  const a = fore.position.length();
  const b = hand.position.length();
  const distance = Math.min(way.subVectors(target, shoulder).length(), LONGEST_REACH * (a + b));
  target.copy(shoulder).addScaledVector(way.normalize(), distance);
  // Law of cosines: how far along the line from shoulder to hand the elbow lies. With a = 0.3, b =
  // 0.25 and distance 0.5 it is 0.0275 + 0.25 over 1, or 0.2775, and `out` is about 0.114.
  const along = (a ** 2 - b ** 2 + distance ** 2) / (2 * distance);
  // A goal nearer than the difference of the two lengths makes `along` exceed `a`; the floor of 0
  // keeps the root from giving NaN.
  const out = Math.sqrt(Math.max(0, a ** 2 - along ** 2));
  // Of the outward and backward hint only the part at right angles to the line counts, so both
  // limb lengths come out right.
  elbow.set(side, ELBOW_BACK, 0).projectOnPlane(way).setLength(out).add(shoulder).addScaledVector(way, along);
  aim(rig, upper, fore.position, elbow);
  aim(rig, fore, hand.position, target);
  aim(rig, hand, X, target.add(way.set(side * FINGERS.side, 0, FINGERS.z)));
}

/**
 * Called every frame of a carry, so the wardrobe is refreshed only when the state flips.
 */
function fillHands(pawn: CharPawn, areFull: boolean): void {
  if (pawn._handsFull === areFull) return;
  pawn._handsFull = areFull;
  pawn.wardrobe.refresh();
}

export const EggCarryPose = {
  /** False for a skeleton that isn't an avatar's. */
  apply(skeleton: THREE.Skeleton, time: number, moving: boolean): boolean {
    const rig = rigOf(skeleton);
    if (!rig) return false;
    // Two calls in a row would otherwise save the carry's own pose as that of the motions.
    EggCarryPose.restore(skeleton);
    for (const { bone, rest, saved } of rig.joints) {
      saved.copy(bone.quaternion);
      copyQuietly(bone.quaternion, rest);
    }
    // Steady however the hips roll, so that both arms reach alike.
    face(rig, rig.belly, rig.bellyRest);
    // Swings between -0.043 and -0.027 radians. The chest comes before the arms, which start from
    // where it puts shoulders and head.
    change.setFromAxisAngle(X, CHEST_PITCH + wave(BREATH, time));
    face(rig, rig.chest, boneSkeletonQuat(rig.chest, rig.root, turn).premultiply(change));
    for (const arm of rig.arms) raiseArm(rig, arm, time, moving);
    rig.applied = true;
    return true;
  },

  restore(skeleton: THREE.Skeleton | null): void {
    const rig = skeleton && rigs.get(skeleton);
    if (!rig?.applied) return;
    for (const { bone, saved } of rig.joints) copyQuietly(bone.quaternion, saved);
    rig.applied = false;
  },

  /** Where the egg goes. */
  anchor(skeleton: THREE.Skeleton, out: THREE.Vector3): THREE.Vector3 {
    const rig = rigOf(skeleton);
    out.set(0, 0, 0);
    if (!rig) return out;
    // Half of each hand's place adds up to the midpoint, so this must follow `apply`: hands at
    // heights 1.90 and 1.92 put the egg at 1.875.
    for (const arm of rig.arms) out.addScaledVector(boneSkeletonPos(arm[3], rig.root, to), 0.5);
    return out.setZ(out.z - EGG_DROP);
  },

  setPawn(pawn: CharPawn, egg: CarriedEgg | null): void {
    if (egg === carries.get(pawn)?.egg) return;
    EggCarryPose.clearPawn(pawn);
    if (!egg) return;
    // `pawn.skel` is looked up at each call, as the body may have been rebuilt since. `update` is
    // empty because the posing waits for `updatePawn`, after the motions.
    const carry = { egg, time: 0, resetBlendWeights: () => EggCarryPose.restore(pawn.skel), update() {} };
    carries.set(pawn, carry);
    AnimationHandler.play(carry);
    pawn.rootObj.add(egg.rootObj);
    egg.setMode('carried');
    // Poses at once, so the egg doesn't wait at its old position for the next frame.
    EggCarryPose.updatePawn(pawn, 0);
  },

  clearPawn(pawn: CharPawn): void {
    const carry = carries.get(pawn);
    if (!carry) return;
    carries.delete(pawn);
    AnimationHandler.stop(carry);
    EggCarryPose.restore(pawn.skel);
    fillHands(pawn, false);
    pawn.rootObj.remove(carry.egg.rootObj);
  },

  /** In any seat the egg is out of sight. */
  updatePawn(pawn: CharPawn, delta: number): void {
    const carry = carries.get(pawn);
    if (!carry) return;
    const { egg } = carry;
    // Without a skeleton to pose, the egg is hidden and the hands count as free again, while the
    // carry itself and its clock go on.
    const skeleton = pawn.riding.isSeated ? null : pawn.skel;
    carry.time += Math.max(0, delta);
    const isHeld = skeleton !== null && EggCarryPose.apply(skeleton, carry.time, pawn.isMoveMotionPlaying());
    egg.rootObj.visible = isHeld;
    fillHands(pawn, isHeld);
    if (!isHeld) return;
    egg.setMode('carried');
    EggCarryPose.anchor(skeleton, egg.rootObj.position);
  },
};

declare global {
  var EggCarryPose: typeof import('./EggCarryPose').EggCarryPose;
}
globalThis.EggCarryPose = EggCarryPose;
