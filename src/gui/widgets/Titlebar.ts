import './Titlebar.css';
import { createElement } from '../../platform/dom';
import { Drag } from '../pointer/Drag';
import type { Dialog } from './Dialog';
import type { Button } from './inputs/Button';
import { Widget } from './Widget';

interface Point {
  left: number;
  top: number;
}

/** What stays on screen of a dragged window, in screen pixels at every HUD scale. */
const KEPT_WIDTH = 40;
const KEPT_HEIGHT = 30;

/**
 * The title row: a press raises the window, a drag moves it, and on touch screens a tap presses the window's fold or
 * close button, which are small for a finger. Positions are screen pixels.
 */
export class Titlebar extends Widget {
  /** How far and how long a press may go that still counts as a tap. */
  static readonly TAP_SLOP = 10;
  static readonly TAP_MS = 600;

  readonly _dialog: Dialog;
  _closeButton: Button | null = null;
  #drag: Drag | null = null;

  constructor(element: HTMLElement) {
    super(element);
    this._dialog = this.parent('dialog') as Dialog;
    element.addEventListener('mousedown', (event) => this._onMouseDown(event));
    element.addEventListener('touchstart', (event) => this._onTouchStart(event), { passive: false });
    if (element.classList.contains('close')) {
      this._closeButton = ui.button('.close');
      this._closeButton.text('X');
      this._closeButton.on('clicked', () => this._dialog.hide());
      element.after(this._closeButton._element);
    }
  }

  dragEnabled(): boolean;
  dragEnabled(flag: boolean): void;
  dragEnabled(flag?: boolean): boolean | undefined {
    if (flag === undefined) return this._element.classList.contains('drag');
    this._element.classList.toggle('drag', flag);
  }

  _releaseCentring(): void {
    this._dialog._centreX = this._dialog._centreY = false;
  }

  /** The button a tap on the row stands for. */
  _tapControl(): HTMLElement | null {
    const buttons = [...(this._dialog._element.children as HTMLCollectionOf<HTMLElement>)].filter(
      (child) => child.classList.contains('button') && child.checkVisibility(),
    );
    const find = (name: string) => buttons.find((button) => button.classList.contains(name));
    return find('collapse') ?? find('close') ?? null;
  }

  _onTapped(): void {
    this._tapControl()?.click();
  }

  _onMouseDown(event: MouseEvent): void {
    ui.bringToTop(this._dialog);
    if (!this.dragEnabled()) return;
    this.#drag?.cancel();
    this._element.classList.add('dragging');
    this.#drag = new Drag(event, { move: this.#mover(), end: () => this._element.classList.remove('dragging') });
  }

  _onTouchStart(event: TouchEvent): void {
    if (event.touches.length !== 1) return;
    // No synthesised mouse press follows.
    event.preventDefault();
    ui.bringToTop(this._dialog);
    this.#drag?.cancel();
    this.#drag = new Drag(event, {
      slop: Titlebar.TAP_SLOP + 1,
      mayDrag: () => this.dragEnabled(),
      move: this.#mover(),
      click: (_, release) => {
        // By the events' own times: a long frame may delay their handlers.
        if (release.timeStamp - event.timeStamp <= Titlebar.TAP_MS && ui.isTouchInput()) this._onTapped();
      },
    });
  }

  override dispose(): void {
    this.#drag?.cancel();
  }

  /** Everything is measured at the press: a move only writes, so a frame with many moves costs one layout. */
  #mover(): (drag: Drag) => void {
    const window = this._dialog._element;
    const origin = window.getBoundingClientRect();
    const { left, top } = getComputedStyle(window);
    const base = { left: Number.parseFloat(left) || 0, top: Number.parseFloat(top) || 0 };
    const limits = dragLimits(window);
    const scale = ui.scale();
    return ({ dx, dy }) => {
      this._releaseCentring();
      const wanted = { left: origin.left + dx, top: origin.top + dy };
      const allowed = clamp(wanted, limits);
      window.style.left = `${base.left + (allowed.left - origin.left) / scale}px`;
      window.style.top = `${base.top + (allowed.top - origin.top) / scale}px`;
    };
  }

  /** The nearest position at which the element stays within reach. */
  static _clampOffset(offset: Point, element: HTMLElement): Point {
    return clamp(offset, dragLimits(element));
  }

  static Create = (): HTMLElement => createElement('div', 'titlebar');
}

function dragLimits(element: HTMLElement): { minLeft: number; maxLeft: number; minTop: number; maxTop: number } {
  const screen = ui.screenViewportSize();
  return {
    minLeft: KEPT_WIDTH - element.offsetWidth * ui.scale(),
    maxLeft: screen.width - KEPT_WIDTH,
    minTop: ui._top,
    maxTop: ui._top + screen.height - KEPT_HEIGHT,
  };
}

function clamp(point: Point, limits: ReturnType<typeof dragLimits>): Point {
  return {
    left: Math.max(limits.minLeft, Math.min(point.left, limits.maxLeft)),
    top: Math.max(limits.minTop, Math.min(point.top, limits.maxTop)),
  };
}

declare global {
  interface UI {
    Titlebar: typeof Titlebar;
    titlebar: WidgetFactory<Titlebar>;
  }
}
ui.Titlebar = Titlebar;
ui.titlebar = ui.widgetConstructor('titlebar', Titlebar);
