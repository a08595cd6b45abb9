import * as THREE from 'three';
import type { LightmapData, LightmapObject } from '#src/loaders/zones/LightmapData';
import type { Pixels } from '../../formats/textures/encodeTexture';
import type { Colour } from '../../palette';
import type { LitShape } from './LitShape';
import { StillSurface } from './StillSurface';
import { Tracer } from './Tracer';

/** 1 shows a surface in its own colour; lightmaps reach up to 2. */
export interface Lighting {
  /** The way to the sun, of length 1, and its light. */
  sun: THREE.Vector3;
  sunlight: Colour;
  /** What comes from above, from the sun's side of the horizon, and back from the ground. */
  zenith: Colour;
  horizon: Colour;
  ground: Colour;
  lamps: readonly Lamp[];
  /** How far away something may stand and still take the sky's light from a place; metres. */
  reach?: number;
}

export interface Lamp {
  at: THREE.Vector3;
  light: Colour;
  /** Metres; at half of it little is left. */
  reach: number;
}

/** A thing that stands in the world, with the parts that are to be lit. */
export interface LitObject {
  /** Its place in the chunk's list. */
  place: number;
  parts: readonly { number: number; name: string; shape: LitShape | StillSurface; matrix: THREE.Matrix4 }[];
}

const SKY_RAYS = 12;
const SKY_REACH = 9;
/** How far the sun's rim lies from its middle, for soft shadows. */
const SUN_SIZE = 0.035;
const SUN_RAYS = 3;
/** Metres between a surface and the start of a ray from it: above the next row of shingles, whose shadow no texel can hold. */
const LIFT = 0.1;

/** Directions over a surface, more of them where more light comes in. */
const SKY: readonly THREE.Vector3[] = Array.from({ length: SKY_RAYS }, (_, i) => {
  const height = Math.sqrt(1 - (i + 0.5) / SKY_RAYS);
  const round = Math.sqrt(1 - height * height);
  const angle = i * 2.39996;
  return new THREE.Vector3(Math.cos(angle) * round, Math.sin(angle) * round, height);
});

/** A cell of a lightmap in the making. */
interface Cell {
  /** Three numbers a texel. */
  places: Float32Array;
  normals: Float32Array;
  /** How far the texel lies outside its surface, in texels; infinite where nothing is. */
  misses: Float32Array;
}

const place = new THREE.Vector3();
const normal = new THREE.Vector3();
const across = new THREE.Vector3();
const along = new THREE.Vector3();
const ray = new THREE.Vector3();

/** Works out the light of sun, sky and lamps on everything that stands on a chunk. */
export class LightBaker {
  readonly #lighting: Lighting;
  readonly #tracer: Tracer;

  /** All of the objects throw shadows, and so do further triangles, of nine numbers each. */
  constructor(lighting: Lighting, shadows: readonly LitObject[], more: ArrayLike<number> = []) {
    this.#lighting = lighting;
    const corners = shadows.flatMap(({ parts }) =>
      parts.flatMap(({ shape, matrix }) =>
        shape.corners.flatMap((corner) => place.copy(corner.place).applyMatrix4(matrix).toArray()),
      ),
    );
    this.#tracer = new Tracer(more.length > 0 ? [...corners, ...Array.from(more)] : corners);
  }

  /** Puts parts of one size into one picture. Picture `i` is called after `nameOf(i)`. */
  bake(
    objects: readonly LitObject[],
    nameOf: (picture: number) => string,
  ): { light: Pick<LightmapData, keyof LightmapData>; pictures: Pixels[] } {
    const sizes = new Map<number, { object: LitObject; part: LitObject['parts'][number] }[]>();
    for (const object of objects) {
      for (const part of object.parts) {
        const list = sizes.get(part.shape.texels) ?? [];
        sizes.set(part.shape.texels, list);
        list.push({ object, part });
      }
    }
    const lit = new Map<number, LightmapObject>(objects.map((object) => [object.place, { parts: new Map() }]));
    const pictures = [...sizes].map(([texels, parts], lightmapIndex) => {
      const objectsPerRow = Math.ceil(Math.sqrt(parts.length));
      const width = objectsPerRow * texels;
      const picture = { width, height: width, data: new Uint8ClampedArray(4 * width * width).fill(255) };
      parts.forEach(({ object, part }, objectIndex) => {
        const cell = { pixelsPerObject: texels, objectsPerRow, objectIndex, lightmapIndex };
        lit.get(object.place)!.parts.set(part.number, { name: part.name, filePath: '', ...cell });
        const left = (objectIndex % objectsPerRow) * texels;
        const top = Math.floor(objectIndex / objectsPerRow) * texels;
        const { shape, matrix } = part;
        const light = shape instanceof StillSurface ? evenLight(shape) : this.#lightCell(shape, matrix);
        for (let y = 0; y < texels; y++) {
          for (let x = 0; x < texels; x++) {
            const from = 3 * (y * texels + x);
            const to = 4 * ((top + y) * width + left + x);
            for (let i = 0; i < 3; i++) picture.data[to + i] = light[from + i] * 127.5;
          }
        }
      });
      return picture;
    });
    return { light: { objects: lit, textures: pictures.map((_, i) => nameOf(i)) }, pictures };
  }

  #lightCell(shape: LitShape, matrix: THREE.Matrix4): Float32Array {
    const { texels } = shape;
    const cell = findSurface(shape, matrix);
    const light = new Float32Array(3 * texels * texels);
    const isOdd = (texel: number) => (texel + Math.floor(texel / texels)) % 2 === 1;
    for (let texel = 0; texel < cell.misses.length; texel++) {
      if (cell.misses[texel] === Infinity) continue;
      if (!isOdd(texel)) this.#lightTexel(cell, texel, (texel >> 1) % 4, light);
    }
    // Every other one lies between its neighbours, if it has any.
    for (let texel = 0; texel < cell.misses.length; texel++) {
      if (cell.misses[texel] === Infinity || !isOdd(texel)) continue;
      const around = [texel - 1, texel + 1, texel - texels, texel + texels].filter((other) =>
        isAlike(cell, texel, other),
      );
      if (around.length === 0) this.#lightTexel(cell, texel, 0, light);
      for (const other of around) {
        for (let i = 0; i < 3; i++) light[3 * texel + i] += light[3 * other + i] / around.length;
      }
    }
    return soften(light, cell, texels);
  }

  #lightTexel(cell: Cell, texel: number, turn: number, light: Float32Array): void {
    const { sun, sunlight, zenith, horizon, ground, lamps, reach: skyReach = SKY_REACH } = this.#lighting;
    const tracer = this.#tracer;
    normal.fromArray(cell.normals, 3 * texel);
    place.fromArray(cell.places, 3 * texel).addScaledVector(normal, LIFT);
    const { x, y, z } = place;
    const add = (colour: Colour, share: number) => {
      for (let i = 0; i < 3; i++) light[3 * texel + i] += colour[i] * share;
    };

    const facing = normal.dot(sun);
    if (facing > 0) {
      for (let i = 0; i < SUN_RAYS; i++) {
        const angle = ((i + turn / 4) / SUN_RAYS) * 2 * Math.PI;
        ray.set(Math.cos(angle) * sun.y, -Math.cos(angle) * sun.x, Math.sin(angle)).multiplyScalar(SUN_SIZE);
        ray.add(sun).normalize();
        if (!tracer.isBarred(x, y, z, ray.x, ray.y, ray.z, 200)) add(sunlight, facing / SUN_RAYS);
      }
    }

    across.set(normal.z, normal.x, normal.y).cross(normal).normalize();
    along.crossVectors(normal, across);
    const [c, s] = [Math.cos((turn * Math.PI) / 8), Math.sin((turn * Math.PI) / 8)];
    for (const direction of SKY) {
      ray.copy(normal).multiplyScalar(direction.z);
      ray
        .addScaledVector(across, direction.x * c - direction.y * s)
        .addScaledVector(along, direction.x * s + direction.y * c);
      const share = 1 / SKY_RAYS;
      if (ray.z < -0.05 || tracer.isBarred(x, y, z, ray.x, ray.y, ray.z, skyReach)) {
        add(ground, share);
        continue;
      }
      const glow = Math.max(0, ray.dot(sun)) ** 3;
      add(zenith, share * (1 - glow));
      add(horizon, share * glow);
    }

    for (const { at, light: lamplight, reach } of lamps) {
      ray.subVectors(at, place);
      const distance = ray.length();
      if (distance > reach) continue;
      ray.divideScalar(distance);
      // Lamps are no points: they reach a little around corners.
      const share = ((normal.dot(ray) + 0.25) / 1.25) * (1 - distance / reach) ** 2;
      if (share > 0.01 && !tracer.isBarred(x, y, z, ray.x, ray.y, ray.z, distance - 0.3)) add(lamplight, share);
    }
  }
}

function evenLight({ texels, brightness }: StillSurface): Float32Array {
  return new Float32Array(3 * texels * texels).fill(brightness);
}

/** Finds the place in the world behind each texel. */
function findSurface(shape: LitShape, matrix: THREE.Matrix4): Cell {
  const { texels, corners, faces, lightUv } = shape;
  const count = texels * texels;
  const cell: Cell = {
    places: new Float32Array(3 * count),
    normals: new Float32Array(3 * count),
    misses: new Float32Array(count).fill(Infinity),
  };
  for (let face = 0; face < faces.length; face += 3) {
    const [a, b, c] = [0, 1, 2].map((k) => corners[faces[face + k]].place.clone().applyMatrix4(matrix));
    const flat = [0, 1, 2].map((k) => [lightUv[2 * (face + k)] * texels, lightUv[2 * (face + k) + 1] * texels]);
    const [[ax, ay], [bx, by], [cx, cy]] = flat;
    const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
    if (Math.abs(area) < 1e-6) continue;
    const facing = b.clone().sub(a).cross(c.clone().sub(a)).normalize();
    const range = (low: number, high: number) => [
      Math.max(0, Math.floor(low - 1)),
      Math.min(texels - 1, Math.ceil(high + 1)),
    ];
    const [left, right] = range(Math.min(ax, bx, cx), Math.max(ax, bx, cx));
    const [top, bottom] = range(Math.min(ay, by, cy), Math.max(ay, by, cy));
    for (let y = top; y <= bottom; y++) {
      for (let x = left; x <= right; x++) {
        const [px, py] = [x + 0.5, y + 0.5];
        let u = ((px - ax) * (cy - ay) - (cx - ax) * (py - ay)) / area;
        let v = ((bx - ax) * (py - ay) - (px - ax) * (by - ay)) / area;
        u = Math.max(0, u);
        v = Math.max(0, v);
        const sum = Math.max(1, u + v);
        u /= sum;
        v /= sum;
        const offX = ax + (bx - ax) * u + (cx - ax) * v - px;
        const offY = ay + (by - ay) * u + (cy - ay) * v - py;
        // Within a surface rounding must not decide.
        const miss = Math.round(Math.hypot(offX, offY) * 1000) / 1000;
        const texel = y * texels + x;
        if (miss > 1.5 || miss > cell.misses[texel]) continue;
        place
          .copy(a)
          .multiplyScalar(1 - u - v)
          .addScaledVector(b, u)
          .addScaledVector(c, v);
        // Of two that share a texel, the outer one is seen.
        const isBehind =
          ray
            .fromArray(cell.places, 3 * texel)
            .sub(place)
            .dot(facing) >= 0;
        if (miss === cell.misses[texel] && isBehind) continue;
        cell.misses[texel] = miss;
        place.toArray(cell.places, 3 * texel);
        facing.toArray(cell.normals, 3 * texel);
      }
    }
  }
  return cell;
}

/** Whether two texels lie on one surface. */
function isAlike({ misses, normals }: Cell, texel: number, other: number): boolean {
  if (!(misses[other] < Infinity)) return false;
  let alike = 0;
  for (let i = 0; i < 3; i++) alike += normals[3 * texel + i] * normals[3 * other + i];
  return alike > 0.9;
}

/** Takes away the grain that few rays leave, within each surface, and lets the texels around it have its light. */
function soften(light: Float32Array, cell: Cell, texels: number): Float32Array {
  const soft = new Float32Array(light.length);
  for (let texel = 0; texel < cell.misses.length; texel++) {
    const isEmpty = cell.misses[texel] === Infinity;
    let sum = 0;
    for (let i = 0; i < 9; i++) {
      const [dx, dy] = [(i % 3) - 1, Math.floor(i / 3) - 1];
      const other = texel + dy * texels + dx;
      if (isEmpty ? !(cell.misses[other] < Infinity) : !isAlike(cell, texel, other)) continue;
      const weight = (2 - Math.abs(dx)) * (2 - Math.abs(dy));
      sum += weight;
      for (let k = 0; k < 3; k++) soft[3 * texel + k] += light[3 * other + k] * weight;
    }
    if (sum > 0) for (let k = 0; k < 3; k++) soft[3 * texel + k] /= sum;
  }
  return soft;
}
