/*
 * Sells a fixed list of goods for the union points in the account's vault. The stock is numbered
 * once, at loading, and the same catalog is sent to the client and searched on a purchase, so the
 * prices shown are the prices charged. Each purchase is answered with a result code and the points
 * that are left.
 */
import { makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE, MAX_STACK_SIZE } from '#src/constants/items';
import { type UnionEntry, UnionShopData } from '#src/gamedata/trade/union/UnionShopData';
import * as packets from '#src/net/packets/game/trade/itemMall';
import { npcTradeResult } from '#src/net/packets/game/trade/shops';
import { moveUnionPoints, UNION_ID } from '../../rules/union';
import type { Player, ZoneFamily } from '../../types';

const { HELMET, ARMOR, ARMS, BOOTS, BACK, JEWEL, WEAPON, SHIELD, USE, GEM } = ITEMTYPE;

/** The rows before it are those of other houses. */
const FIRST_INDEX = 12;

type Row = readonly [itemType: number, itemNo: number, price: number];

/**
 * One call makes four rows with the same item number, the body armour at double price:
 * `armour(802, 35)` gives 35, 70, 35 and 35.
 */
const armour = (itemNo: number, price: number): Row[] =>
  [HELMET, ARMOR, ARMS, BOOTS].map((itemType) => [itemType, itemNo, itemType === ARMOR ? 2 * price : price]);

const STOCK: readonly Row[] = [
  ...armour(801, 10),
  ...armour(802, 35),
  ...armour(803, 90),
  [BACK, 7, 60],
  [JEWEL, 1, 15],
  [JEWEL, 2, 25],
  [JEWEL, 3, 20],
  [WEAPON, 12, 55],
  [WEAPON, 13, 40],
  [SHIELD, 2, 45],
  [USE, 7, 5],
  [USE, 3, 2],
  [GEM, 302, 30],
];

const CATALOG = STOCK.map(([itemType, itemNo, price], i): UnionEntry => {
  // The index follows from the place in the stock: the twelve armour rows take 12 to 23, and the
  // back item gets 24. A row put in between shifts all that come after it.
  return { index: FIRST_INDEX + i, itemType, itemNo, price };
});

function buy(player: Player, index: number, count: number): number {
  const { bag } = player.character;
  const { vault } = player.account;
  if (index < FIRST_INDEX) return UnionShopData.NOT_MY_HOUSE;
  const row = CATALOG.find((each) => each.index === index);
  // A count of 0 still buys one, and a count too large buys one full stack. The price below goes
  // by this corrected quantity.
  const item = row && makeItem(row.itemType, row.itemNo, Math.min(Math.max(1, count), MAX_STACK_SIZE));
  if (!item) return UnionShopData.NO_ENTRY;
  const price = row.price * item.quantity;
  if (price > vault.unionPoints) return UnionShopData.NO_POINTS;
  // The item goes in before the points are taken, so a full bag, reported as slot 0, costs
  // nothing.
  const slot = bag.add(item);
  if (slot === 0) return UnionShopData.NO_ROOM;
  moveUnionPoints(player, -price);
  player.push(npcTradeResult, { money: bag.purse, updates: bag.now(slot) });
  return UnionShopData.OK;
}

/** The shop of the union house. */
export const unionShop: ZoneFamily = {
  answers: [
    serve(packets.unionCatalogRequest, (player) => {
      player.push(packets.unionCatalog, {
        unionId: UNION_ID,
        points: player.account.vault.unionPoints,
        catalog: CATALOG,
      });
    }),

    serve(packets.unionBuy, (player, { index, count }) => {
      const result = buy(player, index, count);
      player.push(packets.unionBought, { result, points: player.account.vault.unionPoints });
    }),
  ],
};
