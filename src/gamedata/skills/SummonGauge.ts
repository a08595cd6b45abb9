import { skillRow } from './skillRows';
import { summonGaugeOf, summonGaugeUsed, summonOf, summonRefusal } from './summons';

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
    return MC ? (MC.svSummonGauge ?? summonGaugeUsed(MC.serverObjectIdx, GZM.objects?.objects ?? [])) : 0;
  },

  getSummonNpcIdx: summonOf,

  /** Why a summon doesn't fit; null when nothing stands against the cast. */
  getCastError(row: readonly string[]): string | null {
    const summon = summonOf(row);
    return summon ? summonRefusal(summon, SummonGauge.getMax() - SummonGauge.getUsed()) : null;
  },

  /** Whether the gauge matters to the player. */
  hasAnySummonSkill(): boolean {
    return MC?.skills?.skills.some(({ skillIdx }) => summonOf(skillRow(skillIdx))) ?? false;
  },
};

declare global {
  var SummonGauge: typeof import('./SummonGauge').SummonGauge;
}
globalThis.SummonGauge = SummonGauge;
