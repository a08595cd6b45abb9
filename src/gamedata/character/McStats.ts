import { INVEQUIPIDX, ITEMTYPE, ITMPARTTOTYPE, isArmour, VISEQUIPIDX, WPNTYPE } from '../../constants/items';
import { BOOTS_DATA, WEAPON_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { debugValidateProps } from '../../util/debug/debugValidateProps';
import { CombatPace } from '../combat/CombatPace';
import { ABILTYPE } from './ABILTYPE';
import { attackReach } from './attackReach';
import { JobStats } from './JobStats';
import { JOBSTAT, type JobWeights } from './jobWeights';
import type { ActorStats, StatsOwner, WornItem } from './types';
import { addedByGems, WornGear } from './WornGear';

/** The jobs of the second tier. */
export const SECOND_JOBS: ReadonlySet<number | undefined> = new Set([121, 122, 221, 222, 321, 322, 421, 422]);

/** Columns that all equipment tables share. */
const EQUIP_COL = {
  ...WEAPON_DATA,
  WEAPON_TYPE: WEAPON_DATA.TYPE,
  /** The same column on a weapon, and in hundredths on a shield. */
  ACCURACY: WEAPON_DATA.DODGE,
  BLOCK_RATE: WEAPON_DATA.DODGE,
  MOVE_SPEED: BOOTS_DATA.MOVE_SPEED,
} as const;

/**
 * What the server takes for block rate in rolled stats and passive skills. Numbers, for among the abilities of `ABILTYPE`
 * the second is something else.
 */
const BLOCK_RATE_ABILS = [66, 68];

const BASE_MOVE_SPEED = 425;
/** Boots of this rating change nothing. */
const PLAIN_BOOTS = 65;

/** Bare hands. */
const NO_WEAPON = 0;
const GUNS: ReadonlySet<number> = new Set([WPNTYPE.GUN, WPNTYPE.DUAL_GUN, WPNTYPE.LAUNCHER]);

/** The base attributes, by their codes. */
const ATTRIBUTES = {
  str: ABILTYPE.STR,
  dex: ABILTYPE.DEX,
  int: ABILTYPE.INT,
  con: ABILTYPE.CON,
  cha: ABILTYPE.CHA,
  sen: ABILTYPE.SEN,
} as const;
type Attribute = keyof typeof ATTRIBUTES;

/** The two attributes that count most with each class of weapon, and how much. */
const ATTACK_SHARES: Readonly<Record<number, readonly [Attribute, number, Attribute, number]>> = {
  [WPNTYPE.ONE_HAND_SWORD]: ['str', 0.65, 'dex', 0.25],
  [WPNTYPE.ONE_HAND_BUNT]: ['str', 0.65, 'dex', 0.25],
  [WPNTYPE.TWO_HAND_SWORD]: ['str', 0.65, 'dex', 0.25],
  [WPNTYPE.SPEAR]: ['str', 0.65, 'dex', 0.25],
  [WPNTYPE.TWO_HAND_AXE]: ['str', 0.65, 'dex', 0.25],
  [WPNTYPE.BOW]: ['dex', 0.6, 'con', 0.3],
  [WPNTYPE.GUN]: ['dex', 0.4, 'con', 0.5],
  [WPNTYPE.DUAL_GUN]: ['dex', 0.4, 'con', 0.5],
  [WPNTYPE.LAUNCHER]: ['str', 0.35, 'con', 0.55],
  [WPNTYPE.STAFF]: ['str', 0.3, 'int', 0.6],
  [WPNTYPE.WAND]: ['dex', 0.35, 'int', 0.55],
  [WPNTYPE.KATAR]: ['str', 0.35, 'dex', 0.55],
  [WPNTYPE.DOUBLE_SWORD]: ['str', 0.55, 'dex', 0.35],
  [WPNTYPE.CROSSBOW]: ['dex', 0.4, 'str', 0.5],
};
/** With bare hands, and with weapons that no formula knows. */
const FIST_SHARES = ['str', 0.5, 'dex', 0.4] as const;

/**
 * The local player's figures. What the server has reported counts; until then, and for what it never reports, the same
 * formulas as the server's tell. They must round exactly where the server does.
 */
export class McStats implements ActorStats {
  /** The server's ceiling of the run speed in centimetres per second; 0 means none. */
  static MAX_MOVE_SPEED = 0;

  readonly object: StatsOwner;
  /** Invested points. */
  str!: number;
  dex!: number;
  int!: number;
  con!: number;
  cha!: number;
  sen!: number;

  readonly #gear: WornGear;

  constructor(mcObj: StatsOwner) {
    this.object = mcObj;
    this.#gear = new WornGear(mcObj);
  }

  debugValidate(): void {
    debugValidateProps(
      this,
      Object.keys(ATTRIBUTES).map((name) => [name, 0, 5000]),
    );
  }

  _jw(): JobWeights {
    return JobStats.getJobWeights(this.object.job);
  }

  /** The row of what is worn in a slot of `INVEQUIPIDX`. */
  _getEquipData(equipIdx: number): readonly string[] | null {
    const item = this.#gear.worn(equipIdx);
    if (!item) return null;
    if (item.itemType !== ITMPARTTOTYPE[equipIdx]) {
      console.warn('Item found in incorret equipment slot.');
      return null;
    }
    return GDM.getIfLoaded('item_data')?.getData(item.itemType, item.itemNo) ?? null;
  }

  getMaxHp(): number {
    const { maxHp, level, hp = 0 } = this.object;
    if (maxHp) return maxHp;
    const curve = Math.sqrt(level + 20) * (level + 5) * 3.5 + this.#all('str') * 2 * this._jw().hp_str;
    const gear = this._sumEquipAdd(ABILTYPE.MAX_HP) + this._sumEquipAdd(ABILTYPE.HP);
    return Math.max(hp, Math.floor(curve) + gear + this.#ofSecondJob(300));
  }

  getMaxMp(): number {
    const { maxMp, level, mp = 0 } = this.object;
    if (maxMp) return maxMp;
    const { mp_jobval, mp_mult, mp_int } = this._jw();
    const curve = (level + mp_jobval) * mp_mult + this.#all('int') * mp_int;
    return Math.max(mp, Math.floor(curve) + this._sumEquipAdd(ABILTYPE.MAX_MP) + this._sumEquipAdd(ABILTYPE.MP));
  }

  /** Calls back for everything that is worn and has a row, jewellery included. */
  _eachEquip(callback: (item: WornItem, row: readonly string[]) => void): void {
    for (const { item, row } of this.#gear.pieces()) callback(item, row);
  }

  /** What the worn pieces' own rows add to an ability. */
  _sumEquipAdd(abilType: number): number {
    return this.#gear.sum(abilType).own;
  }

  /** What gems and rolled stats add to an ability; percents are of the base. */
  getGemBonus(abilType: number, baseValue = 0): number {
    return addedByGems(this.#gear.sum(abilType), baseValue);
  }

  /** An attribute's points with what the gear adds. */
  _eff(base: number, abilType: number): number {
    return base + this.getEquipBonus(abilType, base);
  }

  getEquipBonus(abilType: number, baseValue = 0): number {
    const sum = this.#gear.sum(abilType);
    return sum.own + addedByGems(sum, baseValue);
  }

  /** What passive skills add to a base attribute; their percents are of what the gear adds. */
  getPassiveBonus(abilType: number, equipBonus = 0): number {
    if (this.object.driving || abilType < ABILTYPE.STR || abilType > ABILTYPE.SEN) return 0;
    let sum = 0;
    for (const { passive, stat, value, percent } of this.object.skills?.effects ?? []) {
      if (!passive || stat !== abilType) continue;
      if (percent > 0) sum += Math.floor((equipBonus * percent) / 100);
      if (value > 0) sum += value;
    }
    return sum;
  }

  getCritical(): number {
    const { svCritical, level } = this.object;
    if (svCritical !== undefined) return svCritical;
    const own = JOBSTAT.CRIT_BASE + level * JOBSTAT.CRIT_LEVEL_WEIGHT + this.#all('sen') * this._jw().crit_sen;
    return Math.floor(own) + this._sumEquipAdd(ABILTYPE.CRITICAL);
  }

  /** The server's die has 700 sides. */
  getCriticalPercent(): number {
    return Math.min(100, Math.floor(this.getCritical() / 7));
  }

  getAttack(): number {
    const { svAttack } = this.object;
    if (svAttack !== undefined) return svAttack;
    const { type, attack } = this.#weapon();
    const [first, firstShare, second, secondShare] = ATTACK_SHARES[type] ?? FIST_SHARES;
    const ofWeapon = ATTACK_SHARES[type] ? attack : this.object.level * 0.05;
    const own = this.#all(first) * firstShare + this.#all(second) * secondShare + this.#all('sen') * 0.1 + ofWeapon;
    return this._sumEquipAdd(ABILTYPE.ATK) + Math.floor(own) + this._apJobBonus(type);
  }

  /** What the job adds to attack with a class of weapon. */
  _apJobBonus(weaponType: number): number {
    const { ap_str, ap_dex, ap_sen, ap_con, ap_con_gun_only } = this._jw();
    let bonus = ap_str * this.#all('str') + ap_dex * this.#all('dex') + ap_sen * this.#all('sen');
    if (ap_con && (!ap_con_gun_only || GUNS.has(weaponType))) bonus += ap_con * this.#all('con');
    return bonus > 0 ? Math.floor(bonus) : 0;
  }

  getMagicAttack(): number {
    const { svMagicAttack } = this.object;
    if (svMagicAttack !== undefined) return svMagicAttack;
    const physical = this.getAttack();
    const { type, attack } = this.#weapon();
    const ofWeapon =
      type === WPNTYPE.STAFF || type === WPNTYPE.WAND
        ? physical
        : Math.max(Math.floor(attack * JOBSTAT.MAP_WEAPON_SCALE), Math.floor(physical * JOBSTAT.MAP_PHYS_FLOOR));
    const { map_int, map_sen } = this._jw();
    return ofWeapon + Math.floor(map_int * this.#all('int') + map_sen * this.#all('sen')) + this.#ofSecondJob(30);
  }

  getCriticalDefense(): number {
    return this.object.svCriticalDefense ?? Math.floor(this._jw().critdef_cha * this.#all('cha'));
  }

  /** How much of a critical hit's multiplier it takes off. */
  getCriticalDefensePercent(): number {
    const reduction = Math.min(JOBSTAT.CRITDEF_MAX_REDUCE, this.getCriticalDefense() / JOBSTAT.CRITDEF_DIVISOR);
    return Math.round((reduction / 1.5) * 100);
  }

  getHealPower(): number {
    const { heal_int, heal_cha } = this._jw();
    return this.object.svHealPower ?? Math.floor(heal_int * this.#all('int') + heal_cha * this.#all('cha'));
  }

  getBuffPower(): number {
    return this.object.svBuffPower ?? Math.floor(this._jw().buff_cha * this.#all('cha'));
  }

  getCraftQuality(): number {
    return this.object.svCraftQuality ?? Math.floor(this._jw().craft_sen * this.#all('sen'));
  }

  getAccuracy(): number {
    const { svAccuracy, level } = this.object;
    if (svAccuracy !== undefined) return svAccuracy;
    const weapon = this._getEquipData(INVEQUIPIDX.WEAPON);
    let own = level + this.#all('con');
    if (weapon) {
      const durability = this.#gear.worn(INVEQUIPIDX.WEAPON)?.durability ?? 0;
      const ofWeapon = cellNumbers(weapon)[EQUIP_COL.ACCURACY];
      own = this.#all('con') * this._jw().acc_con + durability * 0.3 + ofWeapon + level * 0.3;
    }
    return Math.floor(own) + this._sumEquipAdd(ABILTYPE.HIT);
  }

  getDodge(): number {
    const { svDodge, level } = this.object;
    if (svDodge !== undefined) return svDodge;
    let sum = Math.floor(level * 0.3 + this.#all('dex') * this._jw().dodge_dex) + this._sumEquipAdd(ABILTYPE.AVOID);
    this._eachEquip(({ itemType, durability }, row) => {
      if (!isArmour(itemType) || itemType === ITEMTYPE.SHIELD) return;
      sum += Math.floor((durability ?? 0) * 0.3 + cellNumbers(row)[EQUIP_COL.DODGE]);
    });
    return sum;
  }

  getDefense(): number {
    const { svDefense } = this.object;
    if (svDefense !== undefined) return svDefense;
    const own = Math.floor((this.#all('str') + 5) * this._jw().def_str) + this.#ofSecondJob(25);
    return own + this._sumEquipAdd(ABILTYPE.DEF) + this.#sumArmour(EQUIP_COL.DEFENSE);
  }

  getMagicDefense(): number {
    const { svMagicDefense, level } = this.object;
    if (svMagicDefense !== undefined) return svMagicDefense;
    const own = Math.floor((this.#all('int') + 5) * this._jw().mdef_int + (level + 15) * 0.8);
    return own + this._sumEquipAdd(ABILTYPE.RES) + this.#sumArmour(EQUIP_COL.MAGIC_DEF);
  }

  /** An estimate of the run speed in centimetres per second, for the time before the server has told it. */
  getMoveSpeed(): number {
    const boots = this._getEquipData(INVEQUIPIDX.BOOTS);
    let speed = BASE_MOVE_SPEED;
    if (boots) speed += (cellNumbers(boots)[EQUIP_COL.MOVE_SPEED] - PLAIN_BOOTS) * 5;
    speed += this._sumEquipAdd(ABILTYPE.SPEED);
    speed += this.object.ingStatus?.getMoveSpeedDelta(speed) ?? 0;
    return McStats.MAX_MOVE_SPEED > 0 ? Math.min(speed, McStats.MAX_MOVE_SPEED) : speed;
  }

  getAttackSpeedValue(): number {
    const { svAttackSpeed } = this.object;
    if (svAttackSpeed !== undefined) return svAttackSpeed;
    const haste = this._sumEquipAdd(ABILTYPE.ATK_SPD) * 0.3 + this.getDexAttackSpeedPercent();
    return Math.floor(CombatPace.BASE_ATTACK_SPEED * (1 + haste / 100));
  }

  getDexAttackSpeedPercent(): number {
    return Math.min(JOBSTAT.ASPD_DEX_CAP, this.#all('dex') * this._jw().aspd_dex);
  }

  /** Of health, with every tick. */
  getHpRecovery(): number {
    const { svHpRecovery } = this.object;
    if (svHpRecovery !== undefined) return svHpRecovery;
    const own = Math.ceil(this.getMaxHp() * 0.022) + Math.floor(this.#all('con') * this._jw().hprec_con);
    return own + this._sumEquipAdd(ABILTYPE.RECOVER_HP);
  }

  getMpRecovery(): number {
    const { svMpRecovery } = this.object;
    if (svMpRecovery !== undefined) return svMpRecovery;
    const own = Math.ceil(this.getMaxMp() * 0.03) + Math.floor(this.#all('con') * this._jw().mprec_con);
    return own + this._sumEquipAdd(ABILTYPE.RECOVER_MP);
  }

  /** In percent. Passive skills only raise what shields and rolled stats block. */
  getBlockRate(): number {
    const { svBlockRate, driving, skills } = this.object;
    if (svBlockRate !== undefined) return svBlockRate;
    if (driving) return 0;
    let blocked = 0;
    this._eachEquip(({ itemType, statsOpt }, row) => {
      if (itemType === ITEMTYPE.SHIELD) blocked += Math.floor(cellNumbers(row)[EQUIP_COL.BLOCK_RATE] / 100);
      if (statsOpt) for (const code of BLOCK_RATE_ABILS) blocked += GemData.getStatOptionRawBonus(statsOpt, code);
    });
    let passives = 0;
    for (const { passive, stat, percent } of skills?.effects ?? []) {
      if (passive && percent > 0 && BLOCK_RATE_ABILS.includes(stat)) passives += percent;
    }
    return blocked + Math.floor((blocked * passives) / 100);
  }

  getAttackSpeed(): number {
    return this.getAttackSpeedValue();
  }

  getAttackDistance(): number {
    // The bag may lack the worn slots for a while; what is seen of the character always has the weapon.
    const seen = this.object.visParts?.[VISEQUIPIDX.WEAPON]?.itemNo;
    const weapon =
      this._getEquipData(INVEQUIPIDX.WEAPON) ??
      (seen ? GDM.getIfLoaded('item_data')?.getData(ITEMTYPE.WEAPON, seen) : null);
    return attackReach(weapon ?? null);
  }

  /** The experience that the next level takes. */
  getNeedRawExp(): number {
    const { level } = this.object;
    if (level <= 15) return Math.floor((level + 3) * (level + 5) * (level + 10) * 0.7);
    if (level <= 50) return Math.floor((level - 5) * (level + 2) * (level + 2) * 2.2);
    if (level <= 100) return (level - 5) * (level + 2) * (level - 38) * 9;
    if (level <= 139) return (level + 27) * (level + 34) * (level + 220);
    return (level - 15) * (level + 7) * (level - 126) * 41;
  }

  /** An attribute with all that is worn. */
  #all(attribute: Attribute): number {
    return this._eff(this[attribute], ATTRIBUTES[attribute]);
  }

  #ofSecondJob(bonus: number): number {
    return SECOND_JOBS.has(this.object.job) ? bonus : 0;
  }

  /** The class of the weapon in hand, and what it brings to an attack at this level. */
  #weapon(): { type: number; attack: number } {
    const weapon = this._getEquipData(INVEQUIPIDX.WEAPON);
    if (!weapon) return { type: NO_WEAPON, attack: 0 };
    const cells = cellNumbers(weapon);
    const type = cells[EQUIP_COL.WEAPON_TYPE];
    return { type, attack: cells[EQUIP_COL.WEAPON_ATK] * (this.object.level / 600 + 1) };
  }

  #sumArmour(column: number): number {
    let sum = 0;
    this._eachEquip(({ itemType }, row) => {
      if (isArmour(itemType)) sum += cellNumbers(row)[column];
    });
    return sum;
  }
}

declare global {
  var McStats: typeof import('./McStats').McStats;
}
globalThis.McStats = McStats;
