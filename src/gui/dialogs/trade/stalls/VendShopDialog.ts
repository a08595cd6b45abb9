/*
 * Shows the stall that the player is browsing, as cards for what it sells or for what it buys, and
 * passes a click on to stallDeals. The entries live in the player's vendShop, and each change of
 * it, the bag or the mall rebuilds all the cards and the balance. A timer checks the owner's
 * distance and closes the window when the owner is gone or too far off. Closing also ends the
 * browsing in the shared data.
 */
import { distanceBetween } from '#src/util/distanceBetween';
import './stalls.css';
import { VEND_SHOP_LEAVE_RANGE } from '#src/constants/distances';
import { priceHtml } from '#src/gamedata/trade/priceText';
import { pickToSell, TAX_PCT } from '#src/gamedata/trade/stalls/stallRules';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import { createElement } from '#src/platform/dom';
import { Counter } from '../Counter';
import { buyFromStall, type Offer, sellToStall } from './stallDeals';

ui.loadTemplateFile('vendshop');

const RANGE_POLL_MS = 250;
const DIAMOND_NOTE = `Prices are in Diamonds. Selling to this shop pays the price less ${TAX_PCT}% tax.`;

/** Another player's stall: what it sells, and what it buys. It lasts while that very owner is near. */
export class VendShopDialog extends Counter {
  readonly #player = MC!;
  readonly #stall = this.#player.vendShop;
  /**
   * Looked up once, when the window opens. The range check compares against this very object, so
   * that another character who turns up under the same index doesn't keep the window alive.
   */
  readonly #owner = GZM.findByServerObjectIdx(this.#stall.vendorIdx);
  readonly #modes = ui.radiogroup(this, '.modes')!;
  #cards: ItemCard[] = [];

  constructor() {
    super('vendshop');
    const { inventory, itemMall } = this.#player;
    const { diamond, vendorName } = this.#stall;
    this.setTitle(`${diamond ? 'Diamond Shop' : 'Shop'}: ${vendorName || '...'}`);
    Object.assign(this.find('.diamond-note'), { textContent: DIAMOND_NOTE, hidden: !diamond });
    this.#modes.on('itemclicked', () => this.update());
    for (const model of [this.#stall, inventory, itemMall]) this.listen(model, 'changed', () => this.update());
    this.listen(this.#stall, 'ended', () => this.close());
    // The balance comes with it.
    if (diamond && !itemMall.pointsKnown && ui.itemMallLevelOk()) netGame?.itemMallCatalog();

    this.update();
    this.center();
    // Checked four times a second, because walking away changes none of the models listened to
    // above.
    this.every(RANGE_POLL_MS, () => this.#isInRange() || this.close());
  }

  override close(): void {
    super.close();
    this.#stall.end();
  }

  update(): void {
    // The tabs speak from the visitor's side: buying shows what the stall sells, and selling shows
    // what it buys.
    const isBuying = this.#modes.index() === 0;
    const entries = isBuying ? this.#stall.selling : this.#stall.buying;
    // Entries without an item are dropped here, so the card makers below can count on one. If all
    // lack it, the empty note shows.
    const offers = entries.filter((entry): entry is Offer => entry.item !== null);
    for (const card of this.#cards) card.dispose();
    this.#cards = offers.map((offer) => (isBuying ? this.#makeForSale(offer) : this.#makeWanted(offer)));
    this.find('.item-cards').replaceChildren(...this.#cards.map((card) => card._element));
    const textContent = isBuying ? 'This shop has nothing for sale.' : 'This shop is not buying anything.';
    Object.assign(this.find('.empty-note'), { textContent, hidden: offers.length > 0 });

    const { inventory, itemMall } = this.#player;
    // The mall's points may not have come yet; until then dots stand in for the number, so that it
    // isn't taken for an empty balance.
    this.find('.balance').innerHTML = this.#stall.diamond
      ? `Your Diamonds: ${itemMall.pointsKnown ? priceHtml(itemMall.points, true) : '...'}`
      : `Your Ruridu: <span class="price">${inventory.balance().toLocaleString()}</span>`;
  }

  #makeForSale(offer: Offer): ItemCard {
    return this.#makeCard(offer, 'Buy', () => buyFromStall(this.#player, offer));
  }

  #makeWanted(offer: Offer): ItemCard {
    // Looks for a piece in the bag that would answer the offer. Without one the card says "You
    // have none" and gets the 'lacking' class, but it isn't locked for that: sellToStall picks
    // again on the click and tells the player.
    const own = pickToSell(this.#player.inventory.inBag(), offer.item, this.#stall.diamond);
    const sub = `You have ${own?.quantity ?? 'none'}`;
    const card = this.#makeCard(offer, 'Sell', () => sellToStall(this.#player, offer), sub);
    card._element.classList.toggle('lacking', !own);
    return card;
  }

  /** An offer whose price hasn't come yet can't be taken. */
  #makeCard({ item, price }: Offer, verb: string, action: () => void, sub?: string): ItemCard {
    const meta = createElement('div', 'price');
    meta.innerHTML = price > 0 ? priceHtml(price, this.#stall.diamond) : '--';
    const card = new ItemCard({ item, sub, meta, verb, action });
    // A price of 0 means here that it is still to come: the card shows "--" and stays locked until
    // an update brings a price above 0.
    card.setLock(price === 0);
    return card;
  }

  #isInRange(): boolean {
    const owner = GZM.findByServerObjectIdx(this.#stall.vendorIdx);
    if (!owner || owner !== this.#owner) return false;
    // Standing exactly at the limit still counts as near.
    return distanceBetween(owner.position, this.#player.position) <= VEND_SHOP_LEAVE_RANGE;
  }
}

declare global {
  interface UI {
    VendShopDialog: typeof VendShopDialog;
    vendShopDialog: () => VendShopDialog;
  }
}
ui.VendShopDialog = VendShopDialog;
ui.vendShopDialog = () => {
  const open = ui.findDialog(VendShopDialog);
  open?.update();
  return open ?? new VendShopDialog();
};
