import { INVEQUIPIDX } from '#src/constants/items';
import { purse } from '#src/net/packets/game/bag';
import { modificationResult } from '#src/net/packets/game/craft';
import { showWorn } from '../../rules/showWorn';
import type { Player } from '../../types';

export const isLucky = ({ zones }: Player, percent: number): boolean => zones.random() * 100 < percent;

export const anyOf = <Choice>({ zones }: Player, choices: readonly Choice[]): Choice =>
  choices[Math.floor(zones.random() * choices.length)];

/** False for one who can't pay. */
export function charge(player: Player, fee: number): boolean {
  const { bag } = player.character;
  if (!bag.pay(fee)) return false;
  player.push(purse, { money: bag.purse });
  return true;
}

/** How a change of an item went, and what these slots hold now. Everybody sees the gem or shine of a worn piece. */
export function answer(player: Player, result: number, ...slots: number[]): void {
  player.push(modificationResult, { result, updates: player.character.bag.now(...slots) });
  for (const slot of slots) if (slot > 0 && slot < INVEQUIPIDX.MAX) showWorn(player, slot);
}
