/*
 * Maps five keys to functions, each of which opens one dialog when called.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  redlight: () => ui.redLightDialog(),
  tugofwar: () => ui.tugOfWarDialog(),
  lotto: () => ui.lottoDialog(),
  luckyspin: () => ui.luckySpinDialog(),
  slotmachine: () => ui.slotMachineDialog(),
};
