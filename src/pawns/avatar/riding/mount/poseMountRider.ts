/*
 * Layers small turns over the seated pose that this frame's motion wrote. Fixed angles come from
 * the creature's row, a slow breath from the clock, and a stride from the phase of the creature's
 * clip. Each turn adds to the last, so a pose that is not written anew would wind up frame by
 * frame.
 */
import type * as THREE from 'three';
import type { Animator } from '#src/animators/Animator';
import type { MountSeat } from '#src/gamedata/pets/MOUNTS';
import * as rider from '../riderPose';
import { bend, X, Y, Z } from '../riderPose';

const BREATH_SECONDS = 3.4;
/** Radians. */
const BREATH = 0.018;

/** Fits the seated pose to a creature, and lets it breathe. The shares were found by eye. */
export function poseMountRider(
  skeleton: THREE.Skeleton,
  row: MountSeat,
  seconds: number,
  isMoving: boolean,
  gait: Animator | null,
): void {
  const { riderLean = 0, moveLean = 0, gaitResponse = 0, armDrop = 0, legGrip = 0, legSplay = 0 } = row;
  const breath = BREATH * Math.sin((2 * Math.PI * seconds) / BREATH_SECONDS);
  // Zero at rest, and for a clip without length, which would divide by zero. A quarter through the
  // clip it peaks at `gaitResponse`, at three quarters at its negative.
  const stride = isMoving && gait?.length ? gaitResponse * Math.sin((2 * Math.PI * gait.currentTime) / gait.length) : 0;
  const lean = riderLean + (isMoving ? moveLean : 0);

  // Belly and chest split the lean whole: 0.2 gives 0.08 and 0.12, and the neck takes 0.05 back.
  bend(skeleton, rider.RIDER_BONE_BELLY, X, 0.4 * lean + 0.35 * (stride + breath));
  bend(skeleton, rider.RIDER_BONE_CHEST, X, 0.6 * lean + 0.65 * (stride + breath));
  bend(skeleton, rider.RIDER_BONE_NECK, X, -0.25 * lean - 0.35 * stride - 0.4 * breath);
  bend(skeleton, rider.RIDER_BONE_HEAD, X, -0.05 - 0.25 * stride + 0.15 * breath);
  const shrug = 0.15 * stride + 0.2 * breath;
  bend(skeleton, rider.RIDER_BONE_LCLAVICLE, Z, shrug);
  bend(skeleton, rider.RIDER_BONE_RCLAVICLE, Z, -shrug);

  // Not a mirror image: the right hand comes out of the middle, and down to the height of the left.
  const drop = armDrop + 0.45 * stride;
  bend(skeleton, rider.RIDER_BONE_LUPPERARM, X, drop);
  bend(skeleton, rider.RIDER_BONE_RUPPERARM, X, -1.6 * drop);
  bend(skeleton, rider.RIDER_BONE_RUPPERARM, Z, 0.85 * drop);

  for (let side = 1; side >= -1; side -= 2) {
    const isLeft = side > 0;
    const thigh = isLeft ? rider.RIDER_BONE_LTHIGH : rider.RIDER_BONE_RTHIGH;
    bend(skeleton, isLeft ? rider.RIDER_BONE_LFOREARM : rider.RIDER_BONE_RFOREARM, X, side * 0.7 * stride);
    bend(skeleton, isLeft ? rider.RIDER_BONE_LHAND : rider.RIDER_BONE_RHAND, Z, side * 0.45 * stride);
    bend(skeleton, thigh, Z, side * (legGrip + 0.45 * stride));
    bend(skeleton, thigh, Y, side * legSplay);
    // No `side` here: both thighs turn the same way, unlike the mirrored grip and splay.
    bend(skeleton, thigh, Z, row.thigh);
    bend(skeleton, isLeft ? rider.RIDER_BONE_LCALF : rider.RIDER_BONE_RCALF, Z, side * 0.7 * stride + (row.knee ?? 0));
    // Counters the calf's swing: a stride of 0.1 turns the left calf 0.07 and its foot -0.04.
    bend(skeleton, isLeft ? rider.RIDER_BONE_LFOOT : rider.RIDER_BONE_RFOOT, Z, -side * 0.4 * stride + (row.toe ?? 0));
  }
}
