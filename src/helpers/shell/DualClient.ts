import { screenSlot } from './screenSlot';

/** How often a hidden screen's game moves on, in milliseconds. */
const HIDDEN_TICK_MS = 80;

type Globals = typeof globalThis;

/**
 * Which of the tab's two screens this page is, whether it lies behind the other one, and the way to the other's globals.
 *
 * Screen 2 is a second copy of the page, in a frame that screen 1 holds. A hidden screen draws nothing and lives on a
 * timer instead of the display refresh.
 */
export class _DualClient {
  /** On screen 1 the frame that holds screen 2, while there is one. */
  frame: HTMLIFrameElement | undefined;
  /** On screen 1 the screen that is shown. */
  active: 1 | 2 = 1;

  readonly #slot = screenSlot();
  #hidden = false;
  #tick: (() => void) | undefined;
  #timer: ReturnType<typeof setInterval> | undefined;
  #account: string | null = null;

  slot(): 1 | 2 {
    return this.#slot;
  }

  isGuest(): boolean {
    return this.#slot === 2;
  }

  isHidden(): boolean {
    return this.#hidden;
  }

  /** Takes the function that moves the game on while this screen is hidden. */
  bindCore(tick: () => void): void {
    this.#tick = tick;
    this.#alignTimer();
  }

  _setHidden(on: boolean): void {
    if (on === this.#hidden) return;
    this.#hidden = on;
    globalThis.SoundManager?.setDualHidden(on);
    this.#alignTimer();
  }

  /** On screen 2 a global of screen 1's page; nothing on screen 1. */
  hostGlobal<K extends keyof Globals>(name: K): Globals[K] | undefined {
    return this.isGuest() ? readGlobal(() => window.parent, name) : undefined;
  }

  /** On screen 1 a global of screen 2's page, while there is one. */
  guestGlobal<K extends keyof Globals>(name: K): Globals[K] | undefined {
    return this.hasGuest() ? readGlobal(() => this.frame?.contentWindow, name) : undefined;
  }

  hasGuest(): boolean {
    return this.#slot === 1 && this.frame !== undefined;
  }

  guestShown(): boolean {
    return this.hasGuest() && this.active === 2;
  }

  /** Takes the account that this screen is logged in with. */
  setAccount(userName: string | null): void {
    this.#account = userName?.toLowerCase() ?? null;
  }

  account(): string | null {
    return this.#account;
  }

  /** The number of the other screen if it plays this account, else 0. */
  otherScreenWithAccount(userName: string | null): 0 | 1 | 2 {
    const other = this.hostGlobal('DualClient') ?? this.guestGlobal('DualClient');
    if (!other || !userName || other.account() !== userName.toLowerCase()) return 0;
    return other.slot();
  }

  /** Screen 1's window, the one that may go fullscreen. */
  topWindow(): Window {
    return this.hostGlobal('window') ?? window;
  }

  #alignTimer(): void {
    const wanted = this.#hidden && this.#tick !== undefined;
    if (wanted === (this.#timer !== undefined)) return;
    clearInterval(this.#timer);
    this.#timer = wanted ? setInterval(() => this.#runTick(), HIDDEN_TICK_MS) : undefined;
  }

  #runTick(): void {
    try {
      this.#tick?.();
    } catch (error) {
      console.error('[dual] hidden tick failed', error);
    }
  }
}

function readGlobal<K extends keyof Globals>(find: () => unknown, name: K): Globals[K] | undefined {
  try {
    return (find() as Globals | null | undefined)?.[name] ?? undefined;
  } catch {
    return undefined;
  }
}

declare global {
  var DualClient: _DualClient;
}
globalThis.DualClient = new _DualClient();
