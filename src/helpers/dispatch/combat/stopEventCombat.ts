import type { ActorObject } from '#src/objects/ActorObject';
import { actorAt } from '../actors';

/** An event has taken somebody out of the fight. The server knows; only what the client foresees of it must end. */
export function stopEventCombat(actor: ActorObject | null): void {
  if (!actor) return;
  actor._haltUnseen();
  actor._dropCommands();
  actor._castingSkillIdx = actor._autoSkillIdx = actor._autoSkillTarget = -1;
  actor._lastAtkTargetIdx = 0;
  if (!actor.isDead) actor.pawn?.playIdleMotion();
}

/** The handler of every event's word that somebody is to stop. */
export function onCombatStop({ objectIdx }: { objectIdx: number }): void {
  stopEventCombat(actorAt(objectIdx));
}
