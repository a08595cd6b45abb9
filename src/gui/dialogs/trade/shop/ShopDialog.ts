/*
 * Ties the three panels, the tabs, the search field and the purse together in one window. A change
 * of tab brings one panel forward, redraws it and scrolls to the top; a change of the inventory
 * redraws the panel that shows and leaves the scroll position alone. Both ways run through
 * #update(), which ends by applying the search text again. The questions that the panels ask send
 * the requests, and the window changes when the inventory does.
 */
import './shop.css';
import { SND } from '#src/audio/SND';
import { talkServices } from '#src/events/talks/talkServices';
import type { Speaker } from '#src/events/talks/types';
import { ShopData } from '#src/gamedata/trade/shop/ShopData';
import { SearchField } from '#src/gui/widgets/inputs/SearchField';
import { Counter } from '../Counter';
import { BuyPanel } from './BuyPanel';
import { RepairPanel } from './RepairPanel';
import { SellPanel } from './SellPanel';
import type { ShopPanel } from './ShopPanel';

ui.loadTemplateFile('shop');

/**
 * These numbers index the tabs in the template as well as #panels, so all three must keep the same
 * order.
 */
const MODE = { BUY: 0, SELL: 1, REPAIR: 2 } as const;

/** Buying, selling and repairing at an NPC. Its prices are quotes: the server reckons, and the window follows the bag. */
export class ShopDialog extends Counter {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #inventory = MC!.inventory;
  readonly #modes = ui.radiogroup(this, '.modes')!;
  readonly #tabs = [...this.#modes._element.children] as HTMLElement[];
  readonly #categories = ui.radiogroup(this, '.sell-categories')!;
  readonly #search = new SearchField(this.find('.search-field'));
  /** By `MODE`. */
  readonly #panels: ShopPanel[];

  constructor(npc: Speaker) {
    super('shop');
    const { serverObjectIdx: npcIdx = 0, charIdx = 0 } = npc;
    const stock = ShopData.getStock(charIdx);
    const hasStock = stock.length > 0;
    const canRepair = ShopData.isRepairNpc(charIdx);
    this.#panels = [
      new BuyPanel(npcIdx, this.#inventory, stock),
      new SellPanel(npcIdx, this.#inventory, this.#categories),
      new RepairPanel(npcIdx, this.#inventory),
    ];
    this.find('.wares').append(...this.#panels.map(({ element }) => element));
    // Without stock there is nothing to switch between: the row of tabs goes, and the window opens
    // on repairs below.
    this.#modes._element.hidden = !hasStock;
    this.#tabs[MODE.REPAIR].hidden = !canRepair;
    if (canRepair && !hasStock) this.setTitle('Repair');

    this.#modes.on('itemclicked', (mode) => this.#setMode(mode));
    this.#categories.on('itemclicked', () => this.#showFromTop());
    this.#search.on('changed', () => this.#applyFilter());
    this.listen(this.#inventory, 'changed', () => this.#update());
    const mall = MC!.itemMall;
    // Of the three tabs, Sell is redrawn for the mall, because its cards carry the note on mall
    // items.
    this.listen(mall, 'changed', () => this.#modes.index() === MODE.SELL && this.#update());
    // It tells which goods come from the mall, and so sell for nothing.
    if (!mall.catalogLoaded && ui.itemMallLevelOk()) netGame?.itemMallCatalog();

    this.#setMode(hasStock ? MODE.BUY : MODE.REPAIR);
    this.center();
    this.stayNear(npc);
  }

  get #panel(): ShopPanel {
    return this.#panels[this.#modes.index()];
  }

  #setMode(mode: number): void {
    // This must come first: #panel reads the mode from the radio group, and the lines below depend
    // on it.
    this.#modes.index(mode, true);
    for (const panel of this.#panels) panel.element.hidden = panel !== this.#panel;
    this.#categories._element.hidden = mode !== MODE.SELL;
    const { text, isGood = false } = this.#panel.hint();
    const hint = this.find('.hint');
    hint.textContent = text;
    hint.classList.toggle('good', isGood);
    this.#showFromTop();
  }

  #showFromTop(): void {
    this.#update();
    this.find('.wares').scrollTop = 0;
  }

  #update(): void {
    this.write('.wallet', this.#inventory.balance().toLocaleString());
    // All tabs get fresh counts, though just the panel in front is redrawn. The others catch up
    // when #setMode brings them forward.
    for (const [mode, tab] of this.#tabs.entries()) tab.dataset.count = String(this.#panels[mode].count());
    this.#panel.update();
    // Selling and repairing make new cards at each update, and these know nothing of the search
    // text until it is applied again.
    this.#applyFilter();
  }

  #applyFilter(): void {
    const note = this.find('.no-results');
    // A panel without any cards also reports true, so this note stays away and the panel's own
    // empty note stands alone.
    note.hidden = this.#panel.filter(this.#search.filter);
    note.textContent = this.#search.nothingMatches();
  }
}

declare global {
  interface UI {
    ShopDialog: typeof ShopDialog;
    shopDialog: (npc: Speaker) => ShopDialog;
  }
}
ui.ShopDialog = ShopDialog;
ui.shopDialog = (npc) => ui.openAnew(ShopDialog, npc);

// Both services open the same window; the NPC's stock and repair flag decide what it shows.
for (const service of ['GF_openStore', 'GF_repair']) {
  talkServices.set(service, (npc) => ui.safeOpen('The shop', () => ui.shopDialog(npc)));
}
