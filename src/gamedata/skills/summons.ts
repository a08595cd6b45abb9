import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { ZoneObject } from '../../objects/ZoneObject';
import { ABILTYPE } from '../character/ABILTYPE';
import { NpcStats } from '../character/NpcStats';
import type { LearnedEffect } from '../character/types';

/** The gauge of a character before any skill enlarges it. */
const SUMMON_GAUGE_BASE = 50;

/** With what learned skills add to it. */
export function summonGaugeOf(effects: readonly LearnedEffect[]): number {
  let gauge = SUMMON_GAUGE_BASE;
  for (const { stat, value } of effects) if (stat === ABILTYPE.SUMMON_MOB_CNT) gauge += value;
  return gauge;
}

/** How much of the gauge the owner's living summons among these objects take. */
export function summonGaugeUsed(ownerIdx: number, objects: Iterable<ZoneObject>): number {
  let used = 0;
  for (const { isSummon, isDead, summonOwnerIdx, charIdx } of objects) {
    if (isSummon && !isDead && summonOwnerIdx === ownerIdx) used += NpcStats.getSummonCost(charIdx ?? 0);
  }
  return used;
}

/** The monster that a skill summons, whatever its type; 0 for none. */
export const summonOf = (row: readonly string[] | null | undefined): number =>
  row ? cellNumbers(row)[SKILL.SUMMON_NPC] : 0;

/** Why that monster doesn't fit into what is left of a gauge; null when it does. */
export function summonRefusal(npcIdx: number, left: number): string | null {
  if (left <= 0) return 'Your summon gauge is full.';
  const cost = NpcStats.getSummonCost(npcIdx);
  return cost > left ? `Not enough summon gauge (${cost} needed, ${left} left).` : null;
}
