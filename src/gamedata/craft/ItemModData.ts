import { ITEMTYPE } from '../../constants/items';
import { EQUIP_DATA, ITEM_DATA, NATURAL_DATA, UPGRADE_CHANCE, USE_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { Item, ItemKind } from '../../net/packets/values/packedItem';
import { itemCells } from '../bag/items/itemCells';
import { USE_TYPE_PERFECT_DRILL, USE_TYPE_SEPARATION_DRILL } from '../bag/useTypes';
import { CraftData } from './CraftData';
import { canSocketGem } from './canSocketGem';
import { gradeOf } from './pieceFigures';
import { requireTables } from './requireTables';
import type { CraftIngredient, RefineMaterials, RefinePick } from './types';

type Piece = Pick<Item, 'itemType' | 'itemNo' | 'refine'>;
type Row = readonly string[] | null | undefined;

const REFINE_MAX_GRADE = 30;
const REFINE_SAFE_MAX_GRADE = 5;
const REFINE_DOUBLE_LOSS_GRADE = 11;
const REFINE_ENHANCE_MAX_COUNT = 2;
const REFINE_CATALYST_MAX_COUNT = 20;

/** The Protection that always saves one grade, and the one that always saves all. */
const REFINE_PROTECT_PREMIUM_ITEMNO = 1001;
const REFINE_PROTECT_NOCAP_ITEMNO = 456;
/** Any other saves all up to this grade, and one above it. */
const REFINE_PROTECT_FULL_MAX_GRADE = 15;
const REFINE_PROTECT_ALL = -1;

const FEE_QUALITY_OFFSET = 20;
const FEE_FACTOR = Math.fround(0.2);
const DISASSEMBLY_FEE = { BASE: 20, PER_QUALITY: 10 };

const cellOf = (row: Row, column: number): number => (row && cellNumbers(row)[column]) ?? 0;

const getItemQuality = (itemType: number, itemNo: number): number =>
  itemCells(itemType, itemNo)?.[ITEM_DATA.QUALITY] ?? 0;
const getCatalystBonus = (itemNo: number): number => getItemQuality(ITEMTYPE.NATURAL, itemNo);
const getRuneBonus = (itemNo: number): number => itemCells(ITEMTYPE.NATURAL, itemNo)?.[NATURAL_DATA.RUNE_BONUS] ?? 0;

function gradeLossOnFailure(grade: number): number {
  if (Math.trunc(grade) <= REFINE_SAFE_MAX_GRADE) return 0;
  return grade >= REFINE_DOUBLE_LOSS_GRADE ? 2 : 1;
}

function refineProtectionGrades(itemNo: number, grade: number): number {
  if (itemNo === REFINE_PROTECT_PREMIUM_ITEMNO) return 1;
  if (itemNo === REFINE_PROTECT_NOCAP_ITEMNO) return REFINE_PROTECT_ALL;
  return Math.trunc(grade) > REFINE_PROTECT_FULL_MAX_GRADE ? 1 : REFINE_PROTECT_ALL;
}

function lossDespite(itemNo: number, grade: number): number {
  const saved = refineProtectionGrades(itemNo, grade);
  return saved === REFINE_PROTECT_ALL ? 0 : Math.max(gradeLossOnFailure(grade) - saved, 0);
}

function getRefineBaseChance(itemType: number, refine = 0): number {
  const table = GDM.getIfLoaded('list_upgrade');
  const target = Math.max(gradeOf(refine) + 1, 1);
  if (!table || target > REFINE_MAX_GRADE || target >= table.rowCount) return 0;
  return cellOf(table.row(target), itemType === ITEMTYPE.WEAPON ? UPGRADE_CHANCE.WEAPON : UPGRADE_CHANCE.OTHER);
}

const tenthsOf = (pick: RefinePick | null | undefined, bonusOf: (itemNo: number) => number, cap: number): number =>
  pick ? bonusOf(pick.item.itemNo) * Math.min(pick.count || 1, cap) : 0;

/** Families of materials. Bindrunes, for armour, are of the Talismans' family. */
const REFINE_USETYPE = { TALISMAN: 427, CATALYST: 408, ENHANCEMENT: 410, PROTECTION: 409 } as const;
const REFINE_FAMILIES: readonly number[] = Object.values(REFINE_USETYPE);

/** Chance, fee and loss of refining and taking apart, for window and server alike. What the tables lack counts as 0. */
export const ItemModData = {
  ...requireTables('item_data', 'list_product', 'list_upgrade'),
  REFINE_USETYPE,
  DEGEM_USETYPE: { IMPERFECT: USE_TYPE_SEPARATION_DRILL, PERFECT: USE_TYPE_PERFECT_DRILL },
  REFINE_MAX_GRADE,
  REFINE_SAFE_MAX_GRADE,
  REFINE_DOUBLE_LOSS_GRADE,
  REFINE_ENHANCE_MAX_COUNT,
  REFINE_CATALYST_MAX_COUNT,
  REFINE_PROTECT_PREMIUM_ITEMNO,
  REFINE_PROTECT_NOCAP_ITEMNO,
  REFINE_PROTECT_FULL_MAX_GRADE,
  REFINE_PROTECT_ALL,

  getUseType: (row: Row): number => cellOf(row, USE_DATA.TYPE),
  /** Of a drill, its chance in percent. */
  getAffectedAmount: (row: Row): number => cellOf(row, USE_DATA.AFFECTED_AMOUNT),
  getNaturalUseType: (row: Row): number => cellOf(row, NATURAL_DATA.TYPE),
  canSocketGem,
  isRefineMaterial: ({ itemType, itemNo }: ItemKind): boolean =>
    itemType === ITEMTYPE.NATURAL && REFINE_FAMILIES.includes(itemCells(itemType, itemNo)?.[NATURAL_DATA.TYPE] ?? 0),
  getItemQuality,
  /** Tenths of a percent for each unit. */
  getCatalystBonus,
  getRuneBonus,

  /** The Talisman that a piece takes; without one it can't be refined. */
  getRefineMat1(itemType: number, itemNo: number): CraftIngredient | null {
    return CraftData.getIngredients(itemCells(itemType, itemNo)?.[EQUIP_DATA.REFINE_RECIPE] ?? 0)[0] ?? null;
  },

  gradeLossOnFailure,
  /** The grades that a rune saves, or `REFINE_PROTECT_ALL`. Number 0 stands for an ordinary rune. */
  refineProtectionGrades,
  /** The grades that a failure still costs with that rune. */
  lossDespite,

  /** Here number 0 stands for no rune. */
  gradeAfterFailure(grade: number, protection = 0): number {
    return Math.max(Math.trunc(grade) - (protection ? lossDespite(protection, grade) : gradeLossOnFailure(grade)), 0);
  },

  /** For one try, however it goes. Servers reckon it in 32 bits and single precision, and the quote must be exact. */
  getRefinePrice(piece: Piece | null | undefined): number {
    if (!piece) return 0;
    const quality = getItemQuality(piece.itemType, piece.itemNo);
    const grade = gradeOf(piece.refine) || piece.refine || 0;
    const product = Math.imul(grade * (grade + 1), Math.imul(quality, quality + FEE_QUALITY_OFFSET)) >>> 0;
    return Math.trunc(Math.fround(Math.fround(product) * FEE_FACTOR));
  },

  /** Whole percents, for the next grade. */
  getRefineBaseChance,

  /** Percent, to a tenth. */
  projectRefineChance({ itemType, refine }: Piece, { mat2, mat3, mat4 }: RefineMaterials = {}): number {
    const tenths =
      10 * getRefineBaseChance(itemType, refine) +
      tenthsOf(mat2, getCatalystBonus, REFINE_CATALYST_MAX_COUNT) +
      tenthsOf(mat3, getRuneBonus, REFINE_ENHANCE_MAX_COUNT) +
      tenthsOf(mat4, getRuneBonus, 1);
    return Math.min(Math.max(tenths / 10, 0), 100);
  },

  getDisassemblyPrice: ({ itemType, itemNo }: ItemKind): number =>
    DISASSEMBLY_FEE.BASE + DISASSEMBLY_FEE.PER_QUALITY * getItemQuality(itemType, itemNo),
} as const;

declare global {
  var ItemModData: typeof import('./ItemModData').ItemModData;
}
globalThis.ItemModData = ItemModData;
