/*
 * Opens the rankings for testing; Rankings is imported first because the dialog uses it as a
 * global.
 */
import '#src/gamedata/character/Rankings';
import type { Openings } from '#src/gui/testing/Openings';

export const openings: Openings = {
  rankings: () => ui.rankingsDialog(),
};
