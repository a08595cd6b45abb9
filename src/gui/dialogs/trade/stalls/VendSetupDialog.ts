/*
 * Lets the player gather a list of things to sell and a list of things to buy, each with a count
 * and a price, and sends both to open a stall. The lists live in the draft: clicks on the bag or
 * on a listed item change it, and its 'changed' event redraws the window, as changes of the bag
 * and the mall do. Adding runs through a refusal check, then the count, then the price. Opening
 * checks the draft once more, because the bag may have changed since.
 */
import './stalls.css';
import { ITEMTYPE } from '#src/constants/items';
import { priceHtml } from '#src/gamedata/trade/priceText';
import { type Listing, mostWanted, type SavedSetup, StallDraft } from '#src/gamedata/trade/stalls/StallDraft';
import { priceRange, TAX_PCT, VEND_MAX_ITEMS } from '#src/gamedata/trade/stalls/stallRules';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createElement } from '#src/platform/dom';
import { askCount, mostOf } from '../../questions/askCount';
import { Counter } from '../Counter';

ui.loadTemplateFile('vendsetup');

const DIAMOND_NOTE =
  `Priced in Diamonds. You receive each price less ${TAX_PCT}% tax. ` +
  'Item Mall and untradeable items cannot be listed.';

const SELLING = { listed: 'On sale', toPick: 'Your bag (click to sell):', whenEmpty: 'Nothing left to add.' };
const BUYING = {
  listed: 'Want to buy',
  toPick: 'Pick an item to want (click):',
  whenEmpty: 'No bag items to use as templates.',
};

/** Sets up the player's own stall and opens it. Its currency is fixed, so that no price is set without knowing that. */
export class VendSetupDialog extends Counter {
  /**
   * Public, because vendSetupDialog() compares its currency with the one asked for, to tell
   * whether an open window can be kept.
   */
  readonly draft: StallDraft;
  readonly #player = MC!;
  readonly #name = ui.textbox(this, '.shop-name')!;
  readonly #modes = ui.radiogroup(this, '.modes')!;
  readonly #bag = new ItemGrid(this.find('.item-grid'), { clicks: true });

  constructor(diamond: boolean) {
    super('vendsetup');
    const { inventory, itemMall } = this.#player;
    this.draft = new StallDraft(inventory, diamond);
    Object.assign(this.find('.diamond-note'), { textContent: DIAMOND_NOTE, hidden: !diamond });
    const open = ui.button(this, '.open')!.on('clicked', () => this.#openShop());
    if (diamond) {
      this.setTitle('Diamond Shop');
      open.text('Open Diamond Shop');
    }
    ui.button(this, '.cancel')!.on('clicked', () => this.close());
    this.#modes.on('itemclicked', () => this.#update());
    this.#bag.on('click', (item) => (this.#isSelling ? this.#addSellItem(item) : this.#addBuyItem(item)));
    // Since the draft is among these, the methods that add or remove listings needn't redraw
    // anything themselves.
    for (const model of [this.draft, inventory, itemMall]) this.listen(model, 'changed', () => this.#update());
    // It decides what a Diamond stall can't list.
    if (diamond && !itemMall.catalogLoaded && ui.itemMallLevelOk()) netGame?.itemMallCatalog();

    this.#update();
    this.center();
    netGame?.vendSetupRequest();
  }

  /**
   * Takes over a saved setup, unless the draft declines it. A name that the player has already
   * typed is kept, and the message is left out when nothing came into the lists.
   */
  applySaved(setup: SavedSetup): void {
    const { draft } = this;
    if (!draft.fillFrom(setup)) return;
    if (!this.#name.text().trim()) this.#name.text(setup.shopName);
    if (draft.isEmpty) return;
    GCM.system(`Your last ${draft.diamond ? 'Diamond shop' : 'shop'} setup is filled in. Check it, then press Open.`);
  }

  get #isSelling(): boolean {
    return this.#modes.index() === 0;
  }

  #update(): void {
    const { draft } = this;
    const isSelling = this.#isSelling;
    const [words, list] = isSelling ? [SELLING, draft.selling] : [BUYING, draft.buying];
    this.write('.listed', `${words.listed} (${list.length}/${VEND_MAX_ITEMS}):`);
    this.find('.chosen').replaceChildren(...list.map((listing) => this.#makeChosen(listing)));
    this.write('.to-pick', words.toPick);

    // What is already in the list that shows is left out of the bag below it. The two lists are
    // checked apart, so an item on sale can still appear as a template for buying.
    const isListed = (item: PlacedItem) => (isSelling ? draft.isOnSale(item) : draft.isWanted(item));
    const left = this.#player.inventory.inBag().filter((item) => item.itemType !== ITEMTYPE.MONEY && !isListed(item));
    this.#bag.fill(left);
    // Refused items stay in the grid but are marked. A click on one gives the reason, from the
    // same refusal check.
    this.#bag.markRestricted((item) => Boolean(isSelling ? draft.sellRefusal(item) : draft.buyRefusal(item)));
    Object.assign(this.find('.empty-note'), { textContent: words.whenEmpty, hidden: left.length > 0 });
  }

  #makeChosen(listing: Listing): HTMLElement {
    const slot = ui.iconslot().lookOnly();
    // The copy carries the listing's count, so that 5 listed out of a stack of 20 show as 5.
    slot.showItem({ ...listing.item, quantity: listing.count });
    // The second click of a double click would take the next one off, too.
    slot.onClick((event) => (event?.detail ?? 1) <= 1 && this.draft.remove(listing));
    const price = createElement('div', 'price');
    price.innerHTML = priceHtml(listing.price, this.draft.diamond);
    const entry = createElement('div', 'listing');
    entry.append(slot._element, price);
    return entry;
  }

  #addSellItem(item: PlacedItem): void {
    const { draft } = this;
    // A full list is reported before anything about the item itself, since no other item would fit
    // either.
    const isFull = draft.selling.length >= VEND_MAX_ITEMS;
    const refusal = isFull ? `Your shop is full (${VEND_MAX_ITEMS} items).` : draft.sellRefusal(item);
    if (refusal) {
      GCM.system(refusal);
      return;
    }
    this.#askTerms('How many do you want to sell?', mostOf(item), mostOf(item), (count, price) => {
      // Two questions may have passed since the click, and the bag can have changed meanwhile. The
      // piece is looked up again, and if it is gone nothing is listed.
      const there = this.#player.inventory.findAgain(item);
      if (there) draft.sell(there, count, price);
    });
  }

  #addBuyItem(item: PlacedItem): void {
    const { draft } = this;
    const isFull = draft.buying.length >= VEND_MAX_ITEMS;
    const refusal = isFull ? `Your buy list is full (${VEND_MAX_ITEMS} items).` : draft.buyRefusal(item);
    // No second look at the bag is needed here, unlike in selling: the item is a template for what
    // is wanted, not a piece that will be handed over.
    if (refusal) GCM.system(refusal);
    else this.#askTerms('How many do you want to buy?', mostWanted(item), 1, (...terms) => draft.want(item, ...terms));
  }

  /** The count, where there is a choice, and then the price. */
  #askTerms(message: string, max: number, value: number, then: (count: number, price: number) => void): void {
    const { diamond } = this.draft;
    const range = priceRange(diamond);
    const priceQuestion = diamond
      ? `Set the price in Diamonds (per item). You receive it less ${TAX_PCT}% tax:`
      : 'Set the price (per item):';
    // The range gives the question its lower and upper bound, and its minimum is the price
    // suggested at first. The count is held in the closure until the price is answered.
    const askPrice = (count: number) =>
      askCount({ message: priceQuestion, verb: 'Set', ...range, value: range.min }, (price) => then(count, price));
    // With a most of 1 there is nothing to choose, so the price is asked at once with a count of
    // 1.
    if (max > 1) askCount({ message, verb: 'Next', max, value }, askPrice);
    else askPrice(1);
  }

  #openShop(): void {
    const refusal = this.#whyNotOpen();
    if (refusal) {
      GCM.system(refusal);
      return;
    }
    const { selling, buying, diamond } = this.draft;
    // The window goes when the stall stands: what the server refuses can be set right and tried again.
    netGame?.openShop(this.#name.sendable() || 'Shop', selling, buying, diamond);
  }

  /**
   * Gives the first reason against opening, or an empty value when there is none. The order
   * matters near the end: dropWhatIsGone() also changes the draft, and stopping there lets the
   * player see the shortened list before it is sent. lateRefusal() is reached once nothing had to
   * be dropped.
   */
  #whyNotOpen(): string {
    const { myShopOpen, driving, mountNpcId } = this.#player;
    if (myShopOpen) return 'You already have a shop open.';
    if (this.draft.isEmpty) return 'Add at least one item to sell or buy first.';
    if (driving || mountNpcId) return 'Get off your cart or mount before opening a shop.';
    if (this.draft.dropWhatIsGone()) return 'An item you listed is no longer there. Check the list, then press Open.';
    const refusal = this.draft.lateRefusal();
    // An empty refusal passes through as it is; without the guard the added sentence alone would
    // block each opening.
    return refusal && `${refusal} Remove it from the list first.`;
  }
}

declare global {
  interface UI {
    VendSetupDialog: typeof VendSetupDialog;
    vendSetupDialog: (diamond?: boolean) => VendSetupDialog;
  }
}
ui.VendSetupDialog = VendSetupDialog;
// A window in the same currency is kept, along with the draft in it. One in the other currency is
// closed first, as a draft can't change its currency. With no window open the comparison sets
// undefined against a boolean, fails, and a new one is made.
ui.vendSetupDialog = (diamond = false) => {
  const open = ui.findDialog(VendSetupDialog);
  if (open?.draft.diamond === diamond) return open;
  open?.close();
  return new VendSetupDialog(diamond);
};
