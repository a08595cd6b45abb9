/** Where actors go, how fast, and in which stance. The player's own moves and stops were predicted, and are ignored. */

import * as THREE from 'three';
import type { ActorObject } from '#src/objects/ActorObject';
import type { GORef } from '#src/objects/GORef';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { actorAt, playerAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/** By how much of it the client's own reckoning of the player's speed may be off without a warning. */
const SPEED_TOLERANCE = 0.02;

/** What is out of sight is stood for by a placeholder at that point. */
export function refTo(objectIdx: number, { x, y }: THREE.Vector2Like, z = 0): GORef {
  return GZM.getRefByServerObjectIdx(objectIdx, new THREE.Vector3(x, y, z));
}

/** Without a target, to the point. */
export function goTo(actor: ActorObject, targetIdx: number, point: THREE.Vector2Like, z = 0): void {
  if (targetIdx) actor._moveToObj(refTo(targetIdx, point, z));
  else actor._moveTo(point.x, point.y);
}

export function onMove(move: ZoneEvents['obj_moveto'], { player }: Session): void {
  const actor = actorAt(move.objectIdx);
  if (!actor || actor === player) return;
  // Only the moves of monsters and villagers carry one.
  if (move.moveSpeed) takeSpeed(actor, move.moveSpeed, player);
  goTo(actor, move.targetObjectIdx, move.posTo, move.posZ);
}

/** Gliding to where the server has it also makes up for the drift. */
export function onStop({ objectIdx, posTo }: ZoneEvents['obj_stop'], { player }: Session): void {
  const actor = actorAt(objectIdx);
  if (actor && actor !== player) actor._moveTo(posTo.x, posTo.y);
}

export function onSpeed({ objectIdx, moveSpeed }: ZoneEvents['obj_speed'], { player }: Session): void {
  const actor = actorAt(objectIdx);
  if (!actor || !moveSpeed) return;
  if (actor === player) warnOfMismatch(player, moveSpeed);
  takeSpeed(actor, moveSpeed, player);
}

/** The player only records the server's figure: the walking stance has a pace of its own, which still wins. */
export function takeSpeed(actor: ActorObject, moveSpeed: number, player: MyCharacter): void {
  // It has come so far at the old speed.
  if (document.hidden) actor.followUnseen();
  if (actor === player) player.setServerMoveSpeed(moveSpeed);
  actor.moveSpeed = actor === player ? player.getMoveSpeed() : moveSpeed;
}

function warnOfMismatch(player: MyCharacter, told: number): void {
  const guessed = player.stats.getMoveSpeed();
  if (!guessed || Math.abs(guessed - told) <= guessed * SPEED_TOLERANCE) return;
  const percent = Math.round((guessed / told - 1) * 100);
  console.warn(`Move speed mismatch: server ${told}, client guessed ${guessed} (${percent}%)`);
}

export function onStance(
  { objectIdx, sitting, walking, driving }: ZoneEvents['obj_stance'],
  { player }: Session,
): void {
  const char = playerAt(objectIdx);
  if (!char) return;
  char.setSitting(sitting);
  char.setWalking(walking);
  if (char === player) player.moveSpeed = player.getMoveSpeed();
  // A refused wish to drive comes back as the same stance.
  if (driving === char.driving) return;
  char.setDriving(driving);
  char.emit('driving_changed');
  if (char === player) GCM.system(driving ? 'You climb onto your cart.' : 'You get off your cart.');
}

/** An emote; the player's own comes back this way too. */
export function onMotion({ objectIdx, motion }: ZoneEvents['obj_motion']): void {
  const char = playerAt(objectIdx);
  if (char && !char.isDead) char._setMotion(motion);
}
