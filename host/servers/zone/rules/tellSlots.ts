import { slotUpdate } from '#src/net/packets/game/bag';
import type { Player } from '../types';

/** Tells the player what these slots hold now. */
export function tellSlots(player: Player, ...slots: number[]): void {
  player.push(slotUpdate, { updates: player.character.bag.now(...slots) });
}
