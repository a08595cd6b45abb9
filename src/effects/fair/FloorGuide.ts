import * as THREE from 'three';
import type { GroundPoint } from '../../maps/types';
import { plainTexture } from '../../platform/scene/plainTexture';
import { isPaused } from '../../util/isPaused';
import { ON_THE_GROUND } from '../stage/materials';
import { createStageRoot, freePiece } from '../stage/pieces';

/** Metres: beyond each end, between two heights of the ground, and above it. */
export const END_MARGIN = 2;
const TERRAIN_STEP = 5;
const FLOOR_LIFT = 0.08;
const SHORTEST_LANE = 1;
const RETRY_MS = 250;

export interface GuideMap {
  readonly mapIdx: number | null;
  readonly rootObj: THREE.Object3D | null;
  getTerrainHeight(x: number, y: number): number | undefined;
}

export interface FloorLook {
  rootName: string;
  meshName: string;
  opacity: number;
  /** For a strip of that size in metres. The picture's top is the far end. */
  paint(width: number, length: number): HTMLCanvasElement;
}

export const validPoint = (point: GroundPoint | null): point is GroundPoint =>
  point !== null && Number.isFinite(point.x) && Number.isFinite(point.y);

/** A picture that lies on the ground between two points, in one draw. Nothing collides with it, and no click hits it. */
export abstract class FloorGuide {
  rootObj: THREE.Object3D | null = null;
  hostMap: GuideMap | null = null;
  layoutKey = '';
  retryAt = 0;
  readonly #look: FloorLook;
  #mesh: THREE.Mesh<THREE.PlaneGeometry, THREE.MeshBasicMaterial> | null = null;
  /** What the key was last made from, so that a frame makes none. */
  #seen: { from: GroundPoint; to: GroundPoint; width: number } | null = null;

  constructor(look: FloorLook) {
    this.#look = look;
  }

  clear(): void {
    if (this.rootObj) this.hostMap?.rootObj?.remove(this.rootObj);
    this.#mesh?.material.map?.dispose();
    if (this.#mesh) freePiece(this.#mesh);
    this.rootObj = this.hostMap = this.#mesh = this.#seen = null;
    this.layoutKey = '';
    this.retryAt = 0;
  }

  protected follow(map: GuideMap, from: GroundPoint, to: GroundPoint, width: number): void {
    const seen = this.#seen;
    if (this.hostMap === map && seen?.from === from && seen.to === to && seen.width === width) return;
    if (!this.rootObj && isPaused(RETRY_MS, this.retryAt)) return;
    const key = [map.mapIdx ?? 0, from.x, from.y, to.x, to.y, width / 2].map((each) => each.toFixed(2)).join();
    if (key !== this.layoutKey || this.hostMap !== map) {
      this.clear();
      if (this.#build(map, from, to, width)) this.layoutKey = key;
      else this.retryAt = Date.now() + RETRY_MS;
    }
    this.#seen = { from, to, width };
  }

  /** All or nothing: while some of the ground is still on its way, the strip would float or be buried. */
  #build(map: GuideMap, from: GroundPoint, to: GroundPoint, width: number): boolean {
    const lane = new THREE.Vector2(to.x - from.x, to.y - from.y);
    if (!map.rootObj || lane.length() < SHORTEST_LANE) return false;
    const origin = map.rootObj.position;
    const length = lane.length() + 2 * END_MARGIN;
    const middle = new THREE.Vector2(from.x, from.y).addScaledVector(lane, 0.5);
    const angle = lane.angle() - Math.PI / 2;

    const cells = (metres: number) => Math.ceil(metres / TERRAIN_STEP);
    const geometry = new THREE.PlaneGeometry(width, length, cells(width), cells(length));
    const { position } = geometry.attributes;
    const point = new THREE.Vector2();
    for (let i = 0; i < position.count; i++) {
      point.set(middle.x + position.getX(i), middle.y + position.getY(i)).rotateAround(middle, angle);
      const height = map.getTerrainHeight(point.x, point.y) ?? Number.NaN;
      if (!Number.isFinite(height)) {
        geometry.dispose();
        return false;
      }
      position.setZ(i, height + FLOOR_LIFT - origin.z);
    }
    geometry.computeBoundingBox();
    geometry.computeBoundingSphere();

    const { rootName, meshName } = this.#look;
    this.#mesh = new THREE.Mesh(geometry, this.#material(width, length));
    Object.assign(this.#mesh, { name: meshName, renderOrder: 2, raycast() {} });
    this.#mesh.position.set(middle.x - origin.x, middle.y - origin.y, 0);
    this.#mesh.rotation.z = angle;
    this.rootObj = createStageRoot(rootName).add(this.#mesh);
    this.hostMap = map;
    map.rootObj.add(this.rootObj);
    return true;
  }

  #material(width: number, length: number): THREE.MeshBasicMaterial {
    const map = plainTexture(this.#look.paint(width, length));
    return new THREE.MeshBasicMaterial({ ...ON_THE_GROUND, map, opacity: this.#look.opacity });
  }
}
