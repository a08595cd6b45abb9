import { ActorObject } from '../../objects/ActorObject';
import { CharObject } from '../../objects/CharObject';
import type { GameObject } from '../../objects/GameObject';
import { MobObject } from '../../objects/MobObject';

/** Null for whoever is out of sight, and for what can't act. */
export function actorAt(objectIdx: number): ActorObject | null {
  const object = GZM.findByServerObjectIdx(objectIdx);
  return object instanceof ActorObject ? object : null;
}

/** A player, the own one included. */
export function playerAt(objectIdx: number): CharObject | null {
  const object = GZM.findByServerObjectIdx(objectIdx);
  return object instanceof CharObject ? object : null;
}

/** A monster, a summon or a villager. */
export function creatureAt(objectIdx: number): MobObject | null {
  const object = GZM.findByServerObjectIdx(objectIdx);
  return object instanceof MobObject ? object : null;
}

/** Null once its owner has left the zone, which may happen while a blow waits or a bolt flies. */
export function pawnOf<Kind extends GameObject>(object: Kind | null): Kind['pawn'] {
  return object?.pawn && !object.pawn._destroyed ? object.pawn : null;
}
