/*
 * Describes a piece of equipment: its figures, the conditions for wearing it, its bonuses, its
 * rolled stat and its socket. Table cells give the base, and the item's own state changes it
 * through durability and refine grade. What a gem or rolled stat adds flat is folded into the
 * figure it belongs to and named in brackets. Conditions are held against the present player, with
 * null where nothing can be said. The conditions' frame also serves other items, and cart parts
 * have a short section of their own.
 */
import { ITEMTYPE, isArmour } from '../../constants/items';
import { ItemJobs } from '../../gamedata/bag/items/ItemJobs';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { CombatPace } from '../../gamedata/combat/CombatPace';
import { GemData } from '../../gamedata/craft/GemData';
import { pieceFigures } from '../../gamedata/craft/pieceFigures';
import { CartData } from '../../gamedata/pets/CartData';
import { WEAPON_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { type Markup, span } from '../../platform/markup';
import { _abilName, _bonusValueText, HASTE_PERCENT_PER_POINT, signed } from './abilities';
import { _socketHtml, _statOptionHtml, bonusLine } from './gemSections';
import type { DescribedItem, ItemRuntime } from './itemRuntime';
import { _cell, _row, condition, metres, section, type Verdict } from './markup';

type Row = readonly string[];

/**
 * Block rate and dodge share one column. A shield's cell is read as hundredths of a percent, other
 * armour's as dodge, so the item type must be known before the column is read.
 */
const ITEM_COL = { ...WEAPON_DATA, BLOCK_RATE: WEAPON_DATA.DODGE } as const;
/** Where the two pairs of an ability and its amount begin. */
const CONDITION_PAIRS = [ITEM_COL.CONDITIONS, ITEM_COL.CONDITIONS + 2];
/**
 * Each entry is the column of an ability code, and its amount must stand in the next column.
 */
const BONUS_PAIRS = [ITEM_COL.ADD1_TYPE, ITEM_COL.ADD2_TYPE];

/** From `STR` on. */
const ATTRIBUTES = ['str', 'dex', 'int', 'con', 'cha', 'sen'] as const;

/** What a piece of equipment does for its wearer and asks of them, as the server reckons it. */
export function equipmentSections(item: DescribedItem, row: Row, view: ItemRuntime): Markup {
  return [
    _statsHtml(item, row, view),
    equipmentConditions(_conditionsHtml(row, item.itemType)),
    section('tt-bonuses', _bonusesHtml(row)),
    _statOptionHtml(item),
    _socketHtml(item),
  ];
}

export const equipmentConditions = (lines: Markup): Markup => section('tt-conditions', lines, 'Equipment Conditions:');

/** An engine keeps its fuel where other things keep their life span. */
export function _cartFuelHtml({ itemNo }: DescribedItem, { lifespan }: ItemRuntime): Markup {
  // The number is the same lifespan either way; only the label depends on the slot.
  const isEngine = CartData.slotForPart(itemNo) === CartData.SLOT.ENGINE;
  return section('tt-stats', _row(_cell(isEngine ? 'Fuel' : 'Life Span', `${lifespan}%`)));
}

function pairsAt(row: Row, columns: readonly number[]): { abilType: number; value: number }[] {
  const cells = cellNumbers(row);
  // A pair with a zero in either cell is unused and dropped, so callers never see an ability
  // without an amount.
  return columns
    .filter((at) => cells[at] && cells[at + 1])
    .map((at) => ({ abilType: cells[at], value: cells[at + 1] }));
}

/** Only flat amounts join the piece's figures; a gem's percents stand under its socket. */
function additionTo({ gem, statsOpt = 0 }: DescribedItem, code: number): number {
  // A gem shuts out the rolled stat: with a gem set, statsOpt isn't read for the figures, even if
  // the gem adds nothing to this one.
  return gem ? GemData.getFlatBonus(gem, code) : GemData.getStatOptionFlatBonus(statsOpt, code);
}

function _gemCell(label: string, value: number, addition: number): HTMLElement {
  // The total comes first and the share in brackets is already in it: 120 with 15 added reads "135
  // (+15)", not 120 plus 15 more. Without an addition the plain value stands alone.
  return _cell(label, addition ? [`${value + addition} `, span('tt-gem-add', `(${signed(addition)})`)] : value);
}

function _statsHtml(item: DescribedItem, row: Row, view: ItemRuntime): Markup {
  const { itemType } = item;
  const cells = cellNumbers(row);
  // The item's own durability wins, even at 0; the table's value serves only where the item has
  // none.
  const durability = view.durability ?? cells[ITEM_COL.DURABILITY];
  // Durability and refine grade go in here, so these figures are for the piece in its present
  // state, still without gem or rolled stat.
  const figures = pieceFigures(itemType, cells, durability, view.refineGrade);
  const wear = _row(_cell('Life Span', `${view.lifespan}%`), _cell('Durability', durability));
  const figure = (label: string, value: number, code: number) => _gemCell(label, value, additionTo(item, code));
  // A base of 0 still gets its row if a gem or rolled stat adds to it. Boolean keeps a bare 0 out
  // of the markup.
  const rowIfAny = (label: string, value: number, code: number) =>
    Boolean(value || additionTo(item, code)) && _row(figure(label, value, code));
  // Rounded down to whole percents: a cell of 1250 shows 12%, and one of 99 gives 0 and no row.
  const blockRate = Math.floor(cells[ITEM_COL.BLOCK_RATE] / 100);

  return section('tt-stats', [
    itemType === ITEMTYPE.WEAPON && [
      _row(figure('Accuracy', figures.accuracy, ABILTYPE.HIT)),
      wear,
      _row(figure('Attack Power', figures.attack, ABILTYPE.ATK), _cell('Attack Speed', _attackSpeedText(item, row))),
      _row(_cell('Attack Distance', metres(cells[ITEM_COL.RANGE]))),
    ],
    isArmour(itemType) && [
      rowIfAny('Defence', figures.defense, ABILTYPE.DEF),
      rowIfAny('Magic Defence', figures.magicDefense, ABILTYPE.RES),
      itemType === ITEMTYPE.SHIELD
        ? blockRate !== 0 && _row(_cell('Block Rate', `${blockRate}%`))
        : rowIfAny('Dodge', figures.dodge, ABILTYPE.AVOID),
      wear,
    ],
    cells[ITEM_COL.GRADE] > 0 && _row(_cell('Item Grade', cells[ITEM_COL.GRADE])),
  ]);
}

/** The speed with this piece alone. The server sums in single precision and cuts in double: 50 points make 114. */
function _attackSpeedText({ gem = 0, statsOpt = 0 }: DescribedItem, row: Row): string {
  // The same precedence as in additionTo: the rolled stat is passed as 0 when there is a gem. The
  // piece's own bonuses count in both cases.
  const stats = [...GemData.getStats(gem), ...pairsAt(row, BONUS_PAIRS), ...GemData.getStatOption(gem ? 0 : statsOpt)];
  let points = 0;
  let percent = 0;
  for (const { abilType, value } of stats) {
    if (abilType !== ABILTYPE.ATK_SPD) continue;
    points += value;
    // Rounded to single precision after each addition, not once at the end, since the last digit
    // can decide which whole number the cut leaves.
    percent = Math.fround(percent + value * HASTE_PERCENT_PER_POINT);
  }
  const speed = Math.trunc(CombatPace.BASE_ATTACK_SPEED * (1 + percent / 100));
  // The bracket is worked out from the points, not from the rounded percent: 50 points read
  // "+15%". Points that cancel out to 0 show the speed alone.
  return points ? `${speed} (${_bonusValueText(ABILTYPE.ATK_SPD, points)})` : String(speed);
}

function _conditionsHtml(row: Row, itemType: number): Markup {
  const jobs = ItemJobs.getLabel(row);
  // Only advice: anybody may hold any weapon.
  const branch = itemType === ITEMTYPE.WEAPON && ItemJobs.getWeaponLabel(row);
  // The job line gets a real verdict once the player's job is known. The weapon's branch is passed
  // null even then.
  return [
    jobs && condition(`[${jobs}]`, MC?.job === undefined ? null : ItemJobs.allows(row, MC.job, MC.union)),
    branch && condition(`[${branch}]`, null),
    pairsAt(row, CONDITION_PAIRS).map(({ abilType, value }) =>
      condition(`[${_abilName(abilType)} ${value}]`, _conditionMet(abilType, value)),
    ),
  ];
}

function _conditionMet(code: number, value: number): Verdict {
  if (!MC?.stats) return null;
  // Level is kept on the player and not among the attributes, so it has to be handled before the
  // lookup below.
  if (code === ABILTYPE.LEVEL) return MC.level >= value;
  // The code's distance from STR is the index, so ATTRIBUTES must keep the order of the codes
  // without gaps. A code outside that run finds undefined and gets null; an attribute the player's
  // stats lack counts as 0.
  const attribute = ATTRIBUTES[code - ABILTYPE.STR];
  return attribute ? (MC.stats[attribute] ?? 0) >= value : null;
}

function _bonusesHtml(row: Row): Markup {
  return pairsAt(row, BONUS_PAIRS).map(({ abilType, value }) => bonusLine(abilType, value));
}
