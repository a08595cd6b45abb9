import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  lotto: () => ui.lottoDialog(),
  luckyspin: () => ui.luckySpinDialog(),
  slotmachine: () => ui.slotMachineDialog(),
};
