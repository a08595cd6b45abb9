import { listOf, loadOptionalJson, soundTables, type Unsound, withNumbers } from '../reading/jsonFiles';
import type { FailureCallback } from '../types';

/** Probabilities are whole numbers out of this. */
export const CERTAIN = 10_000;

export interface DropRule {
  /** 0 for any monster, and for every map. */
  mob: number;
  map: number;
  /** The monster's level; no band if the maximum is 0, or below the minimum. */
  minLevel: number;
  maxLevel: number;
  type: number;
  item: number;
  prob: number;
}

export interface DropConfig {
  /** Percent of kills that leave something, between equals. */
  dropRate: number;
  /** Percent of those that leave money instead of an item. */
  ruzePct: number;
  /** How often all of it is rolled for one kill. */
  rolls: number;
}

/** The rules of one level band, summed up. */
export type RuleGroup = [minLevel: number, maxLevel: number, probSum: number, probSqSum: number];

type Table<Value> = Record<string, Value | undefined>;

/** Where a world's monsters live and what they drop, which only its server knows: a JSON file. Without one, nothing. */
export class BestiaryData {
  /** The maps of each monster. */
  spawns: Table<number[]> = {};
  /** The rules for consumables, gems and materials. */
  itemDrops: DropRule[] = [];
  /** All rules, of every type of item: they compete for the one thing that a roll leaves. */
  competition = {
    /** Those that name no monster, by map; 0 is every map. */
    mapWide: {} as Table<RuleGroup[]>,
    byMob: {} as Table<[map: number, ...RuleGroup][]>,
    /** By "monster:map", each rule's probability: for where they are too few for an estimate. */
    exact: {} as Table<number[]>,
  };
  dropConfig: DropConfig = { dropRate: 0, ruzePct: 0, rolls: 1 };

  /** Entries that aren't what they should be are left out, and told to `unsound`. */
  static parse(text: string, unsound: Unsound): BestiaryData {
    const { spawns, itemDrops, competition, dropConfig } = JSON.parse(text);
    const table = soundTables(unsound);
    const numbers = listOf(Number.isFinite);
    const groupsOf = (length: number) => listOf((group: number[]) => numbers(group) && group.length === length);
    const isRule = withNumbers('mob', 'map', 'minLevel', 'maxLevel', 'type', 'item', 'prob');

    const data = new BestiaryData();
    data.spawns = table('spawns', spawns, numbers);
    data.itemDrops = Object.values(table('itemDrops', itemDrops, isRule));
    data.competition = {
      mapWide: table('mapWide', competition?.mapWide, groupsOf(4)),
      byMob: table('byMob', competition?.byMob, groupsOf(5)),
      exact: table('exact', competition?.exact, numbers),
    };
    if (withNumbers('dropRate', 'ruzePct', 'rolls')(dropConfig)) data.dropConfig = dropConfig;
    else if (dropConfig) unsound('dropConfig is broken');
    return data;
  }

  static load(path: string, callback: (data: BestiaryData) => void, errorCallback?: FailureCallback): void {
    loadOptionalJson(path, BestiaryData, callback, errorCallback);
  }
}

declare global {
  var BestiaryData: typeof import('./BestiaryData').BestiaryData;
}
globalThis.BestiaryData = BestiaryData;
