import * as THREE from 'three';
import { type Coverage, canopyReach } from './coverage';
import { type Shell, transformed } from './shell';
import { trianglesOverlap } from './trianglesOverlap';

export type Faces = Uint16Array | Uint32Array;

/** What to write into a hair mesh's buffers, whose sizes stay as they are. */
export interface HairCut {
  /** A triangle that is cut away names its first corner three times. */
  faces: Faces;
  /** Only if a corner was pressed flat. */
  positions: Float32Array | null;
}

/** Share of the canopy's reach. Hair just under the surface goes too: it breaks through when the head moves. */
export const CUT_MARGIN = 0.95;
/** Skull radii. What lies nearer, like a headband, is modelled to run through the hair. */
export const PIERCE_STANDOFF = 1.4;
/** Metres by which a pressed corner ends behind the surface that it pierced. */
export const PRESS_DEPTH = 0.004;
const NO_DIRECTION = 1e-4;

/** A triangle of hair that crosses a surface, which faces away from the skull. */
interface Piercing {
  triangle: number;
  plane: THREE.Plane;
}

const a = new THREE.Vector3();
const b = new THREE.Vector3();
const c = new THREE.Vector3();
const box = new THREE.Box3();

/** Cuts hair to a headgear; nothing where it can be drawn as it is. All but `base` lies in the measuring frame. */
export function cut(
  base: Float32Array,
  faces: Faces,
  coverage: Coverage,
  toFrame: THREE.Matrix4,
  origin: THREE.Vector3,
  shell: Shell,
  skullRadius: number,
): HairCut | null {
  const points = transformed(base, toFrame);
  const outside = findOutside(points, coverage, origin);
  if (!outside.includes(1)) return null;

  const removed = new Uint8Array(Math.floor(faces.length / 3));
  const piercings: Piercing[] = [];
  const standingOff = trianglesBeyond(shell, skullRadius * PIERCE_STANDOFF);
  for (let triangle = 0; triangle < removed.length; triangle++) {
    const at = 3 * triangle;
    removed[triangle] = outside[faces[at]] | outside[faces[at + 1]] | outside[faces[at + 2]];
    if (removed[triangle]) continue;
    loadCorners(points, faces, triangle);
    const plane = findPierced(shell, standingOff, origin);
    if (plane) piercings.push({ triangle, plane });
  }
  const positions = pressFlat(base, points, faces, piercings, toFrame);
  removeStrandEnds(points, faces, piercings, removed);
  if (!positions && !removed.includes(1)) return null;

  const kept = faces.slice();
  removed.forEach((isRemoved, triangle) => {
    if (isRemoved) kept.fill(faces[3 * triangle], 3 * triangle, 3 * triangle + 3);
  });
  return { faces: kept, positions };
}

function loadCorners(points: Float32Array, faces: Faces, triangle: number): void {
  a.fromArray(points, 3 * faces[3 * triangle]);
  b.fromArray(points, 3 * faces[3 * triangle + 1]);
  c.fromArray(points, 3 * faces[3 * triangle + 2]);
}

/** 1 for each vertex beyond the canopy. */
function findOutside(points: Float32Array, coverage: Coverage, origin: THREE.Vector3): Uint8Array {
  const outside = new Uint8Array(points.length / 3);
  for (let vertex = 0; vertex < outside.length; vertex++) {
    const distance = a
      .fromArray(points, 3 * vertex)
      .sub(origin)
      .length();
    if (distance < NO_DIRECTION) continue;
    const reach = canopyReach(coverage, a.x / distance, a.y / distance, a.z / distance);
    if (reach > 0 && distance > CUT_MARGIN * reach) outside[vertex] = 1;
  }
  return outside;
}

function trianglesBeyond({ bounds }: Shell, distance: number): number[] {
  const found: number[] = [];
  for (let i = 0; 7 * i < bounds.length; i++) if (bounds[7 * i + 6] >= distance) found.push(i);
  return found;
}

/** The first of these triangles of the shell that the loaded corners cut through. */
function findPierced({ tris, bounds }: Shell, candidates: number[], origin: THREE.Vector3): THREE.Plane | null {
  const { min, max } = box.makeEmpty().expandByPoint(a).expandByPoint(b).expandByPoint(c);
  for (const i of candidates) {
    const at = 7 * i;
    if (bounds[at] > max.x || bounds[at + 1] > max.y || bounds[at + 2] > max.z) continue;
    if (bounds[at + 3] < min.x || bounds[at + 4] < min.y || bounds[at + 5] < min.z) continue;
    const t = 9 * i;
    if (!trianglesOverlap(a.x, a.y, a.z, b.x, b.y, b.z, c.x, c.y, c.z, t, tris)) continue;
    const plane = new THREE.Plane();
    plane.setFromCoplanarPoints(a.fromArray(tris, t), b.fromArray(tris, t + 3), c.fromArray(tris, t + 6));
    return plane.distanceToPoint(origin) > 0 ? plane.negate() : plane;
  }
  return null;
}

/** Moves the corners that have come through a surface back behind it, each by its deepest piercing. */
function pressFlat(
  base: Float32Array,
  points: Float32Array,
  faces: Faces,
  piercings: readonly Piercing[],
  toFrame: THREE.Matrix4,
): Float32Array | null {
  const pushes = new Map<number, { depth: number; normal: THREE.Vector3 }>();
  for (const { triangle, plane } of piercings) {
    for (const vertex of faces.subarray(3 * triangle, 3 * triangle + 3)) {
      const depth = plane.distanceToPoint(a.fromArray(points, 3 * vertex));
      if (depth > (pushes.get(vertex)?.depth ?? 0)) pushes.set(vertex, { depth, normal: plane.normal });
    }
  }
  if (pushes.size === 0) return null;
  const positions = base.slice();
  const toMesh = toFrame.clone().invert();
  for (const [vertex, { depth, normal }] of pushes) {
    a.fromArray(points, 3 * vertex).addScaledVector(normal, -(depth + PRESS_DEPTH));
    a.applyMatrix4(toMesh).toArray(positions, 3 * vertex);
  }
  return positions;
}

/** Follows each strand from where it pierces a surface, and removes what of it lies wholly beyond. */
function removeStrandEnds(points: Float32Array, faces: Faces, queue: Piercing[], removed: Uint8Array): void {
  if (queue.length === 0) return;
  const trianglesAt: number[][] = Array.from({ length: points.length / 3 }, () => []);
  for (let i = 0; i < 3 * removed.length; i++) trianglesAt[faces[i]].push(Math.floor(i / 3));

  for (let entry = queue.pop(); entry; entry = queue.pop()) {
    const { plane } = entry;
    for (let k = 0; k < 3; k++) {
      for (const triangle of trianglesAt[faces[3 * entry.triangle + k]]) {
        if (removed[triangle]) continue;
        loadCorners(points, faces, triangle);
        if (Math.min(plane.distanceToPoint(a), plane.distanceToPoint(b), plane.distanceToPoint(c)) <= 0) continue;
        removed[triangle] = 1;
        queue.push({ triangle, plane });
      }
    }
  }
}
