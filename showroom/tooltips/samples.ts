/*
 * Describes items for the tooltip page: a handful in telling conditions, and the filled rows of
 * the item tables. Both lists are made by piece, which starts from a whole, appraised item. They
 * are functions, so the tables are read when they are called and not at import; item_data must be
 * loaded by then, which TooltipsState sees to in prepare.
 */
import { ITEM_LIFESPAN_MAX, ITEMTYPE } from '#src/constants/items';
import { isGemRow } from '#src/gamedata/craft/isGemRow';
import type { DescribedItem } from '#src/helpers/tooltips/itemRuntime';
import { EQUIP_DATA, ITEM_DATA } from '#src/loaders/columns';
import type { DataTable } from '#src/loaders/tables/DataTable';

const { WEAPON, ARMOR, SHIELD, BACK, SET, NATURAL, RIDE_PART, GEM } = ITEMTYPE;

/** The numbers of the rows that are filled. */
export function namedRows(table: DataTable): number[] {
  // The numbers are those of the table, gaps included: with row 2 unnamed, the result runs 1, 3,
  // 4. The name is looked up in the item tables' column whatever the table, so a table passed in
  // must keep its names there too.
  return Array.from({ length: table.rowCount }, (_, row) => row).filter((row) => table.row(row)[ITEM_DATA.NAME]);
}

/**
 * The particulars are spread last and so win over the defaults: { lifespan: 0 } breaks a piece
 * that would otherwise have its full life.
 */
function piece(itemType: number, itemNo: number, particulars: Partial<DescribedItem> = {}): DescribedItem {
  // A missing row or cell counts as durability 0.
  const durability = Number(GDM.getNow('item_data').getData(itemType, itemNo)?.[EQUIP_DATA.DURABILITY] ?? 0);
  return { itemType, itemNo, quantity: 1, appraised: true, lifespan: ITEM_LIFESPAN_MAX, durability, ...particulars };
}

/** What can become of a piece, by the word under its slot. */
export const tellingItems = (): Record<string, DescribedItem> => ({
  plain: piece(WEAPON, 3),
  refined: piece(WEAPON, 3, { refine: 7 * 16 }),
  'with gem': piece(WEAPON, 6, { refine: 12 * 16, socketed: true, gem: 302 }),
  drilled: piece(SHIELD, 2, { socketed: true }),
  'sub stat': piece(ARMOR, 2, { statsOpt: 1 }),
  broken: piece(WEAPON, 5, { lifespan: 0 }),
  unknown: piece(WEAPON, 8, { appraised: false }),
  soldiers: piece(ARMOR, 3, { refine: 9 * 16, socketed: true, gem: 311 }),
  bound: piece(BACK, 2),
  costume: piece(SET, 1),
  women: piece(SET, 2),
  stack: piece(NATURAL, 11, { quantity: 999 }),
  'half full': piece(RIDE_PART, 2, { lifespan: 50 }),
});

export function allItems(): DescribedItem[] {
  // Object.entries turns the type numbers into strings, hence the Number(type) before they are
  // compared or stored. In the gem table, a named row must also pass isGemRow; the other types
  // need just a name.
  return Object.entries(GDM.getNow('item_data').data).flatMap(([type, table]) =>
    namedRows(table!)
      .filter((row) => Number(type) !== GEM || isGemRow(row))
      .map((row) => piece(Number(type), row)),
  );
}
