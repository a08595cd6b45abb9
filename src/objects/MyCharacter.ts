import { INVEQUIPIDX, ITEMLOC } from '../constants/items';
import { carriedWeight, loadPercent, maxWeight, OVERWEIGHT_PCT } from '../gamedata/bag/weight';
import { ABILTYPE } from '../gamedata/character/ABILTYPE';
import { McStats } from '../gamedata/character/McStats';
import type { ReportedFigures } from '../gamedata/character/types';
import type { IngStatus } from '../gamedata/combat/IngStatus';
import type { MapManager } from '../maps/MapManager';
import { debugValidateProps } from '../util/debug/debugValidateProps';
import { isWithin } from '../util/isWithin';
import { ActorObject } from './ActorObject';
import { CharObject } from './CharObject';
import type { GORef } from './GORef';
import { wornGrades } from './wornGrades';

/** The abilities that only the player's own character knows. */
const OWN_ABILITIES: Readonly<Record<number, (player: MyCharacter) => number | undefined>> = {
  [ABILTYPE.STR]: ({ stats }) => stats.str,
  [ABILTYPE.DEX]: ({ stats }) => stats.dex,
  [ABILTYPE.INT]: ({ stats }) => stats.int,
  [ABILTYPE.CON]: ({ stats }) => stats.con,
  [ABILTYPE.CHA]: ({ stats }) => stats.cha,
  [ABILTYPE.SEN]: ({ stats }) => stats.sen,
  [ABILTYPE.MP]: ({ mp }) => mp,
  [ABILTYPE.EXP]: ({ xp }) => xp,
  [ABILTYPE.MONEY]: ({ inventory }) => inventory.balance(),
  [ABILTYPE.BIRTH]: ({ birthStone }) => birthStone,
  [ABILTYPE.UNION]: ({ union }) => union,
  [ABILTYPE.RANK]: ({ rank }) => rank,
  [ABILTYPE.FAME]: ({ fame }) => fame,
  [ABILTYPE.UNION_TOKENS]: ({ unionTokens }) => unionTokens,
};

/** What the server tells of the character when it is chosen. */
export interface CharacterRecord {
  uniqueTag: number;
  zoneNo: number;
  reviveZoneNo: number;
  birthStone: number;
  union: number;
  /** One balance for each of the five houses. */
  unionPoints: number[];
  unionTokens: number;
  rank: number;
  fame: number;
  fameG: number;
  fameB: number;
  xp: number;
  penaltyXP: number;
  statPoints: number;
  skillPoints: number;
  bodySize: number;
  headSize: number;
  pkFlag: number;
  stamina: number;
  patHp: number;
  patCoolTime: number;
}

export interface MyCharacter extends CharacterRecord, ReportedFigures, PlayerModels {}

/**
 * The local player. What it has, from the bag to its friends, each model adds by itself: see `playerModels.ts`.
 *
 * It foresees its run speed and the walk that a heavy load forces on it; the server has the last word on both. It tells
 * when it has `changed`, and of `weight_changed` and `overweight_changed`.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: record, figures and models are filled in from outside.
export class MyCharacter extends CharObject {
  /** For so many milliseconds a run speed from the server is taken to count a status that lands after it. */
  static readonly SPEED_SNAPSHOT_GRACE = 500;
  static readonly OVERWEIGHT_PCT = OVERWEIGHT_PCT;
  /** From here on the bag's gauge warns. */
  static readonly WEIGHT_WARN_PCT = 90;

  declare ingStatus: IngStatus;
  override stats: McStats = new McStats(this);
  /** What the player has selected. */
  target: GORef | null = null;
  myShopOpen = false;
  /** The progress beyond the last ordinary level, once the server has told of any. */
  legend?: { level: number; total: number; into: number; need: number };
  /** The server's figures of the summon gauge, unset until they first come. */
  svSummonGauge?: number;
  svSummonGaugeMax?: number;
  /** When a blow of one of its skills last came: the proof that a cast has landed. */
  _lastSkillHitAt = 0;

  /** The run speed that the server last stated, how much of it was due to statuses, and when that was. */
  svMoveSpeed?: number;
  svMoveSpeedDelta = 0;
  svMoveSpeedAt = 0;

  /** When a walk last ended blocked, by the page's clock, and how many have in a row. */
  lastMoveBlockedAt?: number;
  moveBlockedRun = 0;

  weightPct = 0;
  overweight = false;
  /** The player's own choice: whether to run again once the load is lighter. */
  _preferRun = true;
  /** What the server knows of the load. */
  _lastWeightPct?: number;

  constructor(world?: MapManager | null) {
    super(world);
    this.type = 'local';
    this.useMoveCollision = true;
    this.on('damage', () => this.changed());
    this.on('driving_changed', () => this._applyEncumbranceStance());
  }

  /** Has the windows repaint. */
  changed(): void {
    this.emit('changed');
  }

  // Speed, in centimetres per second

  getMoveSpeed(): number {
    return this.walking ? ActorObject.WALK_SPEED : this.getRunSpeed();
  }

  /** No packet tells the new speed when a status comes or goes. */
  getRunSpeed(): number {
    const stated = this.svMoveSpeed;
    if (!stated) return this.stats.getMoveSpeed();
    if (this._moveSpeedBuffDelta(stated) === this.svMoveSpeedDelta) return stated;
    const base = stated - this.svMoveSpeedDelta;
    return Math.max(1, base + this._moveSpeedBuffDelta(base));
  }

  _moveSpeedBuffDelta(base: number): number {
    return this.ingStatus?.getMoveSpeedDelta(base) ?? 0;
  }

  /** The caller sets `moveSpeed` from `getMoveSpeed` afterwards. */
  setServerMoveSpeed(speed: number): void {
    this.svMoveSpeed = speed;
    this.svMoveSpeedDelta = this._moveSpeedBuffDelta(speed);
    this.svMoveSpeedAt = Date.now();
  }

  refreshMoveSpeedForStatus(): void {
    // It has come so far at the old speed.
    if (document.hidden) this.followUnseen();
    if (this.svMoveSpeed && isWithin(MyCharacter.SPEED_SNAPSHOT_GRACE, this.svMoveSpeedAt)) {
      this.svMoveSpeedDelta = this._moveSpeedBuffDelta(this.svMoveSpeed);
    }
    this.moveSpeed = this.getMoveSpeed();
  }

  /** By this the map tells a player who is trapped from one who only stands under a roof. */
  noteMoveEnd(blocked: boolean): void {
    this.moveBlockedRun = blocked ? this.moveBlockedRun + 1 : 0;
    if (blocked) this.lastMoveBlockedAt = performance.now();
  }

  // The load

  getCarryWeight(): number {
    return carriedWeight(this.inventory?.items ?? []);
  }

  getMaxWeight(): number {
    return maxWeight(this.stats);
  }

  /** The report goes first, so that the server's answer comes after the guess, and wins. */
  updateWeight(): void {
    if (!netGame || !this.inventory) return;
    const percent = loadPercent(this.inventory.items, this.stats);
    if (percent === null) return;
    if (percent !== this._lastWeightPct) {
      this._lastWeightPct = percent;
      netGame.sendWeight(percent);
    }
    this._applyLocalWeightGuess(percent);
  }

  applyServerWeight(percent: number): void {
    this._lastWeightPct = percent;
    this._applyLocalWeightGuess(percent);
  }

  _applyLocalWeightGuess(percent: number): void {
    const hasMoved = percent !== this.weightPct;
    const isOver = percent > OVERWEIGHT_PCT;
    this.weightPct = percent;
    if (isOver !== this.overweight) {
      this.overweight = isOver;
      GCM.system(
        isOver
          ? `You are carrying too much (${percent}%) -- you can only walk until you lighten the load.`
          : 'You are no longer overloaded.',
      );
      this.emit('overweight_changed');
    }
    if (hasMoved) this.emit('weight_changed');
    this._applyEncumbranceStance();
  }

  /** The server lets anybody drive, and takes no stance from behind a stall. */
  _applyEncumbranceStance(): void {
    if (!this.pawn || this.driving || this.myShopOpen) return;
    if (this.overweight && !this.walking) this._requestWalking(true);
    else if (!this.overweight && this.walking && this._preferRun) this._requestWalking(false);
  }

  _requestWalking(walking: boolean): void {
    netGame?.toggleRun();
    this.setWalking(walking);
    this.moveSpeed = this.getMoveSpeed();
  }

  /** The player's press; false if the load forbids running. The stance changes with the server's answer. */
  toggleWalk(): boolean {
    if (!this.driving) {
      this._preferRun = this.walking;
      if (this.overweight && this.walking) return false;
    }
    netGame?.toggleRun();
    return true;
  }

  // What others are told of a player, the player reads from the bag.

  override getCartParts(): readonly number[] {
    if (!this.inventory) return this.cartParts;
    return this.cartParts.map((_, slot) => this.inventory.findByLocSlot(ITEMLOC.EQUIPPED_PAT, slot)?.itemNo ?? 0);
  }

  override getAmmoItemNo(channel: number): number {
    return this.inventory?.findByLocSlot(ITEMLOC.EQUIPPED_AMMO, channel)?.itemNo ?? 0;
  }

  override refreshWeaponGemEffect(): void {
    if (!this.inventory) return;
    const gemIn = (slot: number) => this.inventory.findByLocSlot(ITEMLOC.EQUIPPED_EQUIP, slot)?.gem ?? 0;
    this.pawn?.setWeaponGemEffect(gemIn(INVEQUIPIDX.WEAPON), gemIn(INVEQUIPIDX.SHIELD));
  }

  override refreshGradeGlow(): void {
    if (this.inventory) this._showGrades(wornGrades(this.inventory));
  }

  override getAbilityValue(type: number): number {
    if (type >= ABILTYPE.CURRENCY_BEGIN && type <= ABILTYPE.CURRENCY_PREMIUM_POINTS) {
      return this.unionPoints?.[type - ABILTYPE.CURRENCY_BEGIN] ?? 0;
    }
    const own = OWN_ABILITIES[type];
    return own ? (own(this) ?? 0) : super.getAbilityValue(type);
  }

  override debugValidate(): void {
    debugValidateProps(this, [['mp', null, 999_999], ['inventory'], ['quests']]);
    super.debugValidate();
  }
}

declare global {
  var MyCharacter: typeof import('./MyCharacter').MyCharacter;
}
globalThis.MyCharacter = MyCharacter;
