/** What the wheel says and shows of a prize. */
import { itemName } from '#src/gamedata/bag/items/itemName';
import type { WheelPrize } from '#src/gamedata/fair/LuckySpinData';
import { PRIZE_POINTS, PRIZE_RUZE } from '#src/net/packets/game/fair/luckySpin';
import { artPicture, itemPicture } from '../prizes/prizePicture';

/**
 * Largest first, because `formatCompactAmount` takes the first size that fits.
 */
const UNITS = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/** The "200 pcs" of a label, which the card's large line tells already. */
const LEADING_COUNT = /^\s*[\d,.]+\s*(?:(?:x|pcs?)\b)?\s*/i;

/**
 * Prize types with their own art and name. A type that is not listed is treated as an item.
 */
const CURRENCIES: Record<number, { art: string; kind: string } | undefined> = {
  [PRIZE_RUZE]: { art: 'zivev', kind: 'ZIVEV' },
  [PRIZE_POINTS]: { art: 'points', kind: 'REWARD POINTS' },
};

export function formatCompactAmount(amount: number): string {
  const unit = UNITS.find(([size]) => amount >= size);
  if (!unit) return String(amount);
  const [size, suffix] = unit;
  // From ten units on the amount is rounded to whole units, below that to one decimal: 12,500
  // gives `13K` and 1,250 gives `1.3K`.
  return `${amount >= 10 * size ? Math.round(amount / size) : Math.round(amount / (size / 10)) / 10}${suffix}`;
}

/** The two lines on a wedge. */
export function wheelCopy(prize: WheelPrize): [value: string, kind: string] {
  if (LuckySpinData.isNothing(prize)) return ['TRY AGAIN', 'TOMORROW'];
  const amount = formatCompactAmount(prize.quantity);
  const currency = CURRENCIES[prize.itemType];
  if (currency) return [amount, currency.kind];
  // The prize's own label comes first, then the item's name, then its number.
  const name = prize.label || itemName(prize) || `ITEM #${prize.itemNo}`;
  // `200 pcs Potion` becomes `POTION`. A label that is nothing but a count would leave an empty
  // line, so `ITEM` stands in.
  return [`${amount} ${prize.quantity === 1 ? 'PC' : 'PCS'}`, name.replace(LEADING_COUNT, '').toUpperCase() || 'ITEM'];
}

/** The line on the result card. */
export function prizeLine(prize: WheelPrize): string {
  const name = !CURRENCIES[prize.itemType] && itemName(prize);
  // Currencies and items without a name both end here.
  if (!name) return LuckySpinData.prizeText(prize);
  return prize.quantity > 1 ? `${prize.quantity}x ${name}` : name;
}

export function prizeIcon(prize: WheelPrize, className: string): HTMLElement {
  // A blank is tested first, so its item type does not matter.
  const art = LuckySpinData.isNothing(prize) ? 'nothing' : CURRENCIES[prize.itemType]?.art;
  return art ? artPicture(art, className) : itemPicture(prize, className);
}
