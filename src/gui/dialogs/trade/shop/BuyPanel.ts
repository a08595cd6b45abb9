/*
 * Makes a card for each stock entry when the panel is built, sets the cards out on shelves and
 * hands them to the base class, which filters them and disposes of them. Later updates read the
 * balance and set the money locks anew, without building anything. A card's action leads to
 * askToBuy, which looks the price up again and sends the request once the player has answered.
 */
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { SkillBook } from '#src/gamedata/bag/SkillBook';
import { quoteText } from '#src/gamedata/trade/priceText';
import { ItemPrice } from '#src/gamedata/trade/shop/ItemPrice';
import type { StockEntry } from '#src/gamedata/trade/shop/ShopData';
import { type Shelf, shelve } from '#src/gamedata/trade/shop/shelves';
import { cardGrid, ItemCard } from '#src/gui/widgets/items/ItemCard';
import { createElement, createText } from '#src/platform/dom';
import { lockIfTooDear, ShopPanel } from './ShopPanel';
import { askToBuy } from './shopQuestions';

/** The merchant's shelves. They are built once; the purse only locks and unlocks their cards. */
export class BuyPanel extends ShopPanel {
  readonly #count: number;
  /** Of the cards that nothing but money can lock. */
  readonly #prices = new Map<ItemCard, number | null>();

  constructor(npcIdx: number, inventory: InventoryData, stock: readonly StockEntry[]) {
    super(npcIdx, inventory);
    this.#count = stock.length;
    // The base class needs the cards as one flat list to search and dispose of them; the shelves
    // are just how they are laid out.
    const all: ItemCard[] = [];
    const shelves = shelve(stock, ItemPrice.getBuyPrice).map((shelf) => {
      const cards = shelf.entries.map((entry) => this.#makeCard(entry, shelf));
      all.push(...cards);
      const element = createElement('div', 'shelf');
      element.append(createText('div', `heading ${shelf.bookClass ?? ''}`, shelf.header), cardGrid(cards));
      return element;
    });
    this.show(all, 'This merchant has nothing for sale.', shelves);
  }

  count(): number {
    return this.#count;
  }

  update(): void {
    const balance = this.inventory.balance();
    // A card that a skill book's own reason has locked isn't in this map. If it were,
    // lockIfTooDear would overwrite that reason and unlock the card as soon as the purse sufficed.
    for (const [card, price] of this.#prices) lockIfTooDear(card, price, balance);
  }

  hint() {
    const discount = ItemPrice.getDiscount();
    if (discount > 0) return { text: `Bargain discount -${discount}% applied`, isGood: true };
    return { text: `${ui.isTouchInput() ? 'Tap' : 'Hover'} an icon for details` };
  }

  #makeCard(entry: Shelf['entries'][number], { header, bookClass }: Shelf): ItemCard {
    const { itemType, itemNo, price } = entry;
    // A book goes by its skill: level 3 adds " Lv.3" to the name, level 1 adds nothing. Other
    // goods keep the card's own naming.
    const book = SkillBook.infoFor(itemType, itemNo);
    const card = new ItemCard({
      item: newItem(itemType, itemNo),
      ...(book && {
        name: book.skillLevel > 1 ? `${book.skillName} Lv.${book.skillLevel}` : book.skillName,
        sub: header,
        subClass: bookClass,
      }),
      meta: quoteText(price),
      verb: 'Buy',
      action: () => askToBuy(this.npcIdx, this.inventory, entry),
    });
    const reason = book?.lockReason();
    if (reason) card.setLock(true, reason);
    else this.#prices.set(card, price);
    return card;
  }
}
