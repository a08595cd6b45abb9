import * as THREE from 'three';
import { BLOCK_SIZE } from '#src/maps/const';
import type { MeshSource } from '../formats/models/encodeMesh';
import type { Pixels } from '../formats/textures/encodeTexture';
import { mix } from '../maths';
import { cover } from '../palette';
import { GROUND_BRIGHTNESS } from './ground/writeGround';
import type { Land } from './Land';
import type { Daylight } from './light/Daylight';
import { farness, lightReach, OUTSKIRTS_END, type Outland, type WayOut } from './Outland';

/** Squares of a picture of the ground, which can't be repeated: along each stretch, and outward from one below the zone. */
const [ACROSS, FIRST, LAST] = [2, -1, OUTSKIRTS_END / BLOCK_SIZE];
/** Texels of the colours: along the edge for each stretch, and outward. */
const [ALONG, OUTWARD] = [32, 64];

interface Sheet extends MeshSource {
  vertices: number[];
  faces: number[];
  uv: [ground: number[], light: number[]];
}

type Stretch = readonly [from: WayOut, to: WayOut];

const normal = new THREE.Vector3();

/** What one sees of the country around a zone from close by: drawn like the zone's own ground, one stretch beside the other. */
export class Outskirts {
  readonly #land: Land;
  readonly #outland: Outland;
  readonly #stretches: readonly Stretch[];

  constructor(land: Land, outland: Outland, stretches: readonly Stretch[]) {
    this.#land = land;
    this.#outland = outland;
    this.#stretches = stretches;
  }

  mesh(): MeshSource {
    const mesh: Sheet = { vertices: [], faces: [], uv: [[], []] };
    for (const stretch of this.#stretches.keys()) {
      for (let column = 0; column < ACROSS; column++) {
        for (let row = FIRST; row < LAST; row++) this.#addSquare(mesh, stretch, column, row);
      }
    }
    return mesh;
  }

  /** Colour and light of each place, which pass into those of the far country. */
  paint(daylight: Daylight): Pixels {
    const ends = this.#stretches.map((stretch) =>
      stretch.map(({ x, y, outX, outY }) => {
        const end = [x + outX * OUTSKIRTS_END, y + outY * OUTSKIRTS_END] as const;
        return daylight.mix(...this.#outland.lightAround(...end, lightReach(OUTSKIRTS_END), daylight), []);
      }),
    );
    const [width, height] = [this.#stretches.length * ALONG, OUTWARD];
    const data = new Uint8ClampedArray(4 * width * height).fill(255);
    const [colour, light, far] = Array.from({ length: 3 }, () => [0, 0, 0]);
    for (let i = 0; i < width * height; i++) {
      const column = i % width;
      const reach = (Math.floor(i / width) / (OUTWARD - 1)) * OUTSKIRTS_END;
      const [stretch, along] = [Math.floor(column / ALONG), ((column % ALONG) + 0.5) / ALONG];
      const [x, y] = this.#placeAt(stretch, along, reach);
      const z = this.#outland.heightAt(x, y);
      this.#outland.normalAt(x, y, 2, normal);
      daylight.mix(daylight.sunOn(x, y, z, normal), daylight.skyOn(x, y, z, normal), light);
      this.#land.paintAt(x, y, z, 1 - normal.z, colour);
      const share = farness(reach);
      this.#outland.colourAt(x, y, far);
      cover(colour, far, share);
      const [first, last] = ends[stretch];
      for (let k = 0; k < 3; k++) {
        const shine = mix(light[k], mix(first[k], last[k], along), share);
        data[4 * i + k] = (colour[k] * shine * 127.5) / GROUND_BRIGHTNESS;
      }
    }
    return { width, height, data };
  }

  /** Four smaller ones, which follow the ground. */
  #addSquare({ vertices, faces, uv }: Sheet, stretch: number, column: number, row: number): void {
    const first = vertices.length / 3;
    for (let i = 0; i < 9; i++) {
      const [u, v] = [Math.floor(i / 3) / 2, (i % 3) / 2];
      const [along, reach] = [(column + u) / ACROSS, (row + v) * BLOCK_SIZE];
      const [x, y] = this.#placeAt(stretch, along, reach);
      vertices.push(x, y, this.#outland.groundAt(x, y) - (reach < 0 ? 1.5 : 0));
      uv[0].push(u, v);
      const texel = (Math.max(0, reach) / OUTSKIRTS_END) * (OUTWARD - 1) + 0.5;
      uv[1].push((stretch + along) / this.#stretches.length, texel / OUTWARD);
    }
    for (const corner of [0, 1, 3, 4]) {
      const [a, b, c, d] = [0, 1, 4, 3].map((next) => first + corner + next);
      const rise = (from: number, to: number) => Math.abs(vertices[3 * from + 2] - vertices[3 * to + 2]);
      // Cut along a cliff, not across it, which would leave it jagged.
      faces.push(...(rise(a, c) < rise(b, d) ? [a, b, c, a, c, d] : [a, b, d, b, c, d]));
    }
  }

  #placeAt(stretch: number, along: number, reach: number): [x: number, y: number] {
    const [from, to] = this.#stretches[stretch];
    return [
      mix(from.x, to.x, along) + mix(from.outX, to.outX, along) * reach,
      mix(from.y, to.y, along) + mix(from.outY, to.outY, along) * reach,
    ];
  }
}
