/** Triangles of a leaf, and how deep the tree may grow. */
const LEAF = 4;
const DEPTH = 48;

/**
 * A smaller determinant means that the way runs along the triangle's plane or that the triangle
 * has next to no area; dividing by it would give a useless distance.
 */
const EPSILON = 1e-9;

/** Tells whether something stands in the way of light, by a tree of boxes around triangles. */
export class Tracer {
  /** Per triangle: its first corner, and the ways from there to the other two. */
  readonly #triangles: Float32Array;
  readonly #order: Uint32Array;
  /** Per node: its box, low and high. */
  readonly #boxes: Float32Array;
  /** Per node: the second child, or -1 and the leaf's triangles. The first child follows its parent. */
  readonly #links: Int32Array;
  #nodes = 0;
  /**
   * An inner node takes one place and fills two, so DEPTH + 1 places are the most in use. One
   * array serves all calls, as each starts over at place 0.
   */
  readonly #stack = new Int32Array(DEPTH + 2);

  /** Nine numbers a triangle; metres. */
  constructor(corners: ArrayLike<number>) {
    const count = corners.length / 9;
    this.#triangles = Float32Array.from(corners);
    const { length } = this.#triangles;
    // Turns the second and third corners into ways from the first, which stays: an x of 5 and 7
    // becomes 5 and 2. The tree is therefore built from the corners as given.
    for (let at = 0; at < length; at += 9) {
      for (let i = 3; i < 9; i++) this.#triangles[at + i] -= this.#triangles[at + (i % 3)];
    }
    // Sums of the three corners, not thirds of them: they are only compared with each other.
    const middles = new Float32Array(3 * count);
    for (let i = 0; i < middles.length; i++) {
      const at = 9 * Math.floor(i / 3) + (i % 3);
      middles[i] = corners[at] + corners[at + 3] + corners[at + 6];
    }
    this.#order = Uint32Array.from({ length: count }, (_, i) => i);
    // A leaf of a split holds at least one triangle, so n triangles need at most 2n - 1 nodes.
    // With none there is still a root, whose empty leaf bars nothing.
    this.#boxes = new Float32Array(6 * Math.max(1, 2 * count));
    this.#links = new Int32Array(3 * Math.max(1, 2 * count));
    this.#build(corners, middles, 0, count, 0);
  }

  /** Whether the way from a place along a direction of length 1 is barred within a distance. */
  isBarred(x: number, y: number, z: number, dx: number, dy: number, dz: number, distance: number): boolean {
    const boxes = this.#boxes;
    const links = this.#links;
    const stack = this.#stack;
    // A direction of 0 gives Infinity here: a start between the two sides then sets no limit, and
    // one outside them misses the box.
    const ix = 1 / dx;
    const iy = 1 / dy;
    const iz = 1 / dz;
    let depth = 1;
    stack[0] = 0;
    while (depth > 0) {
      const node = stack[--depth];
      const at = 6 * node;
      const x0 = (boxes[at] - x) * ix;
      const x1 = (boxes[at + 3] - x) * ix;
      const y0 = (boxes[at + 1] - y) * iy;
      const y1 = (boxes[at + 4] - y) * iy;
      const z0 = (boxes[at + 2] - z) * iz;
      const z1 = (boxes[at + 5] - z) * iz;
      // Only the way from 0 to the distance counts: a box from 2 to 4 metres ahead is skipped when
      // the distance is 1.
      const enter = Math.max(Math.min(x0, x1), Math.min(y0, y1), Math.min(z0, z1), 0);
      const leave = Math.min(Math.max(x0, x1), Math.max(y0, y1), Math.max(z0, z1), distance);
      if (!(enter <= leave)) continue;
      const second = links[3 * node];
      if (second >= 0) {
        stack[depth++] = second;
        stack[depth++] = node + 1;
        continue;
      }
      for (let i = links[3 * node + 1]; i < links[3 * node + 2]; i++) {
        if (this.#hits(9 * this.#order[i], x, y, z, dx, dy, dz, distance)) return true;
      }
    }
    return false;
  }

  /**
   * Solves for the shares u and v of the two ways and for the distance at once. The sign of the
   * determinant doesn't matter, so triangles bar light from both sides.
   */
  #hits(at: number, x: number, y: number, z: number, dx: number, dy: number, dz: number, distance: number): boolean {
    const t = this.#triangles;
    const ax = t[at + 3];
    const ay = t[at + 4];
    const az = t[at + 5];
    const bx = t[at + 6];
    const by = t[at + 7];
    const bz = t[at + 8];
    const px = dy * bz - dz * by;
    const py = dz * bx - dx * bz;
    const pz = dx * by - dy * bx;
    const determinant = ax * px + ay * py + az * pz;
    if (Math.abs(determinant) < EPSILON) return false;
    const inverse = 1 / determinant;
    const sx = x - t[at];
    const sy = y - t[at + 1];
    const sz = z - t[at + 2];
    const u = (sx * px + sy * py + sz * pz) * inverse;
    if (u < 0 || u > 1) return false;
    const qx = sy * az - sz * ay;
    const qy = sz * ax - sx * az;
    const qz = sx * ay - sy * ax;
    const v = (dx * qx + dy * qy + dz * qz) * inverse;
    if (v < 0 || u + v > 1) return false;
    const far = (bx * qx + by * qy + bz * qz) * inverse;
    return far > 0 && far < distance;
  }

  #build(corners: ArrayLike<number>, middles: Float32Array, from: number, to: number, depth: number): void {
    // The number is taken before the children are built, which puts the first child at node + 1;
    // the second's is known only once the whole first branch is done.
    const node = this.#nodes++;
    this.#links.set([-1, from, to], 3 * node);
    const box = [Infinity, Infinity, Infinity, -Infinity, -Infinity, -Infinity];
    const spread = [...box];
    for (let i = from; i < to; i++) {
      const triangle = this.#order[i];
      for (let k = 0; k < 9; k++) {
        const value = corners[9 * triangle + k];
        box[k % 3] = Math.min(box[k % 3], value);
        box[3 + (k % 3)] = Math.max(box[3 + (k % 3)], value);
      }
      for (let k = 0; k < 3; k++) {
        spread[k] = Math.min(spread[k], middles[3 * triangle + k]);
        spread[3 + k] = Math.max(spread[3 + k], middles[3 * triangle + k]);
      }
    }
    this.#boxes.set(box, 6 * node);
    if (to - from <= LEAF || depth >= DEPTH) return;

    const sides = [0, 1, 2].map((k) => spread[3 + k] - spread[k]);
    const axis = sides.indexOf(Math.max(...sides));
    // A view, not a copy: sorting it reorders #order itself, but only within this node's stretch,
    // so the parents' stretches keep their triangles.
    const part = this.#order.subarray(from, to);
    part.sort((a, b) => middles[3 * a + axis] - middles[3 * b + axis]);
    const middle = (from + to) >> 1;
    this.#build(corners, middles, from, middle, depth + 1);
    this.#links[3 * node] = this.#nodes;
    this.#build(corners, middles, middle, to, depth + 1);
  }
}
