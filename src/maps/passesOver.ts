import type { Box3, Vector3 } from 'three';

/** Whether a ray passes over the ground that a box covers, or below it; the rim counts too. */
export function passesOver({ min, max }: Box3, origin: Vector3, direction: Vector3): boolean {
  // Beside a side that the ray runs along these are infinite; on it they are no numbers, which rules nothing out.
  const toWest = (min.x - origin.x) / direction.x;
  const toEast = (max.x - origin.x) / direction.x;
  const toSouth = (min.y - origin.y) / direction.y;
  const toNorth = (max.y - origin.y) / direction.y;
  const enters = Math.max(0, Math.min(toWest, toEast), Math.min(toSouth, toNorth));
  const leaves = Math.min(Math.max(toWest, toEast), Math.max(toSouth, toNorth));
  return !(enters > leaves);
}
