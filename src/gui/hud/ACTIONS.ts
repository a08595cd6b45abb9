/*
 * Turns the action names behind tiles, buttons and keys into calls on the HUD. Windows that the
 * HUD holds are fetched through `_openWindow` and toggled; the others are looked up among the open
 * dialogs, and made when none is found. `run` doesn't check whether its action is on offer, so
 * callers ask `isOffered` first, as `GameUI.run` does.
 */
import type { Dialog } from '../widgets/Dialog';
import { logout } from './leaveWorld';
import { pickSticker } from './pickSticker';
import { togglePersonalShop } from './togglePersonalShop';
import type { HudName, HudWindows } from './types';

/** What an action may use of the HUD. */
export interface WindowOpener {
  /**
   * Null when the window can't be built, which the player has been told by then, or when the HUD
   * is closed.
   */
  _openWindow<Name extends HudName>(name: Name): HudWindows[Name] | null;
  showTutorial(guideId: string): void;
}

interface Action {
  run(hud: WindowOpener): void;
  /** Without it, always. */
  isOffered?(): boolean;
}

/** Acts on one of the windows that the HUD holds: shows or hides it, unless told otherwise. */
function held<Name extends HudName>(name: Name, act = (window: HudWindows[Name]) => window.toggle()): Action {
  // The window is fetched at each press and not kept, because `_openWindow` may have built a
  // failed one anew since.
  return {
    run(hud) {
      const window = hud._openWindow(name);
      if (window) act(window);
    },
  };
}

/** Opens a window that is made each time, or closes the open one, which is known by the class of its root. */
export function onDemand(
  label: string,
  className: string,
  make: (hud: WindowOpener) => Dialog | null | undefined,
): Action {
  return {
    run(hud) {
      // The class is the only tie to the open window: it must stand on the root of what `make`
      // returns, or a second press would make a second window.
      const open = ui._dialogs.find(({ _element }) => _element.classList.contains(className));
      if (open?._element.hidden) open.show();
      else if (open) open.close();
      else ui.safeOpen(label, () => make(hud));
    },
  };
}

/** Where tiles, buttons and keys lead, each window by one way. What has no line here has neither tile nor key. */
export const ACTIONS: Record<string, Action> = {
  'toggle-character': held('character'),
  'toggle-inventory': held('inventory'),
  'toggle-quest-list': held('questList'),
  'toggle-skill-list': held('skillList'),
  'toggle-clan': held('clan'),
  'toggle-friends': held('friends'),
  'toggle-party-finder': onDemand('The Party Finder', 'partyfinder', () => ui.partyFinderDialog()),
  'toggle-achievements': {
    ...onDemand('The achievements window', 'achievements', () => ui.achievementsDialog()),
    // Read at each call, so a flag that is set after this table was made still counts.
    isOffered: () => ui.ACHIEVEMENTS_ENABLED,
  },
  'toggle-rankings': {
    ...onDemand('The rankings window', 'rankings', () => ui.rankingsDialog()),
    isOffered: () => ui.RANKINGS_ENABLED,
  },
  'toggle-invite': onDemand('The invite window', 'invite', () => ui.inviteDialog()),
  'toggle-compensation': {
    ...onDemand('The Compensation window', 'compensation', () => ui.compensationDialog()),
    isOffered: () => ui.COMPENSATION_ENABLED,
  },
  'open-tutorial': { run: (hud) => hud.showTutorial('basics') },
  'toggle-news': held('news'),
  'toggle-events': held('events'),
  'toggle-season-event': held('seasonEvent'),
  'toggle-monster-list': held('monsterList'),
  'toggle-material-list': held('materialList'),
  'toggle-emotes': held('emotes'),
  'toggle-emoji': onDemand('The emoji picker', 'emojipicker', pickEmoji),
  'toggle-stickers': onDemand('The sticker menu', 'stickerpicker', pickSticker),
  'toggle-options': held('options'),
  'toggle-world-map': held('miniMap', (map) => map.toggleWorldMap()),
  'open-world-map': held('miniMap', openWorldMap),
  'toggle-minimap': { run: () => Settings.toggle('showMinimap') },
  'toggle-costume': onDemand('The costume window', 'costume', () => ui.costumeDialog()),
  'toggle-pet': onDemand('The pet window', 'pet', () => ui.petDialog()),
  'toggle-mount': onDemand('The mounts window', 'mounts', () => ui.mountDialog()),
  'toggle-cart': onDemand('The cart window', 'cart', () => ui.cartDialog()),
  'toggle-lotto': onDemand('The Lotto', 'lotto', () => ui.lottoDialog()),
  'toggle-lucky-spin': onDemand('The Lucky Spin', 'luckyspin', () => ui.luckySpinDialog()),
  'toggle-slot-machine': onDemand('The Slot Machine', 'slotmachine', () => ui.slotMachineDialog()),
  'toggle-personal-shop': { run: () => togglePersonalShop() },
  'toggle-ruze-shop': { run: () => togglePersonalShop('ruze') },
  'toggle-diamond-shop': { run: () => togglePersonalShop('diamond') },
  'toggle-item-mall': onDemand('The Item Mall', 'itemmall', () => ui.itemMallDialog()),
  'toggle-union-item': {
    ...onDemand('The Union Item shop', 'unionshop', () => (ui.unionShopAvailable() ? ui.unionShopDialog() : null)),
    // Asked here for the offer and again as the window is made, which gives null if the shop isn't
    // available by then.
    isOffered: () => ui.unionShopAvailable(),
  },
  'toggle-item-tracker': onDemand('The item tracker', 'itemtracker', () =>
    MC?.itemTracker.isGm() ? ui.itemTrackerDialog() : null,
  ),
  'toggle-points-tracker': onDemand('The points tracker', 'pointstracker', () =>
    MC?.pointsTracker.isGm() ? ui.pointsTrackerDialog() : null,
  ),
  logout: { run: logout },
};

function pickEmoji(hud: WindowOpener): Dialog {
  const picker = ui.emojiPickerDialog();
  // The chat box is looked up for each pick; without one the glyph is dropped.
  picker.on('pick', (glyph) => hud._openWindow('chatBox')?.insertText(glyph));
  return picker;
}

function openWorldMap(map: HudWindows['miniMap']): void {
  // Unlike the toggle, this never leaves the world map: a small map becomes the big one, a folded
  // big one unfolds, and an open one stays as it is.
  if (!map.isWorldMap()) map.toggleWorldMap();
  else if (map.isCollapsed()) map.toggleCollapse();
}

export function isOffered(action: string): boolean {
  // Without `hasOwn`, a name such as 'constructor' would find an inherited member and pass. An
  // unknown name answers false, a known one without a condition true.
  return Object.hasOwn(ACTIONS, action) && (ACTIONS[action].isOffered?.() ?? true);
}
