/*
 * Lists the pieces that the smith can mend and rebuilds the list from the inventory at each
 * update, so quotes, gauges and locks follow the bag and the purse. The tab's count and the cards
 * come from the same selection and can't disagree. A single card asks about its own piece, while
 * the bar above the cards asks about all of them at once with the summed bill.
 */
import { ITEMLOC } from '#src/constants/items';
import { priceText, quoteText } from '#src/gamedata/trade/priceText';
import { isRepairable, repairBill, repairQuote } from '#src/gamedata/trade/shop/repairs';
import { cardGrid, ItemCard, lockableButton } from '#src/gui/widgets/items/ItemCard';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createElement, createText } from '#src/platform/dom';
import { counted } from '#src/util/text/counted';
import { lockIfTooDear, ShopPanel, TOO_DEAR } from './ShopPanel';
import { askToRepair, askToRepairAll } from './shopQuestions';

/** Percent of condition. */
const WORN_FROM = 25;
/**
 * Each bound belongs to the better state: 24 is critical, 25 and 59 are worn, 60 is fine.
 */
const FINE_FROM = 60;

/** All that is worn down, carried or worn, with the smith's bill. */
export class RepairPanel extends ShopPanel {
  count(): number {
    return this.#pieces().length;
  }

  update(): void {
    const pieces = this.#pieces();
    const cards = pieces.map((piece) => this.#makeCard(piece));
    // With no pieces show() puts the note in place of this content, so the bar doesn't appear with
    // a count of 0.
    this.show(cards, 'Nothing needs repairing.', [this.#makeRepairAll(pieces), cardGrid(cards)]);
  }

  hint() {
    return { text: 'The bill scales with how far it has been run down' };
  }

  /** No request can name a worn costume. */
  #pieces(): PlacedItem[] {
    return this.inventory.items.filter((item) => item.location !== ITEMLOC.EQUIPPED_COSTUME && isRepairable(item));
  }

  #makeCard(item: PlacedItem): ItemCard {
    const { lifespan } = item;
    const quote = repairQuote(item);
    const state = lifespan < WORN_FROM ? 'critical' : lifespan < FINE_FROM ? 'worn' : 'fine';
    const meta = createElement('div', `condition ${state}`);
    meta.style.setProperty('--left', `${lifespan}%`);
    meta.append(createElement('div', 'gauge'), `${lifespan}%`);
    if (quote !== null) meta.append(createText('span', 'price', priceText(quote)));
    const action = () => askToRepair(this.npcIdx, this.inventory, item);
    const card = new ItemCard({ item, meta, verb: 'Repair', action });
    // A null quote leaves the card unlocked, and the price is left out of its gauge line above.
    lockIfTooDear(card, quote, this.inventory.balance());
    return card;
  }

  /** The smith mends all or nothing. */
  #makeRepairAll(pieces: readonly PlacedItem[]): HTMLElement {
    const count = pieces.length;
    const bill = repairBill(pieces);
    // Money that just suffices is enough: a bill of 500 locks the bar at a balance of 499, but not
    // at 500. An unknown bill doesn't lock it.
    const isTooDear = bill !== null && bill > this.inventory.balance();
    const bar = createElement('div', isTooDear ? 'repair-all locked' : 'repair-all');
    const button = lockableButton(bar, 'Repair All', () => askToRepairAll(this.npcIdx, count, bill));
    button.classList.add('primary');
    bar.append(
      createText('div', 'what', `Repair all ${counted(count, 'item')}`),
      createText('div', 'why', isTooDear ? TOO_DEAR : ''),
      createText('div', 'price', quoteText(bill)),
      button,
    );
    return bar;
  }
}
