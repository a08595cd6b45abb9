import * as THREE from 'three';
import type { MeshSource } from '../formats/models/encodeMesh';
import type { Pixels } from '../formats/textures/encodeTexture';
import { ease, mix } from '../maths';
import { cover } from '../palette';
import type { Land } from './Land';
import { type Daylight, mixtureAt } from './light/Daylight';
import type { Terrain } from './Terrain';

/** Metres beyond the zone's edge up to which one sees it from close by: there `Outskirts` covers it. */
export const OUTSKIRTS_END = 60;
/** How much the outskirts look like the far country already, from 0 to 1, so many metres beyond the edge. */
export const farness = (reach: number): number => ease(OUTSKIRTS_END / 2, OUTSKIRTS_END, reach);
/** Metres beyond the edge: what lies at the first rows hides behind the zone's own ground, and then below the outskirts. */
const ROWS = [-10, -10, 16, 36, 58, OUTSKIRTS_END, 98, 150, 230, 350, 530, 790, 1150, 2600] as const;
/** So far the picture reaches; what lies beyond looks like its edge. */
const FAR = 1150;
/** Along the edge between two columns, which are there wherever a chunk ends. */
const STEP = 20;
/** Between the places whose height is taken below the zone. */
const ROUGH = 32;
/** Texels along the picture's side. */
const SIZE = 256;

/** Metres to each side from which a corner has its light, so far beyond the edge. */
export const lightReach = (reach: number): number => 6 + reach * 0.08;

const normal = new THREE.Vector3();

/** A place on the zone's edge, and the way that leads out from there. */
export interface WayOut {
  x: number;
  y: number;
  outX: number;
  outY: number;
}

/** The country around a zone: nobody gets there, but one sees it. */
export class Outland {
  readonly #land: Land;
  readonly #terrain: Terrain;
  #picture?: Pixels;

  constructor(land: Land, terrain: Terrain) {
    this.#land = land;
    this.#terrain = terrain;
  }

  /**
   * How high the ground is drawn out there: far away in flat triangles between the few places whose height is taken, and
   * nearer as it is, but so that it meets those.
   */
  groundAt(x: number, y: number): number {
    const { west, east, south, north } = this.#terrain;
    const middle = [(west + east) / 2, (south + north) / 2];
    const half = [(east - west) / 2, (north - south) / 2];
    const way = [(x - middle[0]) / half[0], (y - middle[1]) / half[1]];
    const out = Math.max(Math.abs(way[0]), Math.abs(way[1]));
    const reach = (out - 1) * half[0];
    if (reach < OUTSKIRTS_END - 0.01) {
      const height = this.heightAt(x, y);
      if (farness(reach) === 0) return height;
      const grow = (1 + OUTSKIRTS_END / half[0]) / out;
      const end = this.groundAt(mix(middle[0], x, grow), mix(middle[1], y, grow));
      return mix(height, end, farness(reach));
    }
    const row = Math.max(
      1,
      ROWS.findIndex((each) => each > reach),
    );
    // Along the edge that it lies beyond.
    const axis = Math.abs(way[0]) > Math.abs(way[1]) ? 1 : 0;
    const step = 2 / Math.round((2 * half[axis]) / STEP);
    const along = (way[axis] / out + 1) / step;
    const heightAt = (at: number, distance: number) => {
      const edge = [Math.sign(way[0]), Math.sign(way[1])];
      edge[axis] = at * step - 1;
      return this.heightAt(middle[0] + edge[0] * (half[0] + distance), middle[1] + edge[1] * (half[1] + distance));
    };
    // The columns run around the zone against the clock, and each square is cut from its first corner to its last.
    const isBackward = axis === 0 ? way[1] > 0 : way[0] < 0;
    const columns = [Math.floor(along), Math.floor(along) + 1];
    if (isBackward) columns.reverse();
    const [near, far] = [ROWS[row - 1], ROWS[row]];
    const first = heightAt(columns[0], near);
    const last = heightAt(columns[1], far);
    const aside = Math.abs(along - columns[0]);
    const outward = (reach - near) / (far - near);
    if (outward > aside) {
      const corner = heightAt(columns[0], far);
      return first + (corner - first) * outward + (last - corner) * aside;
    }
    const corner = heightAt(columns[1], near);
    return first + (corner - first) * aside + (last - corner) * outward;
  }

  /** So deep stands a broad tree on a slope, or one would see below it. */
  lowestAround(x: number, y: number, radius: number): number {
    const corners = [-1, 1].flatMap((dx) => [-1, 1].map((dy) => this.groundAt(x + dx * radius, y + dy * radius)));
    return Math.min(this.groundAt(x, y), ...corners);
  }

  /**
   * The ground around the zone, and a rough one below the zone's own, which shows where a chunk is too far away to be
   * drawn.
   */
  mesh(daylight: Daylight): MeshSource {
    const { west, east, south, north } = this.#terrain;
    const mesh = { vertices: [] as number[], faces: [] as number[], uv: [[], []] as [number[], number[]] };
    const corner = (x: number, y: number, z: number, step: number) => {
      mesh.uv[0].push(...this.#textureAt(x, y));
      mesh.uv[1].push(...mixtureAt(...this.lightAround(x, y, step, daylight)));
      return mesh.vertices.push(x, y, z) / 3 - 1;
    };

    const edge = this.edge();
    edge.push(edge[0]);
    edge.forEach(({ x, y, outX, outY }, column) => {
      for (const [row, reach] of ROWS.entries()) {
        const place = [x + outX * reach, y + outY * reach] as const;
        // The first row hangs down like a curtain, to the rough ground.
        const z = reach < OUTSKIRTS_END ? this.#lowestBelow(...place) - (row === 0 ? 70 : 1) : this.heightAt(...place);
        const at = corner(...place, z, lightReach(reach));
        if (row === 0 || column === 0) continue;
        const before = at - ROWS.length;
        mesh.faces.push(before - 1, before, at, before - 1, at, at - 1);
      }
    });

    const [columns, rows] = [east - west, north - south].map((length) => Math.round(length / ROUGH));
    for (let row = 0; row <= rows; row++) {
      for (let column = 0; column <= columns; column++) {
        const [x, y] = [west + column * ROUGH, south + row * ROUGH];
        const at = corner(x, y, this.#lowestBelow(x, y) - 1, ROUGH / 2);
        if (row === 0 || column === 0) continue;
        const below = at - columns - 1;
        mesh.faces.push(below - 1, below, at, below - 1, at, at - 1);
      }
    }
    return mesh;
  }

  /** Near the zone the shadows of its hills and trees reach out here, too: each corner has the light of all around it. */
  lightAround(x: number, y: number, step: number, daylight: Daylight): [sun: number, sky: number] {
    this.normalAt(x, y, step, normal);
    let [sun, sky] = [0, 0];
    for (let i = 0; i < 25; i++) {
      const [atX, atY] = [x + ((i % 5) / 2 - 1) * step, y + (Math.floor(i / 5) / 2 - 1) * step];
      const ground = this.heightAt(atX, atY);
      sun += daylight.sunOn(atX, atY, ground, normal) / 25;
      sky += daylight.skyOn(atX, atY, ground, normal) / 25;
    }
    return [sun, sky];
  }

  #lowestBelow(x: number, y: number): number {
    let lowest = Infinity;
    for (let i = 0; i < 49; i++) {
      const [dx, dy] = [(i % 7) - 3, Math.floor(i / 7) - 3].map((part) => (part / 3) * ROUGH);
      lowest = Math.min(lowest, this.heightAt(x + dx, y + dy));
    }
    return lowest;
  }

  /** The country's colours without any light. */
  get picture(): Pixels {
    this.#picture ??= this.#paint();
    return this.#picture;
  }

  /** What the picture shows at a place: smoothed between its texels, as the renderer does it. */
  colourAt(x: number, y: number, into: number[]): void {
    const { data } = this.picture;
    const [u, v] = this.#textureAt(x, y).map((part) => part * SIZE - 0.5);
    const first = 4 * (Math.floor(v) * SIZE + Math.floor(u));
    for (let k = 0; k < 3; k++) {
      const [upper, lower] = [first + k, first + k + 4 * SIZE].map((at) => mix(data[at], data[at + 4], u % 1));
      into[k] = mix(upper, lower, v % 1) / 255;
    }
  }

  #paint(): Pixels {
    const data = new Uint8ClampedArray(4 * SIZE * SIZE).fill(255);
    const colour = [0, 0, 0];
    const wet = [0, 0, 0, 0];
    const { water } = this.#land;
    const { west, east, south, north } = this.#terrain;
    for (let i = 0; i < SIZE * SIZE; i++) {
      const x = west - FAR + (((i % SIZE) + 0.5) / SIZE) * (east - west + 2 * FAR);
      const y = north + FAR - ((Math.floor(i / SIZE) + 0.5) / SIZE) * (north - south + 2 * FAR);
      const z = this.#land.heightAt(x, y);
      const slope = Math.hypot(this.#land.heightAt(x + 5, y) - z, this.#land.heightAt(x, y + 5) - z) / 5;
      this.#land.paintAt(x, y, z, 1 - 1 / Math.hypot(1, slope), colour);
      const isInside = x > west && x < east && y > south && y < north;
      if (isInside && water && z < water.height) {
        // Where the zone's own water is out of sight.
        water.paintAt(x, y, wet);
        cover(colour, wet, wet[3]);
      }
      for (let k = 0; k < 3; k++) data[4 * i + k] = colour[k] * 255;
    }
    return { width: SIZE, height: SIZE, data };
  }

  #textureAt(x: number, y: number): [u: number, v: number] {
    const { west, east, south, north } = this.#terrain;
    const place = (part: number) => Math.min(1 - 1 / SIZE, Math.max(1 / SIZE, part));
    return [place((x - west + FAR) / (east - west + 2 * FAR)), place((north + FAR - y) / (north - south + 2 * FAR))];
  }

  heightAt(x: number, y: number): number {
    const { west, east, south, north } = this.#terrain;
    const isInside = x >= west && x <= east && y >= south && y <= north;
    return isInside ? this.#terrain.heightAt(x, y) : this.#land.heightAt(x, y);
  }

  normalAt(x: number, y: number, step: number, into: THREE.Vector3): THREE.Vector3 {
    const east = this.heightAt(x - step, y) - this.heightAt(x + step, y);
    const north = this.heightAt(x, y - step) - this.heightAt(x, y + step);
    return into.set(east, north, 2 * step).normalize();
  }

  /** Around the zone against the clock. */
  edge(): WayOut[] {
    const { west, east, south, north } = this.#terrain;
    const corners = [
      [west, south],
      [east, south],
      [east, north],
      [west, north],
    ];
    return corners.flatMap(([x, y], i) => {
      const [nextX, nextY] = corners[(i + 1) % 4];
      const steps = Math.round(Math.hypot(nextX - x, nextY - y) / STEP);
      return Array.from({ length: steps }, (_, k) => {
        const place = { x: x + ((nextX - x) * k) / steps, y: y + ((nextY - y) * k) / steps };
        // Spreads like the rays of a square star, so that the corners stay covered.
        const [across, along] = [
          (place.x - (west + east) / 2) / ((east - west) / 2),
          (place.y - (south + north) / 2) / ((north - south) / 2),
        ];
        return { ...place, outX: across, outY: along };
      });
    });
  }
}
