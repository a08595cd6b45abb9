import type { Player } from '../types';

/** Whether the player is near enough to deal with the villager of that row of the NPC table. */
export function standsWith(player: Player, npcNo: number): boolean {
  const { zones } = player;
  return [...zones.villagers.keys()].some((objectIdx) => zones.villagerNear(player, objectIdx)?.npcNo === npcNo);
}
