/*
 * Builds the catalogue's shelves and narrows them by search text and chip. repaint() makes all
 * cards anew and refills the rail but leaves the hiding to filter(), which the dialog calls right
 * after it and on each change of the search or the choice. Hidden shelves stay in the panel, so
 * narrowing makes no new cards.
 */
import type { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { cardGrid, type ItemCard } from '#src/gui/widgets/items/ItemCard';
import { type ChipRail, countChips } from '../shelves/ChipRail';
import { emptyNote, headed, nothingLeft } from '../shelves/shelfParts';
import type { MallTab } from './MallTab';
import { makeShopCard } from './makeShopCard';
import { MALL_CATEGORY_TABS, mallShelves } from './mallShelves';

/** The catalogue on its shelves. A chip or a search only hides some of them. */
export class ShopTab implements MallTab {
  readonly #panel: HTMLElement;
  readonly #mall: ItemMallData;
  readonly #rail: ChipRail;
  readonly #noMatch = emptyNote();
  #shelves: { element: HTMLElement; category: string; cards: ItemCard[] }[] = [];

  constructor(panel: HTMLElement, mall: ItemMallData, rail: ChipRail) {
    this.#panel = panel;
    this.#mall = mall;
    this.#rail = rail;
  }

  repaint(): void {
    for (const { cards } of this.#shelves) for (const card of cards) card.dispose();
    this.#shelves = mallShelves(this.#mall.catalog).map(({ title, category, entries }) => {
      const cards = entries.map((entry) => makeShopCard(this.#mall, entry));
      return { element: headed('shelf', title, cardGrid(cards)), category, cards };
    });
    // One category for each card, not for each shelf, so that a chip counts goods: 3 helmets and 2
    // pairs of boots give "Costumes" a 5.
    const categories = this.#shelves.flatMap(({ category, cards }) => cards.map(() => category));
    this.#rail.fill(countChips(categories, MALL_CATEGORY_TABS));
    if (this.#shelves.length > 0) {
      this.#panel.replaceChildren(...this.#shelves.map(({ element }) => element), this.#noMatch);
    } else {
      const { catalogLoaded } = this.#mall;
      this.#panel.replaceChildren(
        emptyNote(catalogLoaded ? 'There is nothing on sale right now.' : 'Loading the catalogue...'),
      );
    }
  }

  filter(search: string): void {
    let matchesAnywhere = false;
    for (const { element, category, cards } of this.#shelves) {
      // Not some(), which would stop at the first match: each card has to be given the search.
      const matches = cards.filter((card) => card.filter(search)).length > 0;
      element.hidden = !matches || !this.#rail.admits(category);
      matchesAnywhere ||= matches;
    }
    // If cards match while all shelves are hidden, a chip must be the cause, so there is a
    // selected name to show.
    this.#noMatch.hidden = this.#shelves.some(({ element }) => !element.hidden);
    this.#noMatch.textContent = matchesAnywhere
      ? `No match in ${this.#rail.selectedNames()[0]} -- try All.`
      : nothingLeft(search);
  }
}
