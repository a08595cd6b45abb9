/*
 * Maps the key `dragonegg` to a function that opens its dialog.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  dragonegg: () => ui.dragonEggDialog(),
};
