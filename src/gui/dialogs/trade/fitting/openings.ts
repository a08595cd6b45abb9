/*
 * Opens the fitting room on one helmet priced at 40, provided that samplePlayer() gives a truthy
 * result.
 */
import '#src/helpers/views/PreviewRender';
import { ITEMTYPE } from '#src/constants/items';
import type { Openings } from '#src/gui/testing/Openings';
import { samplePlayer } from '#src/gui/testing/samplePlayer';

export const openings: Openings = {
  fittingroom: () => samplePlayer() && ui.fittingRoomDialog({ itemType: ITEMTYPE.HELMET, itemNo: 1, price: 40 }),
};
