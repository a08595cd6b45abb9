/** What is seen and heard of a blow: a spark at once, or a projectile first and the spark when it arrives. */
import * as THREE from 'three';
import { DummyIndex } from '#src/constants/avatar';
import { INVEQUIPIDX, ITEMTYPE } from '#src/constants/items';
import { QQ_SCALE_IN } from '#src/constants/units';
import { ammoListEffectRow, ammoSlotForWeaponClass } from '#src/gamedata/bag/items/ammunition';
import { CharStats } from '#src/gamedata/character/CharStats';
import { McStats } from '#src/gamedata/character/McStats';
import { EFFECT_LIST, SKILL, WEAPON_DATA } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { HIT_FLAG_CRITICAL } from '#src/net/packets/values/objectCodes';
import type { ActorObject } from '#src/objects/ActorObject';
import { CharObject } from '#src/objects/CharObject';
import { MobObject } from '#src/objects/MobObject';
import type { Pawn } from '#src/pawns/Pawn';
import { pawnOf } from '../actors';

type Row = readonly string[];
/** Null for one that is out of sight. */
type Attacker = ActorObject | null;

/** Rows of the effect file table; the speed is in centimetres a second. */
interface Look {
  fire?: number;
  velocity?: number;
  hit?: number;
  criticalHit?: number;
}

const DEFAULT_HIT_EFFECT = 1;
const DEFAULT_CRIT_HIT_EFFECT = 2;
const DEFAULT_BULLET_VELOCITY = 3000;
const ARROW: Look = { fire: 3 };
const SHOT: Look = { fire: 7 };
/** By weapon class, where neither weapon nor ammunition names a look: bow, gun, launcher, crossbow. */
const RANGED_DEFAULTS: Readonly<Record<number, Look>> = { 231: ARROW, 232: SHOT, 233: SHOT, 271: ARROW };

const firePoint = new THREE.Vector3();

export function _playHitEffect(attacker: Attacker, defender: ActorObject, flags: number, isMiss: boolean): void {
  findWeaponLook(attacker, (look) => {
    const isCritical = (flags & HIT_FLAG_CRITICAL) !== 0;
    const spark = isCritical ? (look.criticalHit ?? DEFAULT_CRIT_HIT_EFFECT) : (look.hit ?? DEFAULT_HIT_EFFECT);
    const land = () => {
      if (isMiss) return SoundEvents.attackMissed(attacker, defender);
      pawnOf(defender)?.playHitEffect(spark);
      SoundEvents.hitLanded(attacker, defender);
    };
    if (!_fireBullet(attacker, DummyIndex.RightHand, defender, look, land)) land();
  });
}

/** Null for a skill that has no looks of its own: its blows look like the weapon's. */
export function _skillRowForEffects(skillIdx: number): Row | null {
  const skill = skillIdx >= 0 ? GDM.getNow('skill_data').getData(skillIdx) : null;
  if (!skill) return null;
  return cellNumbers(skill)[SKILL.BULLET_EFFECT] > 0 || effectIn(skill[SKILL.HIT_EFFECT]) !== undefined ? skill : null;
}

export function _playSkillHitEffect(attacker: Attacker, defender: ActorObject, skill: Row, isMiss = false): void {
  const land = () => {
    if (isMiss) return SoundEvents.attackMissed(attacker, defender);
    SoundEvents.skillHit(skill, defender);
    pawnOf(defender)?.playSkillHitEffect(skill[SKILL.HIT_EFFECT], skill[SKILL.HIT_POINT]);
    pawnOf(defender)?.playSkillHitEffect(skill[SKILL.HIT_EFFECT2], skill[SKILL.HIT_POINT2]);
  };
  findLook(cellNumbers(skill)[SKILL.BULLET_EFFECT], (look) => {
    const flies = _fireBullet(attacker, Number.parseInt(skill[SKILL.BULLET_POINT], 10), defender, look, land);
    if (flies) SoundEvents.skillSound(skill, SoundEvents.SKILL_SND.SHOOT, attacker);
    else land();
  });
}

/** Special ammunition changes what the same weapon shoots. */
function findWeaponLook(attacker: Attacker, found: (look: Look) => void): void {
  const weapon = _attackerWeaponData(attacker);
  const cells = weapon ? cellNumbers(weapon) : [];
  const weaponClass = cells[WEAPON_DATA.TYPE];
  const ammoNo = attacker instanceof CharObject ? attacker.getAmmoItemNo(ammoSlotForWeaponClass(weaponClass)) : 0;
  const named = [ammoListEffectRow(ammoNo), cells[WEAPON_DATA.HIT_EFFECT], cells[WEAPON_DATA.BULLET_EFFECT]];
  const rowNo = named.find((each) => each > 0);
  if (rowNo) findLook(rowNo, found);
  else found(RANGED_DEFAULTS[weaponClass] ?? {});
}

/** A monster's weapon is an item that nobody sees. */
function _attackerWeaponData(attacker: Attacker): Row | null {
  if (attacker instanceof MobObject) {
    const weaponNo = attacker.stats.getWeaponItemNo();
    return weaponNo > 0 ? GDM.getNow('item_data').getData(ITEMTYPE.WEAPON, weaponNo) : null;
  }
  const stats = attacker?.stats;
  return stats instanceof CharStats || stats instanceof McStats ? stats._getEquipData(INVEQUIPIDX.WEAPON) : null;
}

/** Reads a row of the effect list, which may have to be loaded first; 0 names none. */
function findLook(rowNo: number, found: (look: Look) => void): void {
  if (!(rowNo > 0)) {
    found({});
    return;
  }
  GDM.get('list_effect', (table) => {
    const row = table.row(rowNo);
    found({
      fire: effectIn(row[EFFECT_LIST.BULLET]),
      velocity: cellNumbers(row)[EFFECT_LIST.VELOCITY],
      hit: effectIn(row[EFFECT_LIST.HIT_NORMAL]),
      criticalHit: effectIn(row[EFFECT_LIST.HIT_CRITICAL]),
    });
  });
}

function effectIn(cell: string): number | undefined {
  const effectIdx = Number.parseInt(cell, 10);
  return effectIdx >= 0 ? effectIdx : undefined;
}

/** Answers false if nothing flies: the look has no projectile, or nobody is there to shoot it. */
function _fireBullet(attacker: Attacker, dummyIdx: number, at: ActorObject, look: Look, land: () => void): boolean {
  const { fire, velocity = 0 } = look;
  const pawn = pawnOf(attacker);
  if (fire === undefined || !pawn) return false;
  const speed = (velocity > 0 ? velocity : DEFAULT_BULLET_VELOCITY) * QQ_SCALE_IN;
  BulletEffect.fire(fire, _firePointWorldPos(pawn, dummyIdx), at, speed, land);
  return true;
}

/** The vector is only lent. */
function _firePointWorldPos(pawn: Pawn, dummyIdx: number): THREE.Vector3 {
  const dummy = pawn.skel?.dummies[dummyIdx] ?? pawn.skel?.dummies[DummyIndex.RightHand];
  return dummy ? dummy.getWorldPosition(firePoint) : pawn.rootObj.localToWorld(pawn.getBodyCentre(firePoint));
}
