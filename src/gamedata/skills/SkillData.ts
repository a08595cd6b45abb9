import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { MyCharacter } from '../../objects/MyCharacter';
import { addPlayerModel } from '../../objects/playerModels';
import { isPlayer, type ZoneObject } from '../../objects/ZoneObject';
import { useCommand } from './basicCommands';
import { CastGates, STILL_CASTING } from './CastGates';
import type { Cooldown } from './cooldowns';
import { Pickup } from './Pickup';
import { type ListEvents, SkillList } from './SkillList';
import { SummonGauge } from './SummonGauge';
import { isAutoSkill, isTargetFriendly, partyCharmRow, skillRow, TARGETED_TYPES } from './skillRows';
import { SKILL_ACTION_TYPE } from './skillRules';
import { heldWeaponTypes, holdsWeaponFor, requiredWeaponTypes, weaponNames } from './skillWeapons';
import type { CastOptions, UsedSkill } from './types';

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

/** A refusal that needs no word, or has had it. */
const SILENT = '';

type Row = readonly string[];

/** The local player's skills, and the one way to use them. Emits `cooldown` with the slot that starts to cool down. */
export class SkillData extends SkillList<ListEvents & { cooldown: [slot?: number] }> {
  /** The first row of the skill that can only be cast while a duel is fought. */
  static readonly ANTI_MAGIC_SHELL_SKILL = 4002;

  static readonly isTargetFriendly = isTargetFriendly;
  static readonly isAutoSkill = isAutoSkill;
  static readonly requiredWeaponTypes = requiredWeaponTypes;
  static readonly equippedWeaponTypes = (): number[] | null => heldWeaponTypes(MC);
  static readonly weaponNames = weaponNames;

  readonly gates = new CastGates(this);
  readonly #pickup = new Pickup();

  /**
   * Refuses what the rules forbid, with a word where the player needs one, and asks the server for the rest. The cast is
   * seen when the server announces it.
   */
  useSkill(skill: UsedSkill, options: CastOptions = {}): void {
    const row = skillRow(skill.skillIdx);
    if (!row) {
      console.warn('Used a skill without a row:', skill.slot, skill.skillIdx);
      return;
    }
    if (!MC) return;
    const refusal = this.#refusal(MC, skill, row, options);
    if (refusal === null) this.#use(MC, skill, row);
    else if (refusal) GCM.system(refusal);
  }

  /** Why the skill can't be used now; an empty text where nothing is to be said, or has been. */
  #refusal(player: MyCharacter, skill: UsedSkill, row: Row, options: CastOptions): string | null {
    const type = cellNumbers(row)[SKILL.TYPE];
    if (this.isDuelOnly(skill) && !Duel.isFighting()) return SILENT;
    if (this.getCooldown(skill.slot)) return SILENT;
    if (player.isDead) return 'You cannot use skills while dead.';
    if (!PLAIN_TYPES.has(type)) {
      if (player.mountNpcId) return 'Dismount from your creature before using skills.';
      if (GC.isStunned(true)) return SILENT;
      if (player.backSeatOf) return 'Get off the cart before using skills.';
      if (this.castBusy()) return this.gates._bufferPress(skill, options) ? SILENT : STILL_CASTING;
    }
    if (type !== BASE_ACTION && type !== EMOTION_ACTION && !this._checkSkillWeapon(row)) return SILENT;
    const gaugeError = SummonGauge.getCastError(row);
    if (gaugeError || isTargetFriendly(row)) return gaugeError;
    if (!GC.canUseEventCombat(true)) return SILENT;
    const waitsForGo = TugOfWar.active && GZM.map?.mapIdx === TugOfWar.ARENA_MAP && !TugOfWar.combatLive();
    return waitsForGo ? '[Tug-of-War] Wait for GO before using attack skills.' : null;
  }

  #use(player: MyCharacter, skill: UsedSkill, row: Row): void {
    const cells = cellNumbers(row);
    const type = cells[SKILL.TYPE];
    if (type === CREATE_WINDOW) {
      ui.craftDialog(null, { craftSkill: cells[SKILL.CRAFT_ID], craftLevel: cells[SKILL.LEVEL] });
    } else if (type === BASE_ACTION) {
      this._useCommand(cells[SKILL.BASIC_COMMAND]);
    } else if (type === EMOTION_ACTION) {
      netGame?.setMotion(cells[SKILL.ANI_ACTION_TYPE], 1);
    } else if (TARGETED_TYPES.has(type)) {
      this.#castAtTarget(player, skill, row);
    } else if (SELF_TYPES.has(type)) {
      this.#cast(player, skill, row);
    } else {
      console.warn('Used a skill of a type that nobody can cast:', skill);
    }
  }

  #castAtTarget(player: MyCharacter, skill: UsedSkill, row: Row): void {
    const target = player.target?.object;
    if (cellNumbers(row)[SKILL.TYPE] === ACTION_RESURRECTION) {
      if (target?.type !== 'char') GCM.system('Select a fallen ally to revive.');
      else if (!target.isDead) GCM.system('That target is not dead.');
      else this.#cast(player, skill, row, target);
    } else if (isTargetFriendly(row)) {
      const ownSummon = target?.isSummon && target.summonOwnerIdx === player.serverObjectIdx;
      const suitable = target && !Duel.isActive() && (isPlayer(target) || ownSummon);
      this.#cast(player, skill, row, suitable ? target : undefined);
    } else if (!target) {
      GCM.system('No target selected.');
    } else if (GC.canAttackBossLevel(target, true)) {
      if (SeasonEvent.isHalloweenZombie(target)) SeasonEvent.tellNormalOnly();
      else if (GC.canAttackObj(target)) this.#cast(player, skill, row, target);
      else GCM.system('You cannot attack that target.');
    }
  }

  /** At the target, or on oneself. */
  #cast(player: MyCharacter, skill: UsedSkill, row: Row, target?: ZoneObject): void {
    // The way into range would lead out of the stall.
    if (target && target !== player && GC.isKeepingStall(true)) return;
    // Tells the server's automatic repeat of a cast from a new one.
    player._autoSkillIdx = player._autoSkillTarget = -1;
    GC.standUp();
    if (target) netGame?.useSkillOnTarget(skill.slot!, target.serverObjectIdx);
    else netGame?.useSkillOnSelf(skill.slot!);
    this.gates._startCooldown(skill, row);
  }

  isDuelOnly(skill: UsedSkill | null | undefined): boolean {
    const row = skillRow(skill?.skillIdx);
    return row !== null && cellNumbers(row)[SKILL.BASE_IDX] === SkillData.ANTI_MAGIC_SHELL_SKILL;
  }

  isAttackSkill(skill: UsedSkill): boolean {
    const row = skillRow(skill.skillIdx);
    return row !== null && !isTargetFriendly(row);
  }

  /** Whether the rotation may cast it now. Without the mana the server would refuse in silence, and the skill cool down. */
  canAutoCast(skill: UsedSkill | null | undefined): boolean {
    const row = skillRow(skill?.skillIdx);
    if (!row || !isAutoSkill(row) || this.getCooldown(skill!.slot) || !this._skillWeaponAllowed(row)) return false;
    const cost = cellNumbers(row)[SKILL.MP_COST];
    return cost === 0 || (MC?.mp ?? 0) >= cost;
  }

  _skillWeaponAllowed(row: Row): boolean {
    return holdsWeaponFor(MC, row);
  }

  /** Says what is missing. */
  _checkSkillWeapon(row: Row): boolean {
    if (this._skillWeaponAllowed(row)) return true;
    GCM.system(`This skill needs ${weaponNames(requiredWeaponTypes(row))} equipped.`);
    return false;
  }

  partyCharmRow(skillIdx: number): { idx: number; row: Row } | null {
    return partyCharmRow(this.skills, skillIdx);
  }

  startCooldown(slot: number | undefined, seconds: number): void {
    this.gates.startCooldown(slot, seconds);
  }

  getCooldown(slot: number | undefined): Cooldown | null {
    return this.gates.getCooldown(slot);
  }

  castBusy(): boolean {
    return this.gates.isBusy(MC);
  }

  updateQueuedSkill(): void {
    this.gates.update(MC);
  }

  clearQueuedSkill(): void {
    this.gates.clearQueued();
  }

  _useCommand(command: number): void {
    if (MC) useCommand(MC, command);
  }

  _pickupNearestItem(): void {
    if (MC) this.#pickup.fetchNearest(MC);
  }
}

declare global {
  var SkillData: typeof import('./SkillData').SkillData;
  interface PlayerModels {
    skills: SkillData;
  }
}
globalThis.SkillData = SkillData;
addPlayerModel('skills', () => new SkillData());
