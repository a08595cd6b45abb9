import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  debug: () => ui.debugDialog(),
};
