import { listOf, loadOptionalJson, soundTables, type Unsound, withNumbers } from '../reading/jsonFiles';
import type { FailureCallback } from '../types';

const QUEST_KINDS = ['story', 'job', 'union', 'planet', 'side'] as const;
export type QuestKind = (typeof QUEST_KINDS)[number];

/** A zone's number, and world metres. */
export interface Placement {
  map: number;
  x: number;
  y: number;
}

/** A field that reaches `r` metres, where `n` of a monster reliably stand. */
export interface HuntingGround extends Placement {
  r: number;
  n: number;
}

type ByNumber<Value> = Record<number, Value | undefined>;

/**
 * What a world's maker knows and no client can find out: who stands where, and what each quest is after. A JSON file
 * of these four tables. A world without one has only side quests, and its scripts and texts must show the way.
 */
export class QuestTargetData {
  /** By quest; one without an entry is a side quest. */
  questKind: ByNumber<QuestKind> = {};
  /** By quest: the monsters whose kills it counts. */
  questMobs: ByNumber<number[]> = {};
  /** By monster. */
  mobAreas: ByNumber<HuntingGround[]> = {};
  /** By NPC. */
  npcSpots: ByNumber<Placement[]> = {};

  /** Entries that aren't what they should be are left out, and told to `unsound`. */
  static parse(text: string, unsound: Unsound): QuestTargetData {
    const { questKind, questMobs, mobAreas, npcSpots } = JSON.parse(text);
    const table = soundTables(unsound);
    const data = new QuestTargetData();
    data.questKind = table('questKind', questKind, (kind) => QUEST_KINDS.includes(kind));
    data.questMobs = table('questMobs', questMobs, listOf(Number.isInteger));
    data.mobAreas = table('mobAreas', mobAreas, listOf(withNumbers('map', 'x', 'y', 'r', 'n')));
    data.npcSpots = table('npcSpots', npcSpots, listOf(withNumbers('map', 'x', 'y')));
    return data;
  }

  static load(path: string, callback: (data: QuestTargetData) => void, errorCallback?: FailureCallback): void {
    loadOptionalJson(path, QuestTargetData, callback, errorCallback);
  }
}

declare global {
  var QuestTargetData: typeof import('./QuestTargetData').QuestTargetData;
}
globalThis.QuestTargetData = QuestTargetData;
