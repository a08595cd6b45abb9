/*
 * Maps two names to functions that open a dialog only if samplePlayer() returns something truthy.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  mount: () => samplePlayer() && ui.mountDialog(),
  cart: () => samplePlayer() && ui.cartDialog(),
};
