/** What a player gets and pays, with the word to their client. */

import { purse, slotUpdate } from '#src/net/packets/game/bag';
import { rewardBalance } from '#src/net/packets/game/character/achievements';
import type { Item } from '#src/net/packets/values/packedItem';
import { movePoints } from '../../movePoints';
import type { Player } from '../types';

export interface Prize {
  /** Reward Points. */
  points: number;
  ruze: number;
}

/** Tells the player what these slots hold now. */
export function tellSlots(player: Player, ...slots: number[]): void {
  player.push(slotUpdate, { updates: player.character.bag.now(...slots) });
}

export function tellPurse(player: Player): void {
  player.push(purse, { money: player.character.bag.purse });
}

export function tellPoints(player: Player): void {
  player.push(rewardBalance, { rewardPoints: player.account.vault.rewardPoints });
}

export function giveMoney(player: Player, amount: number): void {
  player.character.bag.money += amount;
  tellPurse(player);
}

/** False for one who can't pay. */
export function charge(player: Player, fee: number): boolean {
  const isPaid = player.character.bag.pay(fee);
  if (isPaid) tellPurse(player);
  return isPaid;
}

/** Into the player's bag; answers whether there was room. */
export function giveItem(player: Player, item: Item | null): boolean {
  const slot = item ? player.character.bag.add(item) : 0;
  if (slot) tellSlots(player, slot);
  return slot !== 0;
}

/** What an event pays; `source` and `detail` are for the ledger. */
export function givePrize(player: Player, { points, ruze }: Prize, source: number, detail = ''): void {
  movePoints(player.account.vault, points, source, player.character.name, detail);
  tellPoints(player);
  giveMoney(player, ruze);
}
