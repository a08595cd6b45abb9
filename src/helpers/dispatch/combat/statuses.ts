import { ActorObject } from '#src/objects/ActorObject';
import type { ZoneEvents } from '../types';

/** The only way in which a status ends. */
export function onRefresh({ objectIdx, statusFlags }: ZoneEvents['status_refresh']): void {
  const actor = GZM.findByServerObjectIdx(objectIdx);
  if (actor instanceof ActorObject) actor.ingStatus?.setServerFlags(statusFlags);
}
