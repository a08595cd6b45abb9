import './joystick.css';
import { BUFFS, CARD, DOCKED_TRACKER, STRIP } from '#src/gui/hud/layout/landmarks';
import { stickPlace } from '#src/gui/hud/layout/stickPlace';
import { Dialog } from '#src/gui/widgets/Dialog';
import { type Deflection, ThumbPad } from './ThumbPad';

ui.loadTemplateFile('joystick');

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
    const { top, columnFloor } = stickPlace(this._element);
    if (!(columnFloor >= ui.stackBelow(LEFT_COLUMN, LEAST_CEILING))) return false;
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
