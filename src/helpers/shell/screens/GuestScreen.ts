import { setDualBudget } from './appleBudget';
import type { _DualClient } from './DualClient';
import { createGuestFrame, giveUpGuest, stackFrame } from './guestFrame';

/** The longest wait for screen 2 to leave the game; then it is closed all the same. */
const GUEST_LOGOUT_WAIT_MS = 8000;
const LOGOUT_POLL_MS = 250;

/** Screen 2 as screen 1 holds it, from its opening to its closing. */
export class GuestScreen {
  readonly frame = createGuestFrame();
  /** The screen that is shown. */
  active: 1 | 2 = 2;
  /** It is being logged out for an event, and the player has been told. */
  yieldsToEvent = false;
  readonly #host: _DualClient;
  #logoutWatch: ReturnType<typeof setInterval> | undefined;

  constructor(host: _DualClient) {
    this.#host = host;
  }

  open(): void {
    this.frame.addEventListener('load', () => this.#checkPage());
    stackFrame(this.frame, true);
    document.body.append(this.frame);
    setDualBudget(true);
    this.#host._setHidden(true);
    this.frame.focus();
    // Safari reports no load where it met a dead line, and nobody does where the page was cut.
    const ask = async () => (await fetch(this.frame.src)).text();
    ask().catch(() => this.#checkPage());
  }

  show(slot: 1 | 2): void {
    if (slot === this.active) return;
    this.active = slot;
    stackFrame(this.frame, slot === 2);
    this.#host._setHidden(slot === 2);
    this.#host.guestGlobal('DualClient')?._setHidden(slot === 1);
    if (slot === 2) this.frame.focus();
    (slot === 2 ? this.frame.contentWindow : window)?.focus();
  }

  /** Takes its player out of the world, then has it closed. */
  logOut(): void {
    const inGame = () => this.#host.guestGlobal('DualClient')?.status().inGame;
    try {
      if (inGame()) this.#host.guestGlobal('DualClient')?._leaveGame();
    } catch (error) {
      console.warn('[dual] screen 2 could not start its logout', error);
    }
    const limit = Date.now() + GUEST_LOGOUT_WAIT_MS;
    this.#logoutWatch ??= setInterval(() => {
      if (!inGame() || Date.now() > limit) this.#host._close();
    }, LOGOUT_POLL_MS);
  }

  close(): void {
    clearInterval(this.#logoutWatch);
    this.show(1);
    // A frame that is taken away may not run its farewells, and the relay would hold its character in the world.
    const channel = this.#host.guestGlobal('__tbSocketIo');
    if (channel?.connected) channel.emit('rh', 0);
    this.frame.remove();
    setDualBudget(false);
  }

  /** The page itself may be lost, and with it all that could say so: then even its first script is missing. */
  #checkPage(): void {
    if (this.frame.isConnected && !this.#host.guestGlobal('__showFatalError')) giveUpGuest(globalThis);
  }
}
