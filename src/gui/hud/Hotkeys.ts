import { isTextField } from '../../platform/isTextField';
import { Subscriptions } from '../../util/Subscriptions';
import { isOffered } from './ACTIONS';
import type { HudFields } from './types';

/** The letter keys, and the actions they stand for. */
export const HOTKEYS: Record<string, string> = {
  C: 'toggle-character',
  I: 'toggle-inventory',
  K: 'toggle-skill-list',
  Q: 'toggle-quest-list',
  G: 'toggle-clan',
  F: 'toggle-friends',
  E: 'toggle-emotes',
  V: 'toggle-personal-shop',
  N: 'toggle-costume',
  R: 'toggle-cart',
  O: 'toggle-options',
  M: 'toggle-minimap',
  U: 'toggle-world-map',
  L: 'toggle-events',
};

/** With one of these in between, Shift was held for something. */
const SHIFT_USES = ['mousedown', 'touchstart', 'wheel'];

/** The keyboard in the world: function keys, Enter, Space, Escape, a letter for each window, and a lone tap of Shift. */
export class Hotkeys {
  readonly #hud: HudFields & { run(action: string): void };
  readonly #keys = new Subscriptions(InputManager, {
    keydown: (event) => this.#down(event),
    keyup: (event) => this.#up(event),
  });
  readonly #end = new AbortController();
  /** Shift is down, and nothing else has happened since. */
  #shiftTap = false;

  constructor(hud: HudFields & { run(action: string): void }) {
    this.#hud = hud;
    const options = { signal: this.#end.signal, capture: true, passive: true };
    for (const name of SHIFT_USES) document.addEventListener(name, () => (this.#shiftTap = false), options);
  }

  dispose(): void {
    this.#keys.dispose();
    this.#end.abort();
  }

  #down(event: KeyboardEvent): void {
    const { SHIFT, F1, F12, ENTER, SPACE, ESCAPE } = ui.KEY_CODES;
    const key = event.keyCode;
    const held = InputManager.isHeldPress(event);
    // Some systems repeat a held Shift: it is the same press still.
    if (key !== SHIFT) this.#shiftTap = false;
    else if (!held) this.#shiftTap = true;
    if (FreeCam.isActive() || event.ctrlKey || event.altKey || event.metaKey) return;

    if (key >= F1 && key <= F12) {
      event.preventDefault();
      if (!isTextField(event.target) && !held) this.#hud.quickbar?.useSlot(key - F1);
    } else if (isTextField(event.target)) {
      if (key === ESCAPE) (event.target as HTMLElement).blur();
    } else {
      if (key === ENTER) this.#enterChat(event);
      else if (key === SPACE) pickUp(event, held);
      else if (key === ESCAPE) goBack(event, held);
      else this.#letter(event, held);
    }
  }

  #up(event: KeyboardEvent): void {
    if (isTextField(event.target) || FreeCam.isActive()) this.#shiftTap = false;
    // Some browsers press a focused button when Space comes up.
    else if (event.keyCode === ui.KEY_CODES.SPACE) event.preventDefault();
    if (event.keyCode !== ui.KEY_CODES.SHIFT || !this.#shiftTap) return;
    this.#shiftTap = false;
    this.#hud.quickbar?.toggleBar();
  }

  #enterChat(event: KeyboardEvent): void {
    const { chatBox } = this.#hud;
    if (ui.isMobileLayout() || !chatBox?.isVisible()) return;
    event.preventDefault();
    chatBox.focusInput();
  }

  #letter(event: KeyboardEvent, held: boolean): void {
    const action = HOTKEYS[String.fromCharCode(event.keyCode)];
    if (!action || !isOffered(action)) return;
    event.preventDefault();
    if (!held) this.#hud.run(action);
  }
}

/** As the back button of a phone, once the talks and the ring have had the key: one press closes one thing. */
function goBack(event: KeyboardEvent, held: boolean): void {
  if (!held) queueMicrotask(() => event.defaultPrevented || ui.handleBackPress());
}

function pickUp(event: KeyboardEvent, held: boolean): void {
  // What has the focus has answered it: a name in the chat, for one.
  if (event.defaultPrevented) return;
  event.preventDefault();
  if (!held && MC && !MC.isDead) MC.skills._pickupNearestItem();
}
