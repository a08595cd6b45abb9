import { from } from '../PacketEvents';
import type { Read } from '../PacketType';
import type { Item } from '../packedItem';
import * as packets from '../packets/game/itemMall';
import type { GameClientCore } from './GameClientCore';

type CatalogRow = Read<typeof packets.mallCatalogChunk>['rows'][number] & { index: number };

interface MallClient extends GameClientCore {
  _mallCatalogParts: CatalogRow[] | null;
}

/** The item mall with its claim box and gem buyer, the wish list, and the shop of the player's union house. */
export const itemMall = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = {
      itemmall_list: packets.mallListReply,
      itemmall_take: from(packets.mallTaken, ({ mallSlot, update, left }) => ({
        mallSlot,
        updates: update ? [update] : [],
        mallItem: left.item,
      })),
      itemmall_catalog: from(packets.mallCatalogChunk, (part, client: MallClient) => {
        const { chunk, last, points, rewardPoints, firstIndex, rows } = part;
        if (chunk === 0) client._mallCatalogParts = [];
        const catalog = client._mallCatalogParts;
        if (!catalog) return undefined;
        catalog.push(...rows.map((row, i) => ({ ...row, index: firstIndex + i })));
        if (!last) return undefined;
        client._mallCatalogParts = null;
        return { points, rewardPoints, catalog };
      }),
      itemmall_bought: packets.mallBought,
      itemmall_locked: packets.mallLocked,
      itemmall_gemsold: packets.mallGemSold,
      unionshop_catalog: packets.unionCatalog,
      unionshop_bought: packets.unionBought,
    };

    /** The catalogue while its chunks come in. */
    _mallCatalogParts: CatalogRow[] | null = null;

    /** An empty claim box is answered with silence. */
    itemMallList(): void {
      this.request(packets.mallList, {});
    }

    itemMallTake(slot: number, quantity: number): void {
      this.request(packets.mallTake, { slot, quantity });
    }

    itemMallCatalog(): void {
      this.request(packets.mallCatalog, {});
    }

    /** `currency`: 0 for Diamonds, 1 for Reward Points. */
    itemMallBuy(index: number, currency: number): void {
      this.request(packets.mallBuy, { index, currency });
    }

    itemMallSellGem(bagSlot: number, quantity: number): void {
      this.request(packets.mallSellGem, { bagSlot, quantity });
    }

    /** No item clears the slot. The server answers nothing. */
    addWishList(slot: number, item: Item | null): void {
      this.request(packets.addWishList, { slot, item });
    }

    unionShopCatalog(): void {
      this.request(packets.unionCatalogRequest, {});
    }

    unionShopBuy(index: number, count: number): void {
      this.request(packets.unionBuy, { index, count });
    }
  };
