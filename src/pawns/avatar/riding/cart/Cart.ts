import type * as THREE from 'three';
import { AVTANI } from '#src/constants/avatar';
import type { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import type { Effect } from '#src/effects/Effect';
import { CartData } from '#src/gamedata/pets/CartData';
import type { SeatFit } from '#src/gamedata/pets/seatFits';
import type { SkeletonData } from '#src/loaders/models/SkeletonData';
import type { Pawn } from '#src/pawns/Pawn';
import { copyQuietly } from '#src/platform/scene/quietRotation';
import { maleMotionPath } from '../../motionTables';
import { Carrier } from '../Carrier';
import { CART_MOTION_IDLE, CART_MOTION_MOVE, CART_MOTION_ROW } from './const';
import { EngineSound } from './EngineSound';

/** Machines on legs. They have a skeleton of their own, and neither sound nor smoke. */
const WALKER_FAMILIES: readonly number[] = [31, 32];
const STANDARD_CLIPS = { idle: CART_MOTION_IDLE, move: CART_MOTION_MOVE };

/** The clips that a frame names; none for the standard cart's, or if the tables lack one. */
export function cartVehicleClips(row: number): typeof STANDARD_CLIPS | null {
  if (row === 0 || row === CART_MOTION_ROW) return null;
  const [idle, move] = [maleMotionPath(row), maleMotionPath(row + 1)];
  return idle && move ? { idle, move } : null;
}

/** The vehicle under a driver: its parts, its clip, its smoke and its sound. */
export class Cart {
  /** Once skeleton and models have come. */
  body: Carrier | null = null;
  frameNo = 0;
  isWalker = false;
  /** For a family that isn't built on the standard cart. */
  vehicle: ReturnType<typeof CartData.vehicleSkeleton> = null;
  backSeatFit: SeatFit | null = null;
  /** Rows of the motion-type table. */
  riderRow: number = AVTANI.CAR_SIT;
  vehicleRow = 0;
  /** The height of its first bone before any clip. */
  rootRestZ = 0;
  readonly #pawn: Pawn;
  readonly #exhaust: Effect[] = [];
  #sound: EngineSound | null = null;
  #clips = STANDARD_CLIPS;
  #isMoving = false;
  /** Of all loads in flight only those with the latest land. */
  #token = 0;

  constructor(pawn: Pawn) {
    this.#pawn = pawn;
  }

  get isSuit(): boolean {
    return this.vehicle?.mirror === true;
  }

  build(parts: readonly number[] | null, family: number): void {
    this.clear();
    this.isWalker = WALKER_FAMILIES.includes(family);
    this.frameNo = parts?.[CartData.SLOT.FRAME] ?? 0;
    this.backSeatFit = parts && CartData.backSeatFit(parts);
    this.riderRow = CartData.riderMotionRow(this.frameNo) || AVTANI.CAR_SIT;
    this.vehicle = CartData.vehicleSkeleton(family);
    this.vehicleRow = CartData.vehicleMotionRow(this.frameNo);
    if (!parts) return;

    const token = this.#token;
    const fitted = [...parts];
    if (!this.isWalker) this.#sound = new EngineSound(this.#pawn.rootObj, fitted);
    this.#sound?.setMoving(this.#isMoving);
    const key = this.isWalker ? 'vozazadave_skel' : (this.vehicle?.skel ?? 'cart_skel');
    GDM.get(key, 'pat_models', 'char_motiontypes', 'char_motions', (skeleton, models) => {
      if (token === this.#token) this.#assemble(skeleton, models, fitted);
    });
  }

  clear(): void {
    this.#token++;
    this.#sound?.stop();
    for (const effect of this.#exhaust.splice(0)) effect.dispose();
    this.body?.destroy();
    this.#sound = this.body = this.vehicle = this.backSeatFit = null;
    this.frameNo = 0;
    this.isWalker = false;
  }

  setMoving(isMoving: boolean): void {
    this.#isMoving = isMoving;
    if (!this.isSuit) this.body?.play(isMoving ? this.#clips.move : this.#clips.idle);
    this.#sound?.setMoving(isMoving);
  }

  /** A suit is built on the riding rig, and moves as its wearer does. */
  mirrorSuit({ bones }: THREE.Skeleton): void {
    if (!this.body || !this.isSuit) return;
    const own = this.body.skel.bones;
    for (let i = 0; i < own.length; i++) {
      if (own[i].name !== bones[i]?.name) continue;
      own[i].position.copy(bones[i].position);
      copyQuietly(own[i].quaternion, bones[i].quaternion);
    }
  }

  #assemble(skeleton: SkeletonData, models: ModelListManager, parts: readonly number[]): void {
    const shown = parts.filter((itemNo) => itemNo && models.data.models[itemNo]);
    if (shown.length === 0) return;
    const body = new Carrier(this.#pawn, skeleton);
    for (const itemNo of shown) models.createForSkinned(itemNo, body.skel, body.root);
    this.body = body;
    this.rootRestZ = body.skel.bones[0]?.position.z ?? 0;
    this.#clips = (!this.isWalker && cartVehicleClips(this.vehicleRow)) || STANDARD_CLIPS;
    this.setMoving(this.#isMoving);
    if (this.isWalker) return;
    for (const { dummy, effect } of CartData.pointEffects(parts[CartData.SLOT.ENGINE] ?? 0)) {
      this.#lightExhaust(body, body.skel.dummies[dummy], effect);
    }
  }

  #lightExhaust(body: Carrier, pipe: THREE.Object3D | undefined, effectIdx: number): void {
    if (!pipe) return;
    EffectManager.loadEffectByIdx(effectIdx, (effect) => {
      if (!effect || body.isGone) return effect?.dispose();
      pipe.add(effect.rootObj, effect.rootObj2);
      effect.on('finish', () => body.isGone || effect.play());
      effect.play();
      this.#exhaust.push(effect);
    });
  }
}
