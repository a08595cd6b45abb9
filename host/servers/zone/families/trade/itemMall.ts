import { type ItemKind, makeItem, numberOf } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { ITEM_DATA } from '#src/loaders/columns';
import * as packets from '#src/net/packets/game/trade/itemMall';
import { npcTradeResult } from '#src/net/packets/game/trade/shops';
import { tellSlots } from '../../rules/tellSlots';
import type { Player, ZoneFamily } from '../../types';

const DIAMONDS = 0;
const NO_LIMIT = 0xff;
/** Rows a packet; the client puts them together again. */
const CHUNK = 4;
const GEM_PRICE_PART = 0.02;

const CATALOG = [
  { itemType: ITEMTYPE.USE, itemNo: 1, quantity: 20, price: 10, rewardPrice: 20 },
  { itemType: ITEMTYPE.USE, itemNo: 4, quantity: 1, price: 15, rewardPrice: 30 },
  { itemType: ITEMTYPE.USE, itemNo: 8, quantity: 1, price: 25, rewardPrice: 0 },
  { itemType: ITEMTYPE.BACK, itemNo: 2, quantity: 1, price: 120, rewardPrice: 0 },
  { itemType: ITEMTYPE.GEM, itemNo: 302, quantity: 1, price: 60, rewardPrice: 150 },
  { itemType: ITEMTYPE.SET, itemNo: 1, quantity: 1, price: 200, rewardPrice: 0 },
] as const;

/** The mall's goods are worth nothing to shops. */
export const isMallItem = (item: ItemKind): boolean =>
  CATALOG.some(({ itemType, itemNo }) => itemType === item.itemType && itemNo === item.itemNo);

/** Of the union house to which everyone here belongs; the numbers go through the catalogues of all houses. */
export const UNION_ID = 1;
const UNION_CATALOG = [
  { index: 12, itemType: ITEMTYPE.HELMET, itemNo: 2, price: 20 },
  { index: 15, itemType: ITEMTYPE.SHIELD, itemNo: 2, price: 45 },
  { index: 16, itemType: ITEMTYPE.USE, itemNo: 7, price: 5 },
] as const;

const BOUGHT = 0;
const MALL = { NO_POINTS: 1, BOX_FULL: 2, NO_ROW: 3, ONLY_DIAMONDS: 4 } as const;
const GEMS = { NO_GEM: 1, BAD_COUNT: 2 } as const;
const UNION = { NO_POINTS: 1, NO_ROOM: 2, NO_ENTRY: 3 } as const;

const balances = ({ account: { vault } }: Player) => ({ points: vault.diamonds, rewardPoints: vault.rewardPoints });

/** An empty claim box is answered with silence. */
function tellClaims(player: Player): void {
  const items = player.account.vault.claimBox.flatMap((item, slot) => (item ? [{ slot, item }] : []));
  if (items.length === 0) return;
  player.push(packets.mallListStart, {});
  player.push(packets.mallListReply, { items });
  player.push(packets.mallListEnd, {});
}

function buy(player: Player, index: number, currency: number): number {
  const { vault } = player.account;
  const row = CATALOG[index];
  const place = vault.claimBox.indexOf(null);
  if (!row) return MALL.NO_ROW;
  if (currency !== DIAMONDS && row.rewardPrice === 0) return MALL.ONLY_DIAMONDS;
  if (place < 0) return MALL.BOX_FULL;
  const [purse, price] =
    currency === DIAMONDS ? (['diamonds', row.price] as const) : (['rewardPoints', row.rewardPrice] as const);
  if (price > vault[purse]) return MALL.NO_POINTS;
  vault[purse] -= price;
  vault.claimBox[place] = makeItem(row.itemType, row.itemNo, row.quantity);
  return BOUGHT;
}

/** The item mall and the union shop. */
export const itemMall: ZoneFamily = {
  answers: [
    serve(packets.mallList, tellClaims),

    serve(packets.mallCatalog, (player: Player) => {
      for (let first = 0; first < CATALOG.length; first += CHUNK) {
        player.push(packets.mallCatalogChunk, {
          chunk: first / CHUNK,
          last: first + CHUNK >= CATALOG.length,
          ...balances(player),
          firstIndex: first,
          rows: CATALOG.slice(first, first + CHUNK).map((row) => ({
            ...row,
            capLeft: NO_LIMIT,
            capResetAt: 0,
            isBox: false,
            setItems: [],
          })),
        });
      }
    }),

    serve(packets.mallBuy, (player: Player, { index, currency }) => {
      const result = buy(player, index, currency);
      player.push(packets.mallBought, { result, ...balances(player) });
      if (result === BOUGHT) tellClaims(player);
    }),

    serve(packets.mallTake, (player: Player, { slot: mallSlot, quantity }) => {
      const { claimBox } = player.account.vault;
      const { bag } = player.character;
      const slot = bag.fetch(claimBox, mallSlot, quantity);
      if (slot === 0) return;
      const [update] = bag.now(slot);
      player.push(packets.mallTaken, { mallSlot, update, left: { index: mallSlot, item: claimBox[mallSlot] } });
    }),

    serve(packets.mallSellGem, (player: Player, { bagSlot, quantity }) => {
      const { bag } = player.character;
      const isGem = bag.at(bagSlot)?.itemType === ITEMTYPE.GEM;
      const gems = isGem ? bag.take(bagSlot, quantity) : null;
      const paid = gems ? Math.ceil(numberOf(gems, ITEM_DATA.STANDARD_PRICE) * GEM_PRICE_PART) * quantity : 0;
      player.account.vault.rewardPoints += paid;
      const result = gems ? BOUGHT : isGem ? GEMS.BAD_COUNT : GEMS.NO_GEM;
      player.push(packets.mallGemSold, { result, ...balances(player), sold: gems?.quantity, paid });
      if (gems) tellSlots(player, bagSlot);
    }),

    serve(packets.unionCatalogRequest, (player: Player) => {
      const catalog = [...UNION_CATALOG];
      player.push(packets.unionCatalog, { unionId: UNION_ID, points: player.account.vault.unionPoints, catalog });
    }),

    serve(packets.unionBuy, (player: Player, { index, count }) => {
      const { bag } = player.character;
      const { vault } = player.account;
      const row = UNION_CATALOG.find((each) => each.index === index);
      const item = row && makeItem(row.itemType, row.itemNo, Math.max(1, count));
      const price = row && item ? row.price * item.quantity : 0;
      const answer = (result: number) => player.push(packets.unionBought, { result, points: vault.unionPoints });
      if (!item) return answer(UNION.NO_ENTRY);
      if (price > vault.unionPoints) return answer(UNION.NO_POINTS);
      const slot = bag.add(item);
      if (slot === 0) return answer(UNION.NO_ROOM);
      vault.unionPoints -= price;
      answer(BOUGHT);
      player.push(npcTradeResult, { money: bag.purse, updates: bag.now(slot) });
    }),
  ],
};
