/*
 * Lists the costumes of the shared `PetShop` as cards with a Buy action. show() may run after any
 * change: it rebuilds the cards only if the stock differs from the last one drawn, and updates on
 * each call which of them can be afforded. Buying is left to the callback.
 */
import { ITEMTYPE } from '#src/constants/items';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { PetItems } from '#src/gamedata/pets/PetItems';
import type { CostumeOffer } from '#src/gamedata/pets/PetShop';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import { createText } from '#src/platform/dom';
import { withCommas } from '#src/util/text/withCommas';

/** The costumes on sale. Its cards stay while the stock does, so that a purchase doesn't chase a tooltip away. */
export class CostumeList {
  readonly #element: HTMLElement;
  readonly #buy: (itemNo: number) => void;
  #cards: ItemCard[] = [];
  /**
   * Null differs from every serialised stock, even "[]", so the first show() draws the empty
   * notice too.
   */
  #stock: string | null = null;

  constructor(element: HTMLElement, buy: (itemNo: number) => void) {
    this.#element = element;
    this.#buy = buy;
  }

  show(): void {
    const { costumes, diamonds } = PetShop;
    // Compares by content, because a push may bring equal offers in new objects. A changed price
    // or order also counts as a new stock.
    const stock = JSON.stringify(costumes);
    if (stock !== this.#stock) {
      this.#stock = stock;
      for (const card of this.#cards) card.dispose();
      this.#cards = costumes.map((costume) => this.#cardOf(costume));
      this.#element.replaceChildren(...this.#cards.map((card) => card._element));
      if (costumes.length === 0) this.#element.append(createText('div', 'advice', 'No costumes in stock.'));
    }
    // The balance can change while the stock doesn't, so this runs outside the test above. Card i
    // belongs to costume i, as the cards were made from an equal list. With 400 diamonds, a
    // costume for 500 is disabled.
    for (const [i, card] of this.#cards.entries())
      card.actions.classList.toggle('disabled', diamonds < costumes[i].diamonds);
  }

  #cardOf({ itemNo, diamonds }: CostumeOffer): ItemCard {
    const item = newItem(ITEMTYPE.USE, itemNo);
    return new ItemCard({
      item,
      name: itemName(item) || `#${itemNo}`,
      sub: PetItems.SLOT_NAMES[PetItems.slotFor(itemNo)] ?? '',
      meta: `${withCommas(diamonds)} DP`,
      verb: 'Buy',
      // Hands over the number and not the price, so the buyer looks up the offer as it stands at
      // the click.
      action: () => this.#buy(itemNo),
    });
  }
}
