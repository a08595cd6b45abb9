/**
 * What a kill leaves, as the server rolls it: a gate by level and charm; money for a share of what passes; else each
 * rule that passes its own roll joins a shortlist, and one entry of that is drawn.
 */
import { type BestiaryData, CERTAIN, type DropConfig, type RuleGroup } from '../../loaders/guide/BestiaryData';
import { ABILTYPE } from '../character/ABILTYPE';
import type { McStats } from '../character/McStats';

const GATE_FLOOR = 20;
const LEVEL_ONE_GATE = 80;
const CHARM_PER_PERCENT = 5;

/** An item's chances with one monster on one map. Nothing of it depends on the player. */
export interface Contest {
  /** The monster's. */
  level: number;
  /** One for each of the item's own rules. */
  ownProbs: number[];
  /** The mean length of the shortlist and its variance, and each rule's probability where that is known. */
  rivals: number;
  rivalsVar: number;
  rivalProbs?: number[];
}

export function isInBand(level: number, minLevel: number, maxLevel: number): boolean {
  return maxLevel <= 0 || maxLevel < minLevel || (level >= minLevel && level <= maxLevel);
}

/** With gear and gems. */
export function charmOf(stats: Pick<McStats, 'cha' | 'getEquipBonus'>): number {
  const invested = stats.cha || 0;
  return invested + stats.getEquipBonus(ABILTYPE.CHA, invested);
}

/** The share of rolls, from 0 to 1, that leave anything. */
export function dropGateChance({ dropRate }: DropConfig, monsterLevel: number, playerLevel: number, charm = 0): number {
  const rate = dropRate + Math.floor(charm / CHARM_PER_PERCENT);
  // Divided last, or 28 may come out as 27.999.
  const byLevel = Math.max(GATE_FLOOR, Math.floor((rate * (100 + monsterLevel - playerLevel)) / 100));
  const chance = monsterLevel === 1 ? LEVEL_ONE_GATE : byLevel;
  // The die shows 0 to 99, and passes at the chance too.
  return Math.min(100, chance + 1) / 100;
}

export function shortlistStats(
  { mapWide, byMob, exact }: BestiaryData['competition'],
  monsterId: number,
  monsterLevel: number,
  mapId: number,
): { ev: number; variance: number; probs?: number[] } {
  const groups: RuleGroup[] = [...new Set([mapId, 0])].flatMap((map) => mapWide[map] ?? []);
  for (const [map, ...group] of byMob[monsterId] ?? []) if (map <= 0 || map === mapId) groups.push(group);
  let [ev, variance] = [0, 0];
  for (const [minLevel, maxLevel, probSum, probSqSum] of groups) {
    if (!isInBand(monsterLevel, minLevel, maxLevel)) continue;
    ev += probSum / CERTAIN;
    variance += probSum / CERTAIN - probSqSum / CERTAIN ** 2;
  }
  return { ev, variance, probs: exact[`${monsterId}:${mapId}`] };
}

/** The percent of kills that put the item on the ground. */
export function dropOdds(config: DropConfig, contest: Contest, playerLevel: number, charm?: number): number {
  const itemShare = Math.max(0, 1 - config.ruzePct / 100);
  const perRoll = dropGateChance(config, contest.level, playerLevel, charm) * itemShare * winChance(contest);
  return perRoll > 0 ? (1 - (1 - Math.min(1, perRoll)) ** config.rolls) * 100 : 0;
}

/** The mean of own entries over all entries. */
function winChance(contest: Contest): number {
  const perEntry = exactDraw(contest) ?? estimatedDraw(contest);
  return sum(countDist(contest.ownProbs).map((share, own) => (own > 0 ? share * own * perEntry(own) : 0)));
}

/** How likely one entry is drawn, by the number of the item's own. */
type Draw = (own: number) => number;

function exactDraw({ rivalProbs, ownProbs }: Contest): Draw | null {
  const others = rivalProbs && rivalsWithout(rivalProbs, ownProbs);
  if (!others) return null;
  const counts = countDist(others);
  return (own) => sum(counts.map((share, count) => share / (own + count)));
}

function estimatedDraw({ rivals, rivalsVar, ownProbs }: Contest): Draw {
  const shares = ownProbs.map((prob) => prob / CERTAIN);
  const mean = Math.max(0, rivals - sum(shares));
  const variance = Math.max(0, rivalsVar - sum(shares.map((p) => p * (1 - p))));
  // Without the second term the odds read low; further ones make them worse.
  return (own) => 1 / (own + mean) + variance / (own + mean) ** 3;
}

/** How likely it is that none of the rolls passes, one, two and so on. */
function countDist(probs: number[]): number[] {
  let counts = [1];
  for (const prob of probs) {
    const p = prob / CERTAIN;
    counts = [...counts, 0].map((share, count, old) => share * (1 - p) + (old[count - 1] ?? 0) * p);
  }
  return counts;
}

/** None if the two disagree about the rules. */
function rivalsWithout(all: number[], own: number[]): number[] | null {
  const others = [...all];
  for (const prob of own) {
    const at = others.indexOf(prob);
    if (at < 0) return null;
    others.splice(at, 1);
  }
  return others;
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
