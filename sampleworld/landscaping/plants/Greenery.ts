import * as THREE from 'three';
import type { MeshSource } from '../../formats/models/encodeMesh';
import { paintAt } from '../../pictures/paintBox';
import type { Shape } from '../../shapes/Shape';
import { type Daylight, mixtureAt } from '../light/Daylight';
import { GLOWING } from '../light/LitShape';

/** What moves out of one's way, what doesn't, what one may pass though it looks solid, and what throws no shadow. */
const LAYERS = ['leaves', 'solid', 'soft', 'meadow'] as const;
export type Layer = (typeof LAYERS)[number];

/** A plant or a rock at its foot: a surface for each layer that it has. */
export interface Plant extends Partial<Record<Layer, Shape>> {
  /** Height of the crown's middle: light runs around it as around a ball. */
  heart?: number;
  /** Metres to each side of the foot: so broad it may show no gap on the slopes beyond the zone. */
  breadth?: number;
}

interface Stand {
  plant: Plant;
  matrix: THREE.Matrix4;
  tone: number;
}

export interface Patch {
  /** The patch's middle. */
  x: number;
  y: number;
  parts: { layer: Layer; shines: boolean; mesh: MeshSource }[];
}

/** Sides of the squares in which all plants become one object; metres. */
const PATCH = 160 / 3;
const MOST_FACES = 700;

const place = new THREE.Vector3();
const normal = new THREE.Vector3();
const side = new THREE.Vector3();
const round = new THREE.Vector3();

/** The middle of the patch that a place belongs to; beyond the reach of any player they are wider. */
function patchOf(value: number): number {
  // Chunks begin half a chunk beside the root.
  const size = Math.abs(value) > 240 ? 160 : PATCH;
  return (Math.floor((value + 80) / size) + 0.5) * size - 80;
}

/** Everything that stands on a land in great numbers. */
export class Greenery {
  readonly #stands: Stand[] = [];

  add(plant: Plant, matrix: THREE.Matrix4, tone: number): void {
    this.#stands.push({ plant, matrix, tone });
  }

  /** What can be seen from high above. */
  *standing() {
    for (const { plant, matrix } of this.#stands) {
      for (const shape of [plant.leaves, plant.solid, plant.soft]) if (shape) yield { shape, matrix };
    }
  }

  /** What throws shadows; nine numbers a triangle. */
  triangles(): Float32Array {
    const corners: number[] = [];
    for (const { plant, matrix } of this.#stands) {
      for (const shape of [plant.leaves, plant.solid, plant.soft]) {
        if (!shape) continue;
        for (const index of shape.faces) {
          place.copy(shape.corners[index].place).applyMatrix4(matrix);
          corners.push(place.x, place.y, place.z);
        }
      }
    }
    return Float32Array.from(corners);
  }

  /** Merges what stands near each other, with the light of the place in it. */
  merge(daylight: Daylight): Patch[] {
    const patches = new Map<string, { x: number; y: number; stands: Stand[] }>();
    for (const stand of this.#stands) {
      place.setFromMatrixPosition(stand.matrix);
      const [x, y] = [patchOf(place.x), patchOf(place.y)];
      const key = `${x} ${y}`;
      const patch = patches.get(key) ?? { x, y, stands: [] };
      patches.set(key, patch);
      patch.stands.push(stand);
    }
    return [...patches.values()].map(({ x, y, stands }) => {
      const parts = LAYERS.flatMap((layer) => {
        const those = stands.filter(({ plant }) => plant[layer]);
        // Whoever walks there bumps into things: only the nearest ones should be looked at closely.
        const groups = layer === 'solid' ? splitUp(those) : [those];
        return groups
          .flatMap((group) => [false, true].map((shines) => ({ group, shines })))
          .map(({ group, shines }) => ({ layer, shines, mesh: mergeLayer(layer, shines, group, x, y, daylight) }))
          .filter(({ mesh }) => mesh.faces.length > 0);
      });
      return { x, y, parts };
    });
  }
}

/** Neighbours into groups of not too many faces each. */
function splitUp(stands: readonly Stand[]): Stand[][] {
  const faces = stands.reduce((sum, { plant }) => sum + plant.solid!.faces.length / 3, 0);
  if (faces < MOST_FACES || stands.length < 2) return [[...stands]];
  const spread = [12, 13].map((axis) => {
    const places = stands.map(({ matrix }) => matrix.elements[axis]);
    return Math.max(...places) - Math.min(...places);
  });
  const axis = spread[0] > spread[1] ? 12 : 13;
  const sorted = [...stands].sort((a, b) => a.matrix.elements[axis] - b.matrix.elements[axis]);
  const half = sorted.length >> 1;
  return [...splitUp(sorted.slice(0, half)), ...splitUp(sorted.slice(half))];
}

function mergeLayer(layer: Layer, shines: boolean, stands: readonly Stand[], x: number, y: number, daylight: Daylight) {
  const vertices: number[] = [];
  const colours: number[] = [];
  const light: number[] = [];
  const lampsOn = daylight.lampsAround(x, y, 50);
  for (const { plant, matrix, tone } of stands) {
    const shape = plant[layer];
    if (!shape) continue;
    const { corners, faces } = shape;
    const heart = plant.heart === undefined ? undefined : new THREE.Vector3(0, 0, plant.heart).applyMatrix4(matrix);
    const places = corners.map((corner) => corner.place.clone().applyMatrix4(matrix));
    for (let face = 0; face < faces.length; face += 3) {
      if (GLOWING.has(corners[faces[face]].paint) !== shines) continue;
      const [a, b, c] = [places[faces[face]], places[faces[face + 1]], places[faces[face + 2]]];
      normal.subVectors(b, a).cross(side.subVectors(c, a)).normalize();
      // Thin blades are lit like the ground that they grow from.
      if (layer === 'meadow') normal.set(0, 0, 1);
      for (let k = 0; k < 3; k++) {
        const corner = corners[faces[face + k]];
        const at = places[faces[face + k]];
        let facing = normal;
        if (heart && layer === 'leaves') {
          facing = round.subVectors(at, heart).normalize().addScaledVector(normal, 0.7).normalize();
        }
        vertices.push(at.x - x, at.y - y, at.z);
        colours.push(...paintAt(corner.paint, corner.tone + tone));
        if (shines) {
          light.push(...mixtureAt(...daylight.glow()));
          continue;
        }
        // A crown hardly shades itself: light comes through.
        const slack = layer === 'leaves' ? 1.6 : 0.5;
        const sun = daylight.sunOn(at.x, at.y, at.z, facing, slack);
        const sky = daylight.skyOn(at.x, at.y, at.z, facing, slack) + lampsOn(at.x, at.y, at.z);
        light.push(...mixtureAt(sun, sky));
      }
    }
  }
  const faces = Array.from({ length: vertices.length / 3 }, (_, i) => i);
  return { vertices, faces, uv: [colours, light] };
}
