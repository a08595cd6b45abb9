import './quickbar.css';
import type { HotIcons } from '#src/gamedata/skills/shortcuts/HotIcons';
import { createElement, createText } from '#src/platform/dom';
import { currentScreen, HIGH_LANE, LEAST_CONTROL, LOW_LANE } from '../../hud/layout/boxes';
import { CHAT } from '../../hud/layout/landmarks';
import { Dialog } from '../../widgets/Dialog';
import type { IconSlot } from '../../widgets/items/IconSlot';
import { dragByFrame, moveWithinReach } from './dragByFrame';
import { desktopLane, type LaneSplit, laneSplit, PHONE_EDGE, placeInLane, portraitLane } from './quickBarLanes';
import { ShortcutSockets } from './ShortcutSockets';

ui.loadTemplateFile('quickbar');

const SLOTS_PER_BAR = 12;
/** The id of each bar's first shortcut. */
const BAR_STARTS = [0, 21];
const MIN_DESKTOP_CELL = 30;
/** A HUD that is painted smaller than this is a phone's, whatever its arrangement. */
const PHONE_SCALE = 0.7;
/** Of the folded bar on an upright phone, from the right edge. */
const FOLDED_RIGHT = 56;

const wrap = (index: number, count: number) => ((index % count) + count) % count;

/**
 * Two bars of twelve shortcuts along the bottom edge, one in view at a time, and on a phone in pages. It places itself
 * until the player moves it. It emits `collapse-changed` with whether it is folded, `bar-changed` and `open-stickers`.
 */
export class QuickBarDialog extends Dialog<{
  'open-stickers': [];
  'bar-changed': [bar: number];
  'collapse-changed': [folded: boolean];
}> {
  static slotsPerPage(): number {
    if (ui.isPortraitLayout()) return 6;
    return ui.isMobileLayout() || ui.scale() < PHONE_SCALE ? 8 : SLOTS_PER_BAR;
  }

  readonly #strip = this.find('.slots');
  readonly #pips = this.find('.qb-pips');
  readonly #toggle = ui.button(this, '.qb-toggle')!;
  readonly #pageButton = ui.button(this, '.qb-page')!;
  readonly #swapButton = ui.button(this, '.qb-swap')!;
  readonly #slots: readonly IconSlot[];
  #bar = 0;
  #page = 0;
  /** Where the player put it, in the terms of its style. */
  #chosenPlace: { left: string; top: string } | undefined;

  constructor(hotIcons: HotIcons) {
    super('quickbar');
    const ids = BAR_STARTS.flatMap((start) => Array.from({ length: SLOTS_PER_BAR }, (_, i) => start + i));
    this.#slots = new ShortcutSockets(this, hotIcons, ids).slots;
    for (const [i, { _element }] of this.#slots.entries()) {
      _element.append(createText('div', 'hotkey-label', `F${(i % SLOTS_PER_BAR) + 1}`));
      this.#strip.append(_element);
    }
    this.#toggle.on('clicked', () => this.toggleCollapse());
    this.#pageButton.on('clicked', () => this.nextPage());
    this.#swapButton.on('clicked', () => this.toggleBar());
    ui.button(this, '.qb-stickers')!.on('clicked', () => this.emit('open-stickers'));
    ui.attachRipple(this.findAll('.button'));
    dragByFrame(this, () => {
      const { left, top } = this._element.style;
      this.#chosenPlace = { left, top };
    });
    this.onViewportChange(() => this.refit());
    this.recenter();
  }

  activeSlots(): readonly IconSlot[] {
    return this.#slots.slice(this.#bar * SLOTS_PER_BAR, (this.#bar + 1) * SLOTS_PER_BAR);
  }

  /** Of the bar in view, on whatever page. */
  useSlot(index: number): void {
    this.activeSlots()[index]?.use();
  }

  bar(): number {
    return this.#bar;
  }

  toggleBar(): void {
    this.setBar(this.#bar + 1);
  }

  setBar(wanted: number): void {
    const bar = wrap(wanted, BAR_STARTS.length);
    if (bar === this.#bar) return;
    this.#bar = bar;
    this.setPage(0);
    this.emit('bar-changed', bar);
  }

  nextPage(): void {
    this.setPage(this.#page + 1);
  }

  setPage(page: number): void {
    this.#page = wrap(page, pageCount());
    this.refit();
  }

  toggleCollapse(): void {
    const folded = this._element.classList.toggle('collapsed');
    this.#toggle.text(folded ? '▲' : '▼');
    this.refit();
    this.emit('collapse-changed', folded);
  }

  laneSplit(barNatural?: number): LaneSplit | null {
    return laneSplit(currentScreen(), barNatural);
  }

  /** A bar that the player has moved hangs by its top: a bottom would stretch it. */
  override setBottom(value: string): void {
    if (!this.#chosenPlace) super.setBottom(value);
  }

  /** It is where the player put it whenever it can be reached there. */
  refit(): void {
    if (!this.#chosenPlace) {
      this.recenter();
      return;
    }
    this.#applyPaging();
    this.setWidth('');
    if (!this.isVisible()) return;
    Object.assign(this._element.style, this.#chosenPlace);
    const { left, top } = this._element.getBoundingClientRect();
    moveWithinReach(this._element, left, top);
  }

  /** Pages first, and starts from the style sheet's cell: what is measured must be what will show. */
  recenter(): void {
    this.#applyPaging();
    if (!this.isVisible()) return;
    const { style } = this._element;
    Object.assign(style, { left: '', top: '', right: '', bottom: '', width: '' });
    style.removeProperty('--qb-cell');
    style.removeProperty('--qb-cell-mul');
    if (ui.isMobileLayout() && this.isCollapsed()) {
      const upright = ui.isPortraitLayout();
      style.left = 'auto';
      style.right = ui.safeRight(upright ? FOLDED_RIGHT : PHONE_EDGE);
      style.bottom = ui.hudBottom(upright ? HIGH_LANE : LOW_LANE);
    } else {
      const { left, width } = ui.isMobileLayout() ? this.#placeOnPhone() : this.#placeOnDesktop();
      Object.assign(style, { left: `${left}px`, width: `${width}px` });
    }
  }

  #placeOnPhone(): { left: number; width: number } {
    const split = ui.isShortLayout() && this.laneSplit();
    if (split) return { left: split.barLeft, width: Math.min(this.#naturalWidth(), split.barWidth) };
    const lane = portraitLane(currentScreen());
    return placeInLane(lane, (lane.left + lane.right) / 2, this.#naturalWidth());
  }

  #placeOnDesktop(): { left: number; width: number } {
    const screen = currentScreen();
    const lane = desktopLane(screen, ui.rect(ui._element.querySelector(CHAT)).right);
    this.#fitCells(lane.right - lane.left);
    return placeInLane(lane, screen.width / 2, this.#naturalWidth());
  }

  /** With every socket of the page in sight. */
  #naturalWidth(): number {
    return Math.ceil(ui.rect(this._element).width) + this.#strip.scrollWidth - this.#strip.clientWidth;
  }

  /** The cells shrink before the strip has to scroll, but never to less than a finger can hit. */
  #fitCells(laneWidth: number): void {
    const excess = this.#naturalWidth() - laneWidth;
    const shown = this.#slots.filter(({ _element }) => _element.checkVisibility());
    if (excess <= 0 || shown.length === 0) return;
    const cell = ui.rect(shown[0]._element).width;
    const least = Math.max(MIN_DESKTOP_CELL, Math.ceil(ui.toCanvas(LEAST_CONTROL)));
    const next = Math.max(least, Math.floor(cell - excess / shown.length));
    if (next >= cell) return;
    this._element.style.setProperty('--qb-cell', `${next}px`);
    this._element.style.setProperty('--qb-cell-mul', String(next / cell));
  }

  #applyPaging(): void {
    const pages = pageCount();
    if (this.#page >= pages) this.#page = 0;
    this._element.classList.toggle('paged', pages > 1);
    this.#pageButton.text(`${this.#page + 1}/${pages}`);
    this.#swapButton.text(String(this.#bar + 1));
    const perPage = QuickBarDialog.slotsPerPage();
    for (const [i, { _element }] of this.#slots.entries()) {
      const onBar = Math.floor(i / SLOTS_PER_BAR) === this.#bar;
      _element.classList.toggle('qb-off-bar', !onBar);
      _element.classList.toggle('qb-off-page', onBar && Math.floor((i % SLOTS_PER_BAR) / perPage) !== this.#page);
    }
    this.#buildPips(pages);
  }

  #buildPips(pages: number): void {
    if (this.#pips.childElementCount !== pages) {
      this.#pips.replaceChildren();
      for (let page = 0; page < pages; page++) {
        this.#pips.appendChild(createElement('div', 'qb-pip')).addEventListener('click', () => this.setPage(page));
      }
    }
    for (const [page, pip] of [...this.#pips.children].entries()) pip.classList.toggle('on', page === this.#page);
  }
}

function pageCount(): number {
  return Math.ceil(SLOTS_PER_BAR / QuickBarDialog.slotsPerPage());
}

declare global {
  interface UI {
    QuickBarDialog: typeof QuickBarDialog;
    quickBarDialog: (hotIcons: HotIcons) => QuickBarDialog;
  }
}
ui.QuickBarDialog = QuickBarDialog;
ui.quickBarDialog = (hotIcons) => new QuickBarDialog(hotIcons);
