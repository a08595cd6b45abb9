/** What an offer is called, and what of it the fitting room can show. Shops, prize lists and rewards all ask here. */

import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE, ITMPARTTOVISPART, ITMTYPETOPART, SET_VISUAL_FLAG } from '#src/constants/items';
import { fullSetFits } from '#src/gamedata/bag/items/fullSets';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { CartData } from '#src/gamedata/pets/CartData';
import { boxContents, type MallEntry } from '#src/gamedata/trade/mall/mallRules';
import { CARD_KINDS } from '#src/gui/widgets/items/ItemCard';
import type { ItemKind } from '#src/net/packets/values/packedItem';

/** An item, or a box with its pieces. */
export type Offer = ItemKind & Partial<Pick<MallEntry, 'isBox' | 'setItems'>>;

export interface PreviewCart {
  /** Item numbers by the cart's slots, 0 for an empty one. */
  parts: number[];
  family: number;
}

export const mallItemName = itemName;

/** The name, or the number for want of one. */
export const nameOrNumber = (item: ItemKind, word = 'Item '): string => itemName(item) || `${word}#${item.itemNo}`;

export const mallTypeName = (itemType: number): string =>
  itemType === ITEMTYPE.SHIELD ? 'Sub-Weapon' : (CARD_KINDS[itemType]?.name ?? '');

/** Item numbers by `AVTBODYPART`; null when nothing of it shows on the player. */
export function mallPreviewParts(offer: Offer): Record<number, number> | null {
  const contents = boxContents(offer);
  const parts: Record<number, number> = {};
  for (const { itemType, itemNo } of contents.length > 0 ? contents : [offer]) {
    const part: number | undefined = ITMPARTTOVISPART[ITMTYPETOPART[itemType]];
    if (part !== undefined) parts[part] = itemNo;
    else if (itemType === ITEMTYPE.SET && fullSetFits(itemType, itemNo, MC!.gender)) {
      parts[AVTBODYPART.Body] = itemNo | SET_VISUAL_FLAG;
    }
  }
  return Object.keys(parts).length > 0 ? parts : null;
}

/** The creature that a whistle calls, as a row of the NPC table; else 0. */
export const mallPreviewMount = ({ itemType, itemNo }: Offer): number =>
  itemType === ITEMTYPE.USE ? MountData.npcForItem(itemNo) : 0;

export const mallPreviewPetItem = ({ itemType, itemNo }: Offer): number =>
  PetItems.isWearItem(itemType, itemNo) ? itemNo : 0;

/** Of a box that holds cart parts alone, a frame among them. */
export function mallPreviewCart(offer: Offer): PreviewCart | null {
  const parts = CartData.SLOT_NAMES.map(() => 0);
  for (const { itemType, itemNo } of boxContents(offer)) {
    if (itemType !== ITEMTYPE.RIDE_PART) return null;
    const slot = CartData.slotForPart(itemNo);
    if (slot in parts) parts[slot] = itemNo;
  }
  const frame = parts[CartData.SLOT.FRAME];
  return frame ? { parts, family: CartData.partType(frame) } : null;
}

export const canPreviewMallItem = (offer: Offer): boolean =>
  Boolean(mallPreviewParts(offer) || mallPreviewMount(offer) || mallPreviewPetItem(offer) || mallPreviewCart(offer));

export const mallPreviewVerb = (offer: Offer): string => (mallPreviewParts(offer) ? 'Try On' : 'Preview');

const entryFunctions = {
  mallItemName,
  mallTypeName,
  canPreviewMallItem,
  mallPreviewVerb,
  mallPreviewParts,
  mallPreviewMount,
  mallPreviewPetItem,
  mallPreviewCart,
};
type EntryFunctions = typeof entryFunctions;

declare global {
  interface UI extends EntryFunctions {}
}
Object.assign(ui, entryFunctions);
