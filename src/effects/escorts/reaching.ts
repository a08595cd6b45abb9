/** The things of the egg events have no pick boxes: a press counts when its ray passes near, and the player walks up. */

import * as THREE from 'three';
import { SND } from '../../audio/SND';
import { distanceBetween } from '../../util/distanceBetween';

/** Metres. */
const PICK_SLOP_MOUSE = 1.1;
const PICK_SLOP_TOUCH = 1.8;
/** A walk ends this much inside the reach. */
const APPROACH_MARGIN = 1.2;

export interface Reachable {
  x: number;
  y: number;
  /** From how far the server lets it be used. */
  reach: number;
  /** Above its floor, where the ray is measured. */
  heights: readonly number[];
}

const probe = new THREE.Vector3();

/** The one that the ray passes closest, if close enough; of equals the first. */
export function nearestToRay<Target extends Reachable>(
  ray: THREE.Ray,
  isTouch: boolean,
  targets: readonly Target[],
  floorUnder: (target: Target) => number | null,
): Target | null {
  let nearest: Target | null = null;
  let least = isTouch ? PICK_SLOP_TOUCH : PICK_SLOP_MOUSE;
  for (const target of targets) {
    const floor = floorUnder(target);
    if (floor === null) continue;
    for (const height of target.heights) {
      const distance = ray.distanceToPoint(probe.set(target.x, target.y, floor + height));
      if (distance < least) [nearest, least] = [target, distance];
    }
  }
  return nearest;
}

/** At once within reach, otherwise on arriving: a walk that is refused or broken off uses nothing. */
export function walkUpAndUse({ x, y, reach }: Omit<Reachable, 'heights'>, use: () => void): void {
  const from = MC?.position;
  if (!from) return;
  SoundEvents.ui(SND.BUTTON_CLICK);
  const within = Math.max(1, reach - APPROACH_MARGIN);
  const distance = distanceBetween(from, { x, y });
  if (distance <= within) {
    use();
    return;
  }
  const share = 1 - (0.6 * within) / distance;
  GC.moveTo(from.x + (x - from.x) * share, from.y + (y - from.y) * share)?.on('finish', use);
}
