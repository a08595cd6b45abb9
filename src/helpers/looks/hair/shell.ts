import * as THREE from 'three';

/** A headgear's triangles as the centre of the skull sees them. */
export interface Shell {
  /** Nine numbers a triangle: its three corners. */
  tris: Float32Array;
  /** Four: the axis of a cone of directions that holds the triangle, and the cosine of its width. */
  cones: Float32Array;
  /** Seven: the least and the greatest corner of its box, and how far its centroid lies from the skull's centre. */
  bounds: Float32Array;
}

const CONE_SLACK = 0.001;
const SHORTEST_AXIS = 1e-6;
const LEAST_DETERMINANT = 1e-9;
const EDGE_SLACK = 1e-6;

const corners = [new THREE.Vector3(), new THREE.Vector3(), new THREE.Vector3()];
const axis = new THREE.Vector3();
const centroid = new THREE.Vector3();
const box = new THREE.Box3();

/** A copy of the positions, three numbers each, in another space. */
export function transformed(positions: ArrayLike<number>, matrix: THREE.Matrix4): Float32Array {
  const result = new Float32Array(positions.length);
  const [point] = corners;
  for (let at = 0; at < result.length; at += 3) point.fromArray(positions, at).applyMatrix4(matrix).toArray(result, at);
  return result;
}

/** All triangles of the meshes in the space of a node. The world matrices must be up to date. */
export function trianglesInFrame(meshes: readonly THREE.Mesh[], frame: THREE.Object3D): Float32Array {
  const worldToFrame = frame.matrixWorld.clone().invert();
  const numbers: number[] = [];
  for (const { geometry, matrixWorld } of meshes) {
    const { position } = geometry.attributes;
    if (!position || !geometry.index) continue;
    const points = transformed(position.array, worldToFrame.clone().multiply(matrixWorld));
    const faces = geometry.index.array;
    for (let i = 0; i < faces.length - (faces.length % 3); i++) {
      const at = 3 * faces[i];
      numbers.push(points[at], points[at + 1], points[at + 2]);
    }
  }
  return new Float32Array(numbers);
}

export function prepareShell(tris: Float32Array, origin: THREE.Vector3): Shell {
  const count = Math.floor(tris.length / 9);
  const cones = new Float32Array(4 * count);
  const bounds = new Float32Array(7 * count);
  for (let i = 0; i < count; i++) {
    box.makeEmpty();
    centroid.set(0, 0, 0);
    axis.set(0, 0, 0);
    for (let k = 0; k < 3; k++) {
      const corner = corners[k].fromArray(tris, 9 * i + 3 * k);
      box.expandByPoint(corner);
      centroid.addScaledVector(corner, 1 / 3);
      axis.add(corner.sub(origin).normalize());
    }
    if (axis.length() < SHORTEST_AXIS) {
      // It surrounds the origin, so no ray may skip it.
      cones.set([1, 0, 0, -1], 4 * i);
      continue;
    }
    axis.normalize().toArray(cones, 4 * i);
    cones[4 * i + 3] = Math.min(axis.dot(corners[0]), axis.dot(corners[1]), axis.dot(corners[2])) - CONE_SLACK;
    box.min.toArray(bounds, 7 * i);
    box.max.toArray(bounds, 7 * i + 3);
    bounds[7 * i + 6] = centroid.distanceTo(origin);
  }
  return { tris, cones, bounds };
}

/** How far the outermost surface lies along a ray from the skull's centre (Möller and Trumbore); 0 if it meets none. */
export function farthestHitAlongRay(
  ox: number,
  oy: number,
  oz: number,
  dx: number,
  dy: number,
  dz: number,
  { tris, cones }: Shell,
): number {
  let farthest = 0;
  for (let cone = 0, t = 0; cone < cones.length; cone += 4, t += 9) {
    if (dx * cones[cone] + dy * cones[cone + 1] + dz * cones[cone + 2] < cones[cone + 3]) continue;
    const e1x = tris[t + 3] - tris[t];
    const e1y = tris[t + 4] - tris[t + 1];
    const e1z = tris[t + 5] - tris[t + 2];
    const e2x = tris[t + 6] - tris[t];
    const e2y = tris[t + 7] - tris[t + 1];
    const e2z = tris[t + 8] - tris[t + 2];
    const px = dy * e2z - dz * e2y;
    const py = dz * e2x - dx * e2z;
    const pz = dx * e2y - dy * e2x;
    const det = e1x * px + e1y * py + e1z * pz;
    if (Math.abs(det) < LEAST_DETERMINANT) continue;
    const sx = ox - tris[t];
    const sy = oy - tris[t + 1];
    const sz = oz - tris[t + 2];
    const u = (sx * px + sy * py + sz * pz) / det;
    if (u < -EDGE_SLACK || u > 1 + EDGE_SLACK) continue;
    const qx = sy * e1z - sz * e1y;
    const qy = sz * e1x - sx * e1z;
    const qz = sx * e1y - sy * e1x;
    const v = (dx * qx + dy * qy + dz * qz) / det;
    if (v < -EDGE_SLACK || u + v > 1 + EDGE_SLACK) continue;
    farthest = Math.max(farthest, (e2x * qx + e2y * qy + e2z * qz) / det);
  }
  return farthest;
}
