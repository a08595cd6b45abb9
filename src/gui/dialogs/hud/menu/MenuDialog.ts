import '#src/gamedata/seasons/SeasonEvent';
import './menu.css';
import '#src/gamedata/fair/LuckySpinData';
import { SND } from '#src/audio/SND';
import type { TrackerData } from '#src/gamedata/staff/TrackerData';
import { isOffered } from '#src/gui/hud/ACTIONS';
import { Dialog } from '#src/gui/widgets/Dialog';
import { showCount } from '#src/gui/widgets/showCount';
import { menuPicture } from './menuPicture';

ui.loadTemplateFile('menu');

/** The action of the button that folds the grid. */
const TOGGLE = 'menu';
/** Kept free under the open grid, and the least height of one that scrolls. */
const FLOOR_GAP = 8;
const LEAST_HEIGHT = 120;

type MenuAction = `toggle-${string}` | `open-${string}` | 'logout';

/**
 * Two rails of round buttons beside the map, and a grid of tiles that unfolds under them. It opens nothing itself: each
 * button emits the name of its action. It emits `collapse-changed` with whether the grid is folded.
 */
export class MenuDialog extends Dialog<Record<MenuAction, []> & { 'collapse-changed': [folded: boolean] }> {
  /** Tiles in a row, before the grid scrolls instead of growing wider. */
  static readonly MAX_COLUMNS = 8;

  readonly side = this.find('.menu-side');
  readonly rail = this.find('.menu-rail');
  readonly #panel = this.find('.menu-panel');
  /** What can be seen of it; its own box is only a frame for them. */
  readonly blocks = [this.side, this.rail, this.#panel];
  /** How many things wait behind each action. */
  readonly #waiting = new Map<string, number>();
  /** The windows that lay over it when the grid was opened. */
  #covering: Dialog[] = [];

  constructor() {
    super('menu');
    for (const element of this.findAll('[data-action]')) {
      const action = element.dataset.action!;
      if (action === TOGGLE || isOffered(action)) this.#bind(element, action);
      else element.remove();
    }
    ui.attachRipple(this.findAll('.hud-tile, .hud-disc > .picture'));
    if (MC && isOffered('toggle-achievements')) this.#countClaims(MC.achievements);
    this.listen(SeasonEvent, 'changed', () => this.#offerSeason());
    this.#offerSeason();
    this.#markFreeSpin();
    this.#offerToStaff('toggle-item-tracker', MC?.itemTracker);
    this.#offerToStaff('toggle-points-tracker', MC?.pointsTracker);
  }

  toggleCollapsed(): void {
    const folded = this._element.classList.toggle('collapsed');
    if (folded) ui.putBackUnder(this, this.#covering);
    else {
      // The open grid lies over the combat cluster.
      this.#covering = ui._dialogs.slice(ui._dialogs.indexOf(this) + 1);
      ui.bringToTop(this);
      ui.replayAnimation(this.#panel, 'popping');
      this.fitPanel();
    }
    this.emit('collapse-changed', folded);
  }

  collapse(): void {
    if (!this.isCollapsed()) this.toggleCollapsed();
  }

  override dismiss(): boolean {
    const wasOpen = !this.isCollapsed();
    this.collapse();
    return wasOpen;
  }

  setNewsUnread(unread: unknown): void {
    this.mark('toggle-news', Boolean(unread));
  }

  /** Puts a count or a dot on the buttons of an action. The toggle shows the sum, for the grid is mostly folded. */
  mark(action: string, waiting: number | boolean): void {
    this.#waiting.set(action, Number(waiting));
    for (const button of this.#buttons(action)) {
      if (typeof waiting === 'number') showCount(button, waiting);
      else button.classList.toggle('has-unread', waiting);
    }
    const total = [...this.#waiting.values()].reduce((sum, count) => sum + count, 0);
    showCount(this.#buttons(TOGGLE)[0], total);
  }

  /** Widens the open grid until it ends above the experience strip; where that can't be, it scrolls. */
  fitPanel(): void {
    const panel = this.#panel;
    Object.assign(panel.style, { width: '', maxHeight: '', overflowY: '' });
    if (!panel.checkVisibility()) return;
    const floor = ui.viewportHeight() - ui.safeInsets().bottom - ui.EXP_STRIP_HEIGHT - FLOOR_GAP;
    const room = floor - ui.rect(this._element).top - panel.offsetTop;
    const fits = () => panel.offsetHeight <= room;
    if (!fits() && !ui.isMobileLayout()) this.#widen(fits);
    if (fits()) return;
    panel.style.maxHeight = `${Math.max(LEAST_HEIGHT, Math.floor(room))}px`;
    panel.style.overflowY = 'auto';
  }

  #countClaims(achievements: PlayerModels['achievements']): void {
    const count = () => this.mark('toggle-achievements', achievements.badgeCount());
    this.listen(achievements, 'changed', count);
    count();
  }

  #offerSeason(): void {
    for (const tile of this.#buttons('toggle-season-event')) tile.hidden = !SeasonEvent.isAnyRunning();
    this.fitPanel();
  }

  #markFreeSpin(): void {
    const mark = () => this.mark('toggle-lucky-spin', LuckySpinData.hasWheel() && LuckySpinData.secondsToNext() === 0);
    this.listen(LuckySpinData, 'changed', mark);
    mark();
  }

  /** The server may name the rank after the menu was built. */
  #offerToStaff(action: string, tracker: TrackerData<string> | undefined): void {
    const offer = () => {
      for (const tile of this.#buttons(action)) tile.hidden = !tracker?.isGm();
      this.fitPanel();
    };
    if (tracker) this.listen(tracker, 'changed', offer);
    offer();
  }

  #widen(fits: () => boolean): void {
    const tiles = [...this.#panel.querySelectorAll<HTMLElement>('.hud-tile')].filter((tile) => !tile.hidden);
    if (tiles.length < 2) return;
    const step = tiles[1].offsetLeft - tiles[0].offsetLeft;
    const perRow = tiles.filter(({ offsetTop }) => offsetTop === tiles[0].offsetTop).length;
    const width = this.#panel.offsetWidth;
    for (let columns = perRow + 1; columns <= MenuDialog.MAX_COLUMNS && !fits(); columns++) {
      // Offsets are whole pixels, and tiles need not be.
      this.#panel.style.width = `${width + (columns - perRow) * (step + 1)}px`;
    }
  }

  #bind(element: HTMLElement, action: string): void {
    ui.button(element).on('clicked', () => {
      if (action === TOGGLE) return this.toggleCollapsed();
      if (this.#panel.contains(element)) this.collapse();
      this.emit(action as MenuAction);
    });
    element.addEventListener(
      'pointerenter',
      ({ pointerType }) => pointerType === 'mouse' && ui.playSound(SND.ICON_HOVER),
    );
    element.insertAdjacentHTML('afterbegin', menuPicture(action));
  }

  #buttons(action: string): HTMLElement[] {
    return this.findAll(`[data-action="${action}"]`);
  }
}

declare global {
  interface UI {
    MenuDialog: typeof MenuDialog;
    menuDialog: () => MenuDialog;
  }
}
ui.MenuDialog = MenuDialog;
ui.menuDialog = () => new MenuDialog();
