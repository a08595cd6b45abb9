/*
 * Shows one of two sides at a time: the bag to deposit from, or a page of the account's storage.
 * Clicks on modes, pages, categories and orders, a changed search, and the 'changed' events of
 * inventory and storage all lead to #update, which redraws the visible side and then the figures.
 * Clicks on cells go to the functions of storageMoves, which ask and send but leave the grids
 * alone; these are redrawn when the player's models report a change. #shown ties drawing to
 * clicking: it is written with each drawn page and read when one of its cells is clicked.
 */
import './storage.css';
import { SND } from '#src/audio/SND';
import { ITEMLOC } from '#src/constants/items';
import { talkServices } from '#src/events/talks/talkServices';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { arrangeStorage, FILTER_MODES, SORT_MODES } from '#src/gamedata/trade/arrangeStorage';
import { SearchField } from '#src/gui/widgets/inputs/SearchField';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { StoredItem } from '#src/net/packets/game/trade/shops';
import type { Item } from '#src/net/packets/values/packedItem';
import { Counter } from '../Counter';
import { depositItem, moveRuridu, withdrawItem } from './storageMoves';

ui.loadTemplateFile('storage');

/**
 * Both the number of cells in the stored grid and the step from page to page, so the tab at index
 * 2 begins with entry 242.
 */
const PAGE_SIZE = 121;
const BAG_SIZE = 120;
const DEPOSIT = 0;

/** The account's chest: the bag to put things in from, and what is stored, to be searched, sorted and taken out. */
export class StorageDialog extends Counter {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #player = MC!;
  readonly #modes = ui.radiogroup(this, '.modes')!;
  readonly #categories = ui.radiogroup(this, '.categories')!;
  readonly #orders = ui.radiogroup(this, '.orders')!;
  readonly #pages = ui.radiogroup(this, '.pages')!;
  readonly #search = new SearchField(this.find('.search-field'));
  readonly #carried = new ItemGrid(this.find('.carried'), { cells: BAG_SIZE, clicks: true });
  readonly #stored = new ItemGrid<Item>(this.find('.stored'), { cells: PAGE_SIZE, clicks: true });
  /** What the cells of the page stand for. */
  #shown: StoredItem[] = [];

  constructor() {
    super('storage');
    const player = this.#player;
    const update = () => this.#update();
    // Another category, search or order makes another list, in which the old page number and
    // scroll position mean nothing.
    const fromFirstPage = () => {
      this.#pages.index(0, true);
      update();
      this.find('.panel.withdraw').scrollTop = 0;
    };
    this.#modes.on('itemclicked', update);
    this.#pages.on('itemclicked', update);
    let category = 0;
    this.#categories.on('itemclicked', (position) => {
      // A click on the category already chosen must not throw the player back to the first page.
      if (position === category) return;
      category = position;
      fromFirstPage();
    });
    this.#search.on('changed', fromFirstPage);
    // indexOf gives -1 for a setting that is not among the modes, and the first mode then stands
    // in for it.
    this.#orders.index(Math.max(0, SORT_MODES.indexOf(Settings.get('storageSort'))), true);
    this.#orders.on('itemclicked', (position) => {
      if (Settings.get('storageSort') === SORT_MODES[position]) return;
      Settings.set('storageSort', SORT_MODES[position]);
      fromFirstPage();
    });
    this.#carried.on('click', (item) => depositItem(player, item));
    // The index counts cells of the page, not storage slots; #shown turns it into the entry, which
    // knows its own slot.
    this.#stored.on('click', (_, index) => withdrawItem(player, this.#shown[index]));
    ui.button(this, '.store')!.on('clicked', () => moveRuridu(player, true));
    ui.button(this, '.take')!.on('clicked', () => moveRuridu(player, false));
    this.listen(player.inventory, 'changed', update);
    this.listen(player.storage, 'changed', update);

    update();
    this.center();
    // The listeners above are in place before the request goes out, so a change to the storage
    // that follows it redraws the window.
    netGame?.storageOpen();
    this.stayNearServiceNpc();
  }

  #update(): void {
    const isDeposit = this.#modes.index() === DEPOSIT;
    this.find('.deposit').hidden = !isDeposit;
    for (const part of this.findAll('.withdraw')) part.hidden = isDeposit;
    if (isDeposit) this.#showBag();
    else this.#showStored();
    this.#showFigures();
  }

  #showBag(): void {
    const { inventory } = this.#player;
    // Cell n shows bag slot n, so gaps in the bag stay gaps here, while the stored side is filled
    // from its first cell without any.
    this.#carried.fill(this.#carried.cells.map((_, slotNo) => inventory.findByLocSlot(ITEMLOC.INVENTORY, slotNo)));
    // This is the same test by which depositItem refuses an item, so the marks and the refusals
    // agree.
    this.#carried.markRestricted((item) => !ItemRestrict.canStore(item));
  }

  #showStored(): void {
    const { items, loaded } = this.#player.storage;
    const category = FILTER_MODES[this.#categories.index()];
    const search = this.#search.filter;
    const entries = arrangeStorage(items, { sort: SORT_MODES[this.#orders.index()], category, search });

    const tabs = [...this.#pages._element.children] as HTMLElement[];
    // A tab shows when at least one entry falls on its page: with 121 entries the second stays
    // hidden (121 >= 121), with 122 it appears. The first tab stays even when there are no
    // entries.
    for (const [page, tab] of tabs.entries()) tab.hidden = page > 0 && page * PAGE_SIZE >= entries.length;
    // Taking out the last item of a page can hide the tab that is selected. This has to come
    // before the index is read below, or the slice would be empty.
    if (tabs[this.#pages.index()].hidden) this.#pages.index(0, true);
    const first = this.#pages.index() * PAGE_SIZE;
    this.#shown = entries.slice(first, first + PAGE_SIZE);
    this.#stored.fill(this.#shown.map(({ item }) => item));

    let note = '';
    // The order matters: an empty list means nothing until the storage has loaded, and a search is
    // named before a category when both are in force. An empty storage with neither gets no note,
    // just the empty grid.
    if (!loaded) note = 'Loading...';
    else if (entries.length === 0 && search) note = this.#search.nothingMatches();
    else if (entries.length === 0 && category !== 'all') note = 'No items in this category.';
    Object.assign(this.find('.empty-note'), { textContent: note, hidden: !note });
    this.#stored._element.hidden = Boolean(note);
  }

  #showFigures(): void {
    const { inventory, storage } = this.#player;
    const { items, capacity, loaded } = storage;
    // Holding more than the capacity counts as 0 left, not as a negative number. With 118 of 120
    // the text reads "Stored: 118 / 120 (2 left)".
    const left = Math.max(0, capacity - items.length);
    const count = this.find('.count');
    count.textContent = `Stored: ${loaded ? items.length : '...'}${capacity ? ` / ${capacity} (${left} left)` : ''}`;
    // A capacity of 0 also gives 0 left, so it is ruled out first; the text then leaves out the
    // limit as well.
    count.classList.toggle('full', capacity > 0 && left === 0);
    this.write('.kept', storage.ruridu.toNumber().toLocaleString());
    this.write('.on-hand', inventory.balance().toLocaleString());
  }
}

declare global {
  interface UI {
    StorageDialog: typeof StorageDialog;
    storageDialog: () => StorageDialog;
  }
}
ui.StorageDialog = StorageDialog;
ui.storageDialog = () => ui.openAnew(StorageDialog);

talkServices.set('GF_openBank', () => ui.safeOpen('The storage', () => ui.storageDialog()));
