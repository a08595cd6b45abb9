/*
 * Puts an item's name centred on the name line, coloured by type if it is money and otherwise by
 * the name, with darts while it is selected.
 */
import { ITEMTYPE } from '#src/constants/items';
import { ItemNameColors } from '#src/gamedata/bag/items/ItemNameColors';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { NAME_LINE } from '../const';
import { measureName } from '../drawing/outlinedText';
import type { Sketch } from '../Sketch';
import { addCentred, addRowDarts } from './nameRow';

const MONEY_COLOUR = '#aef5ff';

export function addItemRow(sketch: Sketch, { name, item, selected }: ZoneObject): void {
  // Without a name there are no darts either.
  if (!name) return;
  const { x: width, y: height } = measureName(name);
  const y = NAME_LINE - height;
  addCentred(sketch, name, y, item?.itemType === ITEMTYPE.MONEY ? MONEY_COLOUR : ItemNameColors.forName(name));
  if (selected) addRowDarts(sketch, width, y);
}
