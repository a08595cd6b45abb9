import * as THREE from 'three';
import type { SkeletonAnimator } from '../../animators/SkeletonAnimator';
import { QQ_SCALE_IN } from '../../constants/units';
import { DataCache } from '../../datamanagers/DataCache';
import type { ModelListManager } from '../../datamanagers/scene/ModelListManager';
import { CombatPace } from '../../gamedata/combat/CombatPace';
import { AnimationData } from '../../loaders/models/AnimationData';
import type { CharacterList } from '../../loaders/models/CharacterList';
import type { LoadOptions } from '../../loaders/types';
import type { MobObject } from '../../objects/MobObject';
import { ENDLESS, type MotionKey, ONCE, SkelAnimPawn } from '../SkelAnimPawn';
import { BossLooks } from './boss/BossLooks';
import { RAGE_FRENZY_PEAK_MS } from './boss/frenzyPose';
import { buildBody, NPC_LOAD } from './buildBody';
import { HeldWeapon } from './HeldWeapon';
import { NpcPlate } from './NpcPlate';
import { PetDress } from './pets/PetDress';
import type { QuestMarkerState } from './QuestMarker';

/** The slots of a character's motions that every creature has alike; skills name others. */
export const NPCANI = { STOP: 0, ATTACK: 2, HIT: 3, DIE: 4, RUN: 5 } as const;

/** A gait is played no slower and no faster, whatever the speed. */
const GAIT_SCALE = { min: 0.2, max: 2 };
/** So far up to its owner's shoulder, a pet casts no shadow any more. */
const PERCH_OFF_GROUND = 0.2;

/** A monster, a villager or a pet, built from its record in the character list. */
export class NpcPawn extends SkelAnimPawn {
  static readonly motionFileCache = new DataCache(AnimationData);
  static readonly NPCANI = NPCANI;
  static readonly RAGE_FRENZY_PEAK_MS = RAGE_FRENZY_PEAK_MS;

  declare owner: MobObject | null;
  /** Its row of the NPC table, and its number in the character list. */
  charIdx = 0;
  /** Where the plate hangs, in the model's own units. */
  _nameTagLocalZ: number | undefined;
  /** Of a pet: how far it has hopped onto its owner's shoulder, from 0 to 1; whether it sits there; what it would do. */
  _perchT = 0;
  _perchHolding = false;
  _perchWantsRun = false;
  readonly #weapon = new HeldWeapon(this);
  #plate: NpcPlate | null = null;
  #boss: BossLooks | null = null;
  #dress: PetDress | null = null;
  #trick: SkeletonAnimator | null = null;
  #gait: SkeletonAnimator | null = null;
  #isLoading = false;

  /** Without an owner it is a preview, which has no plate. */
  constructor(owner?: MobObject | null) {
    super();
    this._initBlobShadow();
    if (!owner) return;
    this.owner = owner;
    this.setPosition(owner.position);
    this.direction = this.rootObj.rotation.z = owner.direction;
    owner.on('damage', (amount, colour) => this.newDamage(amount, colour));
  }

  /** The sign over its head. */
  get questMarkerState(): QuestMarkerState | null {
    return this.#plate?.marker?.state ?? null;
  }

  /** `delta` is the frame's time in seconds. */
  override update(delta: number): void {
    this.#boss?.update(delta);
    this.#plate?.update(delta);
    this.#paceGait();
    super.update(delta);
    this.#boss?.applyFrenzy();
    if (this._perchT >= PERCH_OFF_GROUND) this.blobShadow!.visible = false;
  }

  override destroy(): void {
    if (this._destroyed) return;
    this.#plate?.destroy();
    this.#boss?.destroy();
    this.#dress?.takeOff();
    super.destroy();
  }

  override get isLoading(): boolean {
    return this.#isLoading;
  }

  /** The callback hears when the files have been asked for, not when the body is there. */
  setModel(charIdx: number, callback?: () => void): void {
    this.charIdx = charIdx;
    this.#isLoading = true;
    GDM.get('npc_chars', 'npc_models', (list, models) => {
      if (!this._setModel(list, models, charIdx)) this.#isLoading = false;
      callback?.();
    });
  }

  /** Answers whether there is such a character. */
  _setModel(list: CharacterList, models: ModelListManager, charIdx: number): boolean {
    const record = list.characters[charIdx];
    if (!record) {
      console.warn('Attempted to use npc character which does not exist');
      return false;
    }
    this.bodyIsEffect = record.effects.length > 0;
    buildBody(this, record, list, models, () => this.#completeBody());
    return true;
  }

  _attachWeapon(charIdx: number, options?: LoadOptions): void {
    this.#weapon.attach(charIdx, options);
  }

  createNamePlate(): void {
    if (!this.owner) return;
    this.#plate?.destroy();
    const { boundingBox } = this;
    this._nameTagLocalZ = this.owner.stats.getHeight() || (boundingBox.isEmpty() ? 0 : boundingBox.max.z);
    this.#plate = new NpcPlate(this.rootObj, this.owner, this._nameTagLocalZ);
    this.nameTag = this.#plate.sprite;
  }

  setBossGlow(on: boolean): void {
    this.#asBoss()?.setGlow(on);
  }

  setBossRage(on: boolean, withBurst = false): void {
    this.#asBoss()?.setRage(on, withBurst);
  }

  /** Rage begins, over so many milliseconds; at once if they are too few. */
  playRageFrenzy(durationMs?: number): void {
    this.#asBoss()?.playFrenzy(durationMs);
  }

  /** The ids of what a pet wears: head, back, accessory and outfit. At any time, also before `setModel`. */
  setPetCosmetics(worn?: readonly number[] | null): void {
    this.#dress ??= new PetDress(this);
    this.#dress.wear(worn ?? []);
  }

  /** 100 draws the model as large as its files have it. */
  setScale(sizePercent: number): void {
    this.rootObj.scale.setScalar(sizePercent * QQ_SCALE_IN);
  }

  /** A pet on a shoulder is placed and turned by its owner's pawn. */
  override setPosition(position: THREE.Vector3Like): void {
    if (this._perchT <= 0) super.setPosition(position);
  }

  override setDirection(radians: number): void {
    if (this._perchT <= 0) super.setDirection(radians);
  }

  playIdleMotion(): void {
    this._perchWantsRun = false;
    const isBusy = this._perchHolding || this.#trick === this.activeMotions[0];
    if (!isBusy) this.playMotion(NPCANI.STOP, 1, ENDLESS);
  }

  /** Plays a pet's motion once. Standing still waits for its end, running cuts it short, and a shoulder has no room for it. */
  playTrick(path: string): void {
    this._getMotion(path, () => {
      if (this._perchHolding) return;
      this.playMotion(path, 1, ONCE, (trick) => {
        this.#trick = trick;
        trick.on('finish', () => {
          if (this.activeMotions[0] === trick) this.resumeStance();
        });
      });
    });
  }

  /** Runs or stands, whichever was asked for last. */
  resumeStance(): void {
    this.#trick = null;
    if (this._perchWantsRun) this.playRunMotion();
    else this.playIdleMotion();
  }

  playRunMotion(): void {
    this._perchWantsRun = true;
    if (this._perchHolding) return;
    this.playMotion(NPCANI.RUN, this.#gaitScale(), ENDLESS, (animator) => {
      this.#gait = animator;
    });
  }

  /** One swing, as long as the server takes for it, whatever the length of the clip. */
  playAttackMotion(onFinish?: () => void): void {
    const period = CombatPace.swingPeriodMs(this.owner?.stats.getAttackSpeed(), CombatPace.MONSTER_SWING_MS);
    if (GDM.getIfLoaded('npc_chars') && !this._hasMotion(NPCANI.ATTACK)) {
      // What has no such motion strikes standing still.
      setTimeout(() => this._destroyed || onFinish?.(), period);
      return;
    }
    const plan = (swing: SkeletonAnimator) => {
      swing.timeScale = this.planSwingTimeScale(swing, period);
      if (onFinish) swing.on('finish', onFinish);
    };
    this.playMotion(NPCANI.ATTACK, 1, ONCE, plan, { swing: true });
  }

  playHitMotion(onFinish?: () => void): void {
    this._playHitFlinch(NPCANI.HIT, 1, onFinish);
  }

  playDeathMotion(onFinish?: () => void): void {
    if (this._hasMotion(NPCANI.DIE))
      this.playMotion(NPCANI.DIE, 1, ONCE, (fall) => onFinish && fall.on('finish', onFinish));
    else onFinish?.();
  }

  /** Takes a slot, or the path of a file: pets know more tricks than a record has slots. */
  override _getMotionData(key: MotionKey, callback: (data: AnimationData) => void): void {
    if (typeof key === 'string') {
      NpcPawn.motionFileCache.get(key, callback, NPC_LOAD);
      return;
    }
    GDM.get('npc_chars', ({ characters, animations }) => {
      const { charIdx } = this;
      const index = characters[charIdx]?.animations.get(key);
      if (!characters[charIdx]) console.warn('NPC char', charIdx, 'has no LIST_NPC.CHR record; no motions available');
      if (index === undefined) return;
      if (animations[index]) this._getMotionData(animations[index], callback);
      else console.warn('NPC char', charIdx, 'has an out-of-range animation index', index, 'for motion', key);
    });
  }

  override _hasMotion(slot: MotionKey): boolean {
    const list = GDM.getIfLoaded('npc_chars');
    const index = list?.characters[this.charIdx]?.animations.get(Number(slot));
    return index !== undefined && !!list!.animations[index];
  }

  /** What needs the body's real size, or its meshes. */
  #completeBody(): void {
    this.#isLoading = false;
    this.createNamePlate();
    this.#boss?.refit();
    this.#dress?.refit();
  }

  /** Nothing once the pawn has gone. */
  #asBoss(): BossLooks | null {
    if (this._destroyed) return null;
    this.#boss ??= new BossLooks(this);
    return this.#boss;
  }

  /** The speed changes without a new motion, as when a stroll becomes a chase. */
  #paceGait(): void {
    const gait = this.#gait;
    if (gait && gait === this.activeMotions[0] && !this._perchHolding) gait.timeScale = this.#gaitScale();
  }

  /** The one gait is made for the table's running speed; at any other the feet would slide. */
  #gaitScale(): number {
    const { owner } = this;
    const runSpeed = owner?.stats.getRunSpeed();
    return owner && runSpeed ? THREE.MathUtils.clamp(owner.moveSpeed / runSpeed, GAIT_SCALE.min, GAIT_SCALE.max) : 1;
  }
}

declare global {
  var NpcPawn: typeof import('./NpcPawn').NpcPawn;
}
globalThis.NpcPawn = NpcPawn;
