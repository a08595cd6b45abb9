import { ITEMTYPE } from '../../constants/items';
import { GEM_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { ABILTYPE, BAG_CAPACITY } from '../character/ABILTYPE';
import { isGemRow, STAT_ROW_MAX } from './isGemRow';

/** Gems lie in blocks of ten, a family each: the grades 1 to 9, then the family's Ultimate, if it has one. */
const FAMILY_SIZE = 10;
const FIRST_FAMILY_GEM = 301;
const LAST_FAMILY_GEM = 499;
/** Ultimates that lie elsewhere than their family. */
const FAMILY_EXCEPTIONS: Readonly<Record<number, number>> = { 480: 19, 513: 18, 514: 19 };

const TOP_GRADES = [9, 0];

/**
 * How the server counts a stat: `base` takes the percent of the wearer's own points, `stat` of the stat's total, and
 * `flat` reads no percent at all.
 */
type GemMode = 'base' | 'stat' | 'flat';

/** By ability. What isn't here the server counts nowhere. */
const GEM_APPLY: Readonly<Record<number, GemMode>> = {
  [ABILTYPE.STR]: 'base',
  [ABILTYPE.DEX]: 'base',
  [ABILTYPE.INT]: 'base',
  [ABILTYPE.CON]: 'base',
  [ABILTYPE.CHA]: 'base',
  [ABILTYPE.SEN]: 'base',
  [ABILTYPE.ATK]: 'stat',
  [ABILTYPE.DEF]: 'stat',
  [ABILTYPE.HIT]: 'stat',
  [ABILTYPE.RES]: 'stat',
  [ABILTYPE.AVOID]: 'stat',
  [ABILTYPE.SPEED]: 'flat',
  [ABILTYPE.ATK_SPD]: 'stat',
  [ABILTYPE.WEIGHT]: 'stat',
  [ABILTYPE.CRITICAL]: 'stat',
  [ABILTYPE.RECOVER_HP]: 'stat',
  [ABILTYPE.RECOVER_MP]: 'stat',
  [ABILTYPE.SAVE_MP]: 'flat',
  [ABILTYPE.MAX_HP]: 'stat',
  [ABILTYPE.MAX_MP]: 'stat',
  [BAG_CAPACITY]: 'flat',
};

interface GemStat {
  /** A code of `ABILTYPE`. */
  abilType: number;
  value: number;
  percent: number;
  /** Null when the server counts the stat nowhere. */
  apply: GemMode | null;
}

/** The two stats of a row: where their ability, value and percent stand. */
const STATS = [
  [GEM_DATA.STAT1_TYPE, GEM_DATA.STAT1_VALUE, GEM_DATA.STAT1_PERCENT],
  [GEM_DATA.STAT2_TYPE, GEM_DATA.STAT2_VALUE, GEM_DATA.STAT2_PERCENT],
];

const NO_STATS: readonly GemStat[] = [];
/** What was read so far, by row; the character's figures ask many times. */
let known: (readonly GemStat[] | undefined)[] = [];
let knownFrom: object | null = null;

function getRow(gem: number): readonly string[] | null {
  return gem ? (GDM.getIfLoaded('item_data')?.getData(ITEMTYPE.GEM, gem) ?? null) : null;
}

function readStats(gem: number): readonly GemStat[] {
  const row = getRow(gem);
  if (!row) return NO_STATS;
  const cells = cellNumbers(row);
  return (known[gem] = STATS.flatMap(([typeAt, valueAt, percentAt]) => {
    const abilType = cells[typeAt];
    const apply = GEM_APPLY[abilType] ?? null;
    const value = cells[valueAt];
    const percent = apply && apply !== 'flat' ? cells[percentAt] : 0;
    return abilType && (value || percent) ? [{ abilType, value, percent, apply }] : [];
  }));
}

function statsOf(gem: number): readonly GemStat[] {
  const items = GDM.getIfLoaded('item_data');
  if (items !== knownFrom) {
    known = [];
    knownFrom = items;
  }
  return known[gem] ?? readStats(gem);
}

function getFamily(gem: number): number {
  const exception = FAMILY_EXCEPTIONS[gem];
  if (exception !== undefined) return exception;
  return gem < FIRST_FAMILY_GEM || gem > LAST_FAMILY_GEM ? -1 : Math.floor((gem - FIRST_FAMILY_GEM) / FAMILY_SIZE);
}

function getBonus(gem: number, abilType: number): { value: number; percent: number } | null {
  let bonus: { value: number; percent: number } | null = null;
  for (const stat of statsOf(gem)) {
    if (stat.abilType !== abilType || !stat.apply) continue;
    bonus ??= { value: 0, percent: 0 };
    bonus.value += stat.value;
    bonus.percent += stat.percent;
  }
  return bonus;
}

function sumOption(row: number, abilType: number, counted: (stat: GemStat) => boolean): number {
  let sum = 0;
  for (const stat of statsOf(row)) if (stat.abilType === abilType && counted(stat)) sum += stat.value;
  return sum;
}

const isApplied = ({ apply }: GemStat): boolean => apply !== null;
const always = (): boolean => true;

/**
 * What gems and rolled stats grant. They share a table: the rows up to `STAT_ROW_MAX` are stats that a piece of equipment
 * may bring along by chance, those behind are gems. Before the table is there, nothing grants anything.
 */
export const GemData = {
  STAT_ROW_MAX,
  FIRST_FAMILY_GEM,
  LAST_FAMILY_GEM,
  FAMILY_SIZE,

  isGemRow,
  getRow,

  /** From 0 on; -1 for gems outside all families. */
  getFamily,

  /** Whether it is the highest grade or the Ultimate of its family. */
  isTopGrade(gem: number): boolean {
    if (getFamily(gem) < 0) return false;
    // Some families have no Ultimate: its row is empty.
    return (
      (gem in FAMILY_EXCEPTIONS || TOP_GRADES.includes(gem % FAMILY_SIZE)) && Boolean(getRow(gem)?.[GEM_DATA.NAME])
    );
  },

  getName(gem: number): string | null {
    return getRow(gem) && GDM.getNow('item_data').getName(ITEMTYPE.GEM, gem);
  },

  getStats(row: number): GemStat[] {
    return statsOf(row).map((stat) => ({ ...stat }));
  },

  /** The server reads no percents of a rolled stat. */
  getStatOption(row: number): GemStat[] {
    return statsOf(row).flatMap((stat) => (stat.value ? [{ ...stat, percent: 0 }] : []));
  },

  /** What the server counts of a rolled stat. */
  getStatOptionFlatBonus: (row: number, abilType: number): number => sumOption(row, abilType, isApplied),

  /** For abilities that the server reads from rolled stats in its own way, such as the block rate. */
  getStatOptionRawBonus: (row: number, abilType: number): number => sumOption(row, abilType, always),

  /** Two stats of one ability add up. */
  getBonus,

  getFlatBonus: (gem: number, abilType: number): number => getBonus(gem, abilType)?.value ?? 0,
} as const;

declare global {
  var GemData: typeof import('./GemData').GemData;
}
globalThis.GemData = GemData;
