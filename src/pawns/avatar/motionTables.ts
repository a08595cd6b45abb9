/** From what an avatar does, holds and is to the file of its motion. */
import { MOTION_TABLE } from '../../constants/avatar';
import { ITEMTYPE } from '../../constants/items';
import { itemCells } from '../../gamedata/bag/items/itemCells';
import { WEAPON_DATA } from '../../loaders/columns';
import type { DataTable } from '../../loaders/tables/DataTable';

/** Columns of the motion-type table. */
export const WEAPON_MOTION_UNARMED = 0;
export const WEAPON_MOTION_DEFAULT = 1;

/** The column of each class of weapon. */
export const WEAPON_MOTION_TYPES: Readonly<Record<number, number | undefined>> = {
  211: 1, // one-handed sword or mace
  212: 3, // tool
  221: 5, // two-handed sword
  222: 6, // spear
  223: 8, // two-handed axe
  231: 10, // bow
  232: 12, // gun
  233: 9, // launcher
  241: 14, // staff
  242: 15, // wand
  251: 16, // katar
  252: 16, // dual swords
  271: 11, // crossbow
};

/** The column for a weapon; unknown while the weapons' table is missing. */
export function weaponMotionTypeOf(weaponNo?: number | null): number | undefined {
  if (!weaponNo) return WEAPON_MOTION_UNARMED;
  const weapons = GDM.getIfLoaded('item_data')?.data[ITEMTYPE.WEAPON];
  if (!weapons) return undefined;
  if (weaponNo < 0 || weaponNo >= weapons.rowCount) return WEAPON_MOTION_UNARMED;
  return WEAPON_MOTION_TYPES[itemCells(ITEMTYPE.WEAPON, weaponNo)?.[WEAPON_DATA.TYPE] ?? 0] ?? WEAPON_MOTION_DEFAULT;
}

/** A row of the motion table; not a number where the cell is empty. */
export function motionRow(types: DataTable, motionIdx: number, weaponMotionType: number): number {
  return Number.parseInt(types.item(motionIdx, weaponMotionType), 10);
}

/** Empty where the row names none. */
export function motionFile(motions: DataTable, row: number, gender: number): string {
  if (!(row >= 0 && row < motions.rowCount)) return '';
  return (gender === 1 && motions.item(row, MOTION_TABLE.FEMALE_MOTION)) || motions.item(row, MOTION_TABLE.MALE_MOTION);
}

/** The file of a motion that is the same whatever is in the hands; empty if the tables lack it, or aren't there yet. */
export function maleMotionPath(motionIdx: number): string {
  const types = GDM.getIfLoaded('char_motiontypes');
  const motions = GDM.getIfLoaded('char_motions');
  if (!types || !motions || motionIdx >= types.rowCount) return '';
  const row = motionRow(types, motionIdx, WEAPON_MOTION_UNARMED);
  return row > 0 ? motionFile(motions, row, 0) : '';
}
