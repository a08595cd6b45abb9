import type { Vector3 } from 'three';

interface Ground {
  minX: number;
  maxX: number;
  minY: number;
  maxY: number;
}

/** Whether a ray passes over a piece of ground, seen from above; its rim counts too. */
export function passesOver({ minX, maxX, minY, maxY }: Ground, origin: Vector3, direction: Vector3): boolean {
  // Beside a side that the ray runs along these are infinite; on it they are no numbers, which rules nothing out.
  const toWest = (minX - origin.x) / direction.x;
  const toEast = (maxX - origin.x) / direction.x;
  const toSouth = (minY - origin.y) / direction.y;
  const toNorth = (maxY - origin.y) / direction.y;
  const enters = Math.max(0, Math.min(toWest, toEast), Math.min(toSouth, toNorth));
  const leaves = Math.min(Math.max(toWest, toEast), Math.max(toSouth, toNorth));
  return !(enters > leaves);
}
