/*
 * Maps the name bosshunt to a function that opens the hunt's dialog.
 */
import type { Openings } from '#src/gui/testing/Openings';

export const openings: Openings = {
  bosshunt: () => ui.bossHuntDialog(),
};
