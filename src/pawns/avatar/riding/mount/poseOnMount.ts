import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import type { CharPawn } from '../../CharPawn';
import { motionDrivesRoot } from '../riderPose';
import { poseMountRider } from './poseMountRider';
import { mountDodge, reachMountContacts } from './reach';
import { seatOnSaddle } from './seatOnSaddle';
import { applyStandingPose, holdMountStance } from './standingStance';

const tilt = new THREE.Vector3();
const away = new THREE.Vector3();

/**
 * Makes a rider of the seated pose, step by step. All but the place of the pelvis is a turn on top of this frame's pose,
 * which the next frame writes anew.
 */
export function poseOnMount(pawn: CharPawn, skeleton: THREE.Skeleton, delta: number): void {
  const { mount, seatPose, seatMotion } = pawn.riding;
  mount.update(delta, pawn.owner?.moveSpeed);
  const { body, seatRow: row, seatBone, reference, sway } = mount;
  const top = pawn.activeMotions[0];
  // Without a motion nothing would undo the turns.
  if (!body || !row || !seatBone || !sway || !motionDrivesRoot(top)) return;

  if (row.stand) {
    if (!seatPose) applyStandingPose(skeleton);
    else if (top !== seatMotion) holdMountStance(skeleton, seatPose);
  } else poseMountRider(skeleton, row, mount.time, mount.isMoving, body.playing);
  if (!reference) return;

  seatOnSaddle(skeleton.bones[BoneIndex.Pelvis], row, seatBone, body.root, reference, tilt);
  const push = row.dodge ? mountDodge(skeleton, body, row.dodge, away) : 0;
  sway.feel(tilt, away.multiplyScalar(push), mount.isMoving, mount.posedSlot);
  sway.move(pawn.rootObj, skeleton, row, delta);
  reachMountContacts(skeleton, body, row);
}
