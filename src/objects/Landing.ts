import type * as THREE from 'three';
import type { MapSurfaces } from '../maps/MapSurfaces';

/**
 * Where somebody was dropped from the sky. If the floor there comes only afterwards, they are owed the lift onto it, as
 * long as they stand under what came late. Nobody else is moved, for from above any roof looks like a floor.
 */
export class Landing {
  readonly #place: THREE.Vector3Like;
  /** How many late parts have been dealt with. */
  #known: number;
  /** The first of them that may have come over the object's head. */
  #firstOverhead: number;
  #isTooLow = false;

  constructor({ lateParts }: MapSurfaces, place: THREE.Vector3Like) {
    this.#place = place;
    this.#known = this.#firstOverhead = lateParts.length;
  }

  /** For every frame: the height of the floor that has come for whoever stands at the position now. */
  findMissedFloor(map: MapSurfaces, position: THREE.Vector3Like): number | undefined {
    const { length } = map.lateParts;
    if (length === this.#known) return undefined;
    this.#isTooLow ||= map.findLateFloor(this.#place, this.#known) !== undefined;
    this.#known = length;
    const floor = map.findLateFloor(position, this.#firstOverhead);
    // Whoever goes under those parts later does so on foot.
    if (floor === undefined) this.#firstOverhead = length;
    return this.#isTooLow ? floor : undefined;
  }
}
