/*
 * Builds the part of a tooltip that is particular to consumables: the skill a book teaches, the
 * health restored at once, and the demand on the user. Each part judges for itself whether it
 * applies and otherwise yields an empty value, so the caller puts them together without asking.
 * The book is looked up by the item's type and number, the other two read the item's table cells.
 */
import { SkillBook } from '../../gamedata/bag/SkillBook';
import { USE_REQ_JOB, USE_REQ_LEVEL, USE_REQ_STAMINA, USE_REQ_STAMINA_OLD } from '../../gamedata/bag/useTypes';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { JOB_CODE } from '../../gamedata/skills/learning';
import { skillRow } from '../../gamedata/skills/skillRows';
import { SKILL_ACTION_TYPE, SKILL_INSTANT_HP } from '../../gamedata/skills/skillRules';
import { SKILL, USE_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { block, type Markup } from '../../platform/markup';
import { _abilName } from './abilities';
import type { DescribedItem } from './itemRuntime';
import { _cell, _row, condition } from './markup';
import { effectGroups } from './skillEffects';
import { atLevel, className, kindLine, levelGate, skillGate } from './skillGates';

type Cells = readonly number[];

/** Potions, remedies and food. */
const USE_RESTORE_TYPES: ReadonlySet<number> = new Set([311, 312, 313]);

/** What a consumable teaches or heals, and who may use it. */
export function consumableSections(item: DescribedItem, cells: Cells): Markup {
  return [_skillBookHtml(item), _hpRestoreHtml(cells), _useRequirementHtml(cells)];
}

function _skillBookHtml({ itemType, itemNo }: DescribedItem): Markup {
  const book = SkillBook.infoFor(itemType, itemNo);
  if (!book) return null;
  return [
    block('tt-teaches', `Teaches: ${atLevel(book.skillName, book.skillLevel)}`),
    kindLine(book.useType),
    condition(`For: ${book.className}`, book.classCode ? book.canLearn() : null),
    levelGate(book.requireLevel),
    book.requiredSkills.map(skillGate),
    Boolean(MC?.skills?.hasSkillIdx(book.skillIdx)) && condition('Already learned', false),
  ];
}

function _hpRestoreHtml(cells: Cells): Markup {
  // An item of any other type counts as 0 here, and 0 shows no line, even if its cells name an
  // amount.
  const hp = USE_RESTORE_TYPES.has(cells[USE_DATA.TYPE]) ? restoredHp(cells) : 0;
  return hp > 0 && block('tt-stats', _row(_cell('Restores HP', `+${hp.toLocaleString()}`)));
}

/** By the item itself, or by the skill that it casts; one that lasts is a buff and no heal. */
function restoredHp(cells: Cells): number {
  const { [USE_DATA.AFFECTED_STAT]: affected, [USE_DATA.SKILL_NUMBER]: skillIdx } = cells;
  // A stat on the item settles it: one that restores something other than HP gives 0, and its
  // skill isn't looked at.
  if (affected) return affected === ABILTYPE.HP ? cells[USE_DATA.AFFECTED_AMOUNT] : 0;
  const row = skillIdx > 0 && skillRow(skillIdx);
  if (!row) return 0;
  const skill = cellNumbers(row);
  // Checked before the effects are summed, or a buff's amount would be shown as health restored at
  // once.
  if (skill[SKILL.DURATION] > 0 || skill[SKILL.TYPE] === SKILL_ACTION_TYPE.ACTION_PASSIVE) return 0;
  // A skill can have several such effects, and their flat amounts add up: 100 and 50 restore 150.
  const heals = effectGroups(skill).filter(({ status, stat }) => status === 0 && stat === SKILL_INSTANT_HP);
  return heals.reduce((sum, { flat }) => sum + flat, 0);
}

function _useRequirementHtml(cells: Cells): Markup {
  const { [USE_DATA.REQUIRE_STAT]: stat, [USE_DATA.REQUIRE_AMOUNT]: amount } = cells;
  // A demand needs both halves; a zero in either cell means that there is none.
  if (!stat || !amount) return null;
  // Levels go through the shared gate and a class is compared with the player's. The others get
  // null as their verdict, which claims neither that they are met nor that they aren't.
  switch (stat) {
    case USE_REQ_LEVEL:
      return levelGate(amount);
    case USE_REQ_STAMINA:
    case USE_REQ_STAMINA_OLD:
      return condition(`Required Stamina: ${amount}`, null);
    case USE_REQ_JOB:
      // Other than with skills, a second job doesn't count as its first.
      return condition(
        `Required Class: ${className(amount)}`,
        MC?.job === undefined ? null : JOB_CODE[MC.job] === amount,
      );
    default:
      return condition(`Requires ${_abilName(stat)}: ${amount}`, null);
  }
}
