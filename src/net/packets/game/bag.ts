import { i8, u8, u16, u32, u64 } from '../../fields';
import { push, request } from '../../PacketType';
import { costumeUpdates, placedItems, slotUpdates } from '../values/slotUpdates';
import { visRefine } from '../values/visRefine';

// What the player asks for. Slots are places of the servers' item array, except for those of costumes.

export const dropItem = request(0x7a4, { slot: u8, amount: u32 });
export const equipItem = request(0x7a5, { srcSlot: u16, destSlot: u16 });
export const useItem = request(0x7a3, { slot: u8 });
export const changeCostume = request(0x7cf, { costumeSlot: u8, bagSlot: u8 });
export const expTimeCoupon = request(0x821, { action: u8 });

// What the server tells

export const bagList = push(0x716, { result: u8, money: u64, items: placedItems });
export const slotUpdate = push(0x718, { updates: slotUpdates });
export const costumeInventory = push(0x726, { updates: costumeUpdates });
export const purse = push(0x71d, { money: u64 });
/** Consumables can be used again after so many seconds. */
export const useEcho = push(0x7a2, { slot: u8, cooldown: u16.over(10) });

export const equipBroadcast = push(0x7a5, {
  objectIdx: u16,
  equipIdx: u8,
  itemNo: u16,
  _looks: visRefine,
  moveSpeed: u16,
});
/** The slot is negative when the ammunition came off. */
export const ammoBroadcast = push(0x7ab, { objectIdx: u16, ammoSlot: i8, itemNo: u16 });
export const bonusCoupon = push(0x822, { action: u8, year: u16, month: u8, day: u8, hour: u8, minute: u8 });
