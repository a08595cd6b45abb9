import * as THREE from 'three';
import { CHUNK_SIZE } from '../../../src/maps/const';
import type { MeshSource } from '../formats/encodeMesh';
import type { Pixels } from '../formats/encodeTexture';
import { mixtureAt } from '../light/Daylight';

const SIZE = 256;
/** How far open water reaches. */
const HORIZON = 3400;

/** What lies over the bed of a lake: its colour and how clear it is, with foam along the shore. */
export type WaterPaint = (x: number, y: number, into: number[]) => void;

/** Paints a chunk's water; the first texel lies in the north-west. */
export function paintWater(paint: WaterPaint, west: number, north: number): Pixels {
  const data = new Uint8ClampedArray(4 * SIZE * SIZE);
  const colour = [0, 0, 0, 0];
  for (let i = 0; i < SIZE * SIZE; i++) {
    // The outermost texels lie on the edge, as the neighbour's do.
    const [x, y] = [i % SIZE, Math.floor(i / SIZE)].map((at) => (at / (SIZE - 1)) * CHUNK_SIZE);
    paint(west + x, north - y, colour);
    for (let k = 0; k < 4; k++) data[4 * i + k] = colour[k] * 255;
  }
  return { width: SIZE, height: SIZE, data };
}

/** A rectangle of water with its picture, and beyond the zone's edges as far as one sees. */
export function waterSheet(
  { west, north, water }: { west: number; north: number; water: number },
  isEdge: { west: boolean; east: boolean; south: boolean; north: boolean },
): MeshSource {
  const columns = [west, west + CHUNK_SIZE];
  const rows = [north - CHUNK_SIZE, north];
  if (isEdge.west) columns.unshift(-HORIZON);
  if (isEdge.east) columns.push(HORIZON);
  if (isEdge.south) rows.unshift(-HORIZON);
  if (isEdge.north) rows.push(HORIZON);
  const mesh = { vertices: [] as number[], faces: [] as number[], uv: [[], []] as [number[], number[]] };
  const place = (part: number) => (0.5 + THREE.MathUtils.clamp(part, 0, 1) * (SIZE - 1)) / SIZE;
  rows.forEach((y, row) => {
    columns.forEach((x, column) => {
      const at = mesh.vertices.push(x, y, water) / 3 - 1;
      mesh.uv[0].push(place((x - west) / CHUNK_SIZE), place((north - y) / CHUNK_SIZE));
      mesh.uv[1].push(...mixtureAt(0.35, 1));
      if (row === 0 || column === 0) return;
      mesh.faces.push(at - columns.length - 1, at - columns.length, at, at - columns.length - 1, at, at - 1);
    });
  });
  return mesh;
}
