/*
 * Creates an avatar, places it in the scene and returns it at once. Its parts and idle motion
 * follow in callbacks, so a caller may hold a pawn that is not dressed yet.
 */
import type * as THREE from 'three';
import { SkeletonAnimator } from '../../animators/SkeletonAnimator';
import { AVTBODYPART } from '../../constants/avatar';
import { CharPawn } from '../../pawns/avatar/CharPawn';

const { Face, Hair, Body, Arms, Foot, Back, Weapon } = AVTBODYPART;
const WORN = { [Face]: 1, [Hair]: 0, [Body]: 1, [Arms]: 1, [Foot]: 1, [Back]: 202, [Weapon]: 2 };
const MOTION = '3DData/Motion/Avatar/EMPTY_STOP1_M1.QMO';
const SCALE = 1.2;

/** Somebody for a developer's state to look at. Whoever adds the pawn updates it. */
export function addDressedAvatar(position: THREE.Vector3Like): CharPawn {
  const pawn = new CharPawn();
  pawn.setGender(0, () => {
    // Object keys come back as strings, hence the conversion to a slot number.
    for (const [slot, itemNo] of Object.entries(WORN)) pawn.setModelPart(Number(slot), itemNo);
    // Stays inside the gender callback because the animator needs the pawn's skeleton, which is
    // taken as present here.
    CharPawn.motionFileCache.get(MOTION, (motion) => new SkeletonAnimator(pawn.skel!, motion).play());
  });
  pawn.setPosition(position);
  pawn.direction = pawn.rootObj.rotation.z = Math.PI;
  pawn.rootObj.scale.setScalar(SCALE);
  scene.add(pawn.rootObj);
  return pawn;
}
