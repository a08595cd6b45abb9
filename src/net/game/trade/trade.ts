import * as packets from '../../packets/game/trade/trade';
import type { GameFamily } from '../GameClientCore';

/** Trading with another player. The server relays offers and never echoes one's own. */
export const trade = {
  events: {
    trade_action: packets.tradeActionRelayed,
    trade_item: packets.itemOffered,
    trade_ruze: packets.moneyOffered,
  },

  requests: {
    tradeReply(action: number, objectIdx: number): void {
      this.request(packets.tradeAction, { action, objectIdx });
    },

    /** Count 0 clears the trade slot. */
    tradeAddItem(tradeSlot: number, slot: number, count: number): void {
      this.request(packets.offerItem, { tradeSlot, slot, count });
    },

    tradeAddRuze(amount: number): void {
      this.request(packets.offerMoney, { amount });
    },
  },
} satisfies GameFamily;
