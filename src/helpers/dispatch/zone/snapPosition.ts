import { actorAt } from '../actors';

/** An event puts somebody elsewhere on the same map. */
export function snapPosition({ objectIdx, posTo }: { objectIdx: number; posTo: { x: number; y: number } }): void {
  const actor = actorAt(objectIdx);
  if (!actor) return;
  // The place first: the player's walk, as it ends, tells the server where it has halted.
  actor.setPosition(posTo.x, posTo.y, actor.position.z);
  actor._dropCommands();
  actor.dropFromSky();
}
