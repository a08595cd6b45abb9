/*
 * Sends trades, repairs, identification and storage moves, and names the events that bring the
 * answers. Nothing is remembered between calls. The three kinds of repair reply all surface as
 * `repair_result`, so a listener needs only that one name.
 */
import * as packets from '../../packets/game/trade/shops';
import type { GameFamily } from '../GameClientCore';

/** Villagers who trade, repair and store, and the tools that do some of it anywhere. */
export const shops = {
  events: {
    shop_result: packets.npcTradeResult,
    identify_result: packets.identified,
    repair_result: [packets.repaired, packets.allRepaired, packets.repairedWithTool],
    storage_list: packets.storageList,
    storage_ruze: packets.storageMoneyEcho,
  },

  requests: {
    /** A tab and column of the shop's stock for each purchase, a bag slot for each sale. */
    npcTrade(
      npcIdx: number,
      buying: { tabId: number; itemId: number; count: number }[] = [],
      selling: { slot: number; count: number }[] = [],
    ): void {
      // Purchases and sales share one packet, and a list left out goes as empty. To sell only,
      // pass undefined for `buying`.
      this.request(packets.npcTrade, { npcIdx, buying, selling });
    },

    identifyItem(combinedSlot: number): void {
      this.request(packets.identifyItem, { combinedSlot });
    },

    repairAtNpc(npcIdx: number, combinedSlot: number): void {
      this.request(packets.repairAtNpc, { npcIdx, combinedSlot });
    },

    repairAllAtNpc(npcIdx: number): void {
      this.request(packets.repairAllAtNpc, { npcIdx });
    },

    // The tool's slot stands where `repairAtNpc` has the villager; the item is named by
    // `combinedSlot` in both.
    repairWithTool(toolSlot: number, combinedSlot: number): void {
      this.request(packets.repairWithTool, { toolSlot, combinedSlot });
    },

    storageOpen(): void {
      this.request(packets.storageOpen, {});
    },

    // One piece goes in unless told otherwise, whereas a withdrawal must state its quantity.
    storageDeposit(slot: number, count = 1): void {
      this.request(packets.storageDeposit, { slot, count });
    },

    storageWithdraw(slotNo: number, quantity: number): void {
      this.request(packets.storageWithdraw, { slotNo, quantity });
    },

    // Both directions use one packet, and the flag only selects its action code. The amount may
    // exceed 32 bits.
    storageRuze(deposit: boolean, amount: number): void {
      this.request(packets.storageMoney, { action: deposit ? packets.MONEY_IN : packets.MONEY_OUT, amount });
    },
  },
} satisfies GameFamily;
