/*
 * Puts a skill's tooltip together from its table row, and adds what it would do in the hands of
 * the present player. The row is settled first, since a party charm may swap in another, and the
 * parts below read that same row. The plain figures come from its cells alone. The power also
 * needs the player's stats, and the damage estimate a target with known defences, so either can be
 * missing while the rest stands.
 */
import { SkillBook } from '../../gamedata/bag/SkillBook';
import { NpcStats } from '../../gamedata/character/NpcStats';
import { PvmPolicy } from '../../gamedata/combat/PvmPolicy';
import { cooldownOf } from '../../gamedata/skills/cooldowns';
import type { SkillTable } from '../../gamedata/skills/learning';
import { dealsDamage, type SkillPower, skillDamage, skillPower } from '../../gamedata/skills/skillDamage';
import { partyCharmRow } from '../../gamedata/skills/skillRows';
import { SKILL_ACTION_TYPE } from '../../gamedata/skills/skillRules';
import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { ZoneObject } from '../../objects/ZoneObject';
import { block, type Markup } from '../../platform/markup';
import { _cell, _row, metres, section } from './markup';
import { _skillEffectsHtml } from './skillEffects';
import { _skillRequirementsHtml, kindLine } from './skillGates';

type Cells = readonly number[];

/** The lines of a skill's tooltip in their order, down to its description. */
export function describeSkill(table: SkillTable, skillIdx: number, ownRow: readonly string[]): Markup {
  // A party charm keeps its name, and tells of what it really casts.
  const { idx, row } = partyCharmRow(MC?.skills?.skills ?? [], skillIdx) ?? { idx: skillIdx, row: ownRow };
  const cells = cellNumbers(row);
  // The name is looked up by the index that was asked for, while the effects get the index that
  // belongs to the row in use. For a party charm the two can differ.
  return [
    block('skill name', table.getName(skillIdx)),
    kindLine(SkillBook.useTypeOf(row)),
    _skillRequirementsHtml(table, row),
    _skillStatsHtml(cells),
    _skillDamageHtml(cells),
    _skillEffectsHtml(cells, idx),
  ];
}

function _skillStatsHtml(cells: Cells): Markup {
  // A cell that isn't above zero gives false and so no line. The text function turns the number
  // into its words, by default just its digits.
  const line = (label: string, column: number, text: (value: number) => string = String) =>
    cells[column] > 0 && _row(_cell(label, text(cells[column])));
  // The cooldown's cell only decides whether the line appears; the seconds come from cooldownOf,
  // which is given all the cells. A success rate is shown from 1 to 99, as 100 fails the outer
  // check and 0 the inner one.
  return section('tt-stats', [
    line('Skill Level', SKILL.LEVEL),
    line('MP Cost', SKILL.MP_COST),
    // A basic command keeps its code in this column, and a craft its category in that of the power.
    cells[SKILL.TYPE] !== SKILL_ACTION_TYPE.BASE_ACTION && line('Cast Range', SKILL.RANGE, metres),
    line('AOE Range', SKILL.AOE_RANGE, metres),
    cells[SKILL.TYPE] !== SKILL_ACTION_TYPE.CREATE_WINDOW && line('Attack Power', SKILL.ATTACK_POWER),
    line('Duration', SKILL.DURATION, (seconds) => `${seconds}s`),
    line('Cooldown', SKILL.COOLDOWN, () => `${cooldownOf(cells)}s`),
    cells[SKILL.SUCCESS_RATE] < 100 && line('Success Rate', SKILL.SUCCESS_RATE, (rate) => `${rate}%`),
  ]);
}

function _skillDamageHtml(cells: Cells): Markup {
  const cast = _skillPower(cells);
  // Written as a negation so that NaN, too, shows nothing.
  if (!cast || !(cast.power > 0)) return null;
  const target = MC?.target?.object;
  // Null both without a target and for one that can't be reckoned; the power is then shown alone.
  const damage = target ? meanDamage(cast, target) : null;
  return block(
    'tt-stats',
    _row(_cell('Skill Power', cast.power)),
    damage !== null && _row(_cell(`Damage vs ${target?.name || 'target'}`, `~${damage}`)),
  );
}

function _skillPower(cells: Cells): SkillPower | null {
  const stats = MC?.stats;
  // Without the player's stats there is nothing to reckon from, and a skill that deals no damage
  // has no power to show.
  if (!stats || !dealsDamage(cells)) return null;
  return skillPower(cells, { stats, attack: stats.getAttack(), magicAttack: stats.getMagicAttack() });
}

/** Null for a target whose defences aren't known: only the rows of monsters and people tell them. */
function meanDamage(cast: SkillPower, { type, stats }: ZoneObject): number | null {
  if (!(stats instanceof NpcStats)) return null;
  const foe = { level: stats.getLevel(), defense: stats.getDefense(), magicDefense: stats.getMagicDefense() };
  // One fixed mean roll stands for the chance in a real hit, which is why the figure is shown with
  // "~". An unknown player level counts as 1.
  return skillDamage(cast, MC?.level ?? 1, foe, PvmPolicy.SKILL_MEAN_ROLL, type === 'mob');
}
