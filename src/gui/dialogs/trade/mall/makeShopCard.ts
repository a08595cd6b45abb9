/*
 * Turns a catalogue entry into a card with a way to pay in Diamonds and, where it has a reward
 * price, in Reward Points. Room, balances and allowance are read once, when the card is made, so a
 * card is a snapshot that ShopTab replaces on a repaint. A payment that can't succeed gets a
 * button that tells why, and the others lead to askToBuy(), which puts the question and sends.
 */
import { newItem } from '#src/gamedata/bag/items/newItem';
import type { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { boxContents, hasCap, MALL_CURRENCY, type MallEntry } from '#src/gamedata/trade/mall/mallRules';
import { priceText } from '#src/gamedata/trade/priceText';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import { createElement, createText } from '#src/platform/dom';
import { canPreviewMallItem, mallPreviewVerb, mallTypeName, nameOrNumber } from '../fitting/mallEntries';
import { cardButton } from '../shelves/shelfParts';
import { askToBuy } from './askToBuy';

const { DIAMONDS, REWARD_POINTS } = MALL_CURRENCY;
const STORAGE_FULL = 'Your Item Mall storage is full.';
/**
 * From long to short, as timeUntil() takes the first unit that fits.
 */
const TIME_UNITS = [
  [86_400, 'd'],
  [3600, 'h'],
  [60, 'm'],
] as const;

/** A row of the catalogue with a button for each currency that it takes. It refuses what it can see will fail. */
export function makeShopCard(mall: ItemMallData, entry: MallEntry): ItemCard {
  const takesStars = Boolean(ui.ACHIEVEMENTS_ENABLED) && entry.rewardPrice > 0;
  const isSpent = takesStars && mall.isCapSpent(entry);
  const diamondsPay = mall.points >= entry.price;
  const starsPay = takesStars && !isSpent && mall.rewardPoints >= entry.rewardPrice;
  const hasRoom = mall.freeSlotCount() > 0;
  const pieces = boxContents(entry).length;
  // The card itself and the fitting room have one way to buy, which takes Reward Points if they
  // suffice and Diamonds otherwise.
  const buy = () => askToBuy(mall, entry, starsPay ? REWARD_POINTS : DIAMONDS);

  const card = new ItemCard({
    item: newItem(entry.itemType, entry.itemNo, Math.max(1, entry.quantity)),
    name: nameOrNumber(entry),
    sub: kindLine(entry),
    badge: pieces > 0 ? `${pieces}pc` : undefined,
    meta: prices(entry, takesStars, isSpent),
    action: buy,
  });
  if (pieces > 0) card._element.classList.replace('cat-use', 'cat-armour');
  // The card is locked only if no currency will do. With 20 Diamonds against a price of 100 but 60
  // Reward Points against 50, it stays open and only the Diamonds button refuses.
  if (!hasRoom) card.setLock(true, 'Storage full');
  else if (!diamondsPay && !starsPay) card.setLock(true, isSpent ? 'Allowance spent' : 'Not enough');

  const addBuyButton = (className: string, label: string, refusal: string | null, action: () => void) =>
    card.actions.append(
      refusal ? refusingButton(card, className, label, refusal) : cardButton(className, label, action),
    );
  // Gives the reason for a refusal, or null for a button that works. Full storage comes first,
  // since no balance helps against it.
  const unless = (pays: boolean, shortfall: string) => (hasRoom ? (pays ? null : shortfall) : STORAGE_FULL);

  if (canPreviewMallItem(entry)) {
    card.actions.append(cardButton('black preview', mallPreviewVerb(entry), () => ui.fittingRoomDialog(entry, buy)));
  }
  const noDiamonds = unless(diamondsPay, 'You do not have enough Diamonds.');
  addBuyButton('for-diamonds', takesStars ? 'Buy ◆' : 'Buy', noDiamonds, () => askToBuy(mall, entry, DIAMONDS));
  if (takesStars) {
    const noStars = unless(starsPay, isSpent ? spentLine(entry) : 'You do not have enough Reward Points.');
    addBuyButton('for-stars', 'Buy ★', noStars, () => askToBuy(mall, entry, REWARD_POINTS));
  }
  return card;
}

function kindLine(entry: MallEntry): string {
  const { itemType, itemNo, quantity } = entry;
  const pieces = boxContents(entry).length;
  const single = PetItems.isWearItem(itemType, itemNo) ? PetItems.typeName(itemNo) : mallTypeName(itemType);
  const kind = pieces > 0 ? `Set box -- ${pieces} pieces` : single;
  // A bundle of 1 yields false here and is dropped, while a box of 5 pieces sold in twos reads
  // "Set box -- 5 pieces -- bundle of 2".
  return [kind, quantity > 1 && `bundle of ${quantity}`].filter(Boolean).join(' -- ');
}

function prices(entry: MallEntry, takesStars: boolean, isSpent: boolean): HTMLElement {
  const line = createElement('div', 'prices');
  line.append(
    entry.price > 0
      ? createText('span', 'price in-diamonds', priceText(entry.price, true))
      : createText('span', 'price free', 'Free'),
  );
  if (!takesStars) return line;
  const stars = createText('span', 'price in-stars', `${entry.rewardPrice.toLocaleString()} ★`);
  // Shown only once the allowance is spent; before that the number left takes its place. Without a
  // reset time there is nothing to count down to.
  const refill = entry.capResetAt ? `resets in ${timeUntil(entry.capResetAt)}` : 'limit reached';
  if (hasCap(entry)) stars.append(createText('span', 'allowance', ` (${isSpent ? refill : `${entry.capLeft} left`})`));
  line.append(stars);
  return line;
}

const spentLine = ({ capResetAt }: MallEntry): string =>
  `You have used this week's Reward Point allowance for these${capResetAt ? ` -- it resets in ${timeUntil(capResetAt)}` : ''}.`;

function timeUntil(unixTime: number): string {
  // Both times are in whole seconds. 90,000 seconds ahead gives "1d" and 7,199 gives "1h", since
  // parts of a unit are cut off. Less than a minute, or a time already past, fits no unit and
  // becomes "soon".
  const seconds = unixTime - Math.floor(Date.now() / 1000);
  const unit = TIME_UNITS.find(([length]) => seconds >= length);
  return unit ? `${Math.floor(seconds / unit[0])}${unit[1]}` : 'soon';
}

/**
 * It stays clickable, unlike a disabled button, so that the player can learn the reason from the
 * chat.
 */
function refusingButton(card: ItemCard, className: string, label: string, refusal: string): HTMLElement {
  const button = createText('div', `button refusing ${className}`, label);
  button.addEventListener('click', () => {
    ui.replayAnimation(card._element, 'shake');
    GCM.system(refusal);
  });
  return button;
}
