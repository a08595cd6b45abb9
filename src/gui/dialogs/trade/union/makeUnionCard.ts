/*
 * Makes the card for one entry of the union's stock and carries a purchase from its button to the
 * server. The Buy button and the fitting room share one callback, which picks the question: a
 * claim for free goods, a count for stackable ones, a yes or no for the rest. The answers lead to
 * the same send, which first checks the entry against the present catalogue.
 */
import { ITMSTACKABLE, MAX_STACK_SIZE } from '#src/constants/items';
import { newItem } from '#src/gamedata/bag/items/newItem';
import type { UnionEntry, UnionShopData } from '#src/gamedata/trade/union/UnionShopData';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import { askInZone } from '#src/helpers/dispatch/questions';
import { createText } from '#src/platform/dom';
import { askCount } from '../../questions/askCount';
import { canPreviewMallItem, mallTypeName, nameOrNumber } from '../fitting/mallEntries';
import { cardButton, isStillOnSale } from '../shelves/shelfParts';
import { unionLevelOf } from './unionShelves';

/** A row of the union's stock, locked while the tickets don't reach. */
export function makeUnionCard(shop: UnionShopData, entry: UnionEntry): ItemCard {
  const { itemType, itemNo, price } = entry;
  const level = unionLevelOf(entry);
  const priceText = price > 0 ? `${price.toLocaleString()} UT` : 'Free';
  const buy = () => askToBuy(shop, entry);
  const card = new ItemCard({
    item: newItem(itemType, itemNo),
    name: nameOrNumber(entry),
    sub: [mallTypeName(itemType), level && `Lv ${level}`].filter(Boolean).join(' -- '),
    meta: createText('div', price > 0 ? 'price in-tickets' : 'price free', priceText),
    verb: 'Buy',
    action: buy,
  });
  // The points are read once, when the card is made. The lock follows later changes because the
  // dialog makes new cards whenever the shop changes.
  if (price > shop.points) card.setLock(true, 'Not enough tickets');
  if (canPreviewMallItem(entry)) {
    // In words, or the room would put a Diamond beside the price.
    card.actions.prepend(
      cardButton('black preview', 'Try On', () => ui.fittingRoomDialog({ ...entry, priceText }, buy)),
    );
  }
  return card;
}

function askToBuy(shop: UnionShopData, entry: UnionEntry): void {
  const { price } = entry;
  const name = nameOrNumber(entry);
  const tickets = `${price.toLocaleString()} union tickets`;
  // The catalogue may be replaced while the question is open, so the entry is checked when the
  // answer comes, not when the card is clicked.
  const send = (count: number) => isStillOnSale(entry, shop.catalog) && netGame?.unionShopBuy(entry.index, count);
  if (price <= 0) {
    askInZone(`Claim "${name}" for free?`, ['Claim', 'Cancel']).on('claim', () => send(1));
  } else if (ITMSTACKABLE[entry.itemType]) {
    // With 250 points at a price of 40, 6.25 is rounded down to 6, and one stack is the upper
    // limit. Free goods have left by the branch above, so the price is not zero here.
    const max = Math.min(MAX_STACK_SIZE, Math.floor(shop.points / price)) || 1;
    const message = `How many "${name}"?\n${tickets} each -- you can afford ${max.toLocaleString()}.`;
    askCount({ message, verb: 'Buy', max, value: 1 }, send);
  } else {
    const left = Math.max(0, shop.points - price).toLocaleString();
    askInZone(`Buy "${name}" for ${tickets}?\nYou would have ${left} left.`, ['Buy', 'Cancel']).on('buy', () =>
      send(1),
    );
  }
}
