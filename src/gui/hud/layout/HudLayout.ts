import { afterLayout } from '#src/platform/afterLayout';
import { Subscriptions } from '#src/util/Subscriptions';
import type { Dialog } from '../../widgets/Dialog';
import { silently } from '../silently';
import type { HudFields } from '../types';
import { HIGH_LANE, LOW_LANE } from './boxes';
import { PanelFolds } from './PanelFolds';
import { layOutTopRight, placeGuests } from './topRight';

const LEFT_COLUMN_MS = 300;
/** They share the lane under the currency strip. */
const EVENT_STRIPS = [
  'lastManStanding',
  'tugOfWar',
  'redLight',
  'dragonEgg',
  'eggCourier',
  'kingOfTheDragon',
  'trainingDummy',
  'duel',
] as const;

/** Every window places itself. This asks them in the order in which they depend on each other, and at the right times. */
export class HudLayout {
  readonly #hud: HudFields;
  readonly #dialogs: readonly Dialog[];
  readonly #folds: PanelFolds;
  readonly #end = new AbortController();
  /** The scheme and the kind of layout that the controls were last arranged for. */
  #controlState = '';
  #nextFrame = 0;

  /** `dialogs` are the windows that take room. */
  constructor(hud: HudFields, dialogs: readonly Dialog[]) {
    this.#hud = hud;
    this.#dialogs = dialogs;
    this.#folds = new PanelFolds(hud);
  }

  start(): void {
    const { signal } = this.#end;
    const settings = new Subscriptions(Settings, {
      'changed:showMinimap': () => this.#switchMap(),
      'changed:showBuffs': () => this.#applySettings(),
      'changed:showFps': () => this.#applySettings(),
      'changed:controlScheme': () => this.#applyControlScheme(),
    });
    const leftColumn = () => signal.aborted || this.#leftColumn();
    const timer = setInterval(() => afterLayout(leftColumn), LEFT_COLUMN_MS);
    for (const name of ui.VIEWPORT_EVENTS) addEventListener(name, () => this.#followScreen(), { signal });
    signal.addEventListener('abort', () => {
      settings.dispose();
      clearInterval(timer);
      cancelAnimationFrame(this.#nextFrame);
    });
    this.#applySettings();
    this.#followScreen();
  }

  dispose(): void {
    this.#end.abort();
  }

  /** Now, and in the next frame again: a turned screen and the map's art settle a moment after their events. */
  readonly topRight = (): void => {
    if (this.#end.signal.aborted) return;
    layOutTopRight(this.#hud, this.#dialogs);
    cancelAnimationFrame(this.#nextFrame);
    this.#nextFrame = requestAnimationFrame(() => layOutTopRight(this.#hud, this.#dialogs));
  };

  /** The left column comes last: stick, tracker and party measure the lanes that have just settled. */
  readonly bottomLanes = (): void => {
    if (this.#end.signal.aborted) return;
    this.#markOpenPanels();
    this.#dockChatAndBar();
    this.#hud.combatBar?.reposition();
    this.#leftColumn();
  };

  readonly trackerFolded = (): void => {
    this.#folds.takeTurns('questTracker');
    this.bottomLanes();
  };

  readonly partyFolded = (): void => {
    this.#folds.takeTurns('party');
    this.bottomLanes();
    this.topRight();
  };

  /** The world map comes up even where the small one is switched off, and leaves nothing behind. */
  readonly mapChanged = (): void => {
    const { miniMap } = this.#hud;
    setShown(miniMap, Settings.get('showMinimap') || Boolean(miniMap?.isWorldMap()));
    this.#folds.followMap();
    this.topRight();
  };

  /** It is the small map's switch, so the large one makes room. */
  #switchMap(): void {
    const { miniMap } = this.#hud;
    if (miniMap?.isWorldMap()) miniMap.toggleWorldMap();
    else this.mapChanged();
  }

  #followScreen(): void {
    this.#folds.followScreen();
    this.#applyControlScheme();
    this.bottomLanes();
    this.topRight();
  }

  #applySettings(): void {
    setShown(this.#hud.buffBar, Settings.get('showBuffs'));
    this.mapChanged();
  }

  #applyControlScheme(): void {
    const state = `${ui.controlScheme()}:${ui.isMobileLayout()}`;
    if (state === this.#controlState) return;
    this.#controlState = state;
    this.bottomLanes();
    this.topRight();
  }

  /** Tells the style sheets which panel has a phone's screen, so that the readouts can stand down. */
  #markOpenPanels(): void {
    const { combatBar, quickbar, questTracker, party } = this.#hud;
    const mobile = ui.isMobileLayout();
    const chat = this.#folds.isOpen('chatBox');
    const tracker = mobile && this.#folds.isOpen('questTracker');
    const roster = ui.isPortraitLayout() && this.#folds.isOpen('party') && party!.isVisible();
    const marks = ui._element.classList;
    marks.toggle('mobile-chat-focus', mobile && chat);
    marks.toggle('mobile-quest-focus', tracker && !chat);
    marks.toggle('party-overlay-open', roster && !chat && !tracker);
    silently(() => {
      for (const window of [combatBar, quickbar, questTracker]) setShown(window, true);
    });
  }

  /** Side by side in the one lane of a phone held sideways; one above the other on an upright one. */
  #dockChatAndBar(): void {
    const { chatBox, quickbar } = this.#hud;
    const split = ui.isShortLayout() ? quickbar?.laneSplit() : undefined;
    chatBox?.setWidth(split ? `${split.chatWidth}px` : '');
    const stacked = ui.isMobileLayout() && !split;
    const bothFolded = !this.#folds.isOpen('chatBox') && (quickbar?.isCollapsed() ?? true);
    chatBox?.setBottom(stacked && bothFolded ? ui.hudBottom(LOW_LANE) : '');
    quickbar?.refit();
    if (stacked && quickbar?.isCollapsed()) quickbar.setBottom(ui.hudBottom(bothFolded ? LOW_LANE : HIGH_LANE));
  }

  /** Each measures what was placed before it. */
  #leftColumn(): void {
    const hud = this.#hud;
    const party = hud.party?.isVisible() ? hud.party : undefined;
    hud.buffBar?.reposition();
    hud.currencyBar?.recenter();
    hud.bossHunt?.reposition();
    for (const name of EVENT_STRIPS) if (hud[name]?.isVisible()) hud[name].reposition();
    if (party && !party.isQuestDocked()) party.reposition();
    hud.questTracker?.reposition();
    this.#placeStick();
    if (party?.isQuestDocked()) party.reposition();
    placeGuests(hud, this.#dialogs);
  }

  /** Placed before it shows, so that it never jumps. While it is up, the cluster has a stick for the camera. */
  #placeStick(): void {
    const { joystick, combatBar } = this.#hud;
    const isUp = ui.controlScheme() === 'joystick' && (joystick?.reposition() ?? false);
    combatBar?.setCameraPad(isUp);
    silently(() => setShown(joystick, isUp));
  }
}

/** Leaves alone what is so already: `show` would raise it above the player's windows, `hide` end any tooltip. */
function setShown(window: Dialog | null | undefined, shown: boolean): void {
  if (!window || !window._element.hidden === shown) return;
  if (shown) window.show();
  else window.hide();
}
