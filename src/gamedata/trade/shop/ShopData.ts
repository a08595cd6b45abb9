import { NPC_DATA } from '#src/loaders/columns';
import type { DataTable } from '#src/loaders/tables/DataTable';
import { decodeItemCell } from '../../bag/items/decodeItemCell';

/** A purchase names it by its tab and its place there. */
export interface StockEntry {
  tabId: number;
  itemId: number;
  itemType: number;
  itemNo: number;
}

/** The columns of the NPC table that name rows of the table of stocks. */
const NPC_STORE_TABS = [0, 1, 2, 3].map((tabId) => NPC_DATA.STORE_TABS + tabId);
const FIRST_ITEM_COLUMN = 2;
const ITEMS_PER_TAB = 48;

/** The smiths. */
const REPAIR_NPC_TYPES: readonly number[] = [1008, 1093, 1034, 1062, 1181, 1223, 1129, 1247, 2114, 2127];
const REFINE_NPC_TYPES: readonly number[] = [...REPAIR_NPC_TYPES];
const STORAGE_NPC_TYPES: readonly number[] = [1128, 1042, 1089, 1180, 1222, 2113, 4055, 1030];

const rowOf = (table: DataTable | null, index: number): readonly string[] =>
  table && Number.isInteger(index) && index >= 0 && index < table.rowCount ? table.row(index) : [];

/** By tab, then by place; empty while the tables are on their way. */
function getStock(npcType: number): StockEntry[] {
  const npc = rowOf(GDM.getIfLoaded('list_npc'), npcType);
  return NPC_STORE_TABS.flatMap((column, tabId) => {
    const storeId = Number.parseInt(npc[column], 10);
    const store = storeId > 0 ? rowOf(GDM.getIfLoaded('list_sell'), storeId) : [];
    return store.slice(FIRST_ITEM_COLUMN, FIRST_ITEM_COLUMN + ITEMS_PER_TAB).flatMap((cell, itemId) => {
      const kind = decodeItemCell(cell);
      return kind ? [{ tabId, itemId, ...kind }] : [];
    });
  });
}

/** What a type of NPC sells, and which services it offers. The zone server asks the same. */
export const ShopData = {
  NPC_STORE_TABS,
  REPAIR_NPC_TYPES,
  REFINE_NPC_TYPES,
  STORAGE_NPC_TYPES,
  getStock,
  hasStock: (npcType: number): boolean => getStock(npcType).length > 0,
  isRepairNpc: (npcType: number): boolean => REPAIR_NPC_TYPES.includes(npcType),
  isRefineNpc: (npcType: number): boolean => REFINE_NPC_TYPES.includes(npcType),
  isDisassembleNpc: (npcType: number): boolean => REFINE_NPC_TYPES.includes(npcType),
  isStorageNpc: (npcType: number): boolean => STORAGE_NPC_TYPES.includes(npcType),
} as const;

declare global {
  var ShopData: typeof import('./ShopData').ShopData;
}
globalThis.ShopData = ShopData;
