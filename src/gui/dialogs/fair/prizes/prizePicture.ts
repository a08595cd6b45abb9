import './prizes.css';
import { ITEMTYPE } from '#src/constants/items';
import { createElement } from '#src/platform/dom';

interface Thing {
  itemType: number;
  itemNo: number;
}

/** Items with a large picture of their own: a bag's icon is a smudge at this size. */
const PRIZE_ART = [
  { art: 'pots', itemType: ITEMTYPE.USE, numbers: [7, 8, 9] },
  { art: 'lisent-na', itemType: ITEMTYPE.NATURAL, numbers: [527] },
  { art: 'lisent-au', itemType: ITEMTYPE.NATURAL, numbers: [529] },
  { art: 'red-powder', itemType: ITEMTYPE.NATURAL, numbers: [518] },
  { art: 'scarab', itemType: ITEMTYPE.NATURAL, numbers: [392] },
  { art: 'venurune', itemType: ITEMTYPE.NATURAL, numbers: [1002] },
];

/** One of the pictures that the style sheet knows. */
export const artPicture = (art: string, className: string): HTMLElement =>
  createElement('div', `prize-picture ${className} ${art}`);

/** An item's own art, else its icon, else an empty frame. */
export function itemPicture({ itemType, itemNo }: Thing, className: string): HTMLElement {
  const own = PRIZE_ART.find((row) => row.itemType === itemType && row.numbers.includes(itemNo));
  if (own) return artPicture(own.art, className);
  const frame = artPicture('item', className);
  frame.append(iconManager.getItemIcon({ itemType, itemNo, quantity: 1 }) ?? '');
  return frame;
}
