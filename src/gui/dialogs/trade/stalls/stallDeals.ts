/** Buying from the stall that is being browsed, and selling to it. */
import { isSameItem } from '#src/gamedata/bag/items/isSameItem';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { GemData } from '#src/gamedata/craft/GemData';
import { gradeOf } from '#src/gamedata/craft/pieceFigures';
import { priceHtml } from '#src/gamedata/trade/priceText';
import { pickToSell, TAX_PCT } from '#src/gamedata/trade/stalls/stallRules';
import type { VendShopData } from '#src/gamedata/trade/stalls/VendShopData';
import type { StallEntry } from '#src/net/packets/game/trade/stalls';
import type { Item } from '#src/net/packets/values/packedItem';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { askCount, askYesNo, mostOf } from '../../questions/askCount';

/**
 * Both deals need the item to compare and count, so entries without one have to be filtered out
 * before they get here.
 */
export type Offer = StallEntry & { item: Item };

/**
 * A deal in ruridu names no price, and the owner may reopen with others while a question is open. So the offer is taken
 * as it stands when asking; the result finds it again, if the stall still makes it.
 */
function remember(stall: VendShopData, list: 'selling' | 'buying', { index, item, price }: Offer): () => Item | null {
  // Copied out now, since the stall object is live and may hold another owner or currency by the
  // time of the answer.
  const { vendorIdx, diamond } = stall;
  return () => {
    const isSameStall = stall.isBrowsing(vendorIdx) && stall.diamond === diamond;
    const now = isSameStall ? stall[list].find((entry) => entry.index === index) : undefined;
    // Index, price and item must all match. What goes back is the item as the stall lists it now,
    // so that the callers can cap the count by what is left.
    if (now?.item && now.price === price && isSameItem(now.item, item)) return now.item;
    GCM.system('That offer no longer stands.');
    return null;
  };
}

export function buyFromStall({ vendShop }: MyCharacter, offer: Offer): void {
  const { vendorIdx, diamond } = vendShop;
  const findAgain = remember(vendShop, 'selling', offer);
  const buy = (count: number) => {
    const left = findAgain();
    // If 10 were asked for and 4 are left, 4 are bought. A Diamond deal also names the price that
    // the player agreed to; a Ruridu deal sends 0 in its place.
    if (left) netGame?.buyFromShop(vendorIdx, offer.index, Math.min(count, mostOf(left)), diamond ? offer.price : 0);
  };
  const price = priceHtml(offer.price, diamond);
  const max = mostOf(offer.item);
  const message = `How many do you want to buy? (${price} each)`;
  if (max > 1) askCount({ message, verb: 'Buy', max, value: 1, markup: true }, buy);
  else askYesNo(`Buy this item for ${price}?`, () => buy(1), { markup: true });
}

export function sellToStall({ vendShop, inventory }: MyCharacter, offer: Offer): void {
  const { vendorIdx, diamond } = vendShop;
  // The piece is chosen before the question, so that its particulars can be shown; after the
  // answer this same piece is looked for, not another like it.
  const own = pickToSell(inventory.inBag(), offer.item, diamond);
  if (!own) {
    GCM.system('You have none of that item to sell.');
    return;
  }
  const findAgain = remember(vendShop, 'buying', offer);
  const sell = (wish: number) => {
    const wanted = findAgain();
    // If the offer is gone, findAgain() has already told the player and the bag isn't searched. If
    // the player's own piece is gone, the deal ends without a message.
    const there = wanted && inventory.findAgain(own);
    if (!there) return;
    // The smallest of three limits counts: with a wish of 10, a stall that wants 6 and 8 in the
    // bag, 6 are sold.
    const count = Math.min(wish, mostOf(wanted), mostOf(there));
    netGame?.sellToShop(vendorIdx, inventory.indexOf(own), offer.index, count, diamond ? offer.price : 0);
  };
  const price = priceHtml(offer.price, diamond);
  const taxNote = diamond ? ` You receive it less ${TAX_PCT}% tax.` : '';
  const max = Math.min(mostOf(own), mostOf(offer.item));
  const message = `How many do you want to sell? (${price} each)${taxNote}`;
  // The particulars go into the question about a single piece, where they make plain which one
  // would be given away.
  if (max > 1) askCount({ message, verb: 'Sell', max, markup: true }, sell);
  else askYesNo(`Sell this item for ${price}?${taxNote}${particularsOf(own)}`, () => sell(1), { markup: true });
}

/** The stall shows its own sample, and pays no more for a better piece. */
function particularsOf(item: Item): string {
  // A piece with neither grade nor gem adds nothing to the question.
  const grade = gradeOf(item.refine);
  if (!grade && !item.gem) return '';
  const gem = item.gem ? ` with ${GemData.getName(item.gem) || 'a gem'}` : '';
  // Name, grade and gem are joined first and escaped together, as the question is shown as markup.
  // A gem without a known name reads "a gem".
  return `\nYours: <b>${ui.escapeHtml(`${itemName(item)}${grade ? ` +${grade}` : ''}${gem}`)}</b>`;
}
