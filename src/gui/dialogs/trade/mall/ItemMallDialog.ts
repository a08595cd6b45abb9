/*
 * Frames the mall's tabs and decides when they are drawn. A change in the mall's model, or in the
 * bag if the current tab shows it, runs _rebuild(): balances and counts first, then the current
 * tab's repaint(), then its filter, because a repaint can bring in goods that the search hasn't
 * been applied to. Tabs in the background are left as they are and catch up when _setMode() turns
 * to them. The constructor paints what the model already holds before it asks the server for the
 * catalogue and the storage list.
 */
import './itemmall.css';
import './levelGate';
import { SND } from '#src/audio/SND';
import { talkServices } from '#src/events/talks/talkServices';
import { ItemMallData } from '#src/gamedata/trade/mall/ItemMallData';
import { SearchField } from '#src/gui/widgets/inputs/SearchField';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithSession } from '#src/helpers/dispatch/questions';
import { ChipRail } from '../shelves/ChipRail';
import { GemBuyerTab } from './GemBuyerTab';
import type { MallTab } from './MallTab';
import { ShopTab } from './ShopTab';
import { StorageTab } from './StorageTab';
import { WishListTab } from './WishListTab';

ui.loadTemplateFile('itemmall');

/** The tabs in their order. */
const MODES = ['shop', 'mall', 'wish', 'gem'] as const;
type Mode = (typeof MODES)[number];

/** The item mall: the frame around its four tabs, with the search box and the account's balances. */
export class ItemMallDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  /**
   * MC must exist when the window is made: the mall's model and the bag both come from it.
   */
  readonly #mall = MC!.itemMall;
  readonly #tabPanel = ui.tabpanel(this, '.tabpanel')!;
  readonly #search = new SearchField(this.find('.search-field'));
  readonly #tabs: Record<Mode, MallTab>;
  #mode: Mode = 'shop';

  constructor() {
    super('itemmall');
    closeWithSession(this);
    // Its Buy button would act for a shop that is gone.
    this.atEnd(() => ui._fittingRoomDialog?.close());
    const bag = MC!.inventory;
    const rail = new ChipRail(this.find('.chip-rail'));
    this.#tabs = {
      shop: new ShopTab(this.#panel('shop'), this.#mall, rail),
      mall: new StorageTab(this.#panel('mall'), this.#mall),
      wish: new WishListTab(this.#panel('wish'), this.#mall, bag),
      gem: new GemBuyerTab(this.#panel('gem'), this.#mall, bag),
    };
    // The tab is hidden and not left out, because buttons and panels are found by their position
    // in MODES.
    if (!ui.ACHIEVEMENTS_ENABLED) {
      this.#tabPanel.visible(MODES.indexOf('gem'), false);
      this.find('.wallet.rewards').hidden = true;
    }

    for (const [i, mode] of MODES.entries()) this.#tabPanel.button(i).on('clicked', () => this._setMode(mode));
    this.#search.on('changed', () => this._applyFilter());
    // The shelves get shorter or longer with the choice, so the view goes back to the top. The
    // rail's fill() doesn't emit this, so the refill during a repaint can't lead back here.
    rail.on('changed', () => {
      this.#panel('shop').scrollTop = 0;
      this._applyFilter();
    });
    this.listen(this.#mall, 'changed', () => this._rebuild());
    this.listen(bag, 'changed', () => this.#tabs[this.#mode].showsBag && this._rebuild());
    this._setMode('shop');
    this.center();
    netGame?.itemMallCatalog();
    netGame?.itemMallList();
  }

  _setMode(mode: Mode): void {
    this.#mode = mode;
    this._element.dataset.mode = mode;
    this.#tabPanel.index(MODES.indexOf(mode));
    // A tab without filter(), such as the wish list, has no use for the search box or the chips.
    this.find('.toolbar').hidden = !this.#tabs[mode].filter;
    this.#panel(mode).scrollTop = 0;
    this._rebuild();
  }

  _rebuild(): void {
    this._updatePoints();
    this._updateCounts();
    this.#tabs[this.#mode].repaint();
    this._applyFilter();
  }

  _updatePoints(): void {
    const { points, rewardPoints, items } = this.#mall;
    const isFull = this.#mall.freeSlotCount() <= 0;
    this.write('.wallet.diamonds', points.toLocaleString());
    this.write('.wallet.rewards', rewardPoints.toLocaleString());
    this.write('.hint', `Storage ${items.length}/${ItemMallData.MAX_ITEMS}${isFull ? ' -- FULL' : ''}`);
    this._element.classList.toggle('storage-full', isFull);
  }

  _updateCounts(): void {
    const count = (mode: Mode, filled: readonly unknown[]) => {
      this.#tabPanel.button(MODES.indexOf(mode))._element.dataset.count = String(filled.length);
    };
    count('mall', this.#mall.items);
    // The wish list keeps null in its free slots, so its length isn't the count: a wish, a gap and
    // a wish make 2.
    count('wish', this.#mall.wishList.filter(Boolean));
  }

  _applyFilter(): void {
    this.#tabs[this.#mode].filter?.(this.#search.filter);
  }

  #panel(mode: Mode): HTMLElement {
    return this.#tabPanel.tab(MODES.indexOf(mode))._element;
  }
}

declare global {
  interface UI {
    ItemMallDialog: typeof ItemMallDialog;
    /** The open one, or a new one; below the mall's level only a line in the chat. */
    itemMallDialog(): ItemMallDialog | null;
  }
}
ui.ItemMallDialog = ItemMallDialog;
ui.itemMallDialog = () => {
  // An open window is handed back before the level is looked at, so a second call never makes
  // another one.
  const open = ui.findDialog(ItemMallDialog);
  if (open) return open;
  if (ui.itemMallLevelOk()) return new ItemMallDialog();
  ui.refuseItemMall(ui.ITEM_MALL_MIN_LEVEL);
  return null;
};
// When the level gate refuses, there is no window and the optional call does nothing.
talkServices.set('GF_openDeliveryStore', () => ui.itemMallDialog()?.stayNearServiceNpc());
