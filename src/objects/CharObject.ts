import { AVTRIDEPART, AVTSHOTTYPE } from '../constants/avatar';
import { VISEQUIPIDX } from '../constants/items';
import { ABILTYPE } from '../gamedata/character/ABILTYPE';
import type { ActorStats } from '../gamedata/character/types';
import { CartData } from '../gamedata/pets/CartData';
import type { MapManager } from '../maps/MapManager';
import { debugValidateProps } from '../util/debug/debugValidateProps';
import { isWithin } from '../util/isWithin';
import { ActorObject } from './ActorObject';
import { PENDING_BACK_SEAT_MS, PENDING_BACK_SEATS } from './backSeats';
import { SitCmd } from './commands/SitCmd';
import { GameObject } from './GameObject';
import { isInSight } from './isInSight';
import type { AvatarPawn, Grades } from './pawnTypes';

/** What is seen in one of a player's slots. */
export interface VisiblePart {
  itemNo: number;
  refineGrade?: number;
  gem?: number;
}

/**
 * A player in the zone. Its fields are the truth, and its pawn is told of each change. It tells of `shop_changed`,
 * `mount_changed` and `walking_changed`.
 */
export class CharObject extends ActorObject {
  declare pawn: AvatarPawn | null;
  declare stats: ActorStats & { debugValidate(): void };
  name!: string;
  level!: number;
  job!: number;
  /** 0 for men, 1 for women. */
  gender!: number;
  hairColor!: number;
  mp?: number;
  maxMp?: number;
  /** Above 0 for staff. */
  accessLevel = 0;
  /** By `AVTBODYPART`. */
  visParts: VisiblePart[] | null = null;
  /** The player runs a stall. */
  vending = false;
  shopName = '';
  shopType = 0;
  /** In a cart. */
  driving = false;
  /** Item numbers: frame, engine, wheels, weapon, ability. */
  cartParts: number[] = new Array(AVTRIDEPART.Max).fill(0);
  /** In whose cart the player sits behind the driver, and who sits behind the player. */
  backSeatOf: CharObject | null = null;
  backSeatRider: CharObject | null = null;
  /** Item numbers: arrows, bullets, shells. */
  ammoItemNos: number[] = new Array(AVTSHOTTYPE.Max).fill(0);
  clanName?: string;
  clanId?: number;
  clanGrade?: number;
  legendLevel?: number | string;

  constructor(world?: MapManager | null) {
    super('char', world);
  }

  override update(delta: number): void {
    this.#takePendingSeat();
    if (this.backSeatOf && !this.#canRideBehind(this.backSeatOf)) this.setBackSeatOf(null);
    if (this.backSeatOf) this.#beCarried(this.backSeatOf, delta);
    else super.update(delta);
  }

  // Stance

  /** Not any more once it has been told to do something else. */
  override isSitting(): boolean {
    return this.activeCmd instanceof SitCmd && !this.activeCmd.wantInterrupt;
  }

  _sit(): SitCmd {
    return this._setNextCmd(new SitCmd(this));
  }

  _toggleSit(): void {
    if (this.activeCmd instanceof SitCmd) this._stop();
    else this._sit();
  }

  setSitting(sitting: boolean): void {
    if (sitting && !this.isSitting()) this._sit();
    // Told to sit and to stand within one frame, it must not sit down after all.
    else if (!sitting && (this.isSitting() || this.nextCmd instanceof SitCmd)) this._stop();
  }

  setWalking(walking: boolean): void {
    if (walking === this.walking) return;
    this.walking = walking;
    if (this.pawn?.isMoveMotionPlaying()) this.pawn.playRunMotion();
    this.emit('walking_changed');
  }

  // Stall

  setVending(shopName = '', shopType = 0): void {
    this.vending = true;
    this.shopName = shopName;
    this.shopType = shopType;
    this.pawn?.setVendingModel(shopType);
    this.emit('shop_changed');
  }

  clearVending(): void {
    this.vending = false;
    this.shopName = '';
    this.pawn?.clearVendingModel();
    this.emit('shop_changed');
  }

  // Cart and mount

  setDriving(driving: boolean): void {
    this.driving = Boolean(driving);
    this._refreshCart();
  }

  setCartPart(slot: number, itemNo = 0): void {
    if (!(slot in this.cartParts)) return;
    this.cartParts[slot] = itemNo;
    this._refreshCart();
  }

  getCartParts(): readonly number[] {
    return this.cartParts;
  }

  _refreshCart(): void {
    const { pawn } = this;
    if (!pawn) return;
    if (this.driving) {
      const parts = this.getCartParts();
      // All parts are of one family, which picks the skeleton.
      pawn.setCartModel(parts, parts.map(CartData.partType).find(Boolean) ?? 0);
    } else pawn.clearCartModel();
    pawn.setDrivingPose(this.driving);
  }

  setMount(npcId?: number | null): void {
    if ((npcId ?? 0) === this.mountNpcId) return;
    this.mountNpcId = npcId ?? 0;
    this._refreshMount();
    this.emit('mount_changed');
  }

  _refreshMount(): void {
    const { pawn, mountNpcId } = this;
    if (!pawn) return;
    if (mountNpcId) pawn.setMountModel(mountNpcId);
    else pawn.clearMountModel();
    pawn.setMountedPose(mountNpcId !== 0);
  }

  // Back seat

  /** Answers whether the seating is news: the server tells it again whenever one of the two comes into sight. */
  static linkBackSeat(driverIdx: number, passengerIdx: number): boolean {
    const driver = GZM.findByServerObjectIdx(driverIdx);
    const passenger = GZM.findByServerObjectIdx(passengerIdx);
    if (!(driver instanceof CharObject && passenger instanceof CharObject)) {
      PENDING_BACK_SEATS.set(passengerIdx, { driverIdx, at: Date.now() });
      return false;
    }
    PENDING_BACK_SEATS.delete(passengerIdx);
    const isNew = passenger.backSeatOf !== driver;
    passenger.setBackSeatOf(driver);
    return isNew;
  }

  setBackSeatOf(driver: CharObject | null): void {
    if (driver === this.backSeatOf) return;
    this._haltUnseen();
    if (this.backSeatOf?.backSeatRider === this) this.backSeatOf.backSeatRider = null;
    this.backSeatOf = driver;
    if (driver) {
      if (driver.backSeatRider !== this) driver.backSeatRider?.setBackSeatOf(null);
      driver.backSeatRider = this;
    }
    this.pawn?.setBackSeat(driver?.pawn ?? null);
  }

  getBackSeatRider(): CharObject | null {
    const rider = this.backSeatRider;
    if (rider && (rider.backSeatOf !== this || !isInSight(rider))) this.backSeatRider = null;
    return this.backSeatRider;
  }

  /** Who is carried goes where the driver does. */
  override followUnseen(): void {
    const driver = this.backSeatOf;
    if (driver) {
      driver.followUnseen();
      this.position.copy(driver.position);
      this._needsGroundZ = driver._needsGroundZ;
    } else super.followUnseen();
  }

  #takePendingSeat(): void {
    const pending = PENDING_BACK_SEATS.get(this.serverObjectIdx);
    if (!pending) return;
    if (!isWithin(PENDING_BACK_SEAT_MS, pending.at)) PENDING_BACK_SEATS.delete(this.serverObjectIdx);
    else if (GZM.findByServerObjectIdx(pending.driverIdx) instanceof CharObject) {
      CharObject.linkBackSeat(pending.driverIdx, this.serverObjectIdx);
    }
  }

  #canRideBehind(driver: CharObject): boolean {
    return driver.driving && !this.driving && !this.mountNpcId && isInSight(driver);
  }

  /** A passenger runs no commands. */
  #beCarried(driver: CharObject, delta: number): void {
    this.position.copy(driver.position);
    this.direction = driver.direction;
    // Either pawn may have been built anew.
    if (driver.pawn && this.pawn?.backSeatDriver !== driver.pawn) this.pawn?.setBackSeat(driver.pawn);
    GameObject.prototype.update.call(this, delta);
  }

  // Gear

  /** 0 for none. */
  getAmmoItemNo(channel: number): number {
    return this.ammoItemNos[channel] ?? 0;
  }

  refreshWeaponGemEffect(): void {
    const parts = this.visParts;
    if (parts) this.pawn?.setWeaponGemEffect(parts[VISEQUIPIDX.WEAPON]?.gem ?? 0, parts[VISEQUIPIDX.SHIELD]?.gem ?? 0);
  }

  refreshGradeGlow(): void {
    if (!this.visParts) return;
    const grades: Grades = {};
    for (const slot of Object.values(VISEQUIPIDX)) grades[slot] = this.visParts[slot]?.refineGrade ?? 0;
    this._showGrades(grades);
  }

  _showGrades(grades: Grades): void {
    this.pawn?.setRefineShine(grades);
    this.pawn?.setGradeGlow(grades);
  }

  /** By `ABILTYPE`, for quest conditions and scripts. */
  getAbilityValue(type: number): number {
    switch (type) {
      case ABILTYPE.SEX:
        return this.gender;
      case ABILTYPE.CLASS:
        return this.job;
      case ABILTYPE.LEVEL:
        return this.level;
      case ABILTYPE.HAIRCOLOR:
        return this.hairColor;
      case ABILTYPE.HP:
        return this.hp ?? 0;
      default:
        console.warn('Attempted to retrieve unknown ability value:', type);
        return 0;
    }
  }

  debugValidate(): void {
    debugValidateProps(this, [
      ['name'],
      ['level', 0, 255],
      ['gender', 0, 1],
      ['hairColor', 0],
      ['hp', 0, 999_999],
      ['visParts'],
      ['stats'],
      ['pawn'],
    ]);
    this.stats?.debugValidate();
  }
}

declare global {
  var CharObject: typeof import('./CharObject').CharObject;
}
globalThis.CharObject = CharObject;
