/*
 * Judges the conditions of quest triggers against a character and answers whether they all hold.
 * One QuestParam accompanies a trigger through its conditions: selecting a quest writes the slot
 * and number there, and later checks of quest variables and quest items read them, so the order of
 * conditions is part of their meaning. Numeric checks end in one shared comparison. Nothing here
 * changes the quester; kinds that can't be judged go to judgeOther if there is one, and otherwise
 * pass with a warning.
 */
import { INVEQUIPIDX, ITEMLOC, ITEMTYPE } from '../../constants/items';
import { CHECK_OP, CONDITIONS, QUEST_VAR_TYPE } from '../../constants/questCodes';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { numberOfSerial, typeOfSerial } from '../../gamedata/quests/itemSerial';
import type { QuestData } from '../../gamedata/quests/QuestData';
import { SKILL } from '../../loaders/columns';
import type { QuestCondition } from '../../loaders/quests/QuestLogicData';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { Int64 } from '../../types/Int64';

interface Carried {
  itemType: number;
  itemNo: number;
  quantity?: number;
}

/** Whose conditions are judged: the player in the client, any character in the zone server. */
export interface Quester {
  readonly quests: QuestData;
  readonly uniqueTag: number;
  readonly inventory: {
    readonly items: readonly (Carried & { location: number })[];
    findByLocSlot(location: number, slotNo: number): Carried | null | undefined;
  };
  readonly skills: { readonly skills: readonly { skillIdx: number }[] };
  readonly party?: { readonly exists: boolean; readonly leaderTag: number; readonly level?: number };
  readonly clan?: { readonly exists: boolean; readonly rank: number; readonly grade: number; readonly cp: number };
  getAbilityValue(type: number): number | Int64;
  /** For the kinds that only a server can judge, such as place and time. Without it they pass: the server will refuse. */
  judgeOther?(condition: QuestCondition, param: QuestParam): boolean;
}

/** The scratch record of one trigger's evaluation. */
export class QuestParam {
  /**
   * Make a new record for each evaluation: a selection left over from another trigger would let
   * quest variables be read that this one never selected.
   */
  readonly who: Quester;
  /** The quest that a condition has selected for those after it. */
  questSlot: number | null = null;
  /**
   * Set together with questSlot. Variables are looked up by slot, quest items by this number.
   */
  questID: number | null = null;

  constructor(who: Quester) {
    this.who = who;
  }
}

/** What a variable reads as when there is nothing to read. */
export const INT_FAILED = 0x80000000;

/**
 * The position is the operator's code, so the question marks hold the places of unused codes and
 * keep "!=" at 10. It serves the debug output alone.
 */
const _CHECKOPNAME = ['==', '>', '>=', '<', '<=', '?', '?', '?', '?', '?', '!='];

/** Behind its name a row of the class table lists so many jobs. */
const JOBS_PER_CLASS = 12;

/** Whether all conditions hold; those behind one that fails aren't looked at. */
export function _checkTrigger(param: QuestParam, trigger: { name: string; conditions: QuestCondition[] }): boolean {
  // With the console on, every check is logged in nested groups. The verdict is the same, since
  // that path also stops at the first failure.
  if (qsdConsole.enabled) return checkAloud(param, trigger.name, trigger.conditions);
  for (const condition of trigger.conditions) if (!_checkCond(param, condition)) return false;
  return true;
}

function checkAloud(param: QuestParam, name: string, conditions: QuestCondition[]): boolean {
  const check = (each: QuestCondition) => inGroup(`Condition ${each.type}`, () => _checkCond(param, each));
  return inGroup(`Trigger ${name}`, () => conditions.every(check));
}

function inGroup(title: string, check: () => boolean): boolean {
  qsdConsole.groupCollapsed(title);
  const passes = check();
  qsdConsole.debug(passes ? 'passes' : 'fails');
  qsdConsole.groupEnd();
  return passes;
}

function _checkCond(param: QuestParam, condition: QuestCondition): boolean {
  const { who } = param;
  switch (condition.type) {
    case CONDITIONS.SET_ACTIVE_QUEST:
      return selectQuest(param, condition.questID);
    case CONDITIONS.QUEST_DATA:
    case CONDITIONS.QUEST_VAR:
      // All entries must hold, and a condition without a list passes. The ability and item lists
      // below work the same way.
      for (const is of condition.vars ?? [])
        if (!_checkQuestVar(param, is.varType, is.varNo, is.value, is.op)) return false;
      return true;
    case CONDITIONS.ABILITY:
      for (const is of condition.abils ?? []) if (!_checkAbility(who, is.type, is.value, is.op)) return false;
      return true;
    case CONDITIONS.QUEST_ITEMS:
      for (const is of condition.items ?? [])
        if (!_checkQuestItem(param, is.itemSn, is.where, is.count, is.op)) return false;
      return true;
    case CONDITIONS.PARTY:
      return _checkParty(param, condition.isLeader, condition.level, condition.reverse);
    case CONDITIONS.SKILL:
      return _checkSkill(who, condition.skillNo1, condition.skillNo2, condition.op);
    case CONDITIONS.QUEST_SWITCH:
      // The comparison is strict and op is the wanted state, 0 or 1, not a comparison code. A
      // switch number that doesn't exist therefore fails even when "off" is asked for.
      return who.quests.getSwitch(condition.id ?? 0) === condition.op;
    case CONDITIONS.CLAN:
      // Asks for membership or for its absence: reg 0 passes only without a clan.
      return Boolean(who.clan?.exists) === Boolean(condition.reg);
    case CONDITIONS.CLAN_POS:
      return _checkOp(condition.op, ofClan(who, 'rank'), condition.pos);
    case CONDITIONS.CLAN_LEVEL:
      return _checkOp(condition.op, ofClan(who, 'grade'), condition.grd);
    case CONDITIONS.CLAN_POINTS:
      return _checkOp(condition.op, ofClan(who, 'cp'), condition.point);
    case CONDITIONS.CLAN_SKILL:
      // No clan ever has the skill that scripts ask for.
      return !condition.op;
    default:
      // The judge also gets the record, so it can see which quest has been selected so far.
      if (who.judgeOther) return who.judgeOther(condition, param);
      // Naming a villager is no gap: the index files the trigger under them, and the server checks who is near.
      if (condition.type !== CONDITIONS.NPC_VAR || condition.npcNo === undefined) _warnConditionOnce(condition);
      return true;
  }
}

/**
 * Without a clan each figure reads as 0, so a demand for exactly 0 points passes for someone who
 * has none.
 */
const ofClan = ({ clan }: Quester, what: 'rank' | 'grade' | 'cp'): number => (clan?.exists ? clan[what] : 0);

function selectQuest(param: QuestParam, questID = 0): boolean {
  // Number 0 would find an empty slot.
  const slot = questID ? param.who.quests.findQuestByID(questID) : -1;
  // A quest that isn't held fails the trigger and leaves the earlier selection untouched.
  if (slot < 0) return false;
  param.questSlot = slot;
  param.questID = questID;
  return true;
}

/**
 * Shared by all evaluations for as long as the module lives, and keyed by kind, so a second
 * trigger with the same kind stays silent.
 */
const reported = new Set<number>();

/** Markers ask about the same triggers over and over. */
function _warnConditionOnce(condition: QuestCondition): void {
  const { type } = condition;
  if (reported.has(type)) return;
  reported.add(type);
  const isKnown = type === CONDITIONS.NPC_VAR || type === CONDITIONS.QUEST_LOG_ACTIVITY;
  const text = isKnown ? 'Unimplemented condition' : 'Unhandled condition type';
  console.warn(`[qsd] ${text} ${type} -- treated as passing, reported once per session.`, condition);
}

/**
 * The held value stands on the left: held 50, GREATER and stated 49 passes. A missing stated value
 * counts as 0, and an unknown operator fails with a warning.
 */
export function _checkOp(op: number | undefined, held: number | Int64, stated = 0): boolean {
  const value = typeof held === 'number' ? held : held.toNumber();
  if (qsdConsole.enabled) qsdConsole.debug(value, _CHECKOPNAME[op ?? -1] ?? '?', stated);
  switch (op) {
    case CHECK_OP.EQUAL:
      return value === stated;
    case CHECK_OP.GREATER:
      return value > stated;
    case CHECK_OP.AT_LEAST:
      return value >= stated;
    case CHECK_OP.LESS:
      return value < stated;
    case CHECK_OP.AT_MOST:
      return value <= stated;
    case CHECK_OP.NOT_EQUAL:
      return value !== stated;
    default:
      console.warn('Encountered unknown trigger cond op:', op);
      return false;
  }
}

function _checkQuestVar(param: QuestParam, varType: number, varNo: number, stated: number, op: number): boolean {
  const value = _getQuestVar(param, varType, varNo);
  // The failure value has to be caught before the comparison, or "not equal to 1" would pass for a
  // quest that was never selected. An index out of range reads as -1 instead and is compared as
  // usual.
  return value !== INT_FAILED && _checkOp(op, value, stated);
}

function _getQuestVar({ who: { quests }, questSlot }: QuestParam, varType: number, varNo: number): number {
  switch (varType) {
    case QUEST_VAR_TYPE.QUEST_VAR:
      // Slot 0 is a real slot, so only null means that nothing has been selected.
      return questSlot === null ? INT_FAILED : quests.getQuestVar(questSlot, varNo);
    case QUEST_VAR_TYPE.QUEST_SWITCH:
      return questSlot === null ? INT_FAILED : quests.getQuestSwitch(questSlot, varNo);
    case QUEST_VAR_TYPE.QUEST_TIMER:
      return questSlot === null ? INT_FAILED : quests.getQuestTimer(questSlot);
    case QUEST_VAR_TYPE.EPISODE:
      return quests.getEpisodeVar(varNo);
    case QUEST_VAR_TYPE.JOB:
      return quests.getJobVar(varNo);
    case QUEST_VAR_TYPE.PLANET:
      return quests.getPlanetVar(varNo);
    case QUEST_VAR_TYPE.UNION:
      return quests.getUnionVar(varNo);
    default:
      return INT_FAILED;
  }
}

function _checkAbility(who: Quester, type: number, stated: number, op: number): boolean {
  const value = who.getAbilityValue(type);
  // For a class the operator plays no part: the stated number is a row of the class table, and the
  // job has to be listed there.
  return type === ABILTYPE.CLASS ? _checkJobMatch(value, stated) : _checkOp(op, value, stated);
}

/** An empty cell names no job, not even that of a beginner. */
function _checkJobMatch(job: number | Int64, classRow: number): boolean {
  // While the table isn't loaded, or if it lacks the row, the list is empty and no job matches.
  const cells = GDM.getIfLoaded('list_class')?.row(classRow) ?? [];
  // Cell 0 is the name, so cells 1 to 12 are read. An empty cell parses to NaN, which equals
  // nothing, whereas Number would turn it into job 0.
  return cells.slice(1, 1 + JOBS_PER_CLASS).some((cell) => Number.parseInt(cell, 10) === job);
}

function _checkQuestItem(param: QuestParam, itemSn: number, where: number, count: number, op: number): boolean {
  return _checkOp(op, quantityHeld(param, typeOfSerial(itemSn), numberOfSerial(itemSn), where), count);
}

function quantityHeld({ who, questID }: QuestParam, itemType: number, itemNo: number, where: number): number {
  // Inside the range of equipment slots the question is whether this very item is worn there,
  // answered with 1 or 0. Any other value, such as 0, sends the search to the bag or the quest's
  // items.
  if (where >= INVEQUIPIDX.FACE_ITEM && where < INVEQUIPIDX.MAX) {
    const worn = who.inventory.findByLocSlot(ITEMLOC.EQUIPPED_EQUIP, where);
    return worn?.itemType === itemType && worn.itemNo === itemNo ? 1 : 0;
  }
  if (itemType !== ITEMTYPE.QUEST) return quantityInBag(who, itemType, itemNo);
  // Quest items are counted for the selected quest alone; before a selection the count is 0, so a
  // demand for exactly 0 passes.
  return questID === null ? 0 : who.quests.getQuestItemQuantity(questID, itemType, itemNo);
}

export function quantityInBag({ inventory }: Quester, itemType: number, itemNo: number): number {
  let quantity = 0;
  for (const item of inventory.items) {
    const isOne = item.location === ITEMLOC.INVENTORY && item.itemType === itemType && item.itemNo === itemNo;
    // A stack with no quantity, or with 0, counts as one piece. Stacks add up: two of 5 give 10.
    if (isOne) quantity += item.quantity || 1;
  }
  return quantity;
}

function _checkParty({ who }: QuestParam, isLeader?: number, level = 0, reverse?: number): boolean {
  const { party } = who;
  // Comes before the reversal, so a reversed condition also fails for someone without a party.
  if (!party?.exists) return false;
  // Being leader is an alternative to the level, not an extra demand: a leader passes at any party
  // level. With isLeader 0 only the level counts, for leaders too.
  const passes = (Boolean(isLeader) && party.leaderTag === who.uniqueTag) || (party.level ?? 0) >= level;
  return reverse ? !passes : passes;
}

/** Scripts name the row of a skill's first level; the character holds that of the present one. */
export function baseSkillOf(skillIdx: number): number {
  const row = GDM.getIfLoaded('skill_data')?.getData(skillIdx);
  // Falls back on the given row if the table isn't loaded, the row is missing or its base cell is
  // 0.
  return (row && cellNumbers(row)[SKILL.BASE_IDX]) || skillIdx;
}

function _checkSkill({ skills }: Quester, first = 0, last = 0, op?: number): boolean {
  const isMeant = (row: number) => row >= first && row <= last;
  // Row 0 is an empty slot and is skipped, or a range starting at 0 would match it. Both the held
  // row and its base are tried: holding 203 with base 201 satisfies 201 to 201 as well as 203 to
  // 209.
  const has = skills.skills.some(({ skillIdx }) => skillIdx && (isMeant(skillIdx) || isMeant(baseSkillOf(skillIdx))));
  // Here op states whether the skill must be there: 0 or a missing op asks for its absence.
  return has === Boolean(op);
}
