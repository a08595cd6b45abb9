import * as THREE from 'three';
import type { MeshSource } from '../formats/encodeMesh';
import type { Pixels } from '../formats/encodeTexture';
import { type Daylight, mixtureAt } from '../light/Daylight';
import type { Land } from './Land';
import type { Terrain } from './Terrain';

/** Metres beyond the zone's edge: what lies at the first rows hides behind the zone's own ground. */
const ROWS = [-10, -1, 16, 36, 62, 98, 150, 230, 350, 530, 790, 1150, 2600] as const;
/** So far the picture reaches; what lies beyond looks like its edge. */
const FAR = 1150;
/** Along the edge between two columns, at most. */
const STEP = 20;
/** Texels along the picture's side. */
const SIZE = 256;

/** The country around a zone: nobody gets there, but one sees it. */
export class Outland {
  readonly #land: Land;
  readonly #terrain: Terrain;

  constructor(land: Land, terrain: Terrain) {
    this.#land = land;
    this.#terrain = terrain;
  }

  /** How high the ground is drawn out there: flat between the few places whose height is taken. */
  groundAt(x: number, y: number): number {
    const { west, east, south, north } = this.#terrain;
    const middle = [(west + east) / 2, (south + north) / 2];
    const half = [(east - west) / 2, (north - south) / 2];
    const way = [(x - middle[0]) / half[0], (y - middle[1]) / half[1]];
    const out = Math.max(Math.abs(way[0]), Math.abs(way[1]));
    const reach = (out - 1) * half[0];
    const row = Math.max(
      1,
      ROWS.findIndex((each) => each > reach),
    );
    // Along the edge that it lies beyond.
    const axis = Math.abs(way[0]) > Math.abs(way[1]) ? 1 : 0;
    const step = 2 / Math.round((2 * half[axis]) / STEP);
    const along = (way[axis] / out + 1) / step;
    const heights = [ROWS[row - 1], ROWS[row]].map((distance) => {
      const [before, after] = [Math.floor(along), Math.floor(along) + 1].map((at) => {
        const edge = [Math.sign(way[0]), Math.sign(way[1])];
        edge[axis] = at * step - 1;
        return this.#heightAt(middle[0] + edge[0] * (half[0] + distance), middle[1] + edge[1] * (half[1] + distance));
      });
      return before + (after - before) * (along % 1);
    });
    return heights[0] + ((heights[1] - heights[0]) * (reach - ROWS[row - 1])) / (ROWS[row] - ROWS[row - 1]);
  }

  /** The ground, in pieces by the place on the zone's edge where they begin. */
  meshes(daylight: Daylight, nameAt: (x: number, y: number) => string): Map<string, MeshSource> {
    const pieces = new Map<string, { vertices: number[]; faces: number[]; uv: [number[], number[]] }>();
    const edge = this.#edge();
    const normal = new THREE.Vector3();
    edge.forEach((from, i) => {
      const to = edge[(i + 1) % edge.length];
      const name = nameAt((from.x + to.x) / 2 - from.outX, (from.y + to.y) / 2 - from.outY);
      const piece = pieces.get(name) ?? { vertices: [], faces: [], uv: [[], []] };
      pieces.set(name, piece);
      const first = piece.vertices.length / 3;
      for (const [row, reach] of ROWS.entries()) {
        for (const { x, y, outX, outY } of [from, to]) {
          const place = [x + outX * reach, y + outY * reach] as const;
          const z = this.#heightAt(...place) - ([1.6, 0.25][row] ?? 0);
          piece.vertices.push(...place, z);
          piece.uv[0].push(...this.#textureAt(...place));
          const step = 6 + reach * 0.08;
          normal.set(
            this.#heightAt(place[0] - step, place[1]) - this.#heightAt(place[0] + step, place[1]),
            this.#heightAt(place[0], place[1] - step) - this.#heightAt(place[0], place[1] + step),
            2 * step,
          );
          normal.normalize();
          piece.uv[1].push(...mixtureAt(Math.max(0, normal.dot(this.#land.lighting.sun)), 1));
        }
        if (row === 0) continue;
        const at = first + 2 * row;
        piece.faces.push(at - 2, at, at + 1, at - 2, at + 1, at - 1);
      }
    });
    return pieces;
  }

  /** The country's colours without any light. */
  paint(): Pixels {
    const data = new Uint8ClampedArray(4 * SIZE * SIZE).fill(255);
    const colour = [0, 0, 0];
    const { west, east, south, north } = this.#terrain;
    for (let i = 0; i < SIZE * SIZE; i++) {
      const x = west - FAR + (((i % SIZE) + 0.5) / SIZE) * (east - west + 2 * FAR);
      const y = north + FAR - ((Math.floor(i / SIZE) + 0.5) / SIZE) * (north - south + 2 * FAR);
      const z = this.#land.heightAt(x, y);
      const slope = Math.hypot(this.#land.heightAt(x + 5, y) - z, this.#land.heightAt(x, y + 5) - z) / 5;
      this.#land.paintAt(x, y, z, 1 - 1 / Math.hypot(1, slope), colour);
      for (let k = 0; k < 3; k++) data[4 * i + k] = colour[k] * 255;
    }
    return { width: SIZE, height: SIZE, data };
  }

  #textureAt(x: number, y: number): [u: number, v: number] {
    const { west, east, south, north } = this.#terrain;
    const place = (part: number) => Math.min(1 - 1 / SIZE, Math.max(1 / SIZE, part));
    return [place((x - west + FAR) / (east - west + 2 * FAR)), place((north + FAR - y) / (north - south + 2 * FAR))];
  }

  #heightAt(x: number, y: number): number {
    const { west, east, south, north } = this.#terrain;
    const isInside = x >= west && x <= east && y >= south && y <= north;
    return isInside ? this.#terrain.heightAt(x, y) : this.#land.heightAt(x, y);
  }

  /** Around the zone against the clock, with the way that leads out from each place. */
  #edge(): { x: number; y: number; outX: number; outY: number }[] {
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
