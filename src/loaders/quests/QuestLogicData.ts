import type { BinaryReader } from '../../util/BinaryReader';
import { noteDamage, refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import type { FailureCallback } from '../types';

/** Something that must hold for a trigger to pass: one of `CONDITIONS`, and the operands of its kind. */
export interface QuestCondition {
  type: number;
  questID?: number;
  npcNo?: number;
  /** Lists of checks that must all pass; each `op` is a `CHECK_OP`. */
  vars?: { varType: number; varNo: number; value: number; op: number }[];
  abils?: { type: number; value: number; op: number }[];
  items?: { itemSn: number; where: number; count: number; op: number }[];
  /** A `CHECK_OP`; for a switch the value that it must have, and for a skill whether it must be known. */
  op?: number;
  /** Of a switch. */
  id?: number;
  /** Of a quest's timer. */
  value?: number;
  // A place
  zoneNo?: number;
  x?: number;
  y?: number;
  radius?: number;
  // A party
  isLeader?: number;
  level?: number;
  reverse?: number;
  // A range of skills
  skillNo1?: number;
  skillNo2?: number;
  // A clan: membership, rank, grade and points
  reg?: number;
  pos?: number;
  grd?: number;
  point?: number;
}

/** What a passing trigger does. The server carries it out; the client reads it to know what a trigger leads to. */
export type QuestAction =
  /** The actions after it speak of this quest; without it, of the one that the conditions have selected. */
  | { type: 'addQuest'; questID: number }
  | { type: 'finishQuest' }
  | { type: 'addToVar'; varNo: number; amount: number }
  | { type: 'setEpisode'; varNo: number; value: number }
  | { type: 'setSwitch'; id: number; value: number }
  /** A quest item goes to the quest, any other into the bag. */
  | { type: 'giveItem'; itemSn: number; count: number }
  /** Points go to members of a union, for its shop. */
  | { type: 'giveMoney' | 'giveExp' | 'giveUnionPoints'; amount: number }
  /** By one grade, for so many of its points. */
  | { type: 'raiseClan'; cost: number }
  /** Calls a function of the client's scripts. */
  | { type: 'runLua'; name: string };

/** A trigger as its file holds it. */
export interface StoredQuestTrigger {
  name: string;
  conditions: QuestCondition[];
  /** When the conditions fail, the next trigger of the script is tried instead. */
  checkNext?: boolean;
  actions: QuestAction[];
}

/** A trigger as the quest engine reads it. */
export interface QuestTrigger {
  name: string;
  conditions: QuestCondition[];
  checkNext: boolean;
  nextTriggerName?: string;
  /** The trigger that begins the chain through which alone this one is reached. */
  fallbackOf?: string;
  addsQuestID?: number;
  setsSwitches?: { id: number; value: number }[];
  actionCount: number;
  runLua?: string;
}

interface QuestScript {
  triggers: QuestTrigger[];
}

const NO_SCRIPT = 'A quest script must be a list of triggers, each with a name, conditions and actions';

/** A file of quest scripts (QSD): JSON, a list of scripts, each a list of triggers. */
export class QuestLogicData {
  readonly scripts: QuestScript[];

  constructor(reader: BinaryReader) {
    this.scripts = readStoredScripts(reader).map((triggers) => ({ triggers: linkTriggers(triggers) }));
  }

  static load(path: string, callback: (data: QuestLogicData) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (reader) => new QuestLogicData(reader), callback, errorCallback);
  }
}

/** The scripts with all their actions, as the server that carries them out needs them. */
export function readStoredScripts(reader: BinaryReader): StoredQuestTrigger[][] {
  const scripts: unknown = JSON.parse(new TextDecoder().decode(reader.buffer));
  if (!Array.isArray(scripts)) throw new Error(NO_SCRIPT);
  const sound = scripts.filter(isScript);
  if (sound.length < scripts.length) noteDamage(reader, NO_SCRIPT);
  if (sound.length === 0) refuseDamage(reader);
  // Triggers lead to each other, so a script is whole or empty.
  return scripts.map((script) => (isScript(script) ? script : []));
}

function linkTriggers(stored: readonly StoredQuestTrigger[]): QuestTrigger[] {
  let chain: string | undefined;
  return stored.map(({ name, conditions, checkNext = false, actions }, index) => {
    const fallbackOf = chain;
    chain = checkNext ? (chain ?? name) : undefined;
    return {
      name,
      conditions,
      checkNext,
      nextTriggerName: stored[index + 1]?.name,
      fallbackOf,
      actionCount: actions.length,
      ...summarise(actions),
    };
  });
}

function summarise(actions: readonly QuestAction[]): Pick<QuestTrigger, 'addsQuestID' | 'setsSwitches' | 'runLua'> {
  const summary: ReturnType<typeof summarise> = {};
  for (const action of actions) {
    if (action.type === 'addQuest') summary.addsQuestID = action.questID;
    else if (action.type === 'runLua') summary.runLua = action.name;
    else if (action.type === 'setSwitch') (summary.setsSwitches ??= []).push({ id: action.id, value: action.value });
  }
  return summary;
}

function isScript(value: unknown): value is StoredQuestTrigger[] {
  return Array.isArray(value) && value.every(isTrigger);
}

function isTrigger(value: unknown): value is StoredQuestTrigger {
  if (typeof value !== 'object' || value === null) return false;
  const { name, conditions, actions } = value as Partial<Record<keyof StoredQuestTrigger, unknown>>;
  return (
    typeof name === 'string' &&
    areTyped(conditions, 'number') &&
    areTyped(actions, 'string') &&
    (conditions as QuestCondition[]).every(hasSoundLists)
  );
}

function hasSoundLists({ vars = [], abils = [], items = [] }: QuestCondition): boolean {
  return [vars, abils, items].every(
    (list) => Array.isArray(list) && list.every((each) => typeof each?.op === 'number'),
  );
}

function areTyped(list: unknown, type: 'number' | 'string'): boolean {
  return Array.isArray(list) && list.every((item) => typeof item?.type === type);
}

declare global {
  var QuestLogicData: typeof import('./QuestLogicData').QuestLogicData;
}
globalThis.QuestLogicData = QuestLogicData;
