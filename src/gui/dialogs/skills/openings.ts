/*
 * Pairs each name with a function that opens that bar with the sample player's hotIcons.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  quickbar: () => ui.quickBarDialog(samplePlayer().hotIcons),
  radialbar: () => ui.radialBarDialog(samplePlayer().hotIcons),
};
