import * as THREE from 'three';
import type { MeshSource } from '../../formats/models/encodeMesh';
import type { Paint } from '../../palette';
import { Shape } from '../../shapes/Shape';
import { StillSurface } from './StillSurface';

/** These shine by themselves. */
export const GLOWING: ReadonlySet<Paint> = new Set(['lamp', 'frost', 'charm']);
const GLOW = 1.25;

/** How far two faces of one patch may turn away from each other: where they touch, and where they only lie side by side. */
const ROUND = Math.cos(0.85);
const LEVEL = Math.cos(0.3);
/** Things that stand out from a surface by less share its light: shingles, planks, beams in a wall. Metres. */
const THICKNESS = 0.3;
const NEAR = 0.6;
/** Texels around each piece, so that its neighbours' light doesn't reach it. */
const MARGIN = 1;

/** Texels a metre that nobody needs to exceed. */
const DENSEST = 24;

/** Neighbouring triangles that look about the same way, laid flat; metres. */
interface Patch {
  triangles: number[];
  /** Two numbers a corner. */
  flat: number[];
  width: number;
  height: number;
}

/**
 * A finished surface that can hold baked light: each triangle has corners of its own and a place in a square lightmap
 * of so many texels across.
 */
export class LitShape extends Shape {
  readonly texels: number;
  /** Two numbers a corner, from 0 to 1. */
  readonly lightUv: number[] = [];
  /** Its faces that shine by themselves. */
  readonly lights: StillSurface | undefined;

  constructor(shape: Shape, texels: number) {
    super();
    this.texels = texels;
    const solid = shape.copy().facet();
    const lights = takeLights(solid);
    if (lights.faces.length > 0) this.lights = new StillSurface(lights.toMesh(), GLOW);
    const patches = findPatches(solid);
    let density = DENSEST;
    let places = arrange(patches, texels, density);
    while (!places) {
      density *= 0.95;
      places = arrange(patches, texels, density);
    }
    patches.forEach(({ triangles, flat }, i) => {
      const [x, y] = places[i];
      for (const [k, corner] of triangles
        .flatMap((triangle) => solid.corners.slice(3 * triangle, 3 * triangle + 3))
        .entries()) {
        this.faces.push(this.corners.push(corner) - 1);
        this.lightUv.push((x + flat[2 * k] * density) / texels, (y + flat[2 * k + 1] * density) / texels);
      }
    });
  }

  override toMesh(): MeshSource {
    const mesh = super.toMesh();
    return { ...mesh, uv: [mesh.uv![0], this.lightUv] };
  }
}

function takeLights(solid: Shape): Shape {
  const lights = new Shape();
  const shines = solid.corners.map((_, i) => GLOWING.has(solid.corners[i - (i % 3)].paint));
  lights.corners = solid.corners.filter((_, i) => shines[i]);
  solid.corners = solid.corners.filter((_, i) => !shines[i]);
  for (const shape of [lights, solid]) shape.faces = shape.corners.map((_, i) => i);
  return lights;
}

/** Lays the patches into rows, at so many texels a metre, and answers where each lies; nothing when they don't fit. */
function arrange(patches: readonly Patch[], texels: number, density: number): [x: number, y: number][] | undefined {
  const places: [number, number][] = [];
  const size = (length: number) => Math.max(1, Math.ceil(length * density)) + 2 * MARGIN;
  let [x, y, row] = [0, 0, 0];
  for (const { width, height } of patches) {
    if (x + size(width) > texels) {
      y += row;
      x = row = 0;
    }
    row = Math.max(row, size(height));
    if (size(width) > texels || y + row > texels) return undefined;
    places.push([x + MARGIN, y + MARGIN]);
    x += size(width);
  }
  return places;
}

/** The highest first, so that the rows are filled well. */
function findPatches({ corners }: Shape): Patch[] {
  const places = corners.map(({ place }) => place);
  const normals: THREE.Vector3[] = [];
  const seeds: { triangle: number; area: number }[] = [];
  for (let triangle = 0; 3 * triangle < corners.length; triangle++) {
    const [a, b, c] = places.slice(3 * triangle, 3 * triangle + 3);
    const normal = new THREE.Vector3().subVectors(b, a).cross(new THREE.Vector3().subVectors(c, a));
    const area = normal.length();
    normals.push(normal.normalize());
    if (area > 1e-7) seeds.push({ triangle, area });
  }
  const near = findNeighbours(places);

  const patches: Patch[] = [];
  const free = new Set(seeds.map(({ triangle }) => triangle));
  for (const { triangle: seed } of seeds.sort((a, b) => b.area - a.area)) {
    if (!free.delete(seed)) continue;
    const normal = normals[seed];
    const belongs = (next: number, touches: boolean) => {
      const alike = normals[next].dot(normal);
      if (!free.has(next) || alike < ROUND) return false;
      if (touches) return true;
      const step = Math.abs(places[3 * next].dot(normal) - places[3 * seed].dot(normal));
      return alike > LEVEL && step < THICKNESS;
    };
    const triangles = [seed];
    for (const triangle of triangles) {
      for (const [next, touches] of near(triangle)) {
        if (!belongs(next, touches)) continue;
        free.delete(next);
        triangles.push(next);
      }
    }
    const outline = triangles.flatMap((triangle) => places.slice(3 * triangle, 3 * triangle + 3));
    patches.push({ triangles, ...flatten(outline, normal) });
  }
  return patches.sort((a, b) => b.height - a.height);
}

/** Tells which triangles have a corner near one of a triangle's, and whether they share it. */
function findNeighbours(places: readonly THREE.Vector3[]) {
  const cells = new Map<number, number[]>();
  const step = (value: number) => Math.floor(value / NEAR) + 2048;
  const cellAt = (x: number, y: number, z: number) => (step(x) * 4096 + step(y)) * 4096 + step(z);
  places.forEach(({ x, y, z }, corner) => {
    const name = cellAt(x, y, z);
    const list = cells.get(name);
    if (list) list.push(corner);
    else cells.set(name, [corner]);
  });
  return (triangle: number): Map<number, boolean> => {
    const found = new Map<number, boolean>();
    for (const place of places.slice(3 * triangle, 3 * triangle + 3)) {
      // Of the cells around the corner's own, the eight on whose side it lies.
      for (let i = 0; i < 8; i++) {
        const side = (bit: number) => (i & bit ? NEAR : -NEAR) / 2;
        for (const corner of cells.get(cellAt(place.x + side(1), place.y + side(2), place.z + side(4))) ?? []) {
          const distance = place.distanceToSquared(places[corner]);
          if (distance > NEAR * NEAR) continue;
          const other = Math.floor(corner / 3);
          found.set(other, found.get(other) || distance < 1e-8);
        }
      }
    }
    return found;
  };
}

/** Lays places flat, turned so that they need the least room. */
function flatten(places: readonly THREE.Vector3[], normal: THREE.Vector3): Omit<Patch, 'triangles'> {
  let best: Omit<Patch, 'triangles'> | undefined;
  for (let k = 0; k < 3; k++) {
    const across = new THREE.Vector3().subVectors(places[(k + 1) % 3], places[k]);
    across.addScaledVector(normal, -across.dot(normal)).normalize();
    const up = new THREE.Vector3().crossVectors(normal, across);
    const xs = places.map((place) => place.dot(across));
    const ys = places.map((place) => place.dot(up));
    const [left, low] = [xs, ys].map((values) => values.reduce((a, b) => Math.min(a, b)));
    const width = xs.reduce((a, b) => Math.max(a, b)) - left;
    const height = ys.reduce((a, b) => Math.max(a, b)) - low;
    if (best && best.width * best.height <= width * height) continue;
    const lying = width < height;
    const flat = xs.flatMap((x, i) => (lying ? [ys[i] - low, x - left] : [x - left, ys[i] - low]));
    best = { flat, width: Math.max(width, height), height: Math.min(width, height) };
  }
  return best!;
}
