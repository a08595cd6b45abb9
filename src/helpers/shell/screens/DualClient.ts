import type { Dialog } from '#src/gui/widgets/Dialog';
import { capHiddenView, startOnBudget } from './appleBudget';
import { GuestScreen } from './GuestScreen';
import { giveUpGuest } from './guestFrame';
import { type ScreenStatus, SwitchButton } from './SwitchButton';
import { screenSlot } from './screenSlot';

/** How often a hidden screen's game moves on, in milliseconds. */
const HIDDEN_TICK_MS = 80;
/** How often the switch button is refreshed and the rule of the events applied. */
const STATUS_POLL_MS = 300;

const OFFER =
  'Open screen 2 to play a second account? It loads a second copy of the game; switch between the two with this button.';
const APPLE_WARNING =
  'Experimental on iPhone and iPad: both screens switch to a lower resolution, and in a busy map the browser may close ' +
  'the game, which logs out BOTH accounts.';

type Globals = typeof globalThis;

/**
 * Two accounts in one tab: which of the two screens this page is, whether it lies behind the other one, and the way
 * there. Screen 1 decides; what begins with an underscore is called by the other screen.
 *
 * Screen 2 is a second copy of the page, in a frame that screen 1 holds. A hidden screen draws nothing and lives on a
 * timer instead of the display refresh.
 */
export class _DualClient {
  readonly #slot = screenSlot();
  /** On screen 1, while there is a screen 2. */
  #guest: GuestScreen | undefined;
  #hidden = false;
  #sizeAtHide = '';
  #button: SwitchButton | undefined;
  #question: Dialog | undefined;
  #anchor: Element | undefined;
  #poll: ReturnType<typeof setInterval> | undefined;
  #tick: (() => void) | undefined;
  #timer: ReturnType<typeof setInterval> | undefined;
  #account: string | null = null;

  constructor() {
    // At once: a screen 2 whose game is slow to start, or never does, covers screen 1 all the same.
    if (this.isGuest()) this.#startPoll();
  }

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
    if (!this.isGuest()) return;
    // The player may have gone back to screen 1 while this one was loading.
    if (this.hostGlobal('DualClient')?.guestShown() === false) this._setHidden(true);
    if (this.#hidden) this.#alignGame();
    startOnBudget();
  }

  _setHidden(on: boolean): void {
    if (on === this.#hidden) return;
    this.#hidden = on;
    this.#alignTimer();
    this.#alignGame();
    const size = `${innerWidth}x${innerHeight}`;
    if (on) {
      this.#sizeAtHide = size;
      // Typing must not land in a chat that nobody sees, and held keys must be let go.
      (document.activeElement as HTMLElement | null)?.blur();
      dispatchEvent(new Event('blur'));
    } else if (size !== this.#sizeAtHide) dispatchEvent(new Event('resize'));
    if (this.#poll) this.#refresh();
  }

  status(): ScreenStatus {
    if (!globalThis.MC?.pawn || !globalThis.netGame) return { inGame: false, name: null, hp: 0, maxHp: 0 };
    return { inGame: true, name: MC!.name, hp: MC!.hp ?? 0, maxHp: MC!.stats.getMaxHp() ?? 0 };
  }

  /** Shows screen 2; if there is none, asks whether to open it. */
  open(): void {
    if (this.isGuest()) return;
    if (this.#guest) this._switch(2);
    else if (!this.#isInEvent()) {
      const offer = globalThis.APPLE_MOBILE ? `${OFFER}\n\n${APPLE_WARNING}` : OFFER;
      this.#ask(offer, 'Open').on('open', () => this.#openGuest());
    }
  }

  switchScreen(): void {
    this.#screen1()?._switch(this.isGuest() ? 1 : 2);
  }

  closeGuest(): void {
    const close = () => this.#screen1()?._close();
    // A game that hasn't started has no windows to ask with.
    if (this.#tick) this.#ask('Close screen 2?', 'Close').on('close', close);
    else close();
  }

  /** Takes screen 2 out of the game, then closes it. */
  logoutGuest(): void {
    this.#guest?.logOut();
  }

  _leaveGame(): void {
    if (MC?.party?.exists) MC.party.leave();
    netGame?.exit();
  }

  _switch(slot: 1 | 2): void {
    this.#guest?.show(slot);
  }

  _close(): void {
    this.#guest?.close();
    this.#guest = undefined;
    this.#refresh();
  }

  /** The event in which this screen takes part, if it is one that must be played with one screen. */
  eventName(): string | null {
    if (globalThis.DragonEgg?.isEscort()) return 'Dragon Egg Escort';
    return globalThis.KingOfTheDragon?.queue?.yourState ? 'Vado za rad Izudur' : null;
  }

  /** Whether such an event must be refused, because there are two screens; the player is told. */
  refuseEvent(name: string): boolean {
    if (this.isGuest()) ui.messageBox(`${name} is not allowed on screen 2 of the dual client.`);
    else if (this.#guest) ui.messageBox(`${name} is not allowed with dual client. Log out and close screen 2 first.`);
    else return false;
    return true;
  }

  /** Puts the switch button before an element of the HUD. */
  dock(anchor?: Element): void {
    this.#anchor = anchor;
    this.#startPoll();
  }

  undock(): void {
    this.#anchor = undefined;
    this.#refresh();
  }

  /** On screen 2 a global of screen 1's page; nothing on screen 1. */
  hostGlobal<K extends keyof Globals>(name: K): Globals[K] | undefined {
    return this.isGuest() ? readGlobal(() => window.parent, name) : undefined;
  }

  /** On screen 1 a global of screen 2's page, while there is one. */
  guestGlobal<K extends keyof Globals>(name: K): Globals[K] | undefined {
    return readGlobal(() => this.#guest?.frame.contentWindow, name);
  }

  hasGuest(): boolean {
    return this.#guest !== undefined;
  }

  guestShown(): boolean {
    return this.#guest?.active === 2;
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
    const other = this.#other();
    if (!other || !userName || other.account() !== userName.toLowerCase()) return 0;
    return other.slot();
  }

  /** Screen 1's window, the one that may go fullscreen. */
  topWindow(): Window {
    return this.hostGlobal('window') ?? window;
  }

  #screen1(): _DualClient | undefined {
    return this.isGuest() ? this.hostGlobal('DualClient') : this;
  }

  #other(): _DualClient | undefined {
    return this.hostGlobal('DualClient') ?? this.guestGlobal('DualClient');
  }

  /** Another press of the button doesn't pile a second question on the first. */
  #ask<Yes extends string>(text: string, yes: Yes) {
    this.#question?.closeIfOpen();
    const box = ui.messageBox(text, [yes, 'Cancel']);
    this.#question = box;
    return box;
  }

  #isInEvent(): boolean {
    const event = this.eventName();
    if (event) ui.messageBox(`Screen 2 cannot be opened during ${event}.`);
    return event !== null;
  }

  #openGuest(): void {
    if (this.#guest) this._switch(2);
    // An event may have begun while the question was open.
    else if (!this.#isInEvent()) {
      this.#guest = new GuestScreen(this);
      this.#guest.open();
      this.#startPoll();
    }
  }

  #startPoll(): void {
    this.#poll ??= setInterval(() => {
      this.#refresh();
      this.#yieldToEvent();
      // Firefox reports no load where it met a dead line. What it shows there is out of reach.
      if (this.#guest?.frame.contentDocument === null) giveUpGuest(globalThis);
    }, STATUS_POLL_MS);
    this.#refresh();
  }

  #yieldToEvent(): void {
    if (!this.#guest || this.#guest.yieldsToEvent) return;
    const event = this.eventName() ?? this.#other()?.eventName();
    if (!event) return;
    this.#guest.yieldsToEvent = true;
    this.logoutGuest();
    ui.messageBox(`${event} is not allowed with dual client, so screen 2 was logged out.`);
  }

  #refresh(): void {
    const { inGame } = this.status();
    const opens = !this.isGuest() && !this.#guest;
    if (opens && !inGame) {
      this.#button?.element.remove();
      return;
    }
    this.#button ??= new SwitchButton(
      () => (this.isGuest() || this.#guest ? this.switchScreen() : this.open()),
      () => this.closeGuest(),
    );
    // Where the band is hidden or covered, the way to the other screen must stay.
    const docks = this.#anchor?.isConnected && (opens || !(this.#anchor.closest('.layout-landscape') || isCovered()));
    this.#button.place(docks ? this.#anchor : undefined);
    const otherSlot = this.isGuest() ? 1 : 2;
    this.#button.show({ otherSlot, other: this.#other()?.status(), opens, closes: this.isGuest() && !inGame });
  }

  #alignGame(): void {
    capHiddenView(this.#hidden);
    globalThis.SoundManager?.setDualHidden(this.#hidden);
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

/** While this screen loads, or has lost its line, its player may be needed on the other one. */
function isCovered(): boolean {
  return document.querySelector('#loadScreen:not([hidden]), #connOverlay:not([hidden])') !== null;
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
