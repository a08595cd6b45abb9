import * as THREE from 'three';
import type { Place } from '#sampleworld/tables/zones/places';
import { distanceBetween } from '#src/util/distanceBetween';
import type { Fighter } from '../types';

const step = new THREE.Vector2();

/** Takes the fighter towards its goal, up to so many metres before it; true once it stands there. */
export function walk(fighter: Pick<Fighter, 'position' | 'goal' | 'pace'>, seconds: number, before = 0): boolean {
  const { position, goal, pace } = fighter;
  if (!goal) return true;
  const way = step.subVectors(goal, position);
  const left = way.length() - before;
  const stride = (pace / 100) * seconds;
  if (left > stride) {
    position.addScaledVector(way.normalize(), stride);
    return false;
  }
  if (left > 0) position.addScaledVector(way.normalize(), left);
  return true;
}

/** Whether the straight way leads over ground all along. */
export function isWayFree(from: Place, to: Place, isGround: (place: Place) => boolean): boolean {
  const metres = Math.ceil(distanceBetween(from, to));
  for (let i = 1; i <= metres; i++) {
    const part = i / metres;
    if (!isGround({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part })) return false;
  }
  return true;
}
