import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  menu: () => ui.menuDialog(),
  options: () => ui.optionsDialog(),
};
