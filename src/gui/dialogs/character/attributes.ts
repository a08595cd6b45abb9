/** What the sheet says of the six attributes. */
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { JOB_DEFAULTS, type JobWeights } from '#src/gamedata/character/jobWeights';
import type { McStats } from '#src/gamedata/character/McStats';
import { STAT_KEYS } from '#src/net/packets/game/character/training';
import type { StatRow } from './STAT_ROWS';

type Attribute = (typeof STAT_KEYS)[number];

/** The first column of the sheet, in the order of the ids that a request to raise one carries. */
export const ATTRIBUTE_ROWS: readonly StatRow[] = STAT_KEYS.map((key, id) => ({
  key,
  label: key.toUpperCase(),
  value: ({ stats }) => withBonus(stats, stats[key], ABILTYPE.STR + id),
}));

/** What it raises for every job. */
const STAT_BASE_DESC: Readonly<Record<Attribute, string>> = {
  str: 'Attack Power, Max HP, Physical Defence, Weight Capacity',
  dex: 'Dodge, Attack Speed',
  int: 'Magic Attack Power, Max MP, Magic Defence',
  con: 'Accuracy, HP Recovery, MP Recovery',
  sen: 'Critical Rate',
  cha: 'Heal and Buff effectiveness',
};

/** And for a job whose weight is above the common one. */
const STAT_JOB_DESC: readonly [Attribute, keyof JobWeights, string][] = [
  ['dex', 'ap_dex', 'Attack Power'],
  ['con', 'ap_con', 'Attack Power'],
  ['sen', 'ap_sen', 'a small Attack Power bonus'],
  ['sen', 'map_sen', 'a small Magic Attack Power bonus'],
  ['sen', 'craft_sen', 'Craft Quality'],
  ['cha', 'critdef_cha', 'Critical Defence'],
  ['cha', 'dot_cha', 'Damage-over-Time effectiveness'],
  ['int', 'heal_int', 'Heal Power'],
  ['str', 'weight_str', 'with a larger carry bonus than most jobs'],
];

export function describeAttribute(attribute: Attribute, weights: JobWeights): string {
  const special = STAT_JOB_DESC.filter(
    ([of, weight]) => of === attribute && weights[weight] > JOB_DEFAULTS[weight],
  ).map(([, weight, clause]) =>
    weight === 'ap_con' && weights.ap_con_gun_only ? `${clause} (with a Gun or Launcher)` : clause,
  );
  return `${attribute.toUpperCase()} raises ${[STAT_BASE_DESC[attribute], ...special].join(', ')}.`;
}

/** The percents of gems are of the invested value, those of passive skills of what the gear adds. */
function withBonus(stats: McStats, invested: number, ability: number): string {
  const gear = stats.getEquipBonus(ability, invested);
  const bonus = gear + stats.getPassiveBonus(ability, gear);
  return bonus ? `${invested + bonus} (${bonus > 0 ? '+' : ''}${bonus})` : String(invested);
}
