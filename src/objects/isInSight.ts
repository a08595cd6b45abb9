import type { ZoneObject } from './ZoneObject';

/** Whether the object is still in the zone. Its index alone doesn't tell: that may be somebody else's by now. */
export function isInSight(object: Pick<ZoneObject, 'serverObjectIdx'>): boolean {
  return GZM.findByServerObjectIdx(object.serverObjectIdx) === object;
}
