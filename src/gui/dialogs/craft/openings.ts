/*
 * Maps names to functions that open the craft windows with a sample player and piece, outside a
 * real game.
 */
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { newItem } from '#src/gamedata/bag/items/newItem';
import type { Openings } from '../../testing/Openings';
import { samplePlayer } from '../../testing/samplePlayer';

/** A piece, for a player whose tables never come. */
function samplePiece() {
  samplePlayer();
  Object.assign(GDM, { get() {} });
  return { ...newItem(ITEMTYPE.WEAPON, 1), location: ITEMLOC.INVENTORY, slotNo: 0 };
}

export const openings: Openings = {
  itemmod: () => ui.itemModDialog(samplePiece(), { refineOnly: true }),
  // samplePiece() is called for the setup it does; the object it returns is truthy, so the window
  // opens.
  gearpicker: () => samplePiece() && ui.refinePickerDialog(),
  refineprogress: () => ui.beginRefineProgress(),
  craft: () => samplePiece() && ui.craftDialog(),
};
