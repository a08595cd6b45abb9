/** Where a rider touches the creature, and where not. Nothing allocates. */
import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import type { Contact, DodgeZone, MountSeat } from '#src/gamedata/pets/MOUNTS';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import type { Carrier } from '../Carrier';
import * as rider from '../riderPose';
import { boneSkeletonPos, boneSkeletonQuat, riderBone } from '../riderPose';

type Creature = Pick<Carrier, 'root' | 'skel'>;

/** Metres by which a limb stays short of straight, so that it keeps a plane to bend in. */
const SLACK = 1e-4;
const NO_AXIS = 1e-18;
/** A tail's last bone sits at the foot of the sting: the zone goes on beyond it. */
const DODGE_LENGTH = 1.6;

const [target, toMiddle, toEnd, toTarget, lower, bendAxis, aimAxis] = Array.from(
  { length: 7 },
  () => new THREE.Vector3(),
);
const [parentTurn, turn, step, endTurn] = Array.from({ length: 4 }, () => new THREE.Quaternion());
const zone = new THREE.Line3();

/** Plants the feet of who stands, and closes the hands of who sits. */
export function reachMountContacts(skeleton: THREE.Skeleton, creature: Creature, row: MountSeat): void {
  const { stand = false } = row;
  const contacts = stand ? row.feet : row.grips;
  if (!contacts) return;
  if (findContact(creature, contacts[0])) {
    reachRiderLimb(skeleton, stand ? rider.RIDER_BONE_LFOOT : rider.RIDER_BONE_LHAND, target, stand);
  }
  if (findContact(creature, contacts[1])) {
    reachRiderLimb(skeleton, stand ? rider.RIDER_BONE_RFOOT : rider.RIDER_BONE_RHAND, target, stand);
  }
}

function findContact({ root, skel }: Creature, contact: Contact): boolean {
  const bone = skel.bones[contact[0]];
  if (!bone) return false;
  target.fromArray(contact, 1).applyQuaternion(boneSkeletonQuat(bone, root, turn));
  target.add(boneSkeletonPos(bone, root, toTarget)).multiply(root.scale);
  return true;
}

/**
 * Brings a hand or a foot to a point of the rider's space, by the two bones before it. The limb bends in the plane that
 * its motion gave it, and is aimed after that. With `keepsEnd` a foot stays flat.
 */
export function reachRiderLimb(skeleton: THREE.Skeleton, endIdx: number, goal: THREE.Vector3, keepsEnd: boolean): void {
  const end = riderBone(skeleton, endIdx);
  if (!end) return;
  const upper = skeleton.bones[endIdx - 2];
  const middle = skeleton.bones[endIdx - 1];
  const space = skeleton.bones[BoneIndex.Pelvis].parent!;
  if (keepsEnd) boneSkeletonQuat(end, space, endTurn);

  // All in the upper bone's own space.
  boneSkeletonQuat(upper, space, turn).invert();
  toTarget.subVectors(goal, boneSkeletonPos(upper, space, toTarget)).applyQuaternion(turn);
  toMiddle.copy(middle.position);
  lower.copy(end.position).applyQuaternion(middle.quaternion);
  if (bendAxis.crossVectors(toMiddle, lower).lengthSq() < NO_AXIS) return;

  const a = toMiddle.length();
  const b = lower.length();
  const reach = THREE.MathUtils.clamp(toTarget.length(), SLACK, a + b - SLACK);
  const wanted = Math.acos(THREE.MathUtils.clamp((reach ** 2 - a ** 2 - b ** 2) / (2 * a * b), -1, 1));
  step.setFromAxisAngle(bendAxis.normalize(), wanted - toMiddle.angleTo(lower));
  toEnd.addVectors(toMiddle, lower.applyQuaternion(step));
  copyQuietly(middle.quaternion, step.multiply(middle.quaternion));

  if (aimAxis.crossVectors(toEnd, toTarget).lengthSq() < NO_AXIS) aimAxis.copy(bendAxis);
  step.setFromAxisAngle(aimAxis.normalize(), toEnd.angleTo(toTarget));
  copyQuietly(upper.quaternion, step.premultiply(upper.quaternion));

  if (keepsEnd) copyQuietly(end.quaternion, boneSkeletonQuat(middle, space, parentTurn).invert().multiply(endTurn));
}

/** How deep the head is in the zone, from 0 outside to 1 at its core; `away` is then the way out. */
export function mountDodge(
  skeleton: THREE.Skeleton,
  { root, skel }: Creature,
  dodge: DodgeZone,
  away: THREE.Vector3,
): number {
  const head = riderBone(skeleton, rider.RIDER_BONE_HEAD);
  const from = skel.bones[dodge[0]];
  const to = skel.bones[dodge[1]];
  const radius = dodge[2];
  if (!head || !from || !to) return 0;
  boneSkeletonPos(head, skeleton.bones[BoneIndex.Pelvis].parent!, away);
  boneSkeletonPos(from, root, zone.start).multiply(root.scale);
  boneSkeletonPos(to, root, zone.end).multiply(root.scale).sub(zone.start).multiplyScalar(DODGE_LENGTH).add(zone.start);
  away.sub(zone.distanceSq() > 1e-12 ? zone.closestPointToPoint(away, true, toTarget) : zone.start);
  const distance = away.length();
  if (distance < 1e-6) away.set(0, 1, 0);
  else away.divideScalar(distance);
  return Math.max(0, 1 - distance / radius);
}
