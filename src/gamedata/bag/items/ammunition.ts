import { ITEMTYPE, WPNTYPE } from '#src/constants/items';
import { AMMO_TYPE, NATURAL_DATA } from '#src/loaders/columns';
import type { ItemKind } from '#src/net/packets/values/packedItem';
import { itemCells } from './itemCells';

/** The channel that each family of ammunition is loaded into. */
const AMMO_SLOT_FOR_NATURAL_TYPE: Readonly<Record<number, number>> = {
  [AMMO_TYPE.ARROW]: 0,
  [AMMO_TYPE.BULLET]: 1,
  [AMMO_TYPE.SHELL]: 2,
};

/** The channel that each class of weapon shoots from. */
const AMMO_SLOT_FOR_WEAPON_CLASS: Readonly<Record<number, number>> = {
  [WPNTYPE.BOW]: 0,
  [WPNTYPE.CROSSBOW]: 0,
  [WPNTYPE.GUN]: 1,
  [WPNTYPE.DUAL_GUN]: 1,
  [WPNTYPE.LAUNCHER]: 2,
};

/** -1 for a weapon that takes none. */
export const ammoSlotForWeaponClass = (weaponClass: number): number => AMMO_SLOT_FOR_WEAPON_CLASS[weaponClass] ?? -1;

const rowOf = (materialNo: number) => (materialNo > 0 ? itemCells(ITEMTYPE.NATURAL, materialNo) : null);

/** -1 for a material that nobody shoots with. */
export function ammoSlotForItemNo(materialNo: number): number {
  return AMMO_SLOT_FOR_NATURAL_TYPE[rowOf(materialNo)?.[NATURAL_DATA.TYPE] ?? 0] ?? -1;
}

export const ammoSlotForItem = ({ itemType, itemNo }: ItemKind): number =>
  itemType === ITEMTYPE.NATURAL ? ammoSlotForItemNo(itemNo) : -1;

/** The row of the effect list that draws the projectile; -1 for none. */
export function ammoListEffectRow(materialNo: number): number {
  const effect = rowOf(materialNo)?.[NATURAL_DATA.EFFECT] ?? 0;
  return effect > 0 ? effect : -1;
}
