/*
 * Maps names to functions that open the windows for testing; the three that read MC while being
 * built need a sample player first.
 */
import type { Openings } from '#src/gui/testing/Openings';
import { samplePlayer } from '#src/gui/testing/samplePlayer';

export const openings: Openings = {
  clanstorage: () => samplePlayer() && ui.clanStorageDialog(),
  clanevent: () => samplePlayer() && ui.clanEventDialog(),
  claneventhud: () => samplePlayer() && ui.clanEventHudDialog(),
  clanwar: () => ui.clanWarDialog(),
};
