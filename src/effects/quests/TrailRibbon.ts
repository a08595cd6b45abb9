import * as THREE from 'three';
import { ON_THE_GROUND } from '../stage/materials';
import { freePiece, triples } from '../stage/pieces';
import { dashTile } from './dashTile';
import { isKnown, type TrailGround, type TrailPath } from './TrailPath';

/** Lengths are metres. */
const NEAR_OFFSET = 1.5;
const DASH_PERIOD = 1.2;
const HALF_WIDTH = 0.16;
const FLOOR_LIFT = 0.08;
/** A detour bows the way out. */
const MAX_PATH_LENGTH = 120;
const MAX_RIBS = Math.ceil(MAX_PATH_LENGTH / DASH_PERIOD) + 4;

/** The two triangles between a rib and the next: which rib, and which side of it. */
const CORNER_RIBS = [0, 0, 1, 0, 1, 1];
const CORNER_SIDES = [-1, 1, -1, 1, 1, -1];
const MAX_VERTS = (MAX_RIBS - 1) * CORNER_RIBS.length;

/** A line across the ribbon, between two dots; `v` counts them back from the far end. */
class Rib extends THREE.Vector3 {
  v = 0;
  /** To its left end. */
  sideX = 0;
  sideY = 0;
}

/** The dots on the ground: one mesh of a fixed size, rewritten in place. */
export class TrailRibbon {
  readonly mesh: THREE.Mesh<THREE.BufferGeometry, THREE.MeshBasicMaterial>;
  /** From the player outward, measured from the map's root. */
  readonly ribs = Array.from({ length: MAX_RIBS }, () => new Rib());
  readonly #positions = triples(MAX_VERTS);
  readonly #uvs = new THREE.BufferAttribute(new Float32Array(2 * MAX_VERTS), 2);

  constructor() {
    const upward = Float32Array.from({ length: 3 * MAX_VERTS }, (_, i) => (i % 3 === 2 ? 1 : 0));
    const geometry = new THREE.BufferGeometry()
      .setAttribute('position', this.#positions.setUsage(THREE.DynamicDrawUsage))
      .setAttribute('uv', this.#uvs.setUsage(THREE.DynamicDrawUsage))
      .setAttribute('normal', new THREE.BufferAttribute(upward, 3));
    const material = new THREE.MeshBasicMaterial({ ...ON_THE_GROUND, map: dashTile(), opacity: 0.95 });
    this.mesh = Object.assign(new THREE.Mesh(geometry, material), {
      name: 'QuestTrailRibbon',
      renderOrder: 2,
      visible: false,
      // Its bounds would be stale after every step.
      frustumCulled: false,
      raycast() {},
    });
  }

  /** Lays it along the path, as far as the land has come. False if that leaves no dot. */
  follow(path: TrailPath, ground: TrailGround, origin: THREE.Vector3): boolean {
    const count = this.#placeRibs(path, ground, origin);
    if (count < 2) return false;
    let vertex = 0;
    for (let i = 0; i < count - 1; i++) {
      for (let corner = 0; corner < CORNER_RIBS.length; corner++, vertex++) {
        const { x, y, z, v, sideX, sideY } = this.ribs[i + CORNER_RIBS[corner]];
        const side = CORNER_SIDES[corner];
        this.#positions.setXYZ(vertex, x + side * sideX, y + side * sideY, z);
        this.#uvs.setXY(vertex, side > 0 ? 1 : 0, v);
      }
    }
    // The spare triangles shrink to a point.
    this.#positions.array.fill(0, 3 * vertex);
    this.#uvs.array.fill(0, 2 * vertex);
    this.#positions.needsUpdate = this.#uvs.needsUpdate = true;
    return true;
  }

  dispose(): void {
    freePiece(this.mesh);
  }

  /** Counted from the far end, the dots lie still and the player walks over them. */
  #placeRibs({ points, lengths, segments, length }: TrailPath, ground: TrailGround, origin: THREE.Vector3): number {
    let count = 0;
    let segment = 0;
    let segmentStart = 0;
    for (let v = Math.floor((length - NEAR_OFFSET) / DASH_PERIOD); v >= 0 && count < MAX_RIBS; v--) {
      const along = length - v * DASH_PERIOD;
      while (segment < segments - 1 && segmentStart + lengths[segment] < along) segmentStart += lengths[segment++];
      if (!(lengths[segment] > 0)) break;
      const tangentX = (points[2 * segment + 2] - points[2 * segment]) / lengths[segment];
      const tangentY = (points[2 * segment + 3] - points[2 * segment + 1]) / lengths[segment];
      const x = points[2 * segment] + tangentX * (along - segmentStart);
      const y = points[2 * segment + 1] + tangentY * (along - segmentStart);
      const height = ground.getTerrainHeight(x, y);
      if (!isKnown(height)) break;

      const rib = this.ribs[count++];
      rib.set(x, y, height + FLOOR_LIFT).sub(origin);
      rib.v = v;
      rib.sideX = -tangentY * HALF_WIDTH;
      rib.sideY = tangentX * HALF_WIDTH;
    }
    return count;
  }
}
