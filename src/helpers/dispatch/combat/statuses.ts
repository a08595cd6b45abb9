import { actorAt } from '../actors';
import type { ZoneEvents } from '../types';

/** The only way in which a status ends. */
export function onRefresh({ objectIdx, statusFlags }: ZoneEvents['status_refresh']): void {
  actorAt(objectIdx)?.ingStatus?.setServerFlags(statusFlags);
}
