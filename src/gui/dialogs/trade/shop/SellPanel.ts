/*
 * Shows what lies in the bag, money left out, with the merchant's price on each card. Each update
 * sorts the items into "All" and the bag's pages, writes the counts on the category buttons and
 * then builds cards for the chosen category alone. The radio group belongs to the window around
 * it; this panel reads the choice from it and may put it back to "All".
 */
import { ITEMTYPE } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { quoteText } from '#src/gamedata/trade/priceText';
import { ItemPrice } from '#src/gamedata/trade/shop/ItemPrice';
import type { RadioGroup } from '#src/gui/widgets/inputs/RadioGroup';
import { ItemCard } from '#src/gui/widgets/items/ItemCard';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { ShopPanel } from './ShopPanel';
import { askToSell } from './shopQuestions';

const SHOP_SELL_PAGE_SIZE = 30;
/** Places in the row of categories, where the four pages of the bag follow "All". */
const ALL = 0;
const PARTS = 4;

/**
 * Pages are cut by slot number: slots 0 to 29 fall in category 1, slot 30 begins category 2, and
 * slot 95 is in category 4, since 95 / 30 rounds down to 3.
 */
const isIn = (category: number, { slotNo }: PlacedItem): boolean =>
  category === ALL || Math.floor(slotNo / SHOP_SELL_PAGE_SIZE) === category - 1;

/** The bag, at the prices that the merchant pays. */
export class SellPanel extends ShopPanel {
  readonly #categories: RadioGroup;

  constructor(npcIdx: number, inventory: InventoryData, categories: RadioGroup) {
    super(npcIdx, inventory);
    this.#categories = categories;
  }

  count(): number {
    return this.#bagItems().length;
  }

  update(): void {
    const items = this.#bagItems();
    const buttons = [...this.#categories._element.children] as HTMLElement[];
    // The position of a button in the row is its category number, so pages[0] holds everything and
    // pages[4] the last page.
    const pages = buttons.map((_, category) => items.filter((item) => isIn(category, item)));
    for (const [category, button] of buttons.entries()) button.dataset.count = String(pages[category].length);
    buttons[PARTS].hidden = pages[PARTS].length === 0;
    // The last page's button is hidden while that page is empty. If it was the chosen one, as
    // after selling its last item, the choice must go back to "All" before it is read below.
    if (buttons[this.#categories.index()].hidden) this.#categories.index(ALL, true);

    const chosen = this.#categories.index();
    const whenEmpty = chosen === ALL ? 'Your bag is empty.' : `Nothing in ${buttons[chosen].textContent}.`;
    const cards = pages[chosen].map((item) => this.#makeCard(item));
    this.show(cards, whenEmpty);
  }

  hint() {
    const bonus = ItemPrice.getSellBonus();
    if (bonus > 0) return { text: `Merchandising +${bonus}% applied`, isGood: true };
    return { text: 'Prices are what the merchant pays, each' };
  }

  #bagItems(): PlacedItem[] {
    const items = this.inventory.inBag().filter(({ itemType }) => itemType !== ITEMTYPE.MONEY);
    // The sort works in place, on the array that filter() has just made, so the inventory's own
    // order stays as it is.
    return items.sort((a, b) => a.slotNo - b.slotNo);
  }

  #makeCard(item: PlacedItem): ItemCard {
    const price = ItemPrice.getSellPrice(item);
    const card = new ItemCard({
      item,
      badge: item.quantity > 1 ? `x${item.quantity}` : undefined,
      meta: quoteText(price),
      verb: 'Sell',
      action: () => askToSell(this.npcIdx, this.inventory, item),
    });
    if (price === 0 && ItemPrice.isMallItem(item.itemType, item.itemNo)) {
      // The card gets the note but no lock, as the first argument is false.
      card.setLock(false, 'Item Mall -- no resale value');
    }
    return card;
  }
}
