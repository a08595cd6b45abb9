/*
 * Offers the bag's gems for which the mall's model quotes a payout, and sends their sale.
 * repaint() builds a card for each such stack, and filter() then hides cards by the name kept
 * beside them. A card's own action and its button lead to the same question, and only a yes sends
 * anything. Neither the bag nor the balance is changed here, so a sale becomes visible when the
 * models report it and the dialog repaints.
 */
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import type { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { cardGrid, ItemCard } from '#src/gui/widgets/items/ItemCard';
import { askInZone } from '#src/helpers/dispatch/questions';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { createText } from '#src/platform/dom';
import { askCount } from '../../questions/askCount';
import { nameOrNumber } from '../fitting/mallEntries';
import { cardButton, emptyNote } from '../shelves/shelfParts';
import type { MallTab } from './MallTab';

const NOTE = 'Sell grade 9 gems from your bag for Reward Points -- the shop price less 20% tax.';

/** Buys the bag's best gems for Reward Points. */
export class GemBuyerTab implements MallTab {
  readonly showsBag = true;
  readonly #panel: HTMLElement;
  readonly #mall: ItemMallData;
  readonly #bag: InventoryData;
  #cards: { name: string; card: ItemCard }[] = [];

  constructor(panel: HTMLElement, mall: ItemMallData, bag: InventoryData) {
    this.#panel = panel;
    this.#mall = mall;
    this.#bag = bag;
  }

  repaint(): void {
    for (const { card } of this.#cards) card.dispose();
    // Each card keeps a copy of its gem, since the bag's own record changes with its stack and the
    // question must keep to what the card showed.
    this.#cards = this.#bag.items
      .filter(({ location, itemType }) => location === ITEMLOC.INVENTORY && itemType === ITEMTYPE.GEM)
      .filter(({ itemNo }) => this.#mall.gemBuyerPayout(itemNo) > 0)
      .map((gem) => this.#makeCard({ ...gem }));
    const cards = this.#cards.map(({ card }) => card);
    const stock = cards.length > 0 ? cardGrid(cards) : emptyNote('You have no grade 9 gems in your bag.');
    // Until the catalogue is loaded only the loading note is shown, so nobody is told too early
    // that the bag holds no such gems.
    if (this.#mall.catalogLoaded) this.#panel.replaceChildren(createText('div', 'tab-note', NOTE), stock);
    else this.#panel.replaceChildren(emptyNote('Loading the catalogue...'));
  }

  filter(search: string): void {
    for (const { name, card } of this.#cards) card._element.hidden = !name.toLowerCase().includes(search);
  }

  #makeCard(gem: PlacedItem): { name: string; card: ItemCard } {
    const name = nameOrNumber(gem, 'Gem ');
    const payout = this.#mall.gemBuyerPayout(gem.itemNo).toLocaleString();
    const sell = () => this.#askToSell(gem, `Sell "${name}" for ${payout} Reward Points each?`);
    const card = new ItemCard({
      item: gem,
      name,
      sub: `In your bag: ${Math.max(1, gem.quantity)}`,
      meta: createText('div', 'price in-stars', `${payout} ★ each`),
      action: sell,
    });
    card.actions.append(cardButton('for-stars', 'Sell', sell));
    return { name, card };
  }

  #askToSell(gem: PlacedItem, question: string): void {
    const terms = `${question}\nThat is the shop price less 20% tax. This cannot be undone.`;
    const sell = (count: number) => {
      // The bag may have changed while the question was open, so the gem is looked up again and
      // its present index is sent. If it is gone, nothing is sent.
      const there = this.#bag.findAgain(gem);
      if (there) netGame?.itemMallSellGem(this.#bag.indexOf(there), count);
    };
    // Only a real stack asks for a number. A quantity of 1 or 0 gets the plain question and sells
    // 1, in line with the card, which shows at least 1.
    if (gem.quantity > 1) askCount({ message: `${terms}\nHow many?`, verb: 'Sell', max: gem.quantity, value: 1 }, sell);
    else askInZone(terms, ['Sell', 'Cancel']).on('sell', () => sell(1));
  }
}
