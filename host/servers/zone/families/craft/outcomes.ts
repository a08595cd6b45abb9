import { INVEQUIPIDX } from '#src/constants/items';
import { modificationResult } from '#src/net/packets/game/craft';
import { showWorn } from '../../rules/showWorn';
import type { Player } from '../../types';

export const isLucky = ({ zones }: Player, percent: number): boolean => zones.random() * 100 < percent;

export const anyOf = <Choice>({ zones }: Player, choices: readonly Choice[]): Choice =>
  choices[Math.floor(zones.random() * choices.length)];

/** How a change of an item went, and what these slots hold now. Everybody sees the gem or shine of a worn piece. */
export function tellOutcome(player: Player, result: number, ...slots: number[]): void {
  player.push(modificationResult, { result, updates: player.character.bag.now(...slots) });
  for (const slot of slots) if (slot > 0 && slot < INVEQUIPIDX.MAX) showWorn(player, slot);
}
