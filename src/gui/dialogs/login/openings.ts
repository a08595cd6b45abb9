/*
 * Maps each login template's name to a function that opens its window with small sample data.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  charactercreate: () => ui.characterCreateDialog(),
  characterselect: () => ui.characterSelectDialog([]),
  login: () => ui.loginDialog(),
  serverselect: () => ui.serverSelectDialog([{ id: 1, name: '1Lakeside' }]),
  status: () => ui.statusDialog('Connecting...'),
};
