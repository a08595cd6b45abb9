/** Keeps a driver and a passenger in their seats, in every frame and on top of its pose. Nothing allocates. */
import * as THREE from 'three';
import { BoneIndex } from '#src/constants/avatar';
import { CartData } from '#src/gamedata/pets/CartData';
import { BACK_SEAT_FIT_BASE as CART_FIT_NONE, type SeatFit } from '#src/gamedata/pets/seatFits';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import type { CharPawn } from '../../CharPawn';
import * as rider from '../riderPose';
import { bend, boneSkeletonPos, boneSkeletonQuat, motionDrivesRoot, X, Y, Z } from '../riderPose';
import { type SeatPose, setCartSitBone } from '../seatPose';
import type { Cart } from './Cart';
import { BACK_SEAT_DUMMY, BACK_SEAT_FALLBACK, BACK_SEAT_NAME, CART_SEAT_DUMMY, CART_SEAT_FALLBACK } from './const';

/** Metres by which a walker's driver sits inside its body. */
const WALKER_SEAT_DEPTH = 0.1;

/**
 * Scratch values shared by the functions below; they hold good only within one call, and seatQuat
 * ends up as the turn of the hips.
 */
const seatPos = new THREE.Vector3();
const seatQuat = new THREE.Quaternion();

export function seatCartRider({ riding, activeMotions }: CharPawn, skeleton: THREE.Skeleton): void {
  const { seatPose: pose, cart, sitsBehind } = riding;
  const pelvis = skeleton.bones[BoneIndex.Pelvis];
  if (!pose || !pelvis) return;
  // A fit of its own applies only to a driver in a still pose. A passenger takes the one that the
  // driver's cart has for the back seat, and whoever has none gets the base fit.
  const ownFit = pose.still ? CartData.seatFit(cart.frameNo) : null;
  const fit = (sitsBehind ? riding.driver!.riding.cart.backSeatFit : ownFit) ?? CART_FIT_NONE;
  seatPos.set(0, 0, 0);
  seatQuat.identity();
  // A passenger's root has been put in the seat already, so for it only the fit's offsets remain.
  if (!sitsBehind) findSeat(cart);
  seatPos.y += fit.dy;
  seatPos.z += fit.dz;

  const top = activeMotions[0];
  const isRiding = top === riding.seatMotion && motionDrivesRoot(top);
  // Only what a motion has written in this very frame may be carried further.
  const isAnimated = !pose.still && isRiding && top.isPlaying && !top.isPaused && top.weight > 0;
  // Bones that no motion wrote in this frame still hold last frame's seated result. Without this
  // reset a seat 0.5 m up would raise the hips by another 0.5 m in each frame.
  if (!isAnimated) holdHipsAndLegs(pose, skeleton, fit);
  // Must come before the next line, which multiplies the hips' own turn into seatQuat.
  pelvis.position.applyQuaternion(seatQuat).add(seatPos);
  copyQuietly(pelvis.quaternion, seatQuat.multiply(pelvis.quaternion));
  if (pose.still && isRiding) fitHeadAndArms(skeleton, fit, Math.min(1, top.weight));
}

/** A walker has no seat's point: its driver goes up and down with its body. */
export function sinkIntoWalker({ riding: { cart }, activeMotions }: CharPawn, { bones }: THREE.Skeleton): void {
  const body = cart.body?.skel.bones[0];
  if (!body || !motionDrivesRoot(activeMotions[0])) return;
  // With a rest height of 1 m and the body now at 1.05, the hips move by 0.05 - 0.1 = -0.05 m. It
  // adds to what the motion wrote, so it may run only once on each pose.
  bones[BoneIndex.Pelvis].position.z += body.position.z - cart.rootRestZ - WALKER_SEAT_DEPTH;
}

/** The passenger's whole pawn moves: its own seat is then its origin. */
export function placeBackSeatRider(driver: CharPawn, passenger: CharPawn): void {
  const { body } = driver.riding.cart;
  const point = body?.skel.dummies[BACK_SEAT_DUMMY];
  // The index alone isn't enough, as another skeleton may have a different point there; the name
  // has to match, too.
  if (body && point?.name.startsWith(BACK_SEAT_NAME)) boneSkeletonPos(point, body.root, seatPos);
  else seatPos.fromArray(BACK_SEAT_FALLBACK);
  const { position, quaternion, rotation } = driver.rootObj;
  passenger.rootObj.position.copy(seatPos.applyQuaternion(quaternion).add(position));
  passenger.rootObj.rotation.z = passenger.direction = rotation.z;
  if (passenger.blobShadow) passenger.blobShadow.visible = false;
}

/** As the vehicle is posed, so that the seat has its suspension already. */
function findSeat({ body, vehicle }: Cart): void {
  const seat = vehicle?.seat ?? CART_SEAT_DUMMY;
  if (seat === 'origin') return;
  const anchor = seat === 'root' ? body?.skel.bones[0] : body?.skel.dummies[seat];
  if (body && anchor) {
    boneSkeletonPos(anchor, body.root, seatPos);
    boneSkeletonQuat(anchor, body.root, seatQuat);
  } else seatPos.fromArray(vehicle?.fallback ?? CART_SEAT_FALLBACK);
}

/**
 * Puts back the kept pose with the fit's angles on top. Spread changes its sign from left to
 * right, while lift, knee and toe are the same on both sides.
 */
function holdHipsAndLegs(pose: SeatPose, skeleton: THREE.Skeleton, { spread, lift, knee, toe }: SeatFit): void {
  const pelvis = skeleton.bones[BoneIndex.Pelvis];
  pelvis.position.copy(pose.root);
  copyQuietly(pelvis.quaternion, pose.quats[BoneIndex.Pelvis]!);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_LTHIGH, spread, lift);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_RTHIGH, -spread, lift);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_LCALF, 0, knee);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_RCALF, 0, knee);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_LFOOT, 0, toe);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_RFOOT, 0, toe);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_LTOE);
  setCartSitBone(pose, skeleton, rider.RIDER_BONE_RTOE);
}

/** They fade in with the motion. */
function fitHeadAndArms(skeleton: THREE.Skeleton, { head, reach }: SeatFit, weight: number): void {
  bend(skeleton, rider.RIDER_BONE_HEAD, Z, head * weight);
  if (!reach) return;
  // Left is 1 and right is -1. Turns about X and Y are mirrored, those about Z are not: a reach[0]
  // of 0.2 at weight 0.5 gives 0.1 on the left and -0.1 on the right.
  for (let side = 1; side >= -1; side -= 2) {
    const upperArm = side > 0 ? rider.RIDER_BONE_LUPPERARM : rider.RIDER_BONE_RUPPERARM;
    bend(skeleton, upperArm, X, side * reach[0] * weight);
    bend(skeleton, upperArm, Y, side * reach[1] * weight);
    bend(skeleton, upperArm, Z, reach[2] * weight);
    bend(skeleton, side > 0 ? rider.RIDER_BONE_LFOREARM : rider.RIDER_BONE_RFOREARM, Z, reach[3] * weight);
  }
}
