import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  npcmenu: () => ui.npcMenuDialog('Ada', [{ label: 'Talk', action() {} }], { position: { x: 0, y: 0 } }),
};
