import { ITEMTYPE } from '../../constants/items';
import type { Item } from '../../net/packets/values/packedItem';
import { newItem } from '../bag/items/newItem';
import { PetCosmetics } from './PetCosmetics';

const SLOT = { ...PetCosmetics.SLOT, OUTFIT: 4 } as const;
const SLOT_NAMES: Readonly<Record<number, string>> = { ...PetCosmetics.SLOT_NAMES, [SLOT.OUTFIT]: 'Outfit' };
/** By slot. */
const TYPE_NAMES = ['Pet Item', 'Pet Headwear', 'Pet Back Item', 'Pet Accessory', 'Pet Outfit'];

const ACCE_FIRST = 1565;
const ACCE_COUNT = PetCosmetics.ACCESSORIES.length;
const CLOTH_FIRST = ACCE_FIRST + ACCE_COUNT;
const CLOTH_COUNT = PetCosmetics.CLOTHES.length;
const LAST = CLOTH_FIRST + CLOTH_COUNT - 1;

/** A pet's looks as use items: in the bag a look is an item, on the pet an id in one of four slots. */
export const PetItems = {
  SLOT,
  SLOT_NAMES,
  ACCE_FIRST,
  ACCE_COUNT,
  CLOTH_FIRST,
  CLOTH_COUNT,
  LAST,

  isWearItem: (itemType: number, itemNo: number): boolean => itemType === ITEMTYPE.USE && PetItems.slotFor(itemNo) > 0,

  /** From 1 to 4; 0 for what is no pet item. */
  slotFor(itemNo: number): number {
    if (itemNo >= CLOTH_FIRST) return itemNo <= LAST ? SLOT.OUTFIT : 0;
    return PetCosmetics.accessory(PetItems.lookFor(itemNo))?.slot ?? 0;
  },

  /** The id under which a pet item is worn. */
  lookFor: (itemNo: number): number => itemNo - (itemNo >= CLOTH_FIRST ? CLOTH_FIRST : ACCE_FIRST) + 1,

  /** What a pet wears once it has put the item on. */
  wornWith: (worn: readonly number[], itemNo: number): number[] =>
    Object.values(SLOT).map((slot) =>
      slot === PetItems.slotFor(itemNo) ? PetItems.lookFor(itemNo) : (worn[slot - 1] ?? 0),
    ),

  /** The number of the item that a worn look comes back as; 0 for none. */
  itemForWorn: (slot: number, id: number): number => id && (slot === SLOT.OUTFIT ? CLOTH_FIRST : ACCE_FIRST) + id - 1,

  /** The same as a record, for a slot to draw. */
  wornItem: (slot: number, id: number): Item | null =>
    id ? newItem(ITEMTYPE.USE, PetItems.itemForWorn(slot, id)) : null,

  typeName: (itemNo: number): string => TYPE_NAMES[PetItems.slotFor(itemNo)],
};

declare global {
  var PetItems: typeof import('./PetItems').PetItems;
}
globalThis.PetItems = PetItems;
