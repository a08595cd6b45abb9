/*
 * Pairs the `respawn` template with a function that opens its window.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  respawn: () => ui.respawnDialog(),
};
