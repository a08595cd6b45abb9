/** What lies under a point of the screen. */
import * as THREE from 'three';
import type { ZonePick } from '#src/objects/ZoneManager';
import type { ZoneObject } from '#src/objects/ZoneObject';

/** A finger that misses a figure's axis by less, at one of these heights, has hit it. Metres. */
const TOUCH_ASSIST_RADIUS = 1.2;
const TOUCH_ASSIST_HEIGHTS = [0.2, 0.6, 1.0, 1.4];

const onAxis = new THREE.Vector3();

/** The ground that was hit: behind the player's own body, which is in nobody's way, and in a race behind everybody's. */
export function groundOf(hit: ZonePick | null, ray: THREE.Raycaster): THREE.Vector3 | undefined {
  if (!hit?.object) return hit?.point;
  return hit.object === MC || RedLight.isRacing() ? GZM.map?.rayPick(ray)?.point : undefined;
}

/** Who or what was hit, or only just missed by a finger. Whoever races means the ground, whoever runs beside them. */
export function objectOf(hit: ZonePick | null, ray: THREE.Raycaster, isTouch: boolean): ZoneObject | null {
  if (RedLight.isRacing() && hit?.object !== MC) return null;
  return hit?.object ?? (hit && isTouch ? nearestToFinger(ray) : null);
}

/** Whom or what a finger has only just missed, the player aside. */
function nearestToFinger(ray: THREE.Raycaster): ZoneObject | null {
  let nearest: ZoneObject | null = null;
  let least = TOUCH_ASSIST_RADIUS;
  for (const object of GZM.objects?.liveObjects ?? []) {
    if (object === MC || GC.isStealthHidden(object)) continue;
    const miss = missedBy(ray, object);
    if (miss >= least) continue;
    nearest = object;
    least = miss;
  }
  return nearest;
}

export function isNearFinger(ray: THREE.Raycaster, object: ZoneObject): boolean {
  return missedBy(ray, object) < TOUCH_ASSIST_RADIUS;
}

function missedBy({ ray }: THREE.Raycaster, { position: { x, y, z } }: ZoneObject): number {
  return Math.min(...TOUCH_ASSIST_HEIGHTS.map((height) => ray.distanceToPoint(onAxis.set(x, y, z + height))));
}
