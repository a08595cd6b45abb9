import { FLAG_ING_TO_ING, ING_TO_STB } from '#src/gamedata/combat/statusFlags';
import { STATUS } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';

/** The icons of a member's statuses, in the order of their flags. A party is told the low word only. */
export function decodePartyBuffIcons(bits: number): { iconIdx: number; isDebuff: boolean }[] {
  const table = GDM.getIfLoaded('list_status');
  if (!table) return [];
  return [...FLAG_ING_TO_ING].flatMap(([flag, ing]) => {
    const row = ING_TO_STB[ing];
    if (!(flag.lo & bits) || !row || row >= table.rowCount) return [];
    const cells = cellNumbers(table.row(row));
    return { iconIdx: cells[STATUS.ICON] || 0, isDebuff: cells[STATUS.IS_DEBUFF] === 1 };
  });
}
