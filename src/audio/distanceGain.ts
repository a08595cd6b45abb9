import { distanceBetween } from '../util/distanceBetween';

/** Metres: within the first a sound has its full volume, from the second on none. */
const REF_DISTANCE = 6;
const MAX_DISTANCE = 42;

export interface Place {
  readonly x: number;
  readonly y: number;
}

/** How loud a sound from there is to the player, or to the camera outside the world: 0 to 1. Height doesn't count. */
export function distanceGain(place: Place | null | undefined): number {
  const listener = globalThis.GZM?.centerObj?.position ?? globalThis.camera?.position;
  if (!place || !listener) return 1;
  const distance = distanceBetween(place, listener);
  // A broken position is out of hearing.
  return Math.min(1, Math.max(0, (MAX_DISTANCE - distance) / (MAX_DISTANCE - REF_DISTANCE))) || 0;
}
