import * as THREE from 'three';
import { EPSILON, QQ_SCALE_IN } from '../constants/units';
import { COLLISION_MODE } from '../loaders/models/ModelList';
import type { ZoneData } from '../loaders/zones/ZoneData';
import type { WorldChunk } from './chunk/WorldChunk';
import {
  BLOCK_SIZE,
  BLOCKS,
  CENTRE_CHUNK,
  CHUNK_HALF_SIZE,
  CHUNK_SIZE,
  COL_BOUNDS_RETRY_MS,
  LOAD_STATE,
  MAP_ORIGIN,
  MOVE_BLOCK_HEIGHTS,
  MOVE_BLOCK_RADIUS,
  SAMPLES,
  SKY_HEIGHT,
  SQUARE_SIZE,
  SQUARES,
} from './const';
import { passesOver } from './passesOver';

const DOWN = new THREE.Vector3(0, 0, -1);
const UP = new THREE.Vector3(0, 0, 1);

// A query answers before the next one begins, so all of them share these.
const probe = new THREE.Raycaster();
const hits: THREE.Intersection[] = [];
const sweep = new THREE.Box3();

/**
 * Where one can stand and walk in a zone, and where not.
 *
 * Every question is answered at once from what has streamed in so far; nothing is loaded for it. The ground comes from
 * the chunks' heights, everything on it from the triangles of the static models. Places are world metres.
 */
export class MapSurfaces {
  readonly rootObj = new THREE.Object3D();
  /** By `chunkKey`, in ascending order. */
  readonly chunks = new Map<number, WorldChunk>();
  /** The ground of all chunks. */
  readonly terChunks: THREE.Object3D[] = [];
  /** What rays can meet: the ground, and each static model as a whole. */
  readonly colObjects: THREE.Object3D[] = [];
  /** What came only after the rest, in its order: parts of those models, or whole ones. A floor may lie higher since. */
  readonly lateParts: THREE.Object3D[] = [];
  /** What the ground is made of, once that is known. */
  zoneInfo: ZoneData | null = null;
  /** Those of this zone that have water. */
  _waterChunks: WorldChunk[] = [];

  constructor() {
    this.rootObj.position.set(MAP_ORIGIN, MAP_ORIGIN, 0);
    // It never moves: what is placed under it knows its place in the world at once, in the scene or not.
    this.rootObj.updateMatrixWorld();
    this.rootObj.matrixAutoUpdate = false;
  }

  /** Whether the ground there and all that stands on it has arrived. */
  _chunkLoadedAt(x: number, y: number): boolean {
    return this._chunkAt(x, y)?.loadState === LOAD_STATE.LOADED;
  }

  /** Of the bare ground; nothing where it hasn't arrived. */
  getTerrainHeight(x: number, y: number): number | undefined {
    const chunk = this._chunkAt(x, y);
    return chunk?.loadState === LOAD_STATE.LOADED ? heightIn(chunk, x, y) : undefined;
  }

  /** Of the topmost surface at or below a height: a roof, a bridge or a branch counts before the ground under it. */
  findHighPoint(x: number, y: number, fromZ = SKY_HEIGHT): number | undefined {
    const terrain = this.getTerrainHeight(x, y);
    let highest = terrain !== undefined && terrain <= fromZ ? terrain : undefined;
    probe.set(probe.ray.origin.set(x, y, fromZ), DOWN);
    const hit = this.rayPickDown(probe, x, y, terrain !== undefined);
    if (hit && (highest === undefined || hit.point.z > highest)) highest = hit.point.z;
    if (highest !== undefined) return highest;

    probe.set(probe.ray.origin.set(x, y, fromZ), UP);
    const isBelow = terrain !== undefined || this.rayPickDown(probe, x, y);
    console.warn(
      isBelow ? 'Uhhhh... Someone fell through the floor...' : 'Attempted to find high point in an unloaded chunk.',
    );
    return undefined;
  }

  /** Of the topmost late part over a place, of those from that number on. */
  findLateFloor({ x, y, z }: THREE.Vector3Like, firstPart: number): number | undefined {
    hits.length = 0;
    probe.set(probe.ray.origin.set(x, y, SKY_HEIGHT), DOWN);
    for (let i = firstPart; i < this.lateParts.length; i++) {
      const bounds = __colBounds(this.lateParts[i]);
      if (!bounds || covers(bounds, x, y)) __rayIntersect(this.lateParts[i], probe, hits);
    }
    const hit = nearest();
    return hit && hit.point.z > z ? hit.point.z : undefined;
  }

  /** The first surface that a vertical ray through the point meets. */
  rayPickDown(ray: THREE.Raycaster, x: number, y: number, skipTerrain = false): THREE.Intersection | null {
    hits.length = 0;
    const { colObjects } = this;
    for (let i = 0; i < colObjects.length; i++) {
      const root = colObjects[i];
      if (skipTerrain && root.isTerrainChunk) continue;
      const bounds = __colBounds(root);
      if (bounds && !covers(bounds, x, y)) continue;
      __rayIntersect(root, ray, hits);
    }
    return nearest();
  }

  /** The first surface that a ray in any direction meets. */
  rayPick(ray: THREE.Raycaster): THREE.Intersection | null {
    hits.length = 0;
    const { origin, direction } = ray.ray;
    const { colObjects } = this;
    for (let i = 0; i < colObjects.length; i++) {
      const bounds = __colBounds(colObjects[i]);
      if (!bounds || passesOver(bounds, origin, direction)) __rayIntersect(colObjects[i], ray, hits);
    }
    return nearest();
  }

  /** Whether a wall stands in a step. Hills and ledges are none. */
  isMoveBlocked(fromX: number, fromY: number, footZ: number, toX: number, toY: number): boolean {
    const length = Math.hypot(toX - fromX, toY - fromY);
    if (length < EPSILON) return false;
    const { origin, direction } = probe.ray;
    direction.set((toX - fromX) / length, (toY - fromY) / length, 0);
    probe.far = length + MOVE_BLOCK_RADIUS;
    const endX = fromX + direction.x * probe.far;
    const endY = fromY + direction.y * probe.far;
    sweep.min.set(Math.min(fromX, endX), Math.min(fromY, endY), 0);
    sweep.max.set(Math.max(fromX, endX), Math.max(fromY, endY), 0);

    hits.length = 0;
    const { colObjects } = this;
    for (let i = 0; i < colObjects.length && hits.length === 0; i++) {
      const bounds = __colBounds(colObjects[i]);
      if (bounds && !overlaps(bounds, sweep)) continue;
      for (const height of MOVE_BLOCK_HEIGHTS) {
        origin.set(fromX, fromY, footZ + height);
        __moveBlockIntersect(colObjects[i], probe, hits);
      }
    }
    probe.far = Number.POSITIVE_INFINITY;
    return hits.length > 0;
  }

  /** Of the ground alone, also under roofs and where the objects haven't arrived yet: the place for a marker. */
  findGroundHeight(x: number, y: number): number | undefined {
    const chunk = this._chunkAt(x, y);
    return chunk && heightIn(chunk, x, y);
  }

  /** Of the highest water over the point. Things sink in it: no other question knows of water. */
  findWaterHeight(x: number, y: number): number | undefined {
    let highest: number | undefined;
    for (const chunk of this._waterChunks) {
      // One may be left over from another zone.
      if (this.chunks.get(chunkKey(chunk.chunkX, chunk.chunkY)) !== chunk) continue;
      for (const { minX, maxX, minY, maxY, z } of chunk.waterRects) {
        const isOver = x >= minX && x <= maxX && y >= minY && y <= maxY;
        if (isOver && (highest === undefined || z > highest)) highest = z;
      }
    }
    return highest;
  }

  /** The ground's upper texture there, by which footsteps are told apart. */
  getStepTexNo(x: number, y: number): number | null {
    const chunk = this.zoneInfo ? this._chunkAt(x, y) : undefined;
    if (!chunk?.tilemap) return null;
    const blockX = Math.floor((x - westOf(chunk)) / BLOCK_SIZE);
    const blockY = Math.floor((y - southOf(chunk)) / BLOCK_SIZE);
    if (!isWithin(blockX, BLOCKS) || !isWithin(blockY, BLOCKS)) return null;
    const tile = chunk._getBlockTile(blockX, blockY);
    return tile ? tile.layer2 + tile.offset2 : null;
  }

  _chunkAt(x: number, y: number): WorldChunk | undefined {
    const east = Math.floor((x - MAP_ORIGIN + CHUNK_HALF_SIZE) / CHUNK_SIZE);
    const north = Math.floor((y - MAP_ORIGIN + CHUNK_HALF_SIZE) / CHUNK_SIZE);
    return this.chunks.get(chunkKey(CENTRE_CHUNK + east, CENTRE_CHUNK - north));
  }
}

export function chunkKey(chunkX: number, chunkY: number): number {
  return chunkX * 100 + chunkY;
}

const westOf = (chunk: WorldChunk) => MAP_ORIGIN + chunk.position.x - CHUNK_HALF_SIZE;
const southOf = (chunk: WorldChunk) => MAP_ORIGIN + chunk.position.y - CHUNK_HALF_SIZE;
const isWithin = (index: number, count: number) => index >= 0 && index < count;

/** On the same two triangles a square that are drawn. */
function heightIn(chunk: WorldChunk, x: number, y: number): number | undefined {
  const map = chunk.heightmap?.map;
  if (!map) return undefined;
  const east = (x - westOf(chunk)) / SQUARE_SIZE;
  const north = (y - southOf(chunk)) / SQUARE_SIZE;
  const squareX = Math.floor(east);
  const squareY = Math.floor(north);
  if (!isWithin(squareX, SQUARES) || !isWithin(squareY, SQUARES)) return undefined;

  // The rows run southward.
  const southWest = (SQUARES - squareY) * SAMPLES + squareX;
  const northWest = southWest - SAMPLES;
  const u = east - squareX;
  const v = north - squareY;
  const height =
    u + v <= 1
      ? map[southWest] + u * (map[southWest + 1] - map[southWest]) + v * (map[northWest] - map[southWest])
      : map[northWest + 1] +
        (1 - u) * (map[northWest] - map[northWest + 1]) +
        (1 - v) * (map[southWest + 1] - map[northWest + 1]);
  return height * QQ_SCALE_IN;
}

// The heights of these boxes don't count: they stand for the ground that they cover.
const covers = ({ min, max }: THREE.Box3, x: number, y: number) => x >= min.x && x <= max.x && y >= min.y && y <= max.y;
const overlaps = (a: THREE.Box3, b: THREE.Box3) =>
  a.max.x >= b.min.x && a.min.x <= b.max.x && a.max.y >= b.min.y && a.min.y <= b.max.y;

function nearest(): THREE.Intersection | null {
  let first: THREE.Intersection | null = null;
  for (const hit of hits) if (!first || hit.distance < first.distance) first = hit;
  hits.length = 0;
  return first;
}

/** Meets whatever has a surface. Buildings often keep theirs in a child of a part that has none. */
function __rayIntersect(node: THREE.Object3D, ray: THREE.Raycaster, found: THREE.Intersection[]): void {
  if (node.rayCollisionSkip) return;
  if (node.collisionMode !== COLLISION_MODE.NONE) node.raycast(ray, found);
  const { children } = node;
  for (let i = 0; i < children.length; i++) __rayIntersect(children[i], ray, found);
}

/** Meets walls alone. */
function __moveBlockIntersect(node: THREE.Object3D, ray: THREE.Raycaster, found: THREE.Intersection[]): void {
  if (node.rayCollisionSkip || node.isTerrainChunk) return;
  if ((node.collisionMode ?? 0) & COLLISION_MODE.NOT_MOVEABLE) node.raycast(ray, found);
  const { children } = node;
  for (let i = 0; i < children.length; i++) __moveBlockIntersect(children[i], ray, found);
}

/** Measured once, as soon as the object's geometry is there; until then it has none, and must be looked at closely. */
function __colBounds(root: THREE.Object3D): THREE.Box3 | undefined {
  if (root.__stillIn) return root.__stillIn;
  const known = root.__colBounds;
  if (typeof known === 'object') return known;
  const now = performance.now();
  if (known !== undefined && now - known < COL_BOUNDS_RETRY_MS) return undefined;
  const box = new THREE.Box3().setFromObject(root);
  root.__colBounds = box.isEmpty() ? now : box;
  return box.isEmpty() ? undefined : box;
}
