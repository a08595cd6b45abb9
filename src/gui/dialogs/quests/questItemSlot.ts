import type { Item } from '#src/net/packets/values/packedItem';
import type { IconSlot } from '../../widgets/items/IconSlot';

/** A quest item is only looked at: never moved, never used. */
export function questItemSlot(item: Item): IconSlot {
  const slot = ui.iconslot().lookOnly();
  slot.setItem(item);
  return slot;
}
