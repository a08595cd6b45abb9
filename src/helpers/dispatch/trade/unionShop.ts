import { UnionShopData } from '#src/gamedata/trade/union/UnionShopData';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

const PURCHASE_LINES: Readonly<Record<number, string>> = {
  [UnionShopData.OK]: 'Purchased with union tickets.',
  [UnionShopData.NO_POINTS]: 'You do not have enough union tickets.',
  [UnionShopData.NO_ROOM]: 'There is no room in your bag for that.',
  [UnionShopData.NOT_MY_HOUSE]: 'Only members of that union house can buy this.',
};

export function onCatalog({ unionId, points, catalog }: ZoneEvents['unionshop_catalog'], { player }: Session): void {
  player.unionShop.setCatalog(unionId, points, catalog);
  if (player.union === unionId) return;
  // A house that was joined during play is learnt of in this way.
  player.union = unionId;
  player.emit('changed');
}

/** The item itself comes as a merchant's would. */
export function onBought({ result, points }: ZoneEvents['unionshop_bought'], { player }: Session): void {
  player.unionShop.setPoints(points);
  GCM.system(PURCHASE_LINES[result] ?? 'That item is no longer on sale.');
}
