/*
 * Turns packets of the item mall and the union shop into events, and sends claims, purchases and
 * gem sales. Two events reshape what arrives: a claim becomes a list of bag updates, and the
 * catalogue is gathered from several chunks. The chunks collect in `client._mallCatalogParts`, the
 * only state involved, and listeners hear nothing until the catalogue is whole.
 */
import { from } from '../../PacketEvents';
import type { Read } from '../../PacketType';
import * as packets from '../../packets/game/trade/itemMall';
import type { Item } from '../../packets/values/packedItem';
import type { GameClientCore, GameFamily } from '../GameClientCore';

/**
 * A catalogue row with its place in the whole list, not just in its chunk.
 */
export type CatalogRow = Read<typeof packets.mallCatalogChunk>['rows'][number] & { index: number };

/** The item mall with its claim box and gem buyer, the wish list, and the shop of the player's union house. */
export const itemMall = {
  events: {
    itemmall_list: packets.mallListReply,
    itemmall_take: from(packets.mallTaken, ({ action, mallSlot, update, left }) => ({
      action,
      mallSlot,
      updates: update ? [update] : [],
      mallItem: left.item,
    })),
    itemmall_catalog: from(packets.mallCatalogChunk, (part, client: GameClientCore) => {
      const { action, points, rewardPoints, firstIndex, rows } = part;
      // A row's position in the chunk is shifted by where the chunk starts: with `firstIndex` 120,
      // rows 0 to 89 become 120 to 209.
      const numbered = rows.map((row, i) => ({ ...row, index: firstIndex + i }));
      const catalog = client._mallCatalogParts.add(part, numbered);
      // An unfinished catalogue yields a falsy value here, which raises no event. The points are
      // those of the chunk that completes it.
      return catalog && { action, points, rewardPoints, catalog };
    }),
    itemmall_bought: packets.mallBought,
    itemmall_locked: packets.mallLocked,
    itemmall_gemsold: packets.mallGemSold,
    unionshop_catalog: packets.unionCatalog,
    unionshop_bought: packets.unionBought,
  },

  requests: {
    /** An empty claim box is answered with silence. */
    itemMallList(): void {
      this.request(packets.mallList, {});
    },

    itemMallTake(slot: number, quantity: number): void {
      this.request(packets.mallTake, { slot, quantity });
    },

    itemMallCatalog(): void {
      this.request(packets.mallCatalog, {});
    },

    /** `currency`: 0 for Diamonds, 1 for Reward Points. */
    itemMallBuy(index: number, currency: number): void {
      this.request(packets.mallBuy, { index, currency });
    },

    itemMallSellGem(bagSlot: number, quantity: number): void {
      this.request(packets.mallSellGem, { bagSlot, quantity });
    },

    /** No item clears the slot. The server answers nothing. */
    addWishList(slot: number, item: Item | null): void {
      // Null still fills the whole entry: for slot 4 the payload is a 4 followed by eight zero
      // bytes.
      this.request(packets.addWishList, { slot, item });
    },

    unionShopCatalog(): void {
      this.request(packets.unionCatalogRequest, {});
    },

    unionShopBuy(index: number, count: number): void {
      this.request(packets.unionBuy, { index, count });
    },
  },
} satisfies GameFamily;
