import { COSTUMESLOT, ITEMLOC } from '#src/constants/items';
import { as, type Field, list, u8 } from '../../fields';
import { type Item, locationToPackedSlot, packedSlot, readPackedSlot, type SlotUpdate } from './packedItem';

/** An item together with its place. */
export type PlacedItem = Item & { location: number; slotNo: number };

const toSlot = ({ location, slotNo, item }: SlotUpdate) => ({
  index: location === ITEMLOC.EQUIPPED_COSTUME ? slotNo : locationToPackedSlot(location, slotNo),
  item,
});

/** What is now in a slot that changed; nothing when its index is no place. */
export const slotUpdate: Field<SlotUpdate | null> = {
  read: readPackedSlot,
  write: (packet, update) => packedSlot.write(packet, update ? toSlot(update) : { index: 0, item: null }),
};

const isPlace = (update: SlotUpdate | null): update is SlotUpdate => update !== null;

export const slotUpdates: Field<SlotUpdate[]> = as(
  list(u8, slotUpdate),
  (updates) => updates.filter(isPlace),
  (updates) => updates,
);

/** The first slot counts the costume slots, all others are places as usual. Only the position tells. */
const costumeSlot: Field<SlotUpdate | null> = {
  read(packet) {
    const { index, item } = packedSlot.read(packet);
    return index < COSTUMESLOT.MAX ? { location: ITEMLOC.EQUIPPED_COSTUME, slotNo: index, item } : null;
  },
  write: slotUpdate.write,
};
export const costumeUpdates: Field<SlotUpdate[]> = {
  read(packet) {
    const updates = Array.from({ length: packet.readUint8() }, (_, i) =>
      (i === 0 ? costumeSlot : slotUpdate).read(packet),
    );
    return updates.filter(isPlace);
  },
  write: slotUpdates.write,
};

/** Items with their places, as the bag holds them. */
export const placedItems: Field<PlacedItem[]> = as(
  slotUpdates,
  (updates) => updates.flatMap(({ item, ...place }) => (item ? [{ ...item, ...place }] : [])),
  (items = []) => items.map((item) => ({ location: item.location, slotNo: item.slotNo, item })),
);
