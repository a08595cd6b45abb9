/*
 * Registers a sample shop, opened if samplePlayer() yields something truthy.
 */
import type { Openings } from '#src/gui/testing/Openings';
import { samplePlayer } from '#src/gui/testing/samplePlayer';

export const openings: Openings = {
  shop: () => samplePlayer() && ui.shopDialog({ charIdx: 1008, position: { x: 0, y: 0 } }),
};
