import type * as THREE from 'three';
import type { GroundPoint } from '#src/maps/types';

/** So long after it is first seen, a thing still rises onto a floor that loads late. */
const SETTLE_WINDOW_MS = 12_000;
/** Metres. What is higher above the terrain is a roof or a tree's crown. */
const SURFACE_MAX_LIFT = 4;

export interface RoadMap {
  readonly rootObj: THREE.Object3D;
  readonly mapIdx: number;
  readonly lateParts: readonly THREE.Object3D[];
  getTerrainHeight(x: number, y: number): number | undefined;
  findHighPoint(x: number, y: number): number | undefined;
}

/** The height of what one stands on there: a deck, or the terrain. None before that has loaded. */
export function floorAt(map: RoadMap, { x, y }: GroundPoint): number | null {
  const terrain = map.getTerrainHeight(x, y);
  if (terrain === undefined || !Number.isFinite(terrain)) return null;
  const top = map.findHighPoint(x, y) ?? terrain;
  return top > terrain && top - terrain <= SURFACE_MAX_LIFT ? top : terrain;
}

/** Stands a node on the floor of a place, and hides it until that is known. It never sinks: floors only unload. */
export class Footing implements GroundPoint {
  x = Number.NaN;
  y = Number.NaN;
  #floor: number | null = null;
  #probesUntil = 0;
  /** How many parts of the land had come late at the last probe. */
  #lateParts = 0;
  readonly #node: THREE.Object3D;

  constructor(node: THREE.Object3D) {
    this.#node = node;
    node.visible = false;
  }

  get isPlaced(): boolean {
    return this.#floor !== null;
  }

  /** For every frame; a probe casts rays, so the caller says when one may be made. */
  standAt(map: RoadMap, { x, y }: GroundPoint, now: number, mayProbe: boolean): void {
    if (x !== this.x || y !== this.y) {
      Object.assign(this, { x, y });
      this.#floor = null;
      this.#probesUntil = now + SETTLE_WINDOW_MS;
    }
    const { length } = map.lateParts;
    const isDue = !this.isPlaced || now < this.#probesUntil || length > this.#lateParts;
    const floor = mayProbe && isDue ? floorAt(map, this) : null;
    if (mayProbe) this.#lateParts = length;
    if (floor !== null && floor > (this.#floor ?? Number.NEGATIVE_INFINITY)) {
      this.#floor = floor;
      this.#node.position.set(x - map.rootObj.position.x, y - map.rootObj.position.y, floor);
    }
    this.#node.visible = this.isPlaced;
  }
}
