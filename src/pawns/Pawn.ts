import * as THREE from 'three';
import { LEVELUP_EFFECT_IDX, MODIFY_FAILED_EFFECT_IDX, MODIFY_SUCCESS_EFFECT_IDX } from '../constants/effectRows';
import type { DummySkeleton } from '../loaders/models/SkeletonData';
import type { GameObject } from '../objects/GameObject';
import type { OrthoSprite } from '../render/sprites/OrthoSprite';
import { slerp1d } from '../util/slerp1d';
import { BodyEffects, type EffectHandle } from './BodyEffects';
import { createBlobShadow } from './createBlobShadow';
import { FrameView } from './FrameView';

const HIT_EFFECT_MAX_MS = 5000;

/** Radians a second. */
const TURN_SPEED = 3 * Math.PI;
/** Heights in the model's own units: the middle of a body that hasn't come, and where numbers begin to float. */
const USUAL_CENTRE = 1.2;
const NUMBER_HEIGHT = 2.4;

const ORIGIN = new THREE.Vector3();
const PICK_BOX = new THREE.BoxGeometry(1, 1, 1);
const PICK_WIRE = new THREE.MeshBasicMaterial({ color: 0x00ff00, wireframe: true });

const view = new FrameView();
const scratch = new THREE.Vector3();
let pawnCount = 0;

/**
 * What shows a game object: one scene node, under which its model, pick box, shadow, plate and effects hang. Its object
 * places, turns and updates it in every frame. Geometries, materials and textures are shared, so a pawn frees none.
 */
export class Pawn {
  /** Metres. */
  static readonly MIN_PICK_SIZE = 0.6;
  static readonly BLOB_SHADOW_LIFT = 0.06;
  static readonly BLOB_SHADOW_MIN_SIZE = 0.9;
  static readonly BLOB_SHADOW_SCALE = 1.1;
  /** The sphere that must touch the view for a pawn to be posed; metres. */
  static readonly POSE_CULL_RADIUS = 6;
  static readonly POSE_CULL_LIFT = 1.5;
  /** Metres from the camera, and the frames between two poses beyond each. */
  static readonly POSE_LOD_NEAR = 25;
  static readonly POSE_LOD_FAR = 50;
  static readonly POSE_LOD_STRIDE_MID = 2;
  static readonly POSE_LOD_STRIDE_FAR = 3;
  static poseCullingEnabled = true;
  static poseLodEnabled = true;

  readonly rootObj = new THREE.Object3D();
  /** A pawn in a window's preview has none. */
  owner: GameObject | null = null;
  /** The heading that the root turns to; radians about Z. */
  direction = 0;
  /** Metres by which the body stands above its object. */
  groundOffset = 0;
  /** An effect draws the body, whose meshes may be too small to click on. */
  bodyIsEffect = false;
  /** Window pixels by which numbers begin lower than their point. */
  readonly numberDrop: number = 0;
  /** Of the skinned parts at rest, in the root's own space; it never shrinks. */
  readonly boundingBox = new THREE.Box3();
  readonly boundingOffset = new THREE.Vector3();
  /** What picking rays are cast against, seen or not. */
  readonly boundingBoxObj = new THREE.Mesh(PICK_BOX, PICK_WIRE);
  blobShadow: THREE.Mesh | null = null;
  nameTag: OrthoSprite | null = null;
  skel: DummySkeleton | null = null;
  /** The skeleton needs no new pose in this frame. Its motions go on all the same, with their events. */
  poseCulled = false;
  _destroyed = false;
  /** Spreads the poses of a far crowd over the frames. */
  readonly _poseLodSalt = pawnCount++ & 0xff;
  readonly effects = new BodyEffects();

  constructor() {
    this.rootObj.owner = this;
    this.boundingBoxObj.visible = globalThis.debugBoundingBoxes === true;
    this.rootObj.add(this.boundingBoxObj);
  }

  /** Counts the frames. */
  static get frame(): number {
    return view.frame;
  }

  /** Takes the view that decides which poses are computed in this frame; without one all are. */
  static beginFrame(cam?: THREE.Camera | null): void {
    view.begin(cam, Pawn.poseCullingEnabled);
  }

  /** Whether somebody whose feet are there may be on screen. */
  static isPoseVisible(pos: THREE.Vector3): boolean {
    return view.touches(pos, Pawn.POSE_CULL_LIFT, Pawn.POSE_CULL_RADIUS);
  }

  /** Frames from one pose to the next. */
  static poseLodStride(pos: THREE.Vector3): number {
    const distanceSq = Pawn.poseLodEnabled ? view.distanceSqTo(pos) : 0;
    if (distanceSq <= Pawn.POSE_LOD_NEAR ** 2) return 1;
    return distanceSq <= Pawn.POSE_LOD_FAR ** 2 ? Pawn.POSE_LOD_STRIDE_MID : Pawn.POSE_LOD_STRIDE_FAR;
  }

  /** Its body is on its way; the load screen waits for it. */
  get isLoading(): boolean {
    return false;
  }

  setPosition(pos: THREE.Vector3Like): void {
    this.rootObj.position.set(pos.x, pos.y, pos.z + this.groundOffset);
  }

  setDirection(radians: number): void {
    this.direction = radians;
  }

  /** Lifts the body; its shadow stays on the ground. */
  setGroundOffset(offset = 0): void {
    this.rootObj.position.z += offset - this.groundOffset;
    this.groundOffset = offset;
    if (this.blobShadow) this.blobShadow.position.z = Pawn.BLOB_SHADOW_LIFT - offset;
  }

  /** In the root's own space. */
  getBodyCentre(target: THREE.Vector3): THREE.Vector3 {
    return this.boundingBox.isEmpty() ? target.set(0, 0, USUAL_CENTRE) : this.boundingBox.getCenter(target);
  }

  newDamage(amount: number, colour?: number): void {
    DamageRender.add(amount, this._numberPoint(), colour, this.numberDrop);
  }

  newMiss(colour?: number): void {
    DamageRender.addMiss(this._numberPoint(), colour, this.numberDrop);
  }

  playHitEffect(effectIdx: number): void {
    const spark = this._spawnOneShotEffect(effectIdx, this.rootObj, this.getBodyCentre(scratch), true);
    spark.stopAfter(HIT_EFFECT_MAX_MS);
  }

  playLevelUpEffect(): void {
    this._spawnOneShotEffect(LEVELUP_EFFECT_IDX, this.rootObj, ORIGIN, false);
  }

  playSuccessEffect(): void {
    this._spawnOneShotEffect(MODIFY_SUCCESS_EFFECT_IDX, this.rootObj, this.getBodyCentre(scratch), false);
  }

  playFailEffect(): void {
    this._spawnOneShotEffect(MODIFY_FAILED_EFFECT_IDX, this.rootObj, this.getBodyCentre(scratch), false);
  }

  /** Takes the cells of a skill's row as they are. A point that names no dummy is the root. */
  playSkillEffect(effectIdx: number | string, pointNo?: number | string, oneShot = false): EffectHandle | undefined {
    const row = Number.parseInt(String(effectIdx), 10);
    if (!(row >= 0)) return undefined;
    const point = this.skel?.dummies[Number.parseInt(String(pointNo), 10)];
    return this._spawnOneShotEffect(row, point ?? this.rootObj, ORIGIN, oneShot);
  }

  playSkillHitEffect(effectIdx: number | string, pointNo?: number | string): EffectHandle | undefined {
    const handle = this.playSkillEffect(effectIdx, pointNo, true);
    handle?.stopAfter(HIT_EFFECT_MAX_MS);
    return handle;
  }

  /** Whether `update` bends bones beyond their pose: then no pose may be left out, or they would be bent twice. */
  layersOnPose(): boolean {
    return false;
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (this.blobShadow) this.blobShadow.visible = Settings.get('showShadows');
    this.poseCulled = this.#maySkipPoses() && !this.#isPoseDue();
    this.#turn(delta);
    this._carryPickBox();
  }

  /** May be called any number of times. */
  destroy(): void {
    if (this._destroyed) return;
    this._destroyed = true;
    this.effects.stopAll();
    this.nameTag?.renderSprite.material.dispose();
  }

  _initBlobShadow(): void {
    this.blobShadow = createBlobShadow();
    this.blobShadow.position.z = Pawn.BLOB_SHADOW_LIFT;
    this.rootObj.add(this.blobShadow);
    this._sizeBlobShadow(ORIGIN);
  }

  _sizeBlobShadow(size: THREE.Vector3Like): void {
    const width = Math.max(Math.max(size.x, size.y) * Pawn.BLOB_SHADOW_SCALE, Pawn.BLOB_SHADOW_MIN_SIZE);
    this.blobShadow?.scale.set(width, width, 1);
  }

  /** Lets bounds, pick box and shadow grow by a skinned part that has come. */
  _addBoundsGeometry({ geometry }: THREE.Mesh): void {
    if (!geometry.boundingBox) geometry.computeBoundingBox();
    const size = this.boundingBox.union(geometry.boundingBox!).getSize(this.boundingBoxObj.scale);
    if (this.bodyIsEffect) {
      const { x, y, z } = this.rootObj.scale;
      size.clampScalar(Pawn.MIN_PICK_SIZE / (Math.min(Math.abs(x), Math.abs(y), Math.abs(z)) || 1), Infinity);
    }
    this.boundingBox.getCenter(this.boundingOffset);
    this._sizeBlobShadow(size);
  }

  /** Takes a row of the effect file table, and answers before the effect has come. */
  _spawnOneShotEffect(
    effectIdx: number,
    parentObj: THREE.Object3D,
    localPos: THREE.Vector3,
    oneShot: boolean,
  ): EffectHandle {
    return this.effects.play(effectIdx, parentObj, localPos, oneShot);
  }

  /** Where numbers begin to float, in the world; the vector is only lent. */
  _numberPoint(): THREE.Vector3 {
    return this.rootObj.localToWorld(scratch.set(0, 0, NUMBER_HEIGHT));
  }

  /** Not in a preview, which another camera looks at. */
  #maySkipPoses(): boolean {
    return this.rootObj.parent === globalThis.scene && this.owner?.type !== 'local' && !this.layersOnPose();
  }

  #isPoseDue(): boolean {
    const { position } = this.rootObj;
    return Pawn.isPoseVisible(position) && (view.frame + this._poseLodSalt) % Pawn.poseLodStride(position) === 0;
  }

  #turn(delta: number): void {
    const { rotation } = this.rootObj;
    if (rotation.z === this.direction) return;
    const step = TURN_SPEED * delta;
    const angle = slerp1d(this.direction, rotation.z);
    rotation.z = Math.abs(angle) > step ? rotation.z + Math.sign(angle) * step : this.direction;
  }

  /**
   * Puts it where the body is, again for whoever moves that later in a frame. It goes by the first bone itself: the
   * matrices that were last drawn with stay behind while a body is out of sight.
   */
  _carryPickBox(): void {
    const bone = this.skel?.bones[0];
    if (!bone) return;
    this.boundingBoxObj.position
      .setFromMatrixPosition(this.skel!.boneInverses[0])
      .multiply(bone.scale)
      .applyQuaternion(bone.quaternion)
      .add(bone.position)
      .add(this.boundingOffset);
  }
}

declare module 'three/src/core/Object3D.js' {
  // The parameter must read as in the library.
  interface Object3D<TEventMap extends THREE.Object3DEventMap = THREE.Object3DEventMap> {
    /** On a pawn's root: the pawn, so that a ray's hit leads to its object. */
    owner?: Pawn;
  }
}

declare global {
  var Pawn: typeof import('./Pawn').Pawn;
}
globalThis.Pawn = Pawn;
