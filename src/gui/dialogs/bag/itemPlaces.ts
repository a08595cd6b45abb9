import { COSTUMESLOT, ITEMLOC } from '#src/constants/items';

export interface ItemPlace {
  location: number;
  slotNo: number;
}

/** How the cells of each space are called as drop targets: by a prefix and a number. The bag's count from 1. */
const SPACES = [
  { location: ITEMLOC.INVENTORY, prefix: 'inventory-slot-', first: 1 },
  { location: ITEMLOC.EQUIPPED_EQUIP, prefix: 'equip-slot-', first: 0 },
  { location: ITEMLOC.EQUIPPED_AMMO, prefix: 'ammo-slot-', first: 0 },
  { location: ITEMLOC.EQUIPPED_COSTUME, prefix: 'costume-slot-', first: 0 },
  { location: ITEMLOC.EQUIPPED_PAT, prefix: 'pat-slot-', first: 0 },
] as const;

/** From head to foot, and the set that covers all. */
export const COSTUME_DISPLAY_ORDER = [
  COSTUMESLOT.FACE_ITEM,
  COSTUMESLOT.HELMET,
  COSTUMESLOT.ARMOR,
  COSTUMESLOT.ARMS,
  COSTUMESLOT.BOOTS,
  COSTUMESLOT.BACK,
  COSTUMESLOT.SET,
] as const;

export function nameOfPlace(location: number, slotNo: number): string {
  const { prefix, first } = SPACES.find((space) => space.location === location)!;
  return prefix + (slotNo + first);
}

export function getItemLocationFromName(name: string): ItemPlace | null {
  for (const { location, prefix, first } of SPACES) {
    const digits = name.match(`${prefix}(\\d+)`)?.[1];
    if (digits) return { location, slotNo: Number(digits) - first };
  }
  return null;
}
