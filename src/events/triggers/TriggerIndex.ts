import { ITEMTYPE } from '../../constants/items';
import { CHECK_OP, CONDITIONS, QUEST_VAR_TYPE } from '../../constants/questCodes';
import { typeOfSerial } from '../../gamedata/quests/itemSerial';
import type { QuestTrigger } from '../../loaders/quests/QuestLogicData';
import { DIALOG_GATED_ROUTES, type StoredLocation } from './routes';

/** A trigger, with what was worked out about it once. */
export interface IndexedTrigger extends QuestTrigger {
  /** The type of NPC whose business it is. */
  npcNo?: number;
  /** It passes only while this quest is in the log. */
  requiresQuestID?: number;
  location?: StoredLocation;
  /** All quests that offers behind the same conditions hand out: whoever holds one has taken the offer. */
  offerSet?: number[];
  /** The switch that it needs off and turns on, so that it fires once. */
  onceSwitch?: number;
  /** Where it leads, if it is a way through a wall and no step. */
  routeTo?: string;
}

export type NpcTrigger = IndexedTrigger & { npcNo: number };
export type LocationTrigger = IndexedTrigger & { location: StoredLocation };

/** What a quest's triggers count, and how far. */
interface Counters {
  vars: { index: number; target: number }[];
  items: { itemSn: number; count: number }[];
}

/** A variable that is compared with less is a stage, not a count. */
const LEAST_COUNT = 2;

/** All triggers by name, and by whom and what they concern, so that nobody has to look through all of them. */
export class TriggerIndex {
  readonly triggers = new Map<string, IndexedTrigger>();
  readonly triggersByNpc = new Map<number, NpcTrigger[]>();
  readonly npcTriggersByQuest = new Map<number, NpcTrigger[]>();
  readonly locationTriggersByQuest = new Map<number, LocationTrigger[]>();
  readonly progressByQuest = new Map<number, Counters>();
  /** By the text of their conditions. */
  readonly _offerSets = new Map<string, number[]>();

  _registerTrigger(trigger: IndexedTrigger): void {
    if (this.triggers.has(trigger.name)) {
      console.error('Encountered trigger twice:', trigger.name);
      return;
    }
    this.triggers.set(trigger.name, trigger);
    noteScope(trigger);
    trigger.onceSwitch = onceSwitchOf(trigger);
    if (isOfNpc(trigger)) this.#indexByNpc(trigger);
    if (hasLocation(trigger)) this.#indexByLocation(trigger);
    this._indexProgress(trigger);
  }

  _indexProgress({ requiresQuestID, conditions }: IndexedTrigger): void {
    if (requiresQuestID === undefined) return;
    const counters = this.progressByQuest.get(requiresQuestID) ?? { vars: [], items: [] };
    this.progressByQuest.set(requiresQuestID, counters);

    for (const { type, vars = [], items = [] } of conditions) {
      if (type === CONDITIONS.QUEST_DATA || type === CONDITIONS.QUEST_VAR) {
        for (const { varType, varNo, value, op } of vars) {
          const target = varType === QUEST_VAR_TYPE.QUEST_VAR && value >= LEAST_COUNT ? _statedTarget(op, value) : 0;
          const known = counters.vars.find(({ index }) => index === varNo);
          if (known) known.target = Math.max(known.target, target);
          else if (target) counters.vars.push({ index: varNo, target });
        }
      } else if (type === CONDITIONS.QUEST_ITEMS) {
        for (const { itemSn, count, op } of items) {
          const target = typeOfSerial(itemSn) === ITEMTYPE.QUEST && count > 0 ? _statedTarget(op, count) : 0;
          const known = counters.items.find((each) => each.itemSn === itemSn);
          if (known) known.count = Math.max(known.count, target);
          else if (target) counters.items.push({ itemSn, count: target });
        }
      }
    }
  }

  #indexByNpc(trigger: NpcTrigger): void {
    const { npcNo, addsQuestID, requiresQuestID, conditions } = trigger;
    append(this.triggersByNpc, npcNo, trigger);
    if (addsQuestID !== undefined) trigger.offerSet = append(this._offerSets, canonical(conditions), addsQuestID);
    if (requiresQuestID !== undefined) append(this.npcTriggersByQuest, requiresQuestID, trigger);
  }

  #indexByLocation(trigger: LocationTrigger): void {
    const { name, requiresQuestID, fallbackOf } = trigger;
    const route = DIALOG_GATED_ROUTES.get(name);
    if (requiresQuestID !== undefined) {
      // A later link is reached only through the first of its chain.
      if (fallbackOf === undefined) append(this.locationTriggersByQuest, requiresQuestID, trigger);
    } else if (route) {
      trigger.routeTo = route.to;
      for (const questID of route.quests) append(this.locationTriggersByQuest, questID, trigger);
    }
  }
}

const isOfNpc = (trigger: IndexedTrigger): trigger is NpcTrigger => trigger.npcNo !== undefined;
const hasLocation = (trigger: IndexedTrigger): trigger is LocationTrigger => trigger.location !== undefined;

function append<Key, Value>(lists: Map<Key, Value[]>, key: Key, value: Value): Value[] {
  const list = lists.get(key) ?? [];
  lists.set(key, list);
  list.push(value);
  return list;
}

/** Of several conditions of a kind the last one holds. */
function noteScope(trigger: IndexedTrigger): void {
  for (const { type, npcNo, questID, zoneNo = 0, x = 0, y = 0, radius = 0 } of trigger.conditions) {
    if (type === CONDITIONS.NPC_VAR) trigger.npcNo = npcNo ?? trigger.npcNo;
    else if (type === CONDITIONS.SET_ACTIVE_QUEST) trigger.requiresQuestID = questID;
    else if (type === CONDITIONS.LOCATION) trigger.location = { zoneNo, x, y, radius };
  }
}

function onceSwitchOf({ conditions, setsSwitches = [] }: IndexedTrigger): number | undefined {
  const turnsOn = (id?: number) => setsSwitches.some((each) => each.id === id && each.value === 1);
  return conditions.find(({ type, id, op }) => type === CONDITIONS.QUEST_SWITCH && op === 0 && turnsOn(id))?.id;
}

/** The same text in whatever order a file names the operands. */
function canonical(conditions: object): string {
  return JSON.stringify(conditions, (_key, value) => {
    if (typeof value !== 'object' || value === null || Array.isArray(value)) return value;
    return Object.entries(value).sort(([one], [other]) => (one < other ? -1 : 1));
  });
}

/** "Less than 9" and "at least 9" both say that the quest wants 9. */
function _statedTarget(op: number, stated: number): number {
  if (op === CHECK_OP.EQUAL || op === CHECK_OP.AT_LEAST || op === CHECK_OP.LESS) return stated;
  return op === CHECK_OP.GREATER || op === CHECK_OP.AT_MOST ? stated + 1 : 0;
}
