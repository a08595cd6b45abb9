import { ActorObject } from '#src/objects/ActorObject';
import type { GameObject } from '#src/objects/GameObject';

/** Null for whoever is out of sight, and for what can't act. */
export function actorAt(objectIdx: number): ActorObject | null {
  const object = GZM.findByServerObjectIdx(objectIdx);
  return object instanceof ActorObject ? object : null;
}

/** Null once its owner has left the zone, which may happen while a blow waits or a bolt flies. */
export function pawnOf<Kind extends GameObject>(object: Kind | null): Kind['pawn'] {
  return object?.pawn && !object.pawn._destroyed ? object.pawn : null;
}
