import * as THREE from 'three';
import { QQ_SCALE_IN } from '../../constants/units';
import type { ZoneTile } from '../../loaders/zones/ZoneData';
import { BLOCK_SIZE, SAMPLES, SQUARE_SIZE, SQUARES } from '../const';
import { BLOCK_SQUARES, BLOCK_VERTICES } from './terrainIndices';
import { tileRotateUvs } from './tileRotateUvs';

/** A place in a chunk's grid of blocks, from its south-west corner. */
export interface BlockPlace {
  x: number;
  y: number;
}

export const ATTRIBUTES = { position: 3, normal: 3, uv: 2, uv2: 2, uv3: 2 } as const;

/** What the vertices of some blocks are filled with, block after block. */
export type TerrainVertices = Record<keyof typeof ATTRIBUTES, Float32Array>;

export function newTerrainVertices(blockCount: number): TerrainVertices {
  const room = (size: number) => new Float32Array(blockCount * BLOCK_VERTICES * size);
  const { position, normal, uv, uv2, uv3 } = ATTRIBUTES;
  return { position: room(position), normal: room(normal), uv: room(uv), uv2: room(uv2), uv3: room(uv3) };
}

const uv = new THREE.Vector2();
const normal = new THREE.Vector3();

/** Fills in a block from its chunk's heights. It shares no vertex with its neighbours: their textures end at its edge. */
export function _buildTerrainBlock(
  vertices: TerrainVertices,
  slot: number,
  block: BlockPlace,
  map: ArrayLike<number>,
  tile: ZoneTile | undefined,
): void {
  let at = slot * BLOCK_VERTICES;
  for (let y = 0; y <= BLOCK_SQUARES; y++) {
    const row = SQUARES - (block.y * BLOCK_SQUARES + y);
    for (let x = 0; x <= BLOCK_SQUARES; x++, at++) {
      const column = block.x * BLOCK_SQUARES + x;
      vertices.position[3 * at] = block.x * BLOCK_SIZE + x * SQUARE_SIZE;
      vertices.position[3 * at + 1] = block.y * BLOCK_SIZE + y * SQUARE_SIZE;
      vertices.position[3 * at + 2] = map[row * SAMPLES + column] * QQ_SCALE_IN;
      slopeAt(map, column, row).toArray(vertices.normal, 3 * at);

      uv.set(x / BLOCK_SQUARES, y / BLOCK_SQUARES);
      vertices.uv[2 * at] = uv.x;
      vertices.uv[2 * at + 1] = 1 - uv.y;
      if (tile) tileRotateUvs(tile, uv);
      vertices.uv2[2 * at] = uv.x;
      vertices.uv2[2 * at + 1] = 1 - uv.y;
      vertices.uv3[2 * at] = column / SQUARES;
      vertices.uv3[2 * at + 1] = row / SQUARES;
    }
  }
}

/** Upright on the ground, by the samples around one; smooth also where blocks meet. */
function slopeAt(map: ArrayLike<number>, column: number, row: number): THREE.Vector3 {
  const west = Math.max(column - 1, 0);
  const east = Math.min(column + 1, SQUARES);
  const north = Math.max(row - 1, 0);
  const south = Math.min(row + 1, SQUARES);
  const fallEast = (map[row * SAMPLES + west] - map[row * SAMPLES + east]) / (east - west);
  const fallNorth = (map[south * SAMPLES + column] - map[north * SAMPLES + column]) / (south - north);
  return normal.set(fallEast * QQ_SCALE_IN, fallNorth * QQ_SCALE_IN, SQUARE_SIZE).normalize();
}
