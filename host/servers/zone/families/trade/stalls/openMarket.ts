import { randomUUID } from 'node:crypto';
import { Accounts } from '#host/servers/Accounts';
import { itemOfCell } from '#host/servers/itemRows';
import type { Zones } from '#host/servers/zone/types';
import { MARKET, type Ware } from '#sampleworld/tables/items/market';
import { leaveStanding } from './absentOwners';
import { Stall } from './Stall';

const PURSE = 1_000_000;

/** Puts up the stalls of the sample world's pedlars, so that a lone player has some to browse. Nobody can log in as them. */
export function openMarket(zones: Zones): void {
  const pedlars = new Accounts();
  for (const { keeper, name, diamond, zoneNo, x, y, sells, buys } of MARKET) {
    const character = pedlars.add(keeper, randomUUID(), 0, keeper);
    const { bag } = character;
    character.zoneNo = zoneNo;
    character.position.set(x, y);
    bag.money = PURSE;
    const entryOf = ([cell, count, price]: Ware, index: number) => ({
      index,
      item: itemOfCell(cell, count)!,
      count,
      price,
    });
    const selling = sells.map(entryOf).map((entry) => ({ ...entry, index: bag.add(entry.item) }));
    const owner = { account: pedlars.find(keeper)!, character };
    leaveStanding(zones, new Stall(owner, { name, diamond, selling, buying: buys.map(entryOf) }));
  }
}
