/*
 * Keeps a depth picture of the land as seen from one far light, and tells from it how much of that
 * light reaches a place. The constructor lays a grid at right angles to the light's way, wide
 * enough for the whole box. Triangles are then drawn into it, and each grid point keeps the depth
 * closest to the light, so their order doesn't matter. An answer counts only the triangles added
 * before it was asked for.
 */
import * as THREE from 'three';

interface Box {
  min: THREE.Vector3;
  max: THREE.Vector3;
}

/**
 * Scratch space that every constructor call overwrites, so no reference to it may be kept.
 */
const corner = new THREE.Vector3();

/** The land as a far light sees it: how near to the light the first surface lies, for each way that the light takes. */
export class LightView {
  /** Towards the light, of length 1. */
  readonly way: THREE.Vector3;
  readonly #across: THREE.Vector3;
  readonly #up: THREE.Vector3;
  readonly #left: number;
  readonly #low: number;
  readonly #texel: number;
  readonly #width: number;
  readonly #height: number;
  readonly #nearest: Float32Array;

  /** `texel` is the side of what is told apart; metres. */
  constructor(way: THREE.Vector3, { min, max }: Box, texel: number) {
    this.way = way;
    this.#across = new THREE.Vector3(-way.y, way.x, 0);
    // A light from straight overhead leaves no horizontal direction to normalize, so the x axis
    // stands in; up then becomes the y axis.
    if (this.#across.lengthSq() < 1e-6) this.#across.set(1, 0, 0);
    this.#across.normalize();
    this.#up = new THREE.Vector3().crossVectors(way, this.#across);
    const spread = [Infinity, Infinity, -Infinity, -Infinity];
    for (let i = 0; i < 8; i++) {
      // The bits of `i` pick the corner: 5 takes min.x, max.y and min.z.
      corner.set(i & 1 ? min.x : max.x, i & 2 ? min.y : max.y, i & 4 ? min.z : max.z);
      const [u, v] = [corner.dot(this.#across), corner.dot(this.#up)];
      spread[0] = Math.min(spread[0], u);
      spread[1] = Math.min(spread[1], v);
      spread[2] = Math.max(spread[2], u);
      spread[3] = Math.max(spread[3], v);
    }
    [this.#left, this.#low] = spread;
    this.#texel = texel;
    // Depths belong to grid points, not to the gaps between them: 3 metres at a texel of 0.5 are 6
    // steps and need 7 points.
    this.#width = Math.ceil((spread[2] - spread[0]) / texel) + 1;
    this.#height = Math.ceil((spread[3] - spread[1]) / texel) + 1;
    // Far below real depths, so a point that no triangle covers lets the light through.
    this.#nearest = new Float32Array(this.#width * this.#height).fill(-1e9);
  }

  /** Nine numbers a triangle. */
  add(triangles: ArrayLike<number>): void {
    const { x: ax, y: ay, z: az } = this.#across;
    const { x: ux, y: uy, z: uz } = this.#up;
    const { x: wx, y: wy, z: wz } = this.way;
    const scale = 1 / this.#texel;
    const [left, low] = [this.#left, this.#low];
    const width = this.#width;
    const nearest = this.#nearest;
    for (let i = 0; i < triangles.length; i += 9) {
      const x0 = triangles[i];
      const y0 = triangles[i + 1];
      const z0 = triangles[i + 2];
      const x1 = triangles[i + 3];
      const y1 = triangles[i + 4];
      const z1 = triangles[i + 5];
      const x2 = triangles[i + 6];
      const y2 = triangles[i + 7];
      const z2 = triangles[i + 8];
      const au = (x0 * ax + y0 * ay + z0 * az - left) * scale;
      const av = (x0 * ux + y0 * uy + z0 * uz - low) * scale;
      const bu = (x1 * ax + y1 * ay + z1 * az - left) * scale;
      const bv = (x1 * ux + y1 * uy + z1 * uz - low) * scale;
      const cu = (x2 * ax + y2 * ay + z2 * az - left) * scale;
      const cv = (x2 * ux + y2 * uy + z2 * uz - low) * scale;
      const area = (bu - au) * (cv - av) - (cu - au) * (bv - av);
      // Seen edge-on, a triangle covers nothing and would divide by zero. The sign of the area
      // cancels out below, so either winding is drawn.
      if (Math.abs(area) < 1e-9) continue;
      const a = x0 * wx + y0 * wy + z0 * wz;
      const b = x1 * wx + y1 * wy + z1 * wz - a;
      const c = x2 * wx + y2 * wy + z2 * wz - a;
      // Only whole grid points count: a span from 2.3 to 4.8 visits 3 and 4. The limits cut off
      // what sticks out of the box.
      const fromX = Math.max(0, Math.ceil(Math.min(au, bu, cu)));
      const toX = Math.min(width - 1, Math.floor(Math.max(au, bu, cu)));
      const fromY = Math.max(0, Math.ceil(Math.min(av, bv, cv)));
      const toY = Math.min(this.#height - 1, Math.floor(Math.max(av, bv, cv)));
      const inverse = 1 / area;
      const stepS = (cv - av) * inverse;
      const stepT = -(bv - av) * inverse;
      for (let y = fromY; y <= toY; y++) {
        // Worked out afresh for each row, so that rounding from the steps can't pile up over the
        // picture.
        let s = ((fromX - au) * (cv - av) - (cu - au) * (y - av)) * inverse;
        let t = ((bu - au) * (y - av) - (fromX - au) * (bv - av)) * inverse;
        let at = y * width + fromX;
        for (let x = fromX; x <= toX; x++, at++, s += stepS, t += stepT) {
          if (s < 0 || t < 0 || s + t > 1) continue;
          const depth = a + b * s + c * t;
          // `way` points to the light, so the greater depth is the nearer one.
          if (depth > nearest[at]) nearest[at] = depth;
        }
      }
    }
  }

  /** How much of the light reaches a place, from 0 to 1. What lies nearer to it than `slack` metres throws no shadow. */
  reaches(x: number, y: number, z: number, slack: number): number {
    const { way } = this;
    const u = (x * this.#across.x + y * this.#across.y + z * this.#across.z - this.#left) / this.#texel;
    const v = (x * this.#up.x + y * this.#up.y + z * this.#up.z - this.#low) / this.#texel;
    const column = Math.floor(u);
    const row = Math.floor(v);
    // All four points around the place must exist; beyond the grid everything is lit.
    if (column < 0 || row < 0 || column + 1 >= this.#width || row + 1 >= this.#height) return 1;
    const depth = x * way.x + y * way.y + z * way.z + slack;
    const at = row * this.#width + column;
    const nearest = this.#nearest;
    const [s, t] = [u - column, v - row];
    // Each point is compared first and the results are blended, which softens shadow edges. With s
    // = 0.25, t = 0 and only the left point barred, 0.25 of the light remains.
    const first = (nearest[at] <= depth ? 1 - s : 0) + (nearest[at + 1] <= depth ? s : 0);
    const next = at + this.#width;
    const second = (nearest[next] <= depth ? 1 - s : 0) + (nearest[next + 1] <= depth ? s : 0);
    return first * (1 - t) + second * t;
  }
}
