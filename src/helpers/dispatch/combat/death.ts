/** Between the server's word that somebody is dead and their fall lies the wait for the blow to connect. */

import { ActorObject } from '#src/objects/ActorObject';
import { isInSight } from '#src/objects/isInSight';
import { isPlayer } from '#src/objects/ZoneObject';
import { pawnOf } from '../actors';
import { closeRespawnPrompt, promptRespawn } from './respawn';

/** Longer than any blow waits. Whoever still stands then falls without one, as of poison. */
const DEATH_GRACE_MS = 1000;
/** Longer than any death motion: a body whose motion never comes, or never ends, goes all the same. */
const LONGEST_FALL_MS = 6000;

const doomed = new Map<ActorObject, ReturnType<typeof setTimeout>>();

export const isDoomed = (actor: ActorObject): boolean => doomed.has(actor);

export function doom(actor: ActorObject): void {
  if (actor.isDead || isDoomed(actor)) return;
  const timer = setTimeout(() => (pawnOf(actor) ? fall(actor) : spare(actor)), DEATH_GRACE_MS);
  doomed.set(actor, timer);
  // The server's figure has stopped already, and so have those who fought it.
  actor._haltUnseen();
  for (const other of GZM.objects?.liveObjects ?? []) {
    if (other instanceof ActorObject && other._isFighting(actor)) other._haltUnseen();
  }
}

/** The server has it alive again before it fell. */
export function spare(actor: ActorObject): void {
  clearTimeout(doomed.get(actor));
  doomed.delete(actor);
}

export function spareAll(): void {
  for (const actor of doomed.keys()) spare(actor);
}

export function fall(actor: ActorObject): void {
  spare(actor);
  SoundEvents.actorDied(actor);
  lieDown(actor);
  if (actor === MC) promptRespawn();
}

/** A player lies there until the server takes the corpse away, for a resurrection is aimed at it. Others vanish. */
export function lieDown(actor: ActorObject): void {
  actor._die();
  if (isPlayer(actor)) {
    actor.pawn?.playDeathMotion();
    return;
  }
  const vanish = () => {
    clearTimeout(guard);
    if (isInSight(actor)) GZM.removeObject(actor);
  };
  const guard = setTimeout(vanish, LONGEST_FALL_MS);
  actor.pawn?.playDeathMotion(vanish);
}

/** Where the body lies. */
export function resurrect(actor: ActorObject): void {
  actor._revive();
  actor.pawn?.playIdleMotion();
  if (actor === MC && closeRespawnPrompt()) GCM.system('You have been resurrected.');
}
