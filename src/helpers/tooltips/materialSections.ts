/*
 * Builds the tooltip lines of a material from the numeric cells of its row. The type cell decides:
 * the three kinds of ammunition get attack and flight figures, the chemical family gets its
 * crafting figures, and a row of another type yields nothing. The two builders run side by side
 * and give null when the row isn't theirs.
 */
import { CraftData } from '../../gamedata/craft/CraftData';
import { AMMO_TYPE, EFFECT_LIST, NATURAL_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { block, type Markup } from '../../platform/markup';
import type { DescribedItem } from './itemRuntime';
import { _cell, _row, section } from './markup';

type Cells = readonly number[];

/** Attack power for each point of quality. */
const AMMO_AP_FACTOR: Readonly<Record<number, number>> = {
  [AMMO_TYPE.ARROW]: 0.5,
  [AMMO_TYPE.BULLET]: 0.6,
  [AMMO_TYPE.SHELL]: 0.8,
};

/** By row of the effect list. */
const AMMO_PROJECTILE_NAME: Readonly<Record<number, string>> = { 2: 'Dart', 3: 'Light Bolt' };

/** What ammunition adds, and what a chemical is good for. */
export function materialSections(item: DescribedItem, cells: Cells): Markup {
  return [_ammoStatsHtml(cells), _chemicalHtml(cells, item)];
}

function _ammoStatsHtml(cells: Cells): Markup {
  const factor = AMMO_AP_FACTOR[cells[NATURAL_DATA.TYPE]];
  if (!factor) return null;
  // Rounding to one decimal hides floating-point tails: a quality of 3 at 0.6 would otherwise show
  // as 1.7999999999999998. Quality 15 at 0.5 gives 7.5.
  const attack = Number((cells[NATURAL_DATA.QUALITY] * factor).toFixed(1));
  const effect = cells[NATURAL_DATA.EFFECT];
  const projectile = AMMO_PROJECTILE_NAME[effect];
  const velocity = velocityOf(effect);
  return section('tt-stats', [
    attack > 0 && _row(_cell('Attack Power', `+${attack} while loaded`)),
    _row(
      projectile !== undefined && _cell('Projectile', projectile),
      velocity > 0 && _cell('Flight Speed', velocity.toLocaleString()),
    ),
  ]);
}

/**
 * Gives 0 for effect 0, for a row past the table's end and while the table isn't loaded; the
 * caller then leaves the speed out.
 */
function velocityOf(effect: number): number {
  const effects = GDM.getIfLoaded('list_effect');
  return effects && effect > 0 && effect < effects.rowCount
    ? cellNumbers(effects.row(effect))[EFFECT_LIST.VELOCITY]
    : 0;
}

function _chemicalHtml(cells: Cells, { itemNo }: DescribedItem): Markup {
  if (cells[NATURAL_DATA.TYPE] !== CraftData.CHEMICAL_FAMILY) return null;
  const topGrade = CraftData.GEM_CHEM_MAX_GRADE[itemNo];
  // Only a positive result counts as a penalty, so a chemical at or above the top quality reads
  // "No penalty".
  const penalty = (CraftData.CHEM_TOP_QUALITY - cells[NATURAL_DATA.QUALITY]) * CraftData.CHEM_QUALITY_STEP;
  return [
    block('item description', 'A chemical used in crafting. Higher-grade chemicals give a better success rate.'),
    topGrade !== undefined && _row(_cell('Gem Crafting', `Gem [1] - Gem [${topGrade}]`)),
    _row(_cell('Craft Success', penalty > 0 ? `-${penalty}%` : 'No penalty')),
  ];
}
