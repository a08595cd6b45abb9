import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  duel: () => ui.duelDialog(),
  lastmanstanding: () => ui.lastManStandingDialog(),
  trainingdummy: () => ui.trainingDummyHudDialog(),
};
