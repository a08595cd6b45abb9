import { ITEMTYPE, WPNTYPE } from '#src/constants/items';
import { EQUIP_DATA, WEAPON_DATA } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { JOB_NAMES } from '../../character/jobWeights';

type Row = readonly string[];

const COLUMNS = [EQUIP_DATA.CLASSES, EQUIP_DATA.CLASSES + 1, EQUIP_DATA.CLASSES + 2];
/** Codes up to this one are union houses, all others rows of the class table. */
const UNION_CODE_MAX = 5;

/** The rows of the class table that gear names: the jobs that may wear it. */
const CLASS_JOBS: Readonly<Record<number, readonly number[]>> = {
  11: [121],
  12: [122],
  13: [221],
  14: [222],
  15: [321],
  16: [322],
  17: [421],
  18: [422],
  21: [131],
  22: [132],
  23: [231],
  24: [232],
  25: [331],
  26: [332],
  27: [431],
  28: [432],
  41: [111, 121, 122, 131, 132],
  42: [211, 221, 222, 231, 232],
  43: [311, 321, 322, 331, 332],
  44: [411, 421, 422, 431, 432],
  46: [111, 211, 311, 411],
  47: [121, 122, 221, 222, 321, 322, 421, 422],
  48: [131, 132, 231, 232, 331, 332, 431, 432],
  51: [121, 122],
  52: [221, 222],
  53: [321, 322],
  54: [421, 422],
  56: [131, 132],
  57: [231, 232],
  58: [331, 332],
  59: [431, 432],
  61: [121, 131],
  62: [122, 132],
  63: [221, 231],
  64: [222, 232],
  65: [321, 331],
  66: [322, 332],
  67: [421, 431],
  68: [422, 432],
  71: [111, 121, 122, 131, 132, 311, 321, 322, 331, 332],
};

/** No character has reached the third jobs, but gear names them. */
const NAMES: Readonly<Record<number, string>> = {
  ...JOB_NAMES,
  131: 'Angel Knight',
  132: 'Master Champion',
  231: 'White Magician',
  232: 'White Cleric',
  331: 'Master Raider',
  332: 'Master Scout',
  431: 'Royal Bourgeois',
  432: 'Master Artisan',
};

/** Each first job with all that it becomes. */
const BRANCHES = [41, 42, 43, 44].map((row) => CLASS_JOBS[row]);

/** Whose skills use a kind of weapon, as a row of the class table. The tools of crafters name their own class. */
const WEAPON_CLASS: Readonly<Record<number, number>> = {
  [WPNTYPE.ONE_HAND_SWORD]: 41,
  [WPNTYPE.TWO_HAND_SWORD]: 41,
  [WPNTYPE.SPEAR]: 41,
  [WPNTYPE.TWO_HAND_AXE]: 41,
  [WPNTYPE.BOW]: 43,
  [WPNTYPE.KATAR]: 43,
  [WPNTYPE.DOUBLE_SWORD]: 43,
  [WPNTYPE.CROSSBOW]: 71,
  [WPNTYPE.STAFF]: 42,
  [WPNTYPE.WAND]: 42,
  [WPNTYPE.GUN]: 44,
  [WPNTYPE.LAUNCHER]: 44,
  [WPNTYPE.DUAL_GUN]: 44,
};

function codesOf(row: Row | null | undefined): number[] {
  const cells = row ? cellNumbers(row) : [];
  return COLUMNS.map((column) => cells[column] ?? 0);
}

const getJobs = (row: Row | null | undefined): number[] => [
  ...new Set(codesOf(row).flatMap((code) => (code > UNION_CODE_MAX && CLASS_JOBS[code]) || [])),
];

const getUnions = (row: Row | null | undefined): number[] => [
  ...new Set(codesOf(row).filter((code) => code >= 1 && code <= UNION_CODE_MAX)),
];

/** A whole branch goes by the name of its first job. */
function namesOf(jobs: readonly number[]): string[] {
  const whole = BRANCHES.filter((branch) => branch.every((job) => jobs.includes(job)));
  const rest = jobs.filter((job) => !whole.some((branch) => branch.includes(job)));
  return [...whole.map(([first]) => first), ...rest].map((job) => NAMES[job] ?? `Job ${job}`);
}

const join = (parts: readonly string[]): string | null => (parts.length ? parts.join(' / ') : null);

const getLabel = (row: Row | null | undefined): string | null =>
  join([...getUnions(row).map((union) => UnionData.getHouseName(union) ?? `Union ${union}`), ...namesOf(getJobs(row))]);

/**
 * For whom a piece of gear is made: certain jobs, or the members of a union house. Asks for rows of the equipment tables,
 * since the others keep something else in these columns.
 */
export const ItemJobs = {
  EQUIP_TYPE_MIN: ITEMTYPE.FACE_ITEM,
  EQUIP_TYPE_MAX: ITEMTYPE.SHIELD,
  COLUMNS,
  UNION_CODE_MAX,
  WEAPON_TYPE_COLUMN: WEAPON_DATA.TYPE,

  getJobs,
  getUnions,

  /** Any job or union that fits will do. */
  allows(row: Row | null | undefined, job: number, union: number): boolean {
    const jobs = getJobs(row);
    const unions = getUnions(row);
    return (jobs.length === 0 && unions.length === 0) || jobs.includes(job) || unions.includes(union);
  },

  /** Null when everybody may wear it. */
  getLabel,

  /** Advice only: the branch whose skills use such a weapon. */
  getWeaponLabel(row: Row | null | undefined): string | null {
    if (!row || getLabel(row)) return null;
    const code = WEAPON_CLASS[cellNumbers(row)[WEAPON_DATA.TYPE]];
    return code ? join(namesOf(CLASS_JOBS[code])) : null;
  },
} as const;

declare global {
  var ItemJobs: typeof import('./ItemJobs').ItemJobs;
}
globalThis.ItemJobs = ItemJobs;
