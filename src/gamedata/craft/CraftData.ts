import { ITEMLOC, ITEMTYPE, ITMSTACKABLE, isEquipment } from '../../constants/items';
import { ITEM_DATA, RECIPE_SLOT } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { DataTable } from '../../loaders/tables/DataTable';
import type { ItemKind } from '../../net/packets/values/packedItem';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import { decodeItemCell } from '../bag/items/decodeItemCell';
import { itemCells } from '../bag/items/itemCells';
import { USE_TYPE_SKILLBOOK } from '../bag/useTypes';
import { GemData } from './GemData';
import { requireTables } from './requireTables';
import type { CraftIngredient, CraftRecipe } from './types';

export const INGREDIENT_SLOTS = [0, 1, 2, 3] as const;

const CHEMICAL_FAMILY = 428;
/** The highest grade of gem that each chemical can make; one that isn't here makes all. */
// biome-ignore format: a grade a line reads as a table
const GEM_CHEM_MAX_GRADE: Readonly<Record<number, number>> = {
  61: 3, 63: 3, 68: 3,
  62: 5, 64: 5, 66: 5, 69: 5,
  65: 8, 67: 8, 70: 8,
};

const PROTECT_AMULET = 393;
const PROTECT_CRYSTAL = 395;
/** From this grade on a gem takes the amulet. */
const AMULET_GEM_GRADE = 8;

const CRAFT_NPC_TYPES: readonly number[] = [1011];

/** Nobody makes these, whatever their rows say. */
const USE_TYPE_POTION = 311;
const BLOCKED_USE_TYPES = [USE_TYPE_POTION, USE_TYPE_SKILLBOOK];
const BLOCKED_GEM_GRADE = 9;

const typesUpTo = (last: number): number[] => Array.from({ length: last }, (_, i) => i + 1);
const CRAFTABLE_ITEM_TYPES = [...typesUpTo(ITEMTYPE.GEM), ITEMTYPE.RIDE_PART];
const FAMILY_ITEM_TYPES = [...typesUpTo(ITEMTYPE.NATURAL), ITEMTYPE.RIDE_PART];

type ItemRow = ItemKind & { row: readonly string[] };

/** What is gathered from all rows of some item tables, and kept until one more of them has come. */
function indexOver<Index>(itemTypes: readonly number[], build: (rows: ItemRow[]) => Index): () => Index {
  let kept: { tables: (DataTable | undefined)[]; index: Index } | undefined;
  return () => {
    const tables = itemTypes.map((itemType) => GDM.getIfLoaded('item_data')?.data[itemType]);
    if (kept?.tables.every((table, i) => table === tables[i])) return kept.index;
    const rows: ItemRow[] = [];
    for (const [i, table] of tables.entries()) {
      for (let itemNo = 1; table && itemNo < table.rowCount; itemNo++) {
        rows.push({ itemType: itemTypes[i], itemNo, row: table.row(itemNo) });
      }
    }
    kept = { tables, index: build(rows) };
    return kept.index;
  };
}

const getCraftableList = indexOver(CRAFTABLE_ITEM_TYPES, (rows): readonly CraftRecipe[] =>
  rows.flatMap(({ itemType, itemNo, row }) => {
    const recipeRow = Number.parseInt(row[ITEM_DATA.CRAFT_RECIPE], 10);
    if (!(recipeRow > 0) || isBlockedRecipe(itemType, itemNo)) return [];
    const cells = cellNumbers(row);
    return {
      itemType,
      itemNo,
      craftSkill: cells[ITEM_DATA.CRAFT_SKILL],
      craftLevel: cells[ITEM_DATA.CRAFT_LEVEL],
      craftDifficult: cells[ITEM_DATA.CRAFT_DIFFICULT] ?? 0,
      recipeRow,
    };
  }),
);

const getFamilies = indexOver(FAMILY_ITEM_TYPES, (rows) => {
  const families = new Map<number, ItemKind[]>();
  for (const { itemType, itemNo, row } of rows) {
    const family = Number.parseInt(row[ITEM_DATA.TYPE], 10);
    if (!family || !row[ITEM_DATA.NAME].trim()) continue;
    if (!families.has(family)) families.set(family, []);
    families.get(family)!.push({ itemType, itemNo });
  }
  return families;
});

const getItemFamily = (itemType: number, itemNo: number): number => itemCells(itemType, itemNo)?.[ITEM_DATA.TYPE] ?? 0;

function gemGrade(itemType: number, itemNo: number): number {
  const isGraded = itemType === ITEMTYPE.GEM && itemNo >= GemData.FIRST_FAMILY_GEM && itemNo <= GemData.LAST_FAMILY_GEM;
  return isGraded ? itemNo % GemData.FAMILY_SIZE : 0;
}

function isBlockedRecipe(itemType: number, itemNo: number): boolean {
  if (itemType === ITEMTYPE.USE) return BLOCKED_USE_TYPES.includes(getItemFamily(itemType, itemNo));
  return gemGrade(itemType, itemNo) === BLOCKED_GEM_GRADE;
}

function getIngredients(recipeRow: number): CraftIngredient[] {
  const table = GDM.getIfLoaded('list_product');
  if (!table || !(recipeRow > 0 && recipeRow < table.rowCount)) return [];
  const cells = cellNumbers(table.row(recipeRow));
  return INGREDIENT_SLOTS.flatMap((slotIndex) => {
    const cell = (column: number) => cells[column + slotIndex * RECIPE_SLOT.WIDTH] ?? 0;
    const amount = cell(RECIPE_SLOT.AMOUNT);
    if (amount <= 0) return [];
    const item = decodeItemCell(cell(RECIPE_SLOT.ITEM));
    const generic = !item && slotIndex === 0 && cell(RECIPE_SLOT.FAMILY) > 0;
    const family = generic ? cell(RECIPE_SLOT.FAMILY) : 0;
    return { slotIndex, itemType: 0, itemNo: 0, ...item, amount, family, generic };
  });
}

const isChemicalSlot = ({ generic, family }: CraftIngredient): boolean => generic && family === CHEMICAL_FAMILY;

const chemicalAllowed = (grade: number, chemical: number): boolean => grade <= (GEM_CHEM_MAX_GRADE[chemical] ?? grade);

function itemQualifies(ingredient: CraftIngredient, { itemType, itemNo }: ItemKind): boolean {
  if (!ingredient.generic) return itemType === ingredient.itemType && itemNo === ingredient.itemNo;
  if (itemType === ITEMTYPE.NATURAL && !chemicalAllowed(ingredient.gemGrade ?? 0, itemNo)) return false;
  return getItemFamily(itemType, itemNo) === ingredient.family;
}

export const stackQty = ({ itemType, quantity }: PlacedItem): number => (ITMSTACKABLE[itemType] && quantity) || 1;

/** Of equal ones, the first. */
function largestStack(ingredient: CraftIngredient, items: readonly PlacedItem[]): PlacedItem | null {
  let best: PlacedItem | null = null;
  for (const item of items) {
    if (item.location !== ITEMLOC.INVENTORY || (best && stackQty(item) <= stackQty(best))) continue;
    if (itemQualifies(ingredient, item)) best = item;
  }
  return best;
}

/** What can be made, and of what. The server goes by the same rules; without their tables nothing can. */
export const CraftData = {
  ...requireTables('item_data', 'list_product'),
  CHEMICAL_FAMILY,
  /** Each point of quality that a chemical lies below the top adds a step to the chance of failure. */
  CHEM_TOP_QUALITY: 34,
  CHEM_QUALITY_STEP: 3,
  GEM_CHEM_MAX_GRADE,
  PROTECT_AMULET,
  PROTECT_CRYSTAL,
  CRAFT_NPC_TYPES,

  isCraftNpc: (npcType: number): boolean => CRAFT_NPC_TYPES.includes(npcType),
  isBlockedRecipe,
  /** In the order of the tables. */
  getCraftableList,
  getItemFamily,
  getFamilyMembers: (family: number): readonly ItemKind[] => (family && getFamilies().get(family)) || [],
  getIngredients,
  /** From 1 to 9; 0 for all that isn't a graded gem. */
  gemGrade,
  chemicalAllowed,
  isChemicalSlot,
  /** Whatever the size of its stack. */
  itemQualifies,

  /** A product's ingredients, its chemical bound to the grade of the gem that it is. */
  ingredientsOf({ itemType, itemNo, recipeRow }: CraftRecipe): CraftIngredient[] {
    return getIngredients(recipeRow).map((each) =>
      isChemicalSlot(each) ? { ...each, gemGrade: gemGrade(itemType, itemNo) } : each,
    );
  },

  /** The material that burns instead of all others when the making fails; 0 for none. */
  protectionItemFor(itemType: number, itemNo: number): number {
    const grade = gemGrade(itemType, itemNo);
    if (isEquipment(itemType) || grade === AMULET_GEM_GRADE) return PROTECT_AMULET;
    return grade > 0 && grade < AMULET_GEM_GRADE ? PROTECT_CRYSTAL : 0;
  },

  /** A request names one slot for each ingredient, so one stack of the bag must pay for it alone. */
  findMatch(ingredient: CraftIngredient, items: readonly PlacedItem[]): PlacedItem | null {
    const stack = largestStack(ingredient, items);
    return stack && stackQty(stack) >= ingredient.amount ? stack : null;
  },

  /** The largest stack, never a sum. */
  ownedQty(ingredient: CraftIngredient, items: readonly PlacedItem[]): number {
    const stack = largestStack(ingredient, items);
    return stack ? stackQty(stack) : 0;
  },
} as const;

/** So many of exactly this item, for asking the bag. */
export function exactly({ itemType, itemNo }: ItemKind, amount = 1): CraftIngredient {
  return { slotIndex: 0, itemType, itemNo, amount, generic: false, family: 0 };
}

declare global {
  var CraftData: typeof import('./CraftData').CraftData;
}
globalThis.CraftData = CraftData;
