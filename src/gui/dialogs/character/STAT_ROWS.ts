/*
 * Describes the rows of the character sheet as plain data, grouped by where they stand. Each row
 * has a key and a label, and most have a function that reads the value from the character when
 * called, so nothing here holds a number that could go stale. Optional tests say whether a row
 * applies to the character at all. Rows without a function get their text from other code: the two
 * PvP percents, for example, are written by the PvP tab.
 */
import type { MyCharacter } from '#src/objects/MyCharacter';

export interface StatRow {
  key: string;
  label: string;
  unit?: string;
  /** Without it, the row's value is written from elsewhere, or there is none. */
  value?(character: MyCharacter): string | number;
  isShown?(character: MyCharacter): boolean;
}

/** The second column of the sheet. */
export const OFFENCE_ROWS = [
  { key: 'attack', label: 'Attack', value: ({ stats }) => stats.getAttack() },
  { key: 'accuracy', label: 'Accuracy', value: ({ stats }) => stats.getAccuracy() },
  { key: 'critical', label: 'Critical', unit: '%', value: ({ stats }) => stats.getCriticalPercent() },
  { key: 'magicAttack', label: 'Magic Attack', value: ({ stats }) => stats.getMagicAttack() },
  { key: 'healPower', label: 'Heal Power', value: ({ stats }) => stats.getHealPower() },
  { key: 'buffPower', label: 'Buff Power', value: ({ stats }) => stats.getBuffPower() },
  { key: 'attackSpeed', label: 'Attack Speed', value: ({ stats }) => stats.getAttackSpeedValue() },
  {
    key: 'craftQuality',
    label: 'Craft Quality',
    value: ({ stats }) => stats.getCraftQuality(),
    // A quality of 0 hides the row instead of showing a bare zero.
    isShown: ({ stats }) => stats.getCraftQuality() > 0,
  },
  { key: 'pvpOffense', label: 'PVP Offense', unit: '%' },
  { key: 'mpCost', label: 'MP Cost' },
  { key: 'summonGauge', label: 'Summon Gauge', value: () => `${SummonGauge.getUsed()} / ${SummonGauge.getMax()}` },
] satisfies StatRow[];

/** The third. */
export const DEFENCE_ROWS = [
  { key: 'defense', label: 'Defense', value: ({ stats }) => stats.getDefense() },
  { key: 'magicDefense', label: 'Magic Defense', value: ({ stats }) => stats.getMagicDefense() },
  { key: 'dodge', label: 'Dodge', value: ({ stats }) => stats.getDodge() },
  {
    key: 'blockRate',
    label: 'Block Rate',
    unit: '%',
    value: ({ stats }) => stats.getBlockRate(),
    isShown: ({ stats }) => stats.getBlockRate() > 0,
  },
  {
    key: 'criticalDefense',
    label: 'Critical DEF',
    unit: '%',
    // The percent is what the player reads, but the test below looks at getCriticalDefense(), so
    // the row's visibility doesn't depend on how the percent turns out.
    value: ({ stats }) => stats.getCriticalDefensePercent(),
    isShown: ({ stats }) => stats.getCriticalDefense() > 0,
  },
  { key: 'blockMagical', label: 'Block Magical' },
  { key: 'runSpeed', label: 'Run Speed', value: (character) => character.getRunSpeed() },
  { key: 'pvmDefense', label: 'PVM Defense', unit: '%' },
  { key: 'pvpDefense', label: 'PVP Defense', unit: '%' },
  { key: 'hpRecovery', label: 'HP Recovery', unit: ' / Sec', value: ({ stats }) => stats.getHpRecovery() },
  { key: 'mpRecovery', label: 'MP Recovery', unit: ' / Sec', value: ({ stats }) => stats.getMpRecovery() },
] satisfies StatRow[];

/** Who the character is. */
export const IDENTITY_ROWS: readonly StatRow[] = [
  {
    key: 'level',
    label: 'Level',
    // Level 200 with a legend level of 3 gives "200  (Legend 3)". Without a legend the bare number
    // is returned.
    value: ({ level, legend }) => (legend ? `${level}  (Legend ${legend.level})` : level),
  },
  { key: 'job', label: 'Job', value: ({ job }) => JobStats.getJobName(job) },
  { key: 'clan', label: 'Clan', value: ({ clan }) => (clan.exists ? clan.name : 'None') },
  {
    key: 'union',
    label: 'Union',
    // A union of 0 reads "None". One that has no name in the data still gets a text, such as
    // "Union 7".
    value: ({ union }) => (union ? (UnionData.getHouseName(union) ?? `Union ${union}`) : 'None'),
  },
  {
    key: 'unionPoints',
    label: 'Union Points',
    // Unions count from 1 and the array from 0, so union 3 reads index 2. Without a union the
    // index is -1, which finds nothing and falls back to 0, as a missing array does.
    value: ({ union, unionPoints }) => (unionPoints?.[union - 1] ?? 0).toLocaleString(),
    // Without a union there is no balance to speak of, so the fallback 0 above isn't meant to be
    // seen.
    isShown: ({ union }) => Boolean(union),
  },
  { key: 'unionTokens', label: 'Union Tokens', value: ({ unionTokens }) => (unionTokens ?? 0).toLocaleString() },
];

/**
 * Both counts may be absent on the character, and then read 0 instead of "undefined".
 */
export const POINT_ROWS: readonly StatRow[] = [
  { key: 'statPoints', label: 'Stat Points', value: ({ statPoints }) => statPoints ?? 0 },
  { key: 'skillPoints', label: 'Skill Points', value: ({ skillPoints }) => skillPoints ?? 0 },
];
