import { ITEMTYPE } from '#src/constants/items';
import type { Field } from '../../fields';
import { decodePackedItem, encodePackedItem, type Item } from './packedItem';

/** Money that lies on the ground or was picked up. */
export interface FoundMoney {
  itemType: typeof ITEMTYPE.MONEY;
  itemNo: 0;
  quantity: number;
  money: number;
}

export type FoundItem = Item | FoundMoney | null;

const TYPE_BITS = 0x1f;

export const isMoney = (item: FoundItem | undefined): item is FoundMoney => item?.itemType === ITEMTYPE.MONEY;

export const makeMoney = (money: number): FoundMoney => ({
  itemType: ITEMTYPE.MONEY,
  itemNo: 0,
  quantity: money,
  money,
});

/** An item in its two words, or an amount of money in the second. */
export const foundItem: Field<FoundItem> = {
  read(packet) {
    const head = packet.readUint32();
    const data = packet.readUint32();
    return (head & TYPE_BITS) === ITEMTYPE.MONEY ? makeMoney(data) : decodePackedItem(head, data);
  },
  write(packet, item) {
    const [head, data] = isMoney(item) ? [ITEMTYPE.MONEY, item.money] : encodePackedItem(item);
    packet.addUint32(head);
    packet.addUint32(data);
  },
};
