import { noteDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { listOf, withNumbers } from '../reading/soundness';
import { isHopeless } from '../transfer/retryPause';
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
  static parse(text: string, unsound: (fault: string) => void): QuestTargetData {
    const stored = JSON.parse(text);
    const table = (name: keyof QuestTargetData, isSound: (entry: never) => boolean) => {
      const entries = Object.entries<never>(stored[name] ?? {});
      const sound = entries.filter(([, entry]) => isSound(entry));
      if (sound.length < entries.length) unsound(`${name} has broken entries`);
      return { [name]: Object.fromEntries(sound) };
    };
    return Object.assign(new QuestTargetData(), {
      ...table('questKind', (kind) => QUEST_KINDS.includes(kind)),
      ...table('questMobs', listOf(Number.isInteger)),
      ...table('mobAreas', listOf(withNumbers('map', 'x', 'y', 'r', 'n'))),
      ...table('npcSpots', listOf(withNumbers('map', 'x', 'y'))),
    });
  }

  static load(path: string, callback: (data: QuestTargetData) => void, errorCallback?: FailureCallback): void {
    loadRecord(
      path,
      (file) => QuestTargetData.parse(new TextDecoder().decode(file.buffer), (fault) => noteDamage(file, fault)),
      callback,
      (reason) => (isHopeless(reason) ? callback(new QuestTargetData()) : errorCallback?.(reason)),
    );
  }
}

declare global {
  var QuestTargetData: typeof import('./QuestTargetData').QuestTargetData;
}
globalThis.QuestTargetData = QuestTargetData;
