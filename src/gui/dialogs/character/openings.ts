/*
 * Lets the testing code open the character dialog on a sample player.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  character: () => ui.characterDialog(samplePlayer()),
};
