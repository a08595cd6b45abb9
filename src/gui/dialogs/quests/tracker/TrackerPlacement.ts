import { setLength } from '#src/gui/hud/layout/boxes';
import { BUFFS, CARD, CHAT, STRIP, TALL_BANNER } from '#src/gui/hud/layout/landmarks';
import { Drag } from '#src/gui/pointer/Drag';

/** Lengths are canvas pixels. */
const FALLBACK_TOP = 102;
const COLUMN_LEFT = 10;
const SIDE_MARGINS = 20;
const CLEARANCE = 8;
/** One readable card; what doesn't fit scrolls. */
const MIN_BODY = 116;
/** What stays on screen of a parked panel. */
const KEPT_WIDTH = 40;
const KEPT_HEIGHT = 30;
/** Of both settings. */
const DOCKED = -1;

const ABOVE = [BUFFS, CARD, STRIP, '.boss-hunt'];
/** Upright, the panel is so wide that it reaches under these too. */
const ABOVE_UPRIGHT = [...ABOVE, TALL_BANNER, '.dialog.minimap', '.menu-rail'];

/** Docks the tracker at the foot of the left column, or keeps it where the player has dragged it. */
export class TrackerPlacement {
  readonly #panel: HTMLElement;
  readonly #body: HTMLElement;
  #drag: Drag | null = null;

  constructor(panel: HTMLElement) {
    this.#panel = panel;
    this.#body = panel.querySelector('.body')!;
    this._enableDragging();
  }

  reposition(): void {
    // The HUD's passes go on during a drag, and would tear the panel from the player's hand.
    if (this.#panel.classList.contains('dragging')) return;
    this.#panel.classList.toggle('placed-by-player', this._placedByPlayer());
    if (!this._placedByPlayer()) {
      this._repositionDocked();
      return;
    }
    const left = Math.round(Settings.get('questTrackerX') * ui.viewportWidth());
    this.#park(left, Math.round(Settings.get('questTrackerY') * ui.viewportHeight()));
  }

  dispose(): void {
    this.#drag?.cancel();
  }

  _placedByPlayer(): boolean {
    return Settings.get('questTrackerX') >= 0 && Settings.get('questTrackerY') >= 0;
  }

  _repositionDocked(): void {
    const upright = ui.isPortraitLayout();
    const top = Math.round((ui.stackBelow(upright ? ABOVE_UPRIGHT : ABOVE, 0) || FALLBACK_TOP) + ui.HUD_STACK_GAP);
    const isIndented = !this.#panel.classList.contains('collapsed') && onScreen('.dialog.party.collapsed') !== null;
    const safe = ui.safeInsets();
    const indent = ui.PAIR_GUTTER();
    setLength(this.#panel, 'top', top);
    setLength(this.#panel, 'left', isIndented ? safe.left + COLUMN_LEFT + indent : null);
    setLength(
      this.#panel,
      'maxWidth',
      isIndented ? ui.viewportWidth() - safe.left - safe.right - SIDE_MARGINS - indent : null,
    );

    // A phone held sideways has the desktop's layout with larger text, so the chat box is in the way there too.
    const below = onScreen(upright ? '.cb-target' : CHAT);
    if (!below || ui.rect(below).top < top) return;
    const frame = this.#panel.offsetHeight - this.#body.offsetHeight;
    setLength(this.#body, 'maxHeight', Math.max(MIN_BODY, ui.rect(below).top - top - frame - CLEARANCE));
  }

  _enableDragging(): void {
    const header = this.#panel.querySelector<HTMLElement>('.header')!;
    const isOnButton = ({ target }: Event) => (target as Element).closest('.button') !== null;
    header.addEventListener('mousedown', (press) => {
      if (isOnButton(press) || press.button !== 0) return;
      press.preventDefault();
      this.#follow(press);
    });
    header.addEventListener(
      'touchstart',
      (press) => {
        if (!isOnButton(press) && press.touches.length === 1) this.#follow(press);
      },
      { passive: true },
    );
    header.addEventListener('dblclick', (click) => {
      if (isOnButton(click)) return;
      this.#save(DOCKED, DOCKED);
      this.reposition();
    });
  }

  #follow(press: MouseEvent | TouchEvent): void {
    this.#drag?.cancel();
    const start = ui.rect(this.#panel);
    const share = (length: number, whole: number) => Math.min(Math.max(length / (whole || 1), 0), 1);
    this.#panel.classList.add('dragging');
    this.#drag = new Drag(press, {
      move: ({ dx, dy }) => this.#park(start.left + ui.toCanvas(dx), start.top + ui.toCanvas(dy)),
      end: () => this.#panel.classList.remove('dragging'),
      // As shares of the screen, which mean the same after it has turned.
      drop: () => {
        const { left, top } = ui.rect(this.#panel);
        this.#save(share(left, ui.viewportWidth()), share(top, ui.viewportHeight()));
      },
    });
  }

  #save(x: number, y: number): void {
    Settings.set('questTrackerX', x);
    Settings.set('questTrackerY', y);
  }

  /** As near to the spot as leaves a strip of the panel in reach. */
  #park(left: number, top: number): void {
    const safe = ui.safeInsets();
    const leftmost = safe.left + KEPT_WIDTH - this.#panel.offsetWidth;
    setLength(this.#panel, 'left', Math.max(leftmost, Math.min(left, ui.viewportWidth() - safe.right - KEPT_WIDTH)));
    setLength(this.#panel, 'top', Math.max(safe.top, Math.min(top, ui.viewportHeight() - safe.bottom - KEPT_HEIGHT)));
  }
}

function onScreen(selector: string): Element | null {
  const element = ui._element.querySelector(selector);
  return element?.checkVisibility() ? element : null;
}
