/*
 * Opens the bag's two dialogs for a sample player, under a name for each.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  inventory: () => ui.inventoryDialog(samplePlayer().inventory),
  costume: () => samplePlayer() && ui.costumeDialog(),
};
