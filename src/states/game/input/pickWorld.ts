import type * as THREE from 'three';
import type { ZonePick } from '#src/objects/ZoneManager';
import { givesWay } from '#src/render/sight';

/** Metres. Surfaces nearer together are one. */
const STEP = 0.02;

/** What lies under the pointer, also behind whatever has given way to the sight of the player. The ground never does. */
export function pickWorld(ray: THREE.Raycaster): ZonePick | null {
  let hit = GZM.rayPick(ray);
  while (hit && !hit.object && givesWay(hit.point) && !isGround(hit.point)) {
    ray.ray.origin.copy(hit.point).addScaledVector(ray.ray.direction, STEP);
    hit = GZM.rayPick(ray);
  }
  return hit;
}

function isGround({ x, y, z }: THREE.Vector3): boolean {
  const ground = GZM.map?.getTerrainHeight(x, y);
  return ground !== undefined && Math.abs(z - ground) < STEP;
}
