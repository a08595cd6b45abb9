import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { cardGrid, type ItemCard } from '#src/gui/widgets/items/ItemCard';
import { createElement, createText } from '#src/platform/dom';

export const TOO_DEAR = 'Not enough Ruridu';

/** Locks a card while the purse doesn't cover its price. */
export function lockIfTooDear(card: ItemCard, price: number | null, balance: number): void {
  const isTooDear = price !== null && price > balance;
  card.setLock(isTooDear, isTooDear ? TOO_DEAR : '');
}

/** One tab of a merchant's window. */
export abstract class ShopPanel {
  readonly element = createElement('div', 'shop-panel');
  protected readonly npcIdx: number;
  protected readonly inventory: InventoryData;
  #cards: readonly ItemCard[] = [];

  constructor(npcIdx: number, inventory: InventoryData) {
    this.npcIdx = npcIdx;
    this.inventory = inventory;
  }

  /** What its tab tells of it. */
  abstract count(): number;
  /** When it comes forward, and whenever bag, purse or the mall's catalogue change while it shows. */
  abstract update(): void;
  /** The line at the foot of the window, and whether that is good news. */
  abstract hint(): { text: string; isGood?: boolean };

  /** Hides the cards that don't hold the text; false when that was all of them. */
  filter(text: string): boolean {
    const left = this.#cards.filter((card) => card.filter(text));
    for (const shelf of this.element.querySelectorAll<HTMLElement>('.shelf')) {
      shelf.hidden = !shelf.querySelector('.item-card:not([hidden])');
    }
    return left.length > 0 || this.#cards.length === 0;
  }

  protected show(cards: readonly ItemCard[], whenEmpty: string, content = [cardGrid(cards)]): void {
    for (const card of this.#cards) card.dispose();
    this.#cards = cards;
    this.element.replaceChildren(...(cards.length > 0 ? content : [createText('div', 'empty-note', whenEmpty)]));
  }
}
