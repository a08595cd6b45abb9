/*
 * Maps names to functions that fetch a guide dialog through `ui` when called.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  minimap: () => ui.miniMapDialog(),
  news: () => ui.newsDialog(),
  reflist: () => ui.monsterListDialog(),
  tutorial: () => ui.tutorialDialog('basics'),
};
