/*
 * Ties the events of the HUD's windows to what follows from them: a text runs one of the
 * `ACTIONS`, a function is the listener itself. Each entry is a function of the HUD, so nothing
 * here touches a window or the layout until the wiring is made. The layout's listeners can be
 * handed over bare because they are arrow functions in fields and keep their `this`.
 */
import type { EventMap, EventsOf, Listeners } from '../../util/EventEmitter';
import { ACTIONS, type WindowOpener } from './ACTIONS';
import type { HudLayout } from './layout/HudLayout';
import { selectServer } from './leaveWorld';
import type { HudFields, HudName, HudWindows } from './types';

type Hud = HudFields &
  WindowOpener & { readonly layout: HudLayout; run(action: string): void; _updateNewsBadge(): void };

/** A text names one of the `ACTIONS`. */
type Wires<Events extends EventMap> = { [Name in keyof Events]?: string | Listeners<Events>[Name] };

/** What the HUD does at the events of its windows. */
export const WIRING: { [Name in HudName]?: (hud: Hud) => Wires<EventsOf<HudWindows[Name]>> } = {
  // Each action is also an event of the menu by the same name. The fold comes after the spread, so
  // it would win over an action called the same.
  menu: ({ layout }) => ({
    ...Object.fromEntries(Object.keys(ACTIONS).map((action) => [action, action])),
    'collapse-changed': layout.topRight,
  }),
  news: (hud) => ({ read: () => hud._updateNewsBadge() }),
  options: () => ({ 'select-server': selectServer }),
  currencyBar: () => ({
    'open-inventory': 'toggle-inventory',
    'open-item-mall': 'toggle-item-mall',
    'open-achievements': 'toggle-achievements',
  }),
  // Looks the tracker up at the event, since the quest list is built before it.
  questList: (hud) => ({
    'quest-abandoned': (slot, questID) => hud.questTracker?.noteAbandoned(slot, questID),
  }),
  questTracker: (hud) => ({
    'open-quest': (slot) => {
      // Without a window, both steps below fall away.
      const list = hud._openWindow('questList');
      list?.show();
      list?.showQuest(slot);
    },
    'open-boss-hunt-quest': () => hud._openWindow('questList')?.showBossHunt(),
    'open-courier-quest': () => hud._openWindow('questList')?.showCourier(),
    'open-quest-list': 'toggle-quest-list',
    'open-map': 'open-world-map',
    'collapse-changed': hud.layout.trackerFolded,
  }),
  party: ({ layout }) => ({ 'collapse-changed': layout.partyFolded }),
  miniMap: ({ layout }) => ({ 'open-settings': 'toggle-options', 'layout-changed': layout.mapChanged }),
  chatBox: ({ layout }) => ({
    'open-settings': 'toggle-options',
    'open-emoji': 'toggle-emoji',
    'collapse-changed': layout.bottomLanes,
  }),
  // Chat and quick bar share the bottom lanes, so a fold of either places both anew.
  quickbar: ({ layout }) => ({ 'open-stickers': 'toggle-stickers', 'collapse-changed': layout.bottomLanes }),
  gearWarning: ({ layout }) => ({ 'layout-changed': layout.topRight }),
};
