import * as THREE from 'three';

const ON_PLANE = 1e-9;
const COPLANAR = 1e-12;
const INTERVAL_SLACK = 1e-9;

/** One of the two triangles, measured against the plane of the other. */
class Side {
  readonly corners = [new THREE.Vector3(), new THREE.Vector3(), new THREE.Vector3()];
  readonly normal = new THREE.Vector3();
  readonly #distances = [0, 0, 0];
  /** Where it meets the other's plane, along one axis. */
  from = 0;
  to = 0;

  /** Whether its corners don't all lie on one side of the other's plane. */
  reaches(other: Side): boolean {
    const [a, b, c] = other.corners;
    const normal = other.normal.subVectors(b, a).cross(edge.subVectors(c, a));
    const distances = this.#distances;
    for (let k = 0; k < 3; k++) distances[k] = normal.dot(this.corners[k]) - normal.dot(a);
    return Math.min(...distances) <= ON_PLANE && Math.max(...distances) >= -ON_PLANE;
  }

  /** Without an edge that crosses the plane, the interval is empty. */
  findInterval(axis: number): void {
    this.from = Number.POSITIVE_INFINITY;
    this.to = Number.NEGATIVE_INFINITY;
    for (let k = 0; k < 3; k++) {
      const next = (k + 1) % 3;
      const q0 = this.#distances[k];
      const q1 = this.#distances[next];
      if (q0 * q1 >= 0) continue;
      const p0 = this.corners[k].getComponent(axis);
      const crossing = p0 + ((this.corners[next].getComponent(axis) - p0) * q0) / (q0 - q1);
      this.from = Math.min(this.from, crossing);
      this.to = Math.max(this.to, crossing);
    }
  }
}

const edge = new THREE.Vector3();
const line = new THREE.Vector3();
const first = new Side();
const second = new Side();

/** Whether a triangle cuts through the one at offset `t` of a list (Möller, 1997). Touching and coplanar ones don't. */
export function trianglesOverlap(
  ax: number,
  ay: number,
  az: number,
  bx: number,
  by: number,
  bz: number,
  cx: number,
  cy: number,
  cz: number,
  t: number,
  tris: ArrayLike<number>,
): boolean {
  first.corners[0].set(ax, ay, az);
  first.corners[1].set(bx, by, bz);
  first.corners[2].set(cx, cy, cz);
  for (let k = 0; k < 3; k++) second.corners[k].fromArray(tris, t + 3 * k);
  if (!first.reaches(second) || !second.reaches(first)) return false;

  line.crossVectors(second.normal, first.normal);
  const x = Math.abs(line.x);
  const y = Math.abs(line.y);
  const z = Math.abs(line.z);
  if (Math.max(x, y, z) < COPLANAR) return false;
  const axis = z >= Math.max(x, y) ? 2 : x > y ? 0 : 1;
  first.findInterval(axis);
  second.findInterval(axis);
  return first.from <= second.to + INTERVAL_SLACK && second.from <= first.to + INTERVAL_SLACK;
}
