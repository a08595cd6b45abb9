import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/trade/stalls';
import type { Item } from '../../packets/values/packedItem';
import type { GameClientCore, GameFamily } from '../GameClientCore';

interface Wanted {
  item: Item;
  /** Of a stack. */
  count?: number;
  price: number;
}

const DEFAULT_NAME = 'Shop';

/** What is offered or wanted of a stack goes as the stack's size. */
const entry = (index: number, { item, count = 1, price }: Wanted) => ({
  index,
  item: { ...item, quantity: count },
  price,
});

/** Personal stalls: one's own, and those of others. */
export const stalls = {
  events: {
    shop_open: packets.stallOpened,
    shop_close: packets.stallClosed,
    shop_stock: packets.stallStock,
    shop_contents: packets.shopContents,
    shop_result: packets.stallSettlement,
    vend_setup: from(packets.stallSetup, (setup) => ({
      ...setup,
      buying: setup.buying.filter(({ item }) => item !== null),
    })),
    vend_notify: [packets.stallAnnounced, packets.diamondTrade, packets.stallTrade],
    vend_offline_log: packets.offlineSales,
    // The exit that follows was asked for
    _offline_answer: from(packets.offlineAnswer, ({ result }, client: GameClientCore) => {
      if (result !== 0) return;
      client._exitRequested = true;
      client._switchServerRequested = false;
      client._offlineShopRequested = true;
    }),
  },

  requests: {
    openShop(name: string, selling: (Wanted & { slot: number })[] = [], buying: Wanted[] = [], diamond = false): void {
      this.request(packets.openShop, {
        name: name || DEFAULT_NAME,
        selling: selling.map((wanted) => entry(wanted.slot, wanted)),
        buying: buying.map((wanted, i) => entry(i, wanted)),
        diamond,
      });
    },

    closeShop(): void {
      this.request(packets.closeShop, {});
    },

    showShop(vendorIdx: number): void {
      this.request(packets.showShop, { vendorIdx });
    },

    /** At a Diamond stall the agreed price lets the server refuse a trade whose price has changed. */
    buyFromShop(vendorIdx: number, sellIndex: number, count = 1, diamondPrice = 0): void {
      const currency = diamondPrice ? 2 : 1;
      this.request(packets.buyFromShop, { vendorIdx, currency, sellIndex, diamondPrice, count });
    },

    sellToShop(vendorIdx: number, slot: number, buyIndex: number, count = 1, diamondPrice = 0): void {
      const currency = diamondPrice ? 2 : 1;
      this.request(packets.sellToShop, { vendorIdx, currency, slot, buyIndex, diamondPrice, count });
    },

    /** Asks for the set-up of this character's last stall. */
    vendSetupRequest(): void {
      this.request(packets.stallSetupRequest, {});
    },

    /** Asks to log out and leave the stall standing. */
    vendGoOffline(): void {
      this.request(packets.goOffline, {});
    },
  },
} satisfies GameFamily;
