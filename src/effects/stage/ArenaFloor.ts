import * as THREE from 'three';
import { LOAD_STATE } from '../../maps/const';
import type { GroundPoint } from '../../maps/types';
import { createStageRoot } from './pieces';

/** Metres above the terrain. From any higher, a tower over a spot would be taken for its floor. */
const FLOOR_PROBE_LIFT = 37;

/** What a scene needs of a map. */
export interface ArenaMap {
  readonly mapIdx: number | null | undefined;
  readonly rootObj: THREE.Object3D;
  readonly chunks: ReadonlyMap<unknown, { loadState: number }>;
  readonly lateParts: readonly THREE.Object3D[];
  getTerrainHeight(x: number, y: number): number | undefined;
  findHighPoint(x: number, y: number, fromZ: number): number | undefined;
}

/** Null while the land there hasn't come. */
export function arenaFloorAt(map: ArenaMap, { x, y }: GroundPoint): number | null {
  const terrain = map.getTerrainHeight(x, y);
  if (terrain === undefined || !Number.isFinite(terrain)) return null;
  return Math.max(terrain, map.findHighPoint(x, y, terrain + FLOOR_PROBE_LIFT) ?? terrain);
}

/** An arena's floors are built high above its terrain, and arrive with the chunks. A scene hangs under `root`. */
export class ArenaFloor {
  readonly root: THREE.Object3D;
  readonly map: ArenaMap;
  #cached: (THREE.Vector3Like & { arrived: number }) | null = null;

  constructor(map: ArenaMap, rootName: string) {
    this.map = map;
    this.root = createStageRoot(rootName);
    map.rootObj.add(this.root);
  }

  under(point: GroundPoint): number | null {
    return arenaFloorAt(this.map, point);
  }

  /** For the one point that is asked about in every frame. */
  underAgain(point: GroundPoint): number | null {
    const cached = this.#cached;
    const arrived = this.countArrived();
    if (cached?.x === point.x && cached.y === point.y && cached.arrived === arrived) return cached.z;
    const z = this.under(point);
    this.#cached = z !== null && this.isSettled() ? { x: point.x, y: point.y, z, arrived } : null;
    return z;
  }

  /** A floor may belong to the chunk next door. */
  isSettled(): boolean {
    for (const { loadState } of this.map.chunks.values()) if (loadState === LOAD_STATE.LOADING) return false;
    return true;
  }

  /** How many chunks have come, and late parts of them: with one more, a floor may lie higher. */
  countArrived(): number {
    let count = this.map.lateParts.length;
    for (const { loadState } of this.map.chunks.values()) if (loadState === LOAD_STATE.LOADED) count++;
    return count;
  }

  /** A place of the world, as the root's children have it. */
  toLocal({ x, y }: GroundPoint, z: number, target = new THREE.Vector3()): THREE.Vector3 {
    const offset = this.map.rootObj.position;
    return target.set(x - offset.x, y - offset.y, z);
  }
}
