import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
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

/**
 * How much the local player can have summoned at a time. The server's figures count; until they come, or where they never
 * do, the gauge is reckoned from the skills and from the summons in sight.
 */
export const SummonGauge = {
  getMax(): number {
    const told = MC?.svSummonGaugeMax ?? 0;
    return told > 0 ? told : summonGaugeOf(MC?.skills?.effects ?? []);
  },

  getUsed(): number {
    if (!MC) return 0;
    if (MC.svSummonGauge !== undefined) return MC.svSummonGauge;
    let used = 0;
    for (const { isSummon, isDead, summonOwnerIdx, charIdx } of GZM.objects?.objects ?? []) {
      if (isSummon && !isDead && summonOwnerIdx === MC.serverObjectIdx) used += NpcStats.getSummonCost(charIdx ?? 0);
    }
    return used;
  },

  /** The monster that a skill summons, whatever its type; 0 for none. */
  getSummonNpcIdx: (row: readonly string[] | null | undefined): number =>
    row ? cellNumbers(row)[SKILL.SUMMON_NPC] : 0,

  /** Why a summon doesn't fit; null when nothing stands against the cast. */
  getCastError(row: readonly string[]): string | null {
    const summon = SummonGauge.getSummonNpcIdx(row);
    if (!summon) return null;
    const left = SummonGauge.getMax() - SummonGauge.getUsed();
    if (left <= 0) return 'Your summon gauge is full.';
    const cost = NpcStats.getSummonCost(summon);
    return cost > left ? `Not enough summon gauge (${cost} needed, ${left} left).` : null;
  },

  /** Whether the gauge matters to the player. */
  hasAnySummonSkill(): boolean {
    const table = GDM.getIfLoaded('skill_data');
    const skills = MC?.skills?.skills ?? [];
    return Boolean(table && skills.some(({ skillIdx }) => SummonGauge.getSummonNpcIdx(table.getData(skillIdx))));
  },
};

declare global {
  var SummonGauge: typeof import('./SummonGauge').SummonGauge;
}
globalThis.SummonGauge = SummonGauge;
