import * as THREE from 'three';
import type { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import { AVTANI } from '#src/constants/avatar';
import { ENDLESS } from '../../SkelAnimPawn';
import type { CharPawn } from '../CharPawn';
import { maleMotionPath } from '../motionTables';
import { NAMEPLATE_STANDING_HEAD_Z } from '../overhead/const';
import { Cart } from './cart/Cart';
import { placeBackSeatRider, seatCartRider, sinkIntoWalker } from './cart/cartSeat';
import { Mount } from './mount/Mount';
import { poseOnMount } from './mount/poseOnMount';
import { boneSkeletonPos, RIDER_BONE_HEAD, riderBone } from './riderPose';
import { captureCartSitPose, type SeatPose } from './seatPose';

/** The stances that a seat stands in for, and whether each travels. */
const DRIVE_POSE_MOTIONS: Readonly<Record<number, boolean | undefined>> = {
  [AVTANI.STOP1]: false,
  [AVTANI.STOP3]: false,
  [AVTANI.SIT]: false,
  [AVTANI.WALK]: true,
  [AVTANI.RUN]: true,
};

/** So many times its width the shadow is long under a creature or a cart. */
const CARRIER_SHADOW_LENGTH = 2.2;

/** The riders' motions that have failed to load; none is tried again while the page lives. */
const unusable = new Set<number>();
const head = new THREE.Vector3();

/** How an avatar rides: on a creature, in its cart, or behind another's driver. A creature comes before a cart. */
export class Riding {
  readonly cart: Cart;
  readonly mount: Mount;
  isDriving = false;
  isMounted = false;
  /** Behind whom it sits, and who sits behind it. */
  driver: CharPawn | null = null;
  passenger: CharPawn | null = null;
  /** The seat's motion and what was kept of it; no pose while it loads, nor in a plain saddle. */
  seatMotion: SkeletonAnimator | null = null;
  seatPose: SeatPose | null = null;
  readonly #pawn: CharPawn;

  constructor(pawn: CharPawn) {
    this.#pawn = pawn;
    this.cart = new Cart(pawn);
    this.mount = new Mount(pawn);
  }

  get isSeated(): boolean {
    return this.isMounted || this.isDriving || this.driver !== null;
  }

  get sitsBehind(): boolean {
    return this.driver !== null && !this.isDriving && !this.isMounted;
  }

  /** By the stance that was last asked for. */
  get isTravelling(): boolean {
    return DRIVE_POSE_MOTIONS[this.#pawn.motions._lastLoopMotion?.motionIdx ?? AVTANI.STOP1] === true;
  }

  /** It drives in the motion that was made for its seat; else it sits as in a walker. */
  get hasNativeSeat(): boolean {
    return this.isDriving && !this.isMounted && !this.cart.isWalker && !unusable.has(this.#sitRow);
  }

  setCart(parts: readonly number[] | null, family: number): void {
    this.cart.build(parts, family);
    if (this.isDriving) this.#reseat();
  }

  /** From one creature to the next the pose may change: some are ridden standing. */
  setMount(npcId: number): void {
    this.mount.build(npcId);
    if (this.isMounted) this.#reseat();
  }

  setDriving(isDriving: boolean): void {
    if (isDriving === this.isDriving) return;
    this.isDriving = isDriving;
    this.#changeSeat(true);
  }

  setMounted(isMounted: boolean): void {
    if (isMounted === this.isMounted) return;
    this.isMounted = isMounted;
    this.#changeSeat(true);
  }

  setDriver(driver: CharPawn | null): void {
    const former = this.driver;
    if (driver === former) return;
    if (former?.riding.passenger === this.#pawn) former.riding.passenger = null;
    this.driver = driver;
    if (driver) driver.riding.passenger = this.#pawn;
    if (driver && former) return;
    // Whoever got on in mid-stride gets off standing.
    this.#pawn.motions._lastLoopMotion = { motionIdx: AVTANI.STOP1, timeScale: 1 };
    this.#changeSeat(false);
  }

  /** Answers whether the seat's pose is played in the place of that stance. */
  takesStance(motionIdx: number): boolean {
    if (!this.isSeated || DRIVE_POSE_MOTIONS[motionIdx] === undefined) return false;
    this.playDrivePose();
    return true;
  }

  playDrivePose(): void {
    const { cart, mount, isTravelling } = this;
    mount.setMoving(isTravelling);
    cart.setMoving(isTravelling);
    const standRow = this.isMounted ? mount.seat?.standMotion : undefined;
    if (this.sitsBehind) this.#playSeat(AVTANI.CAR_SIT);
    else if (this.hasNativeSeat) this.#playSeat(this.#rollingSuitRow ?? this.#sitRow);
    else if (standRow && !unusable.has(standRow) && maleMotionPath(standRow)) this.#playSeat(standRow);
    else this.#playSeat(AVTANI.CAR_RIDE);
  }

  /** After the animators have posed rider and carrier. */
  update(delta: number): void {
    const pawn = this.#pawn;
    if (pawn.skel) {
      if (this.isMounted) poseOnMount(pawn, pawn.skel, delta);
      else if (this.hasNativeSeat || this.sitsBehind) seatCartRider(pawn, pawn.skel);
      else if (this.isDriving) sinkIntoWalker(pawn, pawn.skel);
      this.cart.mirrorSuit(pawn.skel);
      // The seat has moved the body.
      pawn._carryPickBox();
      this.#reachDown();
    }
    // By both, since either may have the later turn in a frame.
    if (this.passenger) placeBackSeatRider(pawn, this.passenger);
    if (this.sitsBehind) placeBackSeatRider(this.driver!, pawn);
    pawn.overhead.liftTarget = this.#headLift();
    const shadow = pawn.blobShadow?.scale;
    shadow?.setY(shadow.x * (this.#carrier ? CARRIER_SHADOW_LENGTH : 1));
  }

  /** A rider is far from where the body rests, which is all that the renderer would go by. */
  followWardrobe(): void {
    for (const part of this.#pawn.modelParts) {
      for (const mesh of part?.meshes ?? []) if (mesh instanceof THREE.SkinnedMesh) mesh.frustumCulled = !this.isSeated;
    }
  }

  destroy(): void {
    this.cart.clear();
    this.mount.clear();
    if (this.driver?.riding.passenger === this.#pawn) this.driver.riding.passenger = null;
  }

  get #carrier() {
    return this.mount.body || this.cart.body;
  }

  /** The pick box reaches from a rider down to the ground: a click on the carrier means whom it carries. */
  #reachDown(): void {
    const { boundingBox, boundingBoxObj } = this.#pawn;
    if (boundingBox.isEmpty()) return;
    const { position, scale } = boundingBoxObj;
    const height = boundingBox.max.z - boundingBox.min.z;
    const top = position.z + height / 2;
    scale.z = this.#carrier ? top : height;
    position.z = top - scale.z / 2;
  }

  get #sitRow(): number {
    return unusable.has(this.cart.riderRow) ? AVTANI.CAR_SIT : this.cart.riderRow;
  }

  /** A suit has no clips: its wearer plays them. */
  get #rollingSuitRow(): number | undefined {
    const { isSuit, vehicleRow } = this.cart;
    return isSuit && vehicleRow && this.isTravelling && !unusable.has(vehicleRow + 1) ? vehicleRow + 1 : undefined;
  }

  /** The rig changes first: the end of the jump down never comes for one who walks off at once. */
  #changeSeat(jumpsDown: boolean): void {
    const pawn = this.#pawn;
    if (pawn._destroyed) return;
    this.seatPose = null;
    pawn._setWeaponVisible(!this.isSeated);
    if (this.isSeated) {
      pawn._setRiderSkeleton(true);
      this.#reseat();
      return;
    }
    pawn._setFeetVisible(true);
    pawn._setRiderSkeleton(false, () => {
      if (jumpsDown && !pawn.owner?.isDead) pawn._playHitFlinch(AVTANI.CAR_LEAVE, 1, () => pawn.motions.resumeStance());
    });
  }

  #reseat(): void {
    this.#pawn._setFeetVisible(!this.isDriving || this.isMounted || this.hasNativeSeat);
    this.playDrivePose();
  }

  /** A still one is frozen, not paused: a paused motion would never fade in. */
  #playSeat(row: number): void {
    const still = row === AVTANI.CAR_SIT || row === AVTANI.CAR_RIDE;
    const giveUp = () => {
      if (unusable.has(row)) return;
      unusable.add(row);
      if (this.isSeated) this.#reseat();
    };
    // For a row without a file nobody would call back.
    if (GDM.getIfLoaded('char_motiontypes') && GDM.getIfLoaded('char_motions') && !maleMotionPath(row)) giveUp();
    else {
      this.#pawn._playAsItIs(row, still ? 0 : 1, ENDLESS, (animator) => {
        if (still) animator.currentTime = 0;
        this.seatMotion = animator;
        this.seatPose = row === AVTANI.CAR_RIDE ? null : captureCartSitPose(animator, still);
        if (!this.seatPose && row !== AVTANI.CAR_RIDE) giveUp();
      });
    }
  }

  #headLift(): number {
    const { skel, rootObj } = this.#pawn;
    const bone = skel && this.isSeated && riderBone(skel, RIDER_BONE_HEAD);
    if (!bone) return 0;
    const lift = boneSkeletonPos(bone, rootObj, head).z - NAMEPLATE_STANDING_HEAD_Z;
    // A passenger's root is in the seat, not on the ground.
    return this.sitsBehind ? lift : Math.max(0, lift);
  }
}
