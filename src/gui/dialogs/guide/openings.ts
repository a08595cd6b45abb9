import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  minimap: () => ui.miniMapDialog(),
};
