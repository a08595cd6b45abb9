import './Dialog.css';
import { SND } from '../../audio/SND';
import type { EventEmitter, EventMap, EventsOf, Listener, NoEvents } from '../../util/EventEmitter';
import { Timers } from '../../util/Timers';
import type { Placed } from '../npcRange';
import type { Titlebar } from './Titlebar';
import { Widget } from './Widget';

let serial = 0;

/**
 * Base of every window: a copy of its template, registered, stacked, placed and sounded like all others.
 *
 * It is on screen as soon as it is built. Lengths are canvas pixels.
 */
export class Dialog<Events extends EventMap = NoEvents> extends Widget<Events> {
  /** The row of the sound table that plays when a window of the class comes on screen. */
  static openSoundIdx: number = SND.WINDOW_OPEN;

  /** What the hardware back button does to the window. */
  backAction: 'close' | 'hide' | 'none' = 'close';
  /** It waits for an answer, and so stays in front of what opens later. */
  isQuestion = false;
  /** None for windows without a title row. */
  _titleBar: Titlebar | null;
  /** A claimed axis is centred again on every show and every change of the viewport. */
  _centreX = false;
  _centreY = false;
  /** Less than 1 for title screens, which are painted smaller than they are laid out. */
  _fitScale = 1;
  readonly _serial = serial++;
  readonly #overdue = new Set<() => void>();
  readonly #endings: (() => void)[] = [];

  constructor(templateName: string) {
    super(ui.loadFromTemplate(templateName));
    ui.addDialog(this);
    this._titleBar = ui.titlebar(this, '.titlebar');
  }

  /** Listens for as long as the window exists. */
  listen(source: EventTarget, name: string, listener: Listener): void;
  listen<Source extends EventEmitter, Name extends keyof EventsOf<Source> & string>(
    source: Source,
    name: Name,
    listener: (...args: EventsOf<Source>[Name]) => void,
  ): void;
  listen(source: EventEmitter | EventTarget, name: string, listener: Listener): void {
    const whileOpen: Listener = (...args) => {
      if (this._element) listener.apply(source, args);
    };
    source.addEventListener(name, whileOpen);
    // The window may close in the middle of an emit, and taken off the list then, it would make the next listener miss it.
    this.atEnd(() => queueMicrotask(() => source.removeEventListener(name, whileOpen)));
  }

  /** Calls back whenever the screen has changed its size or been turned. */
  onViewportChange(listener: () => void): void {
    for (const name of ui.VIEWPORT_EVENTS) this.listen(window, name, listener);
  }

  /** Ticks for as long as the window exists. */
  every(ms: number, tick: () => void): void {
    const timer = setInterval(tick, ms);
    this.atEnd(() => clearInterval(timer));
  }

  /** Timeouts of which none outlives the window. */
  timers(): Timers {
    const timers = new Timers();
    this.atEnd(() => timers.clear());
    return timers;
  }

  /** Closes when the player walks away from the NPC. */
  stayNear(npc: Placed | null | undefined): void {
    this.atEnd(ui.watchNpcRange(npc, () => this.close()));
  }

  /** The same for the NPC whose service it is, whom `ui.setServiceNpc` has named. */
  stayNearServiceNpc(): void {
    this.atEnd(ui.watchServiceNpcRange(() => this.close()));
  }

  /** Runs once the window is gone, in whatever way. */
  atEnd(end: () => void): void {
    this.#endings.push(end);
  }

  /** A repaint that waits while the window is hidden: however often it was asked for, it runs once when that shows. */
  whenSeen(repaint: () => void): () => void {
    return () => {
      if (this._element.hidden) this.#overdue.add(repaint);
      else repaint();
    };
  }

  override show(): void {
    const wasHidden = !this.isVisible();
    super.show();
    for (const repaint of this.#overdue) repaint();
    this.#overdue.clear();
    if (wasHidden) ui.playOpenSound(this);
    ui.bringToTop(this);
    ui.recenterDialog(this);
    ui.clampDialogToViewport(this);
  }

  override hide(): void {
    if (this.isVisible()) ui.playCloseSound();
    tooltipManager.hideTooltip();
    super.hide();
  }

  /** Removes the window for good. */
  close(): void {
    tooltipManager.hideTooltip();
    ui.removeDialog(this);
  }

  /** For whoever holds a window that the player may have closed meanwhile. */
  closeIfOpen(): void {
    if (this._element) this.close();
  }

  /** Answers a back press; false leaves it to the window below. */
  dismiss(): boolean {
    if (this.backAction === 'none') return false;
    if (this.backAction === 'hide') this.hide();
    else this.close();
    return true;
  }

  isVisible(): boolean {
    return this._element?.checkVisibility() ?? false;
  }

  isCollapsed(): boolean {
    return this._element.classList.contains('collapsed');
  }

  setTitle(title: string): void {
    this._titleBar!._element.textContent = title;
  }

  /** An empty value hands the edge back to the style sheet, here and in `setWidth`. */
  setBottom(value: string): void {
    this._element.style.bottom = value;
  }

  setWidth(value: string): void {
    this._element.style.width = value;
  }

  center(): void {
    this.centerX();
    this.centerY();
  }

  centerX(): void {
    this._centreX = true;
    const { left, right } = ui.safeInsets();
    this._centerAxis('left', ui.viewportWidth(), this._element.offsetWidth, left, right);
  }

  centerY(): void {
    this._centreY = true;
    const { top, bottom } = ui.safeInsets();
    this._centerAxis('top', ui.viewportHeight(), this._element.offsetHeight, top, bottom);
  }

  alignLeftEdge(gap: number): void {
    this._centreX = false;
    this._element.style.left = `${gap + ui.safeInsets().left}px`;
  }

  alignTopEdge(gap: number): void {
    this._centreY = false;
    this._element.style.top = `${gap + ui.safeInsets().top}px`;
  }

  alignRightEdge(gap: number): void {
    this._centreX = false;
    const left = ui.viewportWidth() - ui.safeInsets().right - gap - this._element.offsetWidth;
    this._element.style.left = `${left}px`;
  }

  alignBottomEdge(gap: number): void {
    this._centreY = false;
    const top = ui.viewportHeight() - ui.safeInsets().bottom - gap - this._element.offsetHeight;
    this._element.style.top = `${top}px`;
  }

  /** A window larger than the safe span keeps its start, and with it the title row, on screen. */
  _centerAxis(side: 'left' | 'top', viewport: number, size: number, before: number, after: number): void {
    const position = before + (viewport - before - after - size) / 2;
    // What a fitted title screen never paints of its box on either side.
    const overhang = (size - size * this._fitScale) / 2;
    const lowest = before + ui.DIALOG_EDGE_MARGIN - overhang;
    this._element.style[side] = `${Math.round(Math.max(position, lowest))}px`;
  }

  override dispose(): void {
    for (const end of this.#endings.splice(0)) end();
  }
}

declare global {
  interface UI {
    Dialog: typeof Dialog;
    dialog: (templateName: string) => Dialog;
  }
}
ui.Dialog = Dialog;
ui.dialog = (templateName) => new Dialog(templateName);
