import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { STILL_CASTING } from './CastGates';
import { SkillCommands } from './SkillCommands';
import { SummonGauge } from './SummonGauge';
import {
  equippedWeaponTypes,
  isAutoSkill,
  isTargetFriendly,
  requiredWeaponTypes,
  TARGETED_TYPES,
  weaponNames,
} from './skillRows';
import { SKILL_ACTION_TYPE } from './skillRules';
import type { Caster, CastOptions, UsedSkill, ZoneObject } from './types';

const { BASE_ACTION, CREATE_WINDOW, EMOTION_ACTION, ACTION_RESURRECTION } = SKILL_ACTION_TYPE;

/** What isn't a cast: the server waits for nothing, and neither do saddles, stuns and running casts stop it. */
const PLAIN_TYPES: ReadonlySet<number> = new Set([BASE_ACTION, CREATE_WINDOW, EMOTION_ACTION]);

/** The server resolves area skills around the caster. */
const SELF_TYPES: ReadonlySet<number> = new Set([
  SKILL_ACTION_TYPE.ACTION_SELF_BOUND,
  SKILL_ACTION_TYPE.ACTION_SELF_DAMAGE,
  SKILL_ACTION_TYPE.ACTION_SELF_BOUND_DURATION,
  SKILL_ACTION_TYPE.ACTION_SELF_STATE_DURATION,
  SKILL_ACTION_TYPE.ACTION_SUMMON_PET,
  SKILL_ACTION_TYPE.ACTION_AREA_TARGET,
]);

/** Rows of the charms that cast one of the character's own skills on the whole party. */
const PARTY_CHARM_FIRST = 5557;
const PARTY_CHARM_LAST = 5564;

/** A refusal that needs no word, or has had it. */
const SILENT = '';

type Row = readonly string[];

const rowOf = (skillIdx: number | undefined): Row | null =>
  skillIdx === undefined ? null : (GDM.getIfLoaded('skill_data')?.getData(skillIdx) ?? null);

const isPlayer = ({ type }: ZoneObject): boolean => type === 'char' || type === 'local';

/** The local player's skills, and the one way to use them. */
export class SkillData extends SkillCommands {
  /** The first row of the skill that can only be cast while a duel is fought. */
  static readonly ANTI_MAGIC_SHELL_SKILL = 4002;

  static readonly isTargetFriendly = isTargetFriendly;
  static readonly isAutoSkill = isAutoSkill;
  static readonly requiredWeaponTypes = requiredWeaponTypes;
  static readonly equippedWeaponTypes = equippedWeaponTypes;
  static readonly weaponNames = weaponNames;

  /**
   * Refuses what the rules forbid, with a word where the player needs one, and asks the server for the rest. The cast is
   * seen when the server announces it.
   */
  override useSkill(skill: UsedSkill, options: CastOptions = {}): void {
    const row = rowOf(skill.skillIdx);
    if (!row) {
      console.warn('Used a skill without a row:', skill.slot, skill.skillIdx);
      return;
    }
    if (!MC) return;
    const refusal = this.#refusal(MC, skill, row, options);
    if (refusal === null) this.#use(skill, row);
    else if (refusal) GCM.system(refusal);
  }

  /** Why the skill can't be used now; an empty text where nothing is to be said, or has been. */
  #refusal(player: Caster, skill: UsedSkill, row: Row, options: CastOptions): string | null {
    const type = cellNumbers(row)[SKILL.TYPE];
    if (this.isDuelOnly(skill) && !Duel.isFighting()) return SILENT;
    if (this.getCooldown(skill.slot)) return SILENT;
    if (player.isDead) return 'You cannot use skills while dead.';
    if (!PLAIN_TYPES.has(type)) {
      if (player.mountNpcId) return 'Dismount from your creature before using skills.';
      if (GC.isStunned(true)) return SILENT;
      if (player.backSeatOf) return 'Get off the cart before using skills.';
      if (this.castBusy()) return this._bufferPress(skill, options) ? SILENT : STILL_CASTING;
    }
    if (type !== BASE_ACTION && type !== EMOTION_ACTION && !this._checkSkillWeapon(row)) return SILENT;
    const gaugeError = SummonGauge.getCastError(row);
    if (gaugeError || isTargetFriendly(row)) return gaugeError;
    if (!GC.canUseEventCombat(true)) return SILENT;
    const waitsForGo = TugOfWar.active && GZM.map?.mapIdx === TugOfWar.ARENA_MAP && !TugOfWar.combatLive();
    return waitsForGo ? '[Tug-of-War] Wait for GO before using attack skills.' : null;
  }

  #use(skill: UsedSkill, row: Row): void {
    const cells = cellNumbers(row);
    const type = cells[SKILL.TYPE];
    if (type === CREATE_WINDOW) {
      ui.craftDialog?.(null, { craftSkill: cells[SKILL.CRAFT_ID], craftLevel: cells[SKILL.LEVEL] });
    } else if (type === BASE_ACTION) {
      this._useCommand(cells[SKILL.BASIC_COMMAND]);
    } else if (type === EMOTION_ACTION) {
      netGame?.setMotion(cells[SKILL.ANI_ACTION_TYPE], 1);
    } else if (TARGETED_TYPES.has(type)) {
      this.#castAtTarget(skill, row);
    } else if (SELF_TYPES.has(type)) {
      this.#cast(skill, row);
    } else {
      console.warn('Used a skill of a type that nobody can cast:', skill);
    }
  }

  isDuelOnly(skill: UsedSkill | null | undefined): boolean {
    const row = rowOf(skill?.skillIdx);
    return row !== null && cellNumbers(row)[SKILL.BASE_IDX] === SkillData.ANTI_MAGIC_SHELL_SKILL;
  }

  _isTargetFriendly(row: Row): boolean {
    return isTargetFriendly(row);
  }

  isAttackSkill(skill: UsedSkill): boolean {
    const row = rowOf(skill.skillIdx);
    return row !== null && !isTargetFriendly(row);
  }

  /** Whether the rotation may cast it now. Without the mana the server would refuse in silence, and the skill cool down. */
  canAutoCast(skill: UsedSkill | null | undefined): boolean {
    const row = rowOf(skill?.skillIdx);
    if (!row || !isAutoSkill(row) || this.getCooldown(skill!.slot) || !this._skillWeaponAllowed(row)) return false;
    const cost = cellNumbers(row)[SKILL.MP_COST];
    return cost === 0 || (MC?.mp ?? 0) >= cost;
  }

  /** When nobody can tell what the player holds, it will do. */
  _skillWeaponAllowed(row: Row): boolean {
    const required = requiredWeaponTypes(row);
    if (required.length === 0) return true;
    const held = equippedWeaponTypes();
    return held === null || required.some((code) => held.includes(code));
  }

  /** Says what is missing. */
  _checkSkillWeapon(row: Row): boolean {
    if (this._skillWeaponAllowed(row)) return true;
    GCM.system(`This skill needs ${weaponNames(requiredWeaponTypes(row))} equipped.`);
    return false;
  }

  /** What a party charm really casts: the character's own level of another skill, in the charm's own manner. */
  partyCharmRow(skillIdx: number): { idx: number; row: Row } | null {
    const charm = skillIdx >= PARTY_CHARM_FIRST && skillIdx <= PARTY_CHARM_LAST ? rowOf(skillIdx) : null;
    if (!charm) return null;
    const base = cellNumbers(charm)[SKILL.REQUIRE_SKILL1];
    for (const { skillIdx: idx } of this.skills) {
      const known = rowOf(idx);
      if (!known || cellNumbers(known)[SKILL.BASE_IDX] !== base) continue;
      const row = [...known];
      for (const column of [SKILL.TYPE, SKILL.RANGE, SKILL.TARGET, SKILL.AOE_RANGE]) row[column] = charm[column];
      return { idx, row };
    }
    return null;
  }

  #castAtTarget(skill: UsedSkill, row: Row): void {
    const target = MC!.target?.object;
    if (cellNumbers(row)[SKILL.TYPE] === ACTION_RESURRECTION) {
      if (target?.type !== 'char') GCM.system('Select a fallen ally to revive.');
      else if (!target.isDead) GCM.system('That target is not dead.');
      else this.#cast(skill, row, target);
    } else if (isTargetFriendly(row)) {
      const ownSummon = target?.isSummon && target.summonOwnerIdx === MC!.serverObjectIdx;
      const suitable = target && !Duel.isActive() && (isPlayer(target) || ownSummon);
      this.#cast(skill, row, suitable ? target : undefined);
    } else if (!target) {
      GCM.system('No target selected.');
    } else if (GC.canAttackBossLevel(target, true)) {
      if (SeasonEvent.isHalloweenZombie(target)) SeasonEvent.tellNormalOnly();
      else if (GC.canAttackObj(target)) this.#cast(skill, row, target);
      else GCM.system('You cannot attack that target.');
    }
  }

  /** At the target, or on oneself. */
  #cast(skill: UsedSkill, row: Row, target?: ZoneObject): void {
    // Tells the server's automatic repeat of a cast from a new one.
    MC!._autoSkillIdx = MC!._autoSkillTarget = -1;
    GC.standUp();
    if (target) netGame?.useSkillOnTarget(skill.slot!, target.serverObjectIdx);
    else netGame?.useSkillOnSelf(skill.slot!);
    this._startCooldown(skill, row);
  }
}

declare global {
  var SkillData: typeof import('./SkillData').SkillData;
}
globalThis.SkillData = SkillData;
