/*
 * Opens the staff windows by name; samplePlayer runs before a tracker, which reads MC.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  debug: () => ui.debugDialog(),
  itemtracker: () => samplePlayer() && ui.itemTrackerDialog(),
  pointstracker: () => samplePlayer() && ui.pointsTrackerDialog(),
};
