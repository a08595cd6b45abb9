/*
 * Describes trade with NPCs, identifying and repairing items, and the storage with its money.
 * Trades and repairs are answered with slot updates, and with the money too unless a tool did the
 * repair. The storage list alone needs a reader of its own, which works out from the packet's
 * length what it holds.
 */
import { is, lists, n64, type Part, pad, u8, u16, u32, u64 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { type Item, PACKED_SLOT_SIZE, packedSlot } from '../../values/packedItem';
import { slotUpdates } from '../../values/slotUpdates';

// What the player asks for. Bag slots are places of the servers' item array.

export const npcTrade = request(0x7a1, {
  npcIdx: u16,
  _lists: lists({ buying: { tabId: u8, itemId: u8, count: u16 }, selling: { slot: u8, count: u16 } }, pad(4)),
});
/**
 * The combined slot takes two bytes here and in the answer, but one byte in the repair requests.
 */
export const identifyItem = request(0x7ba, { combinedSlot: u16 });
export const repairAtNpc = request(0x7cd, { npcIdx: u16, combinedSlot: u8 });
export const repairAllAtNpc = request(0x7cc, { npcIdx: u16 });
export const repairWithTool = request(0x7cb, { toolSlot: u8, _zero: pad(1), combinedSlot: u8 });

export const storageOpen = request(COMMAND.storageOpen, {});
export const storageDeposit = request(0x7c8, 0, { slot: u8, _zeros: pad(4), count: u16 });
export const storageWithdraw = request(COMMAND.storageWithdraw, { slotNo: u8, quantity: u32 });

export const MONEY_IN = 0x10;
export const MONEY_OUT = 0x11;
export const storageMoney = request(0x7da, { action: u8, amount: n64 });

// What the server tells

export const npcTradeResult = push(0x717, { money: u64, updates: slotUpdates });
export const identified = push(0x7ba, { combinedSlot: u16, _zero: pad(1) });
export const repaired = push(0x7cd, { money: u64, updates: slotUpdates });
export const allRepaired = push(0x7cc, { money: u64, updates: slotUpdates });
export const repairedWithTool = push(0x7cb, { updates: slotUpdates });

export interface StoredItem {
  slotNo: number;
  item: Item;
}

const MONEY_SIZE = 8;

/** The server's count can be wrong, so the length says how many entries there are and whether a capacity follows. */
const storage: Part<{ items: StoredItem[]; ruridu: ReturnType<typeof u64.read>; capacity: number }> = {
  readInto(packet, record) {
    // The count is passed over unread, though writeFrom still fills it in.
    packet.skip(1);
    // What remains for the entries and a possible capacity, once the eight bytes of money between
    // them are taken off.
    const bytes = packet.dataLength - packet.readPos - MONEY_SIZE;
    // Three entries and a capacity make 3 * PACKED_SLOT_SIZE + 2 bytes: the remainder of 2 reveals
    // the capacity, and the division below gives 3. Without a capacity the remainder is 0.
    const trailer = bytes % PACKED_SLOT_SIZE === 2 ? 2 : 0;
    const items: StoredItem[] = [];
    for (let left = Math.floor((bytes - trailer) / PACKED_SLOT_SIZE); left > 0; left--) {
      const { index, item } = packedSlot.read(packet);
      // Empty slots are read to get past them but not kept, so an item's place in the array says
      // nothing about its slot.
      if (item) items.push({ slotNo: index, item });
    }
    record.items = items;
    // Has to come after the loop and before the capacity, as each read starts where the last one
    // stopped.
    record.ruridu = u64.read(packet);
    // Here 0 also stands for a capacity that wasn't sent.
    record.capacity = trailer ? packet.readUint16() : 0;
  },
  writeFrom(packet, record) {
    const items = (record.items ?? []) as StoredItem[];
    packet.addUint8(items.length);
    for (const { slotNo, item } of items) packedSlot.write(packet, { index: slotNo, item });
    u64.write(packet, record.ruridu as never);
    // Only undefined leaves the capacity out; a 0 is written as two bytes like any other value.
    if (record.capacity !== undefined) packet.addUint16(record.capacity as number);
  },
};
export const storageList = push(0x7ad, { _request: is(u8, 0), _storage: storage });
export const storageMoneyEcho = push(0x7da, { money: u64, storageRuridu: u64 });
