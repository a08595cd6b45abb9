import './joystick.css';
import { boxOf } from '#src/gui/hud/layout/boxes';
import { BUFFS, CARD, CHAT, DOCKED_TRACKER, STRIP } from '#src/gui/hud/layout/landmarks';
import { Dialog } from '#src/gui/widgets/Dialog';
import { type Deflection, ThumbPad } from './ThumbPad';

ui.loadTemplateFile('joystick');

/** Kept above the chat box and under the left column. */
const GAP = 12;
/** Above the experience strip. */
const FLOOR_MARGIN = 32;
const LEAST_CEILING = 102;
/** A folded party is a button that keeps clear of the stick by itself. */
const LEFT_COLUMN = [DOCKED_TRACKER, '.dialog.party:not(.collapsed)', BUFFS, `${STRIP}.compact-fallback`, CARD];

/** The left thumb's stick. It only tells where it is pushed: the game's state does the walking. */
export class JoystickDialog extends Dialog {
  readonly #pad = new ThumbPad(this.find('.js-base'), (isDeflected) =>
    this._element.classList.toggle('engaged', isDeflected),
  );
  #isOnScreen = false;

  constructor() {
    super('joystick');
    const observer = new ResizeObserver((reports) => {
      this.#isOnScreen = reports.at(-1)!.contentRect.height > 0;
      if (!this.#isOnScreen) this.#pad.release();
    });
    observer.observe(this._element);
    this.atEnd(() => {
      observer.disconnect();
      this.#pad.release();
    });
  }

  vector(): Deflection | null {
    return this.#pad.vector;
  }

  /** Asked in every frame, so it measures nothing, and may be a frame late. */
  isActive(): boolean {
    return this.#isOnScreen;
  }

  override hide(): void {
    this.#pad.release();
    super.hide();
  }

  /** Tells whether there is room. By its top: while a phone's address bar slides, the bottom edge is in doubt. */
  reposition(): boolean {
    // A buff that lands, or a quest that grows, must not pull it from under the thumb.
    if (this.#pad.isHeld) return true;
    const chatTop = boxOf(CHAT)?.top ?? Infinity;
    const floor = Math.min(ui.viewportHeight() - FLOOR_MARGIN - ui.safeInsets().bottom, chatTop - GAP);
    const top = floor - Number.parseFloat(getComputedStyle(this._element).height);
    if (!(top >= ui.stackBelow(LEFT_COLUMN, LEAST_CEILING) + GAP)) return false;
    this._element.style.top = `${Math.round(top)}px`;
    return true;
  }
}

declare global {
  interface UI {
    JoystickDialog: typeof JoystickDialog;
    joystickDialog: () => JoystickDialog;
  }
}
ui.JoystickDialog = JoystickDialog;
ui.joystickDialog = () => new JoystickDialog();
