import { cellNumbers } from '#src/loaders/tables/cellNumbers';

/** An item's row in numbers; null while the tables are on their way, and for an item that they lack. */
export function itemCells(itemType: number, itemNo: number): readonly number[] | null {
  const row = GDM.getIfLoaded('item_data')?.getData(itemType, itemNo);
  return row ? cellNumbers(row) : null;
}
