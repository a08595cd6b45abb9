import { n64, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { packedItem } from '../../values/packedItem';

/** Ten trade slots a side, 0 to 9; the bag slot is a place of the servers' item array. */
export const tradeAction = request(0x7c0, { action: u8, objectIdx: u16 });
export const offerItem = request(0x7c1, { tradeSlot: u8, slot: u16, count: u32 });
export const offerMoney = request(COMMAND.tradeMoney, { amount: n64 });

// The other player's actions and offers
export const tradeActionRelayed = push(0x7c0, { action: u8, objectIdx: u16 });
export const itemOffered = push(0x7c1, { tradeSlot: u8, item: packedItem });
export const moneyOffered = push(COMMAND.tradeMoney, { amount: n64 });
