import type { ScreenPoint } from '../../types/ScreenPoint';
import { Drag } from './Drag';

/** How long a tooltip stays after the finger has lifted. */
const PINNED_MS = 3000;
/** No event tells that an element was covered, hidden or moved away under a pointer that rests. */
const LOOK_EVERY_MS = 100;

type Describe = (point: ScreenPoint) => HTMLElement | null;

/** The tooltip on screen: there is one for the whole page. */
let shown: ShownTooltip | null = null;

/** After a tap the browser makes up a mouse, which never leaves again: a tooltip of its would stay for good. */
let isFinger = false;
for (const name of ['pointerdown', 'pointermove'] as const) {
  window.addEventListener(name, ({ pointerType }) => (isFinger = pointerType === 'touch'), true);
}

/**
 * Gives an element a tooltip. `describe` is asked each time pointer or finger arrives, and may answer null for none.
 * The tooltip goes when the element leaves the page, gets other children, is hidden or covered. Nothing needs undoing.
 *
 * A `live` tooltip, such as one that counts down or tells of the spot under the pointer, is asked for again and again while it shows, and outlasts changes.
 * With `holdMs`, a finger has to rest so long before it shows.
 */
export function attachTooltip(element: HTMLElement, describe: Describe, { live = false, holdMs = 0 } = {}): void {
  const arrive = (point: ScreenPoint) => {
    shown?.drop();
    const content = describe(point);
    shown = content && new ShownTooltip(element, content, point, live ? describe : null);
    return shown;
  };

  element.addEventListener('mousemove', (event) => {
    if (isFinger) return;
    if (shown?.element === element) shown.follow(event);
    // With a button held, the pointer only passes by on a drag.
    else if (!event.buttons) arrive(event);
  });
  element.addEventListener('mouseleave', () => dropTooltip(element));

  const onTouch = (event: TouchEvent) => {
    const tooltip = event.touches.length === 1 ? arrive(event.touches[0]) : null;
    if (!tooltip) return;
    new Drag(event, {
      mayDrag: () => false,
      end: () => tooltip.dropIn(0),
      click: () => tooltip.dropIn(PINNED_MS),
    });
  };
  const onHold = (event: TouchEvent) => {
    if (event.touches.length !== 1) return;
    const timer = setTimeout(() => describe(drag.point) && arrive(drag.point)?.dropIn(PINNED_MS), holdMs);
    const drag = new Drag(event, { mayDrag: () => false, end: () => clearTimeout(timer) });
  };
  element.addEventListener('touchstart', holdMs ? onHold : onTouch, { passive: true });
}

/** Takes the element's tooltip away if it shows: for a change that its children don't betray. */
export function dropTooltip(element: HTMLElement): void {
  if (shown?.element === element) shown.drop();
}

class ShownTooltip {
  readonly element: HTMLElement;
  readonly #renew: Describe | null;
  readonly #changes = new MutationObserver(() => this.drop());
  readonly #watch = setInterval(() => this.#look(), LOOK_EVERY_MS);
  #content: HTMLElement;
  #point: ScreenPoint;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(element: HTMLElement, content: HTMLElement, point: ScreenPoint, renew: Describe | null) {
    this.element = element;
    this.#content = content;
    this.#point = point;
    this.#renew = renew;
    if (!renew) this.#changes.observe(element, { childList: true });
    this.#show();
  }

  follow(point: ScreenPoint): void {
    this.#point = point;
    if (this.#renew) this.#look();
    if (shown === this) this.#show();
  }

  dropIn(ms: number): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.drop(), ms);
  }

  drop(): void {
    if (shown !== this) return;
    shown = null;
    clearTimeout(this.#timer);
    clearInterval(this.#watch);
    this.#changes.disconnect();
    tooltipManager.hideTooltip();
  }

  #show(): void {
    tooltipManager.showTooltip(this.#content, this.#point.clientX, this.#point.clientY);
  }

  #look(): void {
    const content = this.#isUnderPointer() && (this.#renew ? this.#renew(this.#point) : this.#content);
    if (!content) this.drop();
    else if (!content.isEqualNode(this.#content)) {
      this.#content = content;
      this.#show();
    }
  }

  /** A finger is wide, and a mouse's position is cut to whole pixels: either may lie just beside what it points at. */
  #isUnderPointer(): boolean {
    const { left, top, right, bottom } = this.element.getBoundingClientRect();
    const { clientX, clientY } = this.#point;
    const x = Math.max(left + 1, Math.min(clientX, right - 1));
    const y = Math.max(top + 1, Math.min(clientY, bottom - 1));
    const isNear = Math.max(Math.abs(x - clientX), Math.abs(y - clientY)) <= Drag.FINGER_SLOP;
    return isNear && this.element.contains(document.elementFromPoint(x, y));
  }
}
