import './hud.css';
import { greetWithEvents } from '../../helpers/dispatch/seasons/daily';
import type { MyCharacter } from '../../objects/MyCharacter';
import type { EventEmitter, Listener } from '../../util/EventEmitter';
import type { Dialog } from '../widgets/Dialog';
import { ACTIONS, isOffered } from './ACTIONS';
import { ArrivalWheel } from './ArrivalWheel';
import { HeldWindows } from './HeldWindows';
import { Hotkeys } from './Hotkeys';
import { HudLayout } from './layout/HudLayout';
import { silently } from './silently';
import type { HudFields, HudName, HudWindows } from './types';
import { WIRING } from './WIRING';

export interface GameUI extends HudFields {}

/**
 * The HUD of one stay in the world. Each of its windows is a field, by its name in `WINDOW_TABLE`; `WIRING` says what
 * their events do, `ACTIONS` where tiles and keys lead, and `layout` where everything stands.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the fields are optional, and filled from the table.
export class GameUI {
  readonly layout: HudLayout;
  readonly #windows: HeldWindows;
  readonly #keys: Hotkeys;
  readonly #arrivalWheel = new ArrivalWheel();
  readonly #greetings: (() => void)[] = [];
  /** Windows made after this one belong to the stay. */
  readonly #lastBefore = Math.max(-1, ...ui._dialogs.map(({ _serial }) => _serial));

  constructor(character: MyCharacter) {
    this.#windows = new HeldWindows(this, character, (name) => this.#wire(name));
    this.layout = new HudLayout(this, this.#windows.dialogs);
    silently(() => {
      this.#windows.buildAll();
      this.layout.start();
    });
    this._updateNewsBadge();
    this.#keys = new Hotkeys(this);
    AndroidShell.keepAwake(true);
    DataDownload.start();
    globalThis.__tbClientReady = true;
  }

  /** The windows that take room on the screen; none once the HUD is closed. */
  get dialogs(): readonly Dialog[] {
    return this.#windows.dialogs;
  }

  /** Does what a tile or a key stands for. */
  run(action: string): void {
    if (isOffered(action)) ACTIONS[action].run(this);
  }

  /** The window for a player who asks for it: one that failed is built again, or the player is told why not. */
  _openWindow<Name extends HudName>(name: Name): HudWindows[Name] | null {
    return this.#windows.open(name);
  }

  /** At a point of the screen. The press that sent it away doesn't bring it back. */
  toggleRadialBar(x: number, y: number): void {
    const radial = this._openWindow('radialBar');
    if (radial?.isVisible()) radial.hide();
    else if (radial && !radial.wasJustDismissed()) radial.showAt(x, y);
  }

  /** What greets an arrival: unread news first, then one more window at most. */
  showLoginPopups(isNewCharacter: boolean): void {
    const wantsBasics = MC?.level === 1 && !ui.tutorialSeen('basics');
    if (this.news?.hasUnread()) this.news.showLatest();
    this.afterNews(() => {
      if (wantsBasics) this.showTutorial('basics');
      else if (isNewCharacter) this._openWindow('events')?.show();
      else this.#arrivalWheel.offer();
    });
    // They may have come before the HUD.
    greetWithEvents(this);
  }

  /** Greets at once, or when the player has closed the news. */
  afterNews(greet: () => void): void {
    if (!this.news?.isVisible()) greet();
    else if (this.#greetings.push(greet) === 1) {
      this.news.once('closed', () => {
        for (const each of this.#greetings.splice(0)) each();
      });
    }
  }

  showTutorial(guideId: string): void {
    ui.safeOpen('The tutorial', () => ui.tutorialDialog(guideId));
  }

  showLevelTutorial(previousLevel: number, newLevel: number): void {
    const guideId = ui.tutorialForLevelUp(previousLevel, newLevel);
    if (guideId) this.showTutorial(guideId);
  }

  _updateNewsBadge(): void {
    this.menu?.setNewsUnread(this.news?.hasUnread());
  }

  /** Puts away what the player has opened, so that it covers nothing of what begins. Questions and chats stay. */
  clearView(): void {
    // They would follow the news that close here.
    this.#greetings.length = 0;
    silently(() => {
      for (const dialog of ui._dialogs.slice()) {
        const stays = dialog instanceof ui.MessageBoxDialog || dialog instanceof ui.FriendChatDialog;
        if (!stays && dialog._element && dialog.isVisible()) dialog.dismiss();
      }
    });
  }

  close(): void {
    globalThis.__tbClientReady = false;
    AndroidShell.keepAwake(false);
    DataDownload.stop();
    this.layout.dispose();
    this.#keys.dispose();
    this.#arrivalWheel.dispose();
    silently(() => {
      this.#windows.closeAll();
      this.#closeTheRest();
    });
  }

  #wire(name: HudName): void {
    for (const [event, handler] of Object.entries<string | Listener>(WIRING[name]?.(this) ?? {})) {
      (this[name] as EventEmitter).on(event, typeof handler === 'string' ? () => this.run(handler) : handler);
    }
  }

  /** What the player opened on the way belongs to the stay. A message box may be telling why it ended. */
  #closeTheRest(): void {
    for (const dialog of ui._dialogs.slice()) {
      if (!dialog._element || dialog._serial <= this.#lastBefore || dialog instanceof ui.MessageBoxDialog) continue;
      try {
        dialog.close();
      } catch (error) {
        console.error('GameUI: a window threw while closing.', error);
      }
    }
  }
}

declare global {
  interface UI {
    GameUI: typeof GameUI;
    gameUI: (character: MyCharacter) => GameUI;
  }
}
ui.GameUI = GameUI;
ui.gameUI = (character) => new GameUI(character);
