/*
 * Shows the stock of the player's union house as cards on shelves and sub-shelves, narrowed by a
 * search and three rails of chips. A change of the shop model runs _rebuild, which makes all cards
 * anew, refills the rails and ends in _applyFilter. A search or a chip runs _applyFilter alone,
 * which hides and shows what is already built. Both work on #shelves, where the elements are kept
 * together with the tier, level and category that the filter tests. On opening, the window draws
 * what the model holds and then asks the server for the catalogue.
 */
import './unionshop.css';
import { SND } from '#src/audio/SND';
import { SearchField } from '#src/gui/widgets/inputs/SearchField';
import { cardGrid, type ItemCard } from '#src/gui/widgets/items/ItemCard';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithSession } from '#src/helpers/dispatch/questions';
import { counted } from '#src/util/text/counted';
import { ChipRail, countChips } from '../shelves/ChipRail';
import { emptyNote, headed, nothingLeft } from '../shelves/shelfParts';
import { makeUnionCard } from './makeUnionCard';
import {
  UNION_CATEGORY_TABS,
  UNION_TIER_ORDER,
  type UnionShelf,
  unionLevelOf,
  unionShelves,
  unionTierOf,
} from './unionShelves';

ui.loadTemplateFile('unionshop');

const NO_HOUSE =
  'You have not joined a union house yet.\n' +
  'Speak to a union elder in Diduz -- Gorvath, Merrin, Hulme or Carrina -- to join one, then come back to spend the points you earn for it.';

interface Good {
  card: ItemCard;
  tier: string;
  level: string;
}

/**
 * The category belongs to the shelf because its goods share it; tier and level can differ from
 * card to card and so are kept with each good.
 */
interface BuiltShelf {
  element: HTMLElement;
  category: string;
  subShelves: { element: HTMLElement; goods: Good[] }[];
}

const goodsOf = ({ subShelves }: BuiltShelf): Good[] => subShelves.flatMap(({ goods }) => goods);
const levelName = (level: string | number): string => `Lv ${level}`;
/**
 * Sorted as text, "10" would come before "9"; as numbers, 9 comes first.
 */
const ascending = (levels: Iterable<string>): number[] => [...levels].map(Number).sort((a, b) => a - b);

/** The stock of the player's union house, for its tickets. Chips of one rail are alternatives; all rails must agree. */
export class UnionShopDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #shop = MC!.unionShop;
  readonly #area = this.find('.goods');
  readonly #search = new SearchField(this.find('.search-field'));
  readonly #tiers = this.#rail('.tiers');
  readonly #levels = this.#rail('.levels');
  readonly #categories = this.#rail('.categories');
  /**
   * One element serves every rebuild. _applyFilter sets its text and visibility even while a
   * notice has taken its place in the area.
   */
  readonly #noMatch = emptyNote();
  #shelves: BuiltShelf[] = [];

  constructor() {
    super('unionshop');
    closeWithSession(this);
    // Its Buy button would act for a shop that is gone.
    this.atEnd(() => ui._fittingRoomDialog?.close());
    this.#search.on('changed', () => this._applyFilter());
    this.listen(this.#shop, 'changed', () => this._rebuild());
    this._rebuild();
    this.center();
    // Tickets are earned while the window is shut.
    netGame?.unionShopCatalog();
  }

  _rebuild(): void {
    const shop = this.#shop;
    // The old cards have to be disposed of before #shelves is replaced, since it is the list they
    // are found by.
    for (const { card } of this.#shelves.flatMap(goodsOf)) card.dispose();
    // Without a house the catalogue is treated as empty, so the notice from #state stands alone.
    this.#shelves = unionShelves(shop.hasHouse() ? shop.catalog : []).map((shelf) => this.#makeShelf(shelf));
    // The rails come after the shelves, whose built goods give the category counts, and before
    // _applyFilter, which reads what the rails have selected.
    this.#fillRails();
    const { hint = '', notice } = this.#state();
    this.write('.wallet', shop.points.toLocaleString());
    this.write('.hint', hint);
    this.#area.replaceChildren(
      ...this.#shelves.map(({ element }) => element),
      notice ? emptyNote(notice) : this.#noMatch,
    );
    this._applyFilter();
  }

  _applyFilter(): void {
    for (const { element, category, subShelves } of this.#shelves) {
      for (const subShelf of subShelves) {
        // #sift also shows or hides the card it tests, so every good has to be visited. With
        // `some` the loop would stop at the first card that stays and leave the rest as they were.
        subShelf.element.hidden = subShelf.goods.filter((good) => this.#sift(good)).length === 0;
      }
      // A shelf goes when its category is not admitted or when none of its sub-shelves has a card
      // left, so no title stands over nothing.
      element.hidden = !this.#categories.admits(category) || subShelves.every((each) => each.element.hidden);
    }
    // The rail names that tier already.
    this.#area.classList.toggle('one-tier', this.#tiers.selection.size === 1);

    const levels = ascending(this.#levels.selection).map(levelName);
    const chosen = [...this.#tiers.selectedNames(), ...levels, ...this.#categories.selectedNames()].join(' + ');
    this.#noMatch.hidden = this.#shelves.some(({ element }) => !element.hidden);
    // Chosen chips are named before the search, even when both are in force: Precious with level
    // 50 gives "No match in Precious + Lv 50 -- try All."
    this.#noMatch.textContent = chosen ? `No match in ${chosen} -- try All.` : nothingLeft(this.#search.filter);
  }

  /** Shows or hides a card; true when it stays. */
  #sift({ card, tier, level }: Good): boolean {
    const stays = card.filter(this.#search.filter) && this.#tiers.admits(tier) && this.#levels.admits(level);
    card._element.hidden = !stays;
    return stays;
  }

  /**
   * Loading is tested first, so that a shop whose data has not come yet is not reported as having
   * no house. The result with no notice is the one for goods on sale.
   */
  #state(): { hint?: string; notice?: string } {
    const { length } = this.#shop.catalog;
    if (!this.#shop.loaded) return { notice: 'Loading the union catalogue...' };
    if (!this.#shop.hasHouse()) return { hint: 'Not a union member', notice: NO_HOUSE };
    if (length === 0) return { notice: 'Your union house has nothing on sale right now.' };
    return { hint: `${counted(length, 'item')} on sale` };
  }

  #makeShelf({ title, category, subShelves }: UnionShelf): BuiltShelf {
    const built = subShelves.map(({ name, entries }) => {
      const goods = entries.map((entry) => ({
        card: makeUnionCard(this.#shop, entry),
        tier: unionTierOf(entry),
        level: unionLevelOf(entry),
      }));
      return { element: headed('sub-shelf', name, cardGrid(goods.map(({ card }) => card))), goods };
    });
    return { element: headed('shelf', title, ...built.map(({ element }) => element)), category, subShelves: built };
  }

  #fillRails(): void {
    const stock = this.#shop.hasHouse() ? this.#shop.catalog : [];
    const levels = stock.map(unionLevelOf);
    // The category is repeated once for each good, so that goods are counted and not shelves: a
    // shelf of 12 adds 12 to its chip.
    const categories = this.#shelves.flatMap((shelf) => goodsOf(shelf).map(() => shelf.category));
    this.#tiers.fill(countChips(stock.map(unionTierOf), new Map(UNION_TIER_ORDER.map((tier) => [tier, tier]))));
    // The keys are turned back into text, as the goods carry their levels as strings and a Map
    // does not match 50 with "50".
    this.#levels.fill(countChips(levels, new Map(ascending(levels).map((level) => [`${level}`, levelName(level)]))));
    this.#categories.fill(countChips(categories, UNION_CATEGORY_TABS));
  }

  /**
   * The three rails share this handler. The area scrolls back to the top because the cards that
   * stay may all lie above the old position.
   */
  #rail(selector: string): ChipRail {
    return new ChipRail(this.find(selector), { multiple: true }).on('changed', () => {
      this.#area.scrollTop = 0;
      this._applyFilter();
    });
  }
}

declare global {
  interface UI {
    /** Whether there is such a shop at all, and whether the menu offers it besides its keeper. */
    UNION_SHOP_ENABLED: boolean;
    UNION_SHOP_OPEN_TO_PLAYERS: boolean;
    unionShopAvailable(): boolean;
    UnionShopDialog: typeof UnionShopDialog;
    /** The open one, or a new one. */
    unionShopDialog(): UnionShopDialog | null;
  }
}
ui.UNION_SHOP_ENABLED = true;
ui.UNION_SHOP_OPEN_TO_PLAYERS = false;
// With the values set here this is false, yet unionShopDialog still opens the window, since it
// tests the first flag alone.
ui.unionShopAvailable = () => ui.UNION_SHOP_ENABLED && ui.UNION_SHOP_OPEN_TO_PLAYERS;
ui.UnionShopDialog = UnionShopDialog;
ui.unionShopDialog = () => {
  // Callers have to reckon with null while the shop is switched off.
  if (!ui.UNION_SHOP_ENABLED) return null;
  return ui.openOnce(UnionShopDialog);
};
