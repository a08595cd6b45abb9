import { AVTANI, AVTBODYPART } from '../../constants/avatar';
import { DataCache } from '../../datamanagers/DataCache';
import type { GemPoint } from '../../helpers/looks/gems/GemAnchors';
import { AnimationData } from '../../loaders/models/AnimationData';
import type { SkeletonData } from '../../loaders/models/SkeletonData';
import type { CharObject } from '../../objects/CharObject';
import { ENDLESS, type MotionCallback, type MotionOptions, SkelAnimPawn } from '../SkelAnimPawn';
import { AvatarMotions } from './AvatarMotions';
import { AvatarRig } from './AvatarRig';
import { appear, FRAME_STEPS } from './avatarSteps';
import { type CarriedEgg, EggCarryPose } from './EggCarryPose';
import { defaultGemPoint } from './looks/defaultGemPoint';
import { type Grades, RefineShine } from './looks/RefineShine';
import { Stall } from './looks/Stall';
import { WeaponGems } from './looks/WeaponGems';
import { Wings } from './looks/Wings';
import { motionFile, motionRow } from './motionTables';
import { CHAT_BALLOON_LIFT } from './overhead/ChatBalloon';
import { Overhead } from './overhead/Overhead';
import { STICKER_LIFT, STICKER_MAX_ASPECT, STICKER_SIZE } from './overhead/Sticker';
import { Riding } from './riding/Riding';
import { isFullSetBody } from './wardrobe/partTypes';
import { Wardrobe } from './wardrobe/Wardrobe';

/**
 * The body of a player: in the zone with its object as owner, in the character room and the fitting room without.
 * It is made of its `rig`, `wardrobe`, `motions`, `overhead`, `riding` and looks; its frame is the list in `avatarSteps`.
 */
export class CharPawn extends SkelAnimPawn {
  static readonly CHAT_BALLOON_LIFT = CHAT_BALLOON_LIFT;
  static readonly STICKER_SIZE = STICKER_SIZE;
  static readonly STICKER_MAX_ASPECT = STICKER_MAX_ASPECT;
  static readonly STICKER_LIFT = STICKER_LIFT;
  /** By path, and bound to no skeleton. */
  static readonly motionFileCache = new DataCache(AnimationData);

  declare owner: CharObject | null;
  readonly rig = new AvatarRig((data) => this._rebuildBody(data));
  readonly wardrobe = new Wardrobe(this);
  /** Names and bars lie around their point. */
  override readonly numberDrop = -44;
  readonly motions = new AvatarMotions(this);
  readonly overhead: Overhead;
  readonly riding = new Riding(this);
  readonly wings = new Wings(this);
  readonly stall = new Stall(this.rootObj);
  readonly gems = new WeaponGems(this);
  readonly shine = new RefineShine(this);
  /** By `AVTBODYPART`. */
  readonly modelParts = this.wardrobe.parts;
  _weaponHidden = false;
  /** An egg is held where the weapons would be. */
  _handsFull = false;
  _feetHidden = false;
  _stealthFaded = false;
  /** Wing beat, halos and gem dust pause, as `CombatFx` says. */
  _fxHidden = false;
  /** By `AVTBODYPART`: where the staff's editor tries a gem out. */
  _gemAnchorPreview?: Record<number, GemPoint | undefined>;
  #awaitedMotions = 0;

  /** Without an owner the caller sets the gender, and dresses the body from that callback. */
  constructor(owner: CharObject | null = null) {
    super();
    this.owner = owner;
    this.overhead = new Overhead(this.rootObj, owner);
    this._initBlobShadow();
    if (!owner) return;
    this.rootObj.name = 'CHAR_????';
    owner.on('damage', this.#showDamage);
    // A motion may be asked for before the body is there.
    this.setWeaponMotionType(owner.visParts?.[AVTBODYPART.Weapon]?.itemNo);
    appear(this);
  }

  /** 0 for men, 1 for women; -1 until it is set. */
  get gender(): number {
    return this.rig.gender;
  }

  get weaponMotionType(): number {
    return this.motions.weaponMotionType;
  }

  get _fullSetWorn(): boolean {
    return isFullSetBody(this.modelParts[AVTBODYPART.Body]?.id ?? 0);
  }

  /** A stall stands in for the body. */
  get _vending(): boolean {
    return this.stall.isUp;
  }

  get _driving(): boolean {
    return this.riding.isDriving;
  }

  get _mounted(): boolean {
    return this.riding.isMounted;
  }

  /** Behind whom it sits. */
  get backSeatDriver(): CharPawn | null {
    return this.riding.driver;
  }

  /** Until skeleton, worn meshes and motion have come, or failed to. */
  override get isLoading(): boolean {
    return !this._destroyed && (!this.skel || this.wardrobe.isLoading || this.#awaitedMotions > 0);
  }

  /** Calls back when the new body stands; not at all if the gender is this one already. */
  setGender(gender: number, callback?: () => void): void {
    if (!this._destroyed) this.rig.setGender(gender, callback);
  }

  /** Moves the body onto the riding rig or off it, and calls back when it stands there. */
  _setRiderSkeleton(riding: boolean, callback?: () => void): void {
    if (!this._destroyed) this.rig.setRiding(riding, callback);
  }

  _rebuildBody(data: SkeletonData): void {
    const old = this.skel;
    old?.bones[0]?.removeFromParent();
    this._setSkeleton(data);
    if (!old) return;
    this.wardrobe.wearAllAnew();
    this.motions.resumeStance();
  }

  /** Takes an item's number, or 0 for nothing. Calls back when the model's meshes have been asked for. */
  setModelPart(slot: number, modelIdx: number, callback?: () => void): void {
    if (slot === AVTBODYPART.Weapon) this.setWeaponMotionType(modelIdx);
    this._waitSkeleton(() => this.wardrobe.wear(slot, modelIdx, callback));
  }

  _setWeaponVisible(visible: boolean): void {
    this._weaponHidden = !visible;
    this.wardrobe.refresh();
  }

  _setFeetVisible(visible: boolean): void {
    this._feetHidden = !visible;
    this.wardrobe.refresh();
  }

  /** Takes the parts' item numbers, by slot. */
  setCartModel(parts: readonly number[] | null, family = 0): void {
    if (!this._destroyed) this.riding.setCart(parts, family);
  }

  clearCartModel(): void {
    this.riding.cart.clear();
  }

  setDrivingPose(driving: boolean): void {
    this.riding.setDriving(driving);
  }

  setBackSeat(driver: CharPawn | null = null): void {
    this.riding.setDriver(driver);
  }

  _nativeCartSeat(): boolean {
    return this.riding.hasNativeSeat;
  }

  setMountModel(npcId: number): void {
    if (!this._destroyed) this.riding.setMount(npcId);
  }

  clearMountModel(): void {
    this.riding.mount.clear();
  }

  setMountedPose(mounted: boolean): void {
    this.riding.setMounted(mounted);
  }

  /** From now on the egg is held overhead, and the carry decides when it is seen. */
  setEggCarry(egg: CarriedEgg | null): void {
    if (!this._destroyed) EggCarryPose.setPawn(this, egg);
  }

  clearEggCarry(): void {
    EggCarryPose.clearPawn(this);
  }

  override layersOnPose(): boolean {
    return this.riding.isSeated;
  }

  setVendingModel(shopType = 0): void {
    if (this._destroyed) return;
    this.stall.putUp(shopType);
    this.wardrobe.refresh();
  }

  clearVendingModel(): void {
    this.stall.takeDown();
    this.wardrobe.refresh();
  }

  _setStealthFaded(faded: boolean): void {
    if (faded === this._stealthFaded) return;
    this._stealthFaded = faded;
    this.wardrobe.refresh();
    this.shine.refresh();
  }

  /** Takes rows of the gem table, or 0 for none. */
  setWeaponGemEffect(weaponGem = 0, subWeaponGem = 0): void {
    this.gems.set(weaponGem, subWeaponGem);
  }

  _refreshWeaponGemEffect(): void {
    this.gems.refresh();
  }

  /** When a gem has been set. */
  playWeaponGemBurst(isSubWeapon: boolean): void {
    this.gems.socketOf(isSubWeapon ? AVTBODYPART.SubWeapon : AVTBODYPART.Weapon).burst();
  }

  weaponGemAnchorFrac(part: number): GemPoint {
    return this.gems.socketOf(part).point;
  }

  weaponGemDefaultFrac(part: number): GemPoint {
    return defaultGemPoint(this.modelParts[part]?.id ?? 0);
  }

  setRefineShine(grades: Readonly<Grades>): void {
    this.shine.set(grades);
  }

  /** The glow of particles by grade is switched off in this game: the shine alone shows a grade. */
  setGradeGlow(_grades: Readonly<Grades>): void {}

  /** Takes one of `AVTANI`, and plays it as it is done with the weapon in hand. */
  override playMotion(
    motionIdx: number,
    timeScale = 1,
    loop: number | false = ENDLESS,
    callback?: MotionCallback | null,
    options?: MotionOptions,
  ): void {
    if (loop === ENDLESS) {
      this.motions._lastLoopMotion = { motionIdx, timeScale };
      if (this.riding.takesStance(motionIdx)) return;
    }
    this._playAsItIs(motionIdx, timeScale, loop, callback, options);
  }

  /** No seat stands in for it, and it isn't remembered as a stance. */
  _playAsItIs(
    motionIdx: number,
    timeScale: number,
    loop: number | false,
    callback?: MotionCallback | null,
    options?: MotionOptions,
  ): void {
    GDM.get('char_motiontypes', (types) => {
      super.playMotion(motionRow(types, motionIdx, this.weaponMotionType), timeScale, loop, callback, options);
    });
  }

  /** Takes a row of the motion table. */
  override _getMotionData(row: number, callback: (data: AnimationData) => void): void {
    GDM.get('char_motions', (motions) =>
      this._waitSkeleton(() => {
        const path = motionFile(motions, row, this.gender);
        if (!path) return;
        this.#awaitedMotions++;
        const arrived = (data: AnimationData) => {
          this.#awaitedMotions--;
          // Else it would be kept as that row's motion on the other gender's body.
          if (path === motionFile(motions, row, this.gender)) callback(data);
          else this._getMotionData(row, callback);
        };
        CharPawn.motionFileCache.get(path, arrived, { priority: true });
      }),
    );
  }

  /** Takes one of `AVTANI`. */
  override _hasMotion(motionIdx: number): boolean {
    return this.motions.has(motionIdx);
  }

  /** Takes the weapon's number, or 0 for bare hands. */
  setWeaponMotionType(weaponNo?: number | null): void {
    this.motions.setWeapon(weaponNo);
  }

  playIdleMotion(): void {
    this.motions.playStance(AVTANI.STOP1);
  }

  /** Goes on with the stance that was last asked for. */
  resumeStance(): void {
    this.motions.resumeStance();
  }

  /** The walk or the run, as the owner goes. */
  playRunMotion(): void {
    this.motions.playStance(this.motions.gait, this._computeRunTimeScale());
  }

  _computeRunTimeScale(): number {
    return this.motions.strideScale;
  }

  isMoveMotionPlaying(): boolean {
    return this.riding.isSeated ? this.riding.isTravelling : this.motions.isStriding;
  }

  playSitDownMotion(onFinish?: () => void): void {
    this.motions.playOnce(AVTANI.SITTING, onFinish);
  }

  playSittingMotion(): void {
    this.motions.playStance(AVTANI.SIT);
  }

  playStandUpMotion(onFinish?: () => void): void {
    this.motions.playOnce(AVTANI.STANDUP, onFinish);
  }

  playAttackMotion(onFinish?: () => void): void {
    this.motions.playAttack(onFinish);
  }

  playHitMotion(onFinish?: () => void): void {
    this._playHitFlinch(AVTANI.HIT, 1, onFinish);
  }

  playDeathMotion(onFinish?: () => void): void {
    // Else it would hold back the stance of whoever is called back to life.
    this.endFlinch();
    this.motions.fall(onFinish);
  }

  /** As a flinch, so that the idle which follows the walk to the item doesn't cut it short. */
  playPickupMotion(onFinish?: () => void): void {
    this._playHitFlinch(AVTANI.PICKITEM, 1, () => {
      this.playIdleMotion();
      onFinish?.();
    });
  }

  createNamePlate(): void {
    this.overhead.createNamePlate();
    this.nameTag = this.overhead.nameTag;
  }

  showChatBalloon(text: string): void {
    if (!this._destroyed) this.overhead.showChatBalloon(text);
  }

  showSticker(id: string): void {
    if (!this._destroyed) this.overhead.showSticker(id);
  }

  override update(delta: number): void {
    if (this._destroyed) return;
    super.update(delta);
    for (const step of FRAME_STEPS) step(this, delta);
  }

  override destroy(): void {
    if (this._destroyed) return;
    this.owner?.removeEventListener('damage', this.#showDamage);
    this.rig.cancel();
    this.riding.destroy();
    this.clearEggCarry();
    for (const look of [this.wings, this.gems, this.shine]) look.destroy();
    this.stall.takeDown();
    this.wardrobe.takeAllOff();
    this.overhead.destroy();
    super.destroy();
  }

  readonly #showDamage = (amount: number, colour?: number) => this.newDamage(amount, colour);
}

declare global {
  var CharPawn: typeof import('./CharPawn').CharPawn;
}
globalThis.CharPawn = CharPawn;
