import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  cart: () => samplePlayer() && ui.cartDialog(),
};
