import { ActorObject } from '#src/objects/ActorObject';
import type { GameObject } from '#src/objects/GameObject';

/** An event has taken somebody out of the fight. The server knows; only what the client foresees of it must end. */
export function stopEventCombat(actor: GameObject | null | undefined): void {
  if (!(actor instanceof ActorObject)) return;
  actor._dropCommands();
  actor._castingSkillIdx = actor._autoSkillIdx = actor._autoSkillTarget = -1;
  actor._lastAtkTargetIdx = 0;
  if (!actor.isDead) actor.pawn?.playIdleMotion();
}
