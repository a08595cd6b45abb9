/*
 * Turns the three effect groups of a skill row into coloured tooltip lines. A group with a status
 * becomes a timed buff or debuff; one without becomes a heal, a restored amount or, for a passive
 * skill, a lasting bonus. Heal and buff figures include the power of the current player when there
 * is one, and otherwise stay at the table's values. A summoned flame is described through the
 * groups of its own skill row, with a separate path that adds how often it ticks.
 */
import { buffPowerBonus, healAmount, powerOrIntelligence } from '../../gamedata/skills/castPower';
import { skillRow } from '../../gamedata/skills/skillRows';
import {
  SKILL_ABILITY_NAME,
  SKILL_ACTION_TYPE,
  SKILL_BUFF_MP_COST_CUT,
  SKILL_INSTANT_HP,
  SKILL_INSTANT_HP_PERCENT,
  SKILL_INSTANT_MP,
  SKILL_INSTANT_MP_PERCENT,
  SKILL_INSTANT_STAMINA,
  SKILL_STATUS_EFFECT_NAME,
  SKILL_STATUS_REDUCES,
  SKILL_STATUS_USES_ATTACK_POWER,
  SKILL_SUMMON_AURA,
} from '../../gamedata/skills/skillRules';
import { SKILL, STATUS } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { block, isEmpty, type Markup, span } from '../../platform/markup';
import { metres, section } from './markup';

type Cells = readonly number[];

/**
 * Four neighbouring cells of a skill row, in this order; effectGroups depends on it.
 */
interface EffectGroup {
  /** A row of the status table; 0 for what happens at once, or for good. */
  status: number;
  stat: number;
  flat: number;
  percent: number;
}

/** The stats that restore something, and whether they measure it by its maximum. */
const RESTORES: Readonly<Record<number, { what: string; ofMax: boolean }>> = {
  [SKILL_INSTANT_HP]: { what: 'HP', ofMax: false },
  [SKILL_INSTANT_MP]: { what: 'MP', ofMax: false },
  [SKILL_INSTANT_HP_PERCENT]: { what: 'HP', ofMax: true },
  [SKILL_INSTANT_MP_PERCENT]: { what: 'MP', ofMax: true },
};

/**
 * A slice runs to the end of the row, but only its first four cells are taken. Cells 0, 38, 0, 5
 * become status 0, stat 38, flat 0 and percent 5.
 */
export function effectGroups(cells: Cells): EffectGroup[] {
  return [SKILL.BUFF_STATUS1, SKILL.BUFF_STATUS2, SKILL.BUFF_STATUS3].map((at) => {
    const [status, stat, flat, percent] = cells.slice(at);
    return { status, stat, flat, percent };
  });
}

/** What a cast does to whoever it lands on, with this caster's figures. Some rules go by the number of the row. */
export function _skillEffectsHtml(cells: Cells, rowNo: number): Markup {
  const lines = effectGroups(cells).map((group) => effectLine(group, cells, rowNo));
  return section('tt-effects', [lines, _summonAuraHtml(cells)], block('tt-subhead', 'Effects'));
}

/**
 * The order of the checks matters: a status wins over the stat, and a restoring stat is tried
 * before the bonus of a passive.
 */
function effectLine(group: EffectGroup, cells: Cells, rowNo: number): Markup {
  if (group.status > 0) return timedLine(group, cells, rowNo);
  const passive = cells[SKILL.TYPE] === SKILL_ACTION_TYPE.ACTION_PASSIVE;
  // A skill with a duration isn't read as restoring HP or MP at once.
  const restore = cells[SKILL.DURATION] > 0 ? undefined : RESTORES[group.stat];
  if (restore && group.stat === SKILL_INSTANT_HP) return healLine(group.flat, rowNo);
  // On a passive skill the percentage stats raise the maximum instead of refilling it, so they
  // fall through to grantLine: 5 percent reads "Max HP +5%".
  if (restore && !(restore.ofMax && passive)) return restoreLine(group);
  if (group.stat === SKILL_INSTANT_STAMINA) return _effect('heal', 'Restores Stamina', String(group.flat));
  return passive && grantLine(group);
}

/** The status decides which stat moves; the group's own stat only says how much the buff power adds. */
function timedLine({ status, stat, flat, percent }: EffectGroup, cells: Cells, rowNo: number): Markup {
  const info = _skillStatusInfo(status);
  // The fixed names come first, then the status table, then the stat's name. Without any of them
  // the line is dropped.
  const label = SKILL_STATUS_EFFECT_NAME[status] || info?.name || SKILL_ABILITY_NAME[stat];
  if (!label) return null;
  const reduces = SKILL_STATUS_REDUCES.has(status);
  const sign = reduces ? '-' : '+';
  const power = cells[SKILL.ATTACK_POWER];
  const bonus = buffPowerBonus(rowNo, stat, _localCastPower('buff') ?? 0);
  // Some statuses take their size from the skill's attack power, not from the group. For the
  // others the bonus joins only a positive flat amount: 20 with a bonus of 2 reads "+22".
  const value = SKILL_STATUS_USES_ATTACK_POWER.has(status)
    ? words(power > 0 && sign + power)
    : words(percent > 0 && `${sign}${percent}%`, flat > 0 && sign + (flat + bonus));
  // The status table decides the colour when it has the row; until then, reducing a stat counts as
  // bad.
  return _effect((info?.isDebuff ?? reduces) ? 'debuff' : 'buff', label, value);
}

function healLine(flat: number, rowNo: number): Markup {
  const power = _localCastPower('heal');
  // With no player the table's amount stands alone. A base of 100 healed up to 258 gets the note
  // "100 base +158 from your Heal Power".
  const healed = power === null ? flat : healAmount(rowNo, flat, power);
  const note = healed > flat ? `${flat} base +${healed - flat} from your Heal Power` : '';
  return _effect('heal', 'Restores HP', String(healed), note);
}

function restoreLine({ stat, flat, percent }: EffectGroup, howOften = ''): Markup {
  const { what, ofMax } = RESTORES[stat];
  return _effect('heal', `Restores ${what}`, `${ofMax ? _pctPlusFlat(percent, flat, `Max ${what}`) : flat}${howOften}`);
}

function grantLine({ stat, flat, percent }: EffectGroup): Markup {
  const name = SKILL_ABILITY_NAME[stat];
  const points = stat === SKILL_BUFF_MP_COST_CUT ? `-${flat}%` : `+${flat}`;
  const value = words(percent > 0 && `+${percent}%`, flat > 0 && points);
  // A group with no known stat or no positive amount gives no line, which covers unused groups.
  return name && value ? _effect('buff', name, value) : null;
}

/** A summon that drops a flame does what the flame does. */
function _summonAuraHtml(cells: Cells): Markup {
  const aura = SKILL_SUMMON_AURA[cells[SKILL.SUMMON_NPC]];
  // The code below reads the aura without checking it, so it relies on this lookup finding no row
  // when the NPC has no aura.
  const row = skillRow(aura?.skill);
  if (!row) return null;
  const tick = cellNumbers(row);
  // These groups skip effectLine, so empty ones must be filtered out here. Flat HP from a flame is
  // shown without the caster's heal power.
  const restores = effectGroups(tick)
    .filter(({ stat, flat, percent }) => RESTORES[stat] && (flat || percent))
    .map((group) => restoreLine(group, ` every ${aura.everySec}s`));
  // A flame that restores nothing gets no lines for its lifetime or range either.
  if (isEmpty(restores)) return null;
  return [
    restores,
    _effect('buff', 'Flame lasts', `${aura.lifeSec}s`),
    tick[SKILL.AOE_RANGE] > 0 && _effect('buff', 'Affects', `allies within ${metres(tick[SKILL.AOE_RANGE])}`),
    aura.ownerRange > 0 &&
      block('tt-effect-note', `The flame burns out if you move more than ${aura.ownerRange}M away from it.`),
  ];
}

/**
 * Null means there is no player to ask, which differs from a power of 0: healLine then skips
 * healAmount.
 */
function _localCastPower(which: 'heal' | 'buff'): number | null {
  const stats = MC?.stats;
  return stats ? powerOrIntelligence(which === 'heal' ? stats.getHealPower() : stats.getBuffPower(), stats) : null;
}

function _skillStatusInfo(status: number): { name: string; isDebuff: boolean } | null {
  const table = GDM.getIfLoaded('list_status');
  const row = table && status < table.rowCount ? table.row(status) : null;
  return row && { name: row[STATUS.NAME], isDebuff: cellNumbers(row)[STATUS.IS_DEBUFF] === 1 };
}

/**
 * Drops false and empty parts, so a failed condition leaves no stray space; with nothing left it
 * gives an empty string.
 */
const words = (...parts: (string | false)[]): string => parts.filter(Boolean).join(' ');

function _pctPlusFlat(percent: number, flat: number, ofWhat: string): string {
  // The plus only joins two amounts: 5 and 10 read "5% of Max MP +10", while 0 and 10 read "10".
  return words(percent > 0 && `${percent}% of ${ofWhat}`, flat > 0 && `${percent > 0 ? '+' : ''}${flat}`);
}

function _effect(kind: 'heal' | 'buff' | 'debuff', label: string, value: string, note = ''): Markup {
  return [
    block(`tt-effect ${kind}`, span('tt-ek', label), value && span('tt-ev', value)),
    section('tt-effect-note', note),
  ];
}
