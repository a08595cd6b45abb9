/*
 * Opens the union shop window after samplePlayer has run, since the window reads MC while it is
 * built.
 */
import type { Openings } from '#src/gui/testing/Openings';
import { samplePlayer } from '#src/gui/testing/samplePlayer';

export const openings: Openings = {
  unionshop: () => samplePlayer() && new ui.UnionShopDialog(),
};
