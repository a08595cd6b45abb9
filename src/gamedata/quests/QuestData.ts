import { QUEST_TIMER_UNIT_MS } from '../../constants/questCodes';
import type { QuestSlot } from '../../net/packets/game/quests';
import type { Item as PackedItem } from '../../net/packets/values/packedItem';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

const QUEST = {
  EPISODE_VARS: 5,
  JOB_VARS: 3,
  PLANET_VARS: 7,
  UNION_VARS: 10,
  USER_SWITCHES: 512,
  PLAYER_QUESTS: 10,
  QUEST_VARS: 10,
  QUEST_SWITCHES: 32,
} as const;

const SwitchBitMask = [0x01, 0x02, 0x04, 0x08, 0x10, 0x20, 0x40, 0x80] as const;

/** An empty slot of the log. */
class Quest implements QuestSlot {
  id = 0;
  expiryTime = 0;
  declare expiryReadAt?: number;
  vars: number[] = new Array(QUEST.QUEST_VARS).fill(0);
  switches: number[] = new Array(QUEST.QUEST_SWITCHES / SwitchBitMask.length).fill(0);
}

/** What the character has lived through, beyond any one quest. */
class Variables {
  episode: number[] = [];
  job: number[] = [];
  planet: number[] = [];
  union: number[] = [];
  /** Eight to a byte. */
  switches: number[] = [];
}

/** Something that the character carries for a quest. */
class Item {
  quest = 0;
  item: PackedItem | null = null;
}

class DailyLog {
  /** How many daily quests are done. */
  dailyQuests = 0;
  quests: number[] = [];
}

/**
 * The character's quest state as the server last sent it. Emits `changed` after every change, `abandon-refused` with
 * the id of a quest that the server keeps, `dropped` with that of one which it is taking away unfinished, and `reset`
 * before a state in which quests are wiped.
 *
 * Ask whether `quests` is there before calling a getter; `vars` has come before it. A number out of range reads -1.
 */
export class QuestData extends EventEmitter<{
  changed: [];
  'abandon-refused': [id: number];
  dropped: [id: number];
  reset: [];
}> {
  static readonly QUEST = QUEST;
  static readonly SwitchBitMask = SwitchBitMask;
  static readonly Quest = Quest;
  static readonly Variables = Variables;
  static readonly Item = Item;
  static readonly DailyLog = DailyLog;

  /** The ten slots of the log. */
  quests: QuestSlot[] | null = null;
  vars: Variables | null = null;
  items: Item[] = [];
  dailyLog: DailyLog | null = null;

  setQuests(quests: QuestSlot[]): void {
    this.quests = quests;
    this.emit('changed');
  }

  setVars(vars: Variables): void {
    this.vars = vars;
    this.emit('changed');
  }

  setItems(items: Item[]): void {
    this.items = items;
    this.emit('changed');
  }

  setDailyLog(dailyLog: DailyLog): void {
    this.dailyLog = dailyLog;
    this.emit('changed');
  }

  /** The slots that hold a quest; none before the log has come. */
  heldSlots(): number[] {
    return this.quests?.flatMap(({ id }, slot) => (id > 0 ? slot : [])) ?? [];
  }

  itemsOf(questID: number): PackedItem[] {
    return this.items.flatMap(({ quest, item }) => (quest === questID && item ? item : []));
  }

  getSwitch(id: number): number {
    const isKnown = isBelow(QUEST.USER_SWITCHES, id, 'getSwitch', 'id');
    return traced('getSwitch', isKnown ? switchOf(this.vars!.switches, id) : -1, id);
  }

  getEpisodeVar(id: number): number {
    return variable('getEpisodeVar', this.vars!.episode, QUEST.EPISODE_VARS, id);
  }

  getJobVar(id: number): number {
    return variable('getJobVar', this.vars!.job, QUEST.JOB_VARS, id);
  }

  getPlanetVar(id: number): number {
    return variable('getPlanetVar', this.vars!.planet, QUEST.PLANET_VARS, id);
  }

  getUnionVar(id: number): number {
    return variable('getUnionVar', this.vars!.union, QUEST.UNION_VARS, id);
  }

  getQuestCount(): number {
    let count = 0;
    for (const { id } of this.quests!) if (id !== 0) count++;
    return traced('getQuestCount', count);
  }

  getQuest(questNo: number): QuestSlot | null {
    return this.#slot('getQuest', questNo);
  }

  /** The lowest slot that holds it, or -1. Number 0 finds an empty slot. */
  findQuestByID(questID: number): number {
    const quests = this.quests!;
    let slot = 0;
    while (slot < quests.length && quests[slot].id !== questID) slot++;
    return traced('findQuestByID', slot < quests.length ? slot : -1, questID);
  }

  getQuestId(questNo: number): number {
    return traced('getQuestId', this.#slot('getQuestId', questNo)?.id ?? -1, questNo);
  }

  getQuestItemQuantity(questID: number, type: number, id: number): number {
    let quantity = 0;
    for (const { quest, item } of this.items) {
      if (quest === questID && item?.itemType === type && item.itemNo === id) quantity += item.quantity;
    }
    return traced('getQuestItemQuantity', quantity, questID, type, id);
  }

  getQuestSwitch(questNo: number, switchID: number): number {
    const quest = this.#slot('getQuestSwitch', questNo);
    const isKnown = quest && isBelow(QUEST.QUEST_SWITCHES, switchID, 'getQuestSwitch', 'switch');
    return traced('getQuestSwitch', isKnown ? switchOf(quest.switches, switchID) : -1, questNo, switchID);
  }

  getQuestVar(questNo: number, varID: number): number {
    const quest = this.#slot('getQuestVar', questNo);
    const isKnown = quest && isBelow(QUEST.QUEST_VARS, varID, 'getQuestVar', 'varID');
    return traced('getQuestVar', isKnown ? quest.vars[varID] : -1, questNo, varID);
  }

  /** As it was received; `timeLeftOf` knows what is left of it now. */
  getQuestTimer(questNo: number): number {
    return traced('getQuestTimer', this.#slot('getQuestTimer', questNo)?.expiryTime ?? -1, questNo);
  }

  #slot(operation: string, questNo: number): QuestSlot | null {
    return isBelow(QUEST.PLAYER_QUESTS, questNo, operation, 'questNo') ? this.quests![questNo] : null;
  }
}

/** In milliseconds; 0 for a quest without a timer, and once it has run out. */
export function timeLeftOf({ expiryTime, expiryReadAt }: QuestSlot, now = Date.now()): number {
  return expiryReadAt === undefined ? 0 : Math.max(0, expiryTime * QUEST_TIMER_UNIT_MS - (now - expiryReadAt));
}

const switchOf = (bytes: readonly number[], id: number): number => (bytes[id >> 3] & SwitchBitMask[id & 7] ? 1 : 0);

function variable(operation: string, values: readonly number[], count: number, id: number): number {
  return traced(operation, isBelow(count, id, operation, 'id') ? values[id] : -1, id);
}

function isBelow(count: number, index: number, operation: string, what: string): boolean {
  if (Number.isInteger(index) && index >= 0 && index < count) return true;
  console.warn(`QuestData.${operation}(${index}) ${what} is out of range`);
  return false;
}

function traced(operation: string, result: number, first?: number, second?: number, third?: number): number {
  if (qsdConsole.enabled) {
    const given = [first, second, third].filter((each) => each !== undefined);
    qsdConsole.debug(`QuestData.${operation}(${given.join(', ')}) = ${result}`);
  }
  return result;
}

declare global {
  var QuestData: typeof import('./QuestData').QuestData;
  interface PlayerModels {
    quests: import('./QuestData').QuestData;
  }
}
globalThis.QuestData = QuestData;
addPlayerModel('quests', () => new QuestData());
