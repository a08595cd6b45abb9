import * as THREE from 'three';
import type { GroundPoint } from '#src/maps/types';

/** Metres above the terrain. From any higher, a tower over a spot would be taken for its floor. */
const FLOOR_PROBE_LIFT = 37;
const LOADING = 1;

/** What the scene needs of a map. */
export interface ArenaMap {
  readonly mapIdx: number | null | undefined;
  readonly rootObj: THREE.Object3D;
  readonly chunks: ReadonlyMap<unknown, { loadState: number }>;
  getTerrainHeight(x: number, y: number): number | undefined;
  findHighPoint(x: number, y: number, fromZ: number): number | undefined;
}

/** The arena's floors are built high above its terrain, and arrive with the chunks. The scene hangs under `root`. */
export class ArenaFloor {
  readonly root = Object.assign(new THREE.Object3D(), { name: 'DragonEggEscort', rayCollisionSkip: true });
  readonly map: ArenaMap;
  #cached: THREE.Vector3Like | null = null;

  constructor(map: ArenaMap) {
    this.map = map;
    map.rootObj.add(this.root);
  }

  /** Null while the land there hasn't come. */
  under({ x, y }: GroundPoint): number | null {
    const terrain = this.map.getTerrainHeight(x, y);
    if (terrain === undefined || !Number.isFinite(terrain)) return null;
    return Math.max(terrain, this.map.findHighPoint(x, y, terrain + FLOOR_PROBE_LIFT) || terrain);
  }

  /** For the one point that is asked about in every frame. */
  underAgain(point: GroundPoint): number | null {
    if (this.#cached?.x === point.x && this.#cached.y === point.y) return this.#cached.z;
    const z = this.under(point);
    this.#cached = z !== null && this.isSettled() ? { x: point.x, y: point.y, z } : null;
    return z;
  }

  /** A floor may belong to the chunk next door. */
  isSettled(): boolean {
    for (const { loadState } of this.map.chunks.values()) if (loadState === LOADING) return false;
    return true;
  }

  /** How many chunks have come: with one more, a floor may lie higher. */
  countArrived(): number {
    return [...this.map.chunks.values()].filter(({ loadState }) => loadState > LOADING).length;
  }

  /** A place of the world, as the root's children have it. */
  toLocal({ x, y }: GroundPoint, z: number, target = new THREE.Vector3()): THREE.Vector3 {
    const offset = this.map.rootObj.position;
    return target.set(x - offset.x, y - offset.y, z);
  }
}
