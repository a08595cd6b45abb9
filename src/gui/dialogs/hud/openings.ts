/*
 * Maps each HUD window's key to a function that builds it when called, through its `ui` factory,
 * with a sample player or the part of one that window needs.
 */
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

export const openings: Openings = {
  characterstatus: () => ui.characterStatusDialog(samplePlayer()),
  buffbar: () => ui.buffBarDialog(samplePlayer()),
  combatbar: () => ui.combatBarDialog(samplePlayer().hotIcons),
  currencybar: () => ui.currencyBarDialog(samplePlayer()),
  expbar: () => ui.expBarDialog(samplePlayer()),
  gearwarning: () => ui.gearWarningDialog(samplePlayer().inventory),
  joystick: () => ui.joystickDialog(),
  menu: () => ui.menuDialog(),
  options: () => ui.optionsDialog(),
};
