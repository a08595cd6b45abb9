import type { Openings } from '../../testing/Openings';

/**
 * Builds each arena dialog by name; `ui` is read only when an entry is called, after the dialogs
 * have registered.
 */
export const openings: Openings = {
  duel: () => ui.duelDialog(),
  kingofthedragon: () => ui.kingOfTheDragonDialog(),
  kotdoffer: () => ui.kingOfTheDragonOffer(),
  kotdready: () => new ui.KotdReadyDialog(),
  kotdwatch: () => ui.kotdWatchList(),
  lastmanstanding: () => ui.lastManStandingDialog(),
  trainingdummy: () => ui.trainingDummyHudDialog(),
};
