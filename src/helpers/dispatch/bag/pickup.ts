/*
 * Handles the server's answer to picking something up from the ground: it removes a drop that is
 * gone, says why a pickup was refused, or tells what was obtained. Only money changes the bag
 * here. For a stackable item the reply may give no count, so the amount is pieced together from
 * the reply, the drop and the bag.
 */
import { SND } from '#src/audio/SND';
import { ITMSTACKABLE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { isMoney } from '#src/net/packets/values/foundItem';
import { type Item, packedSlotToLocation } from '#src/net/packets/values/packedItem';
import { ItemObject } from '#src/objects/ItemObject';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

type Reply = ZoneEvents['pickup_item'];

const REFUSALS: Readonly<Record<number, string>> = {
  [codes.REPLY_GET_FIELDITEM_REPLY_NO_RIGHT]: 'You have no right to pickup this item!',
  [codes.REPLY_GET_FIELDITEM_REPLY_TOO_MANY]: 'You have no space in your inventory!',
};

/** An item's slot isn't touched here: its update follows. */
export function onPickup(reply: Reply, { player }: Session): void {
  const { objectIdx, result, item } = reply;
  const found = GZM.findByServerObjectIdx(objectIdx);
  const drop = found instanceof ItemObject ? found : null;
  // Only a real drop is removed; the index may belong to another kind of object, or to none.
  if (result === codes.REPLY_GET_FIELDITEM_REPLY_NONE && drop) GZM.removeObject(drop);
  if (result in REFUSALS) GCM.system(REFUSALS[result]);
  if (result !== codes.REPLY_GET_FIELDITEM_REPLY_OK || !item) return;

  SoundEvents.ui(SND.ITEM_PICKUP);
  if (isMoney(item)) {
    GCM.system(`You have obtained ${item.money} Zivev.`);
    player.inventory.addItem(item);
    return;
  }
  const name = GDM.getNow('item_data').getName(item.itemType, item.itemNo);
  const count = ITMSTACKABLE[item.itemType] ? ` (${_pickedUpQuantity(reply, item, drop, player.inventory)})` : '';
  GCM.system(`You have obtained ${name}${count}`);
}

/** The reply's item is the whole stack that the pieces went into. */
function _pickedUpQuantity(reply: Reply, stack: Item, drop: ItemObject | null, bag: InventoryData): number {
  const countOf = (other: ItemObject['item'] | undefined) =>
    other?.itemType === stack.itemType && other.itemNo === stack.itemNo ? (other.quantity ?? 0) : 0;
  // Without a slot number the old count is 0, and the gain is the whole stack.
  const place = reply.slotNo === undefined ? null : packedSlotToLocation(reply.slotNo);
  const gain = stack.quantity - countOf(place && bag.findByLocSlot(place.location, place.slotNo));
  // The reply's own count goes first, then the drop's if it is the same item, then the growth of
  // the stack: 30 in the bag and 50 in the reply give 20. Without growth the whole stack is named.
  return reply.pickedQuantity || countOf(drop?.item) || (gain > 0 ? gain : stack.quantity);
}
