import * as THREE from 'three';
import { BLOCK_SIZE } from '../const';
import { passesOver } from '../passesOver';
import { BLOCK_INDICES, BLOCK_VERTICES } from './terrainIndices';

/** A place in a chunk's grid of blocks, from its south-west corner. */
export interface BlockPlace {
  x: number;
  y: number;
}

const ATTRIBUTES = { position: 3, normal: 3, uv: 2, uv2: 2, uv3: 2 } as const;

/** What the vertices of some blocks are filled with, block after block. */
export type TerrainVertices = Record<keyof typeof ATTRIBUTES, Float32Array>;

export function newTerrainVertices(blockCount: number): TerrainVertices {
  const room = (size: number) => new Float32Array(blockCount * BLOCK_VERTICES * size);
  const { position, normal, uv, uv2, uv3 } = ATTRIBUTES;
  return { position: room(position), normal: room(normal), uv: room(uv), uv2: room(uv2), uv3: room(uv3) };
}

const localRay = new THREE.Ray();
const toLocal = new THREE.Matrix4();
const block = new THREE.Box3();

/** Those blocks of a chunk's ground that look the same. */
export class TerrainMesh extends THREE.Mesh {
  readonly #blocks: readonly BlockPlace[];

  /** `indices` serves the ground of every chunk. */
  constructor(
    blocks: readonly BlockPlace[],
    vertices: TerrainVertices,
    indices: THREE.BufferAttribute,
    material: THREE.Material,
  ) {
    const geometry = new THREE.BufferGeometry();
    for (const [name, size] of Object.entries(ATTRIBUTES)) {
      geometry.setAttribute(name, new THREE.BufferAttribute(vertices[name as keyof TerrainVertices], size));
    }
    geometry.setIndex(indices);
    geometry.setDrawRange(0, blocks.length * BLOCK_INDICES);
    geometry.computeBoundingBox();
    geometry.boundingSphere = geometry.boundingBox!.getBoundingSphere(new THREE.Sphere());
    super(geometry, material);
    this.isTerrainChunk = true;
    this.#blocks = blocks;
  }

  /** Tests the triangles of those blocks alone that the ray passes over. */
  override raycast(raycaster: THREE.Raycaster, found: THREE.Intersection[]): void {
    const { drawRange } = this.geometry;
    const { start, count } = drawRange;
    const { origin, direction } = localRay.copy(raycaster.ray).applyMatrix4(toLocal.copy(this.matrixWorld).invert());
    this.#blocks.forEach(({ x, y }, slot) => {
      block.min.set(x * BLOCK_SIZE, y * BLOCK_SIZE, 0);
      block.max.set((x + 1) * BLOCK_SIZE, (y + 1) * BLOCK_SIZE, 0);
      if (!passesOver(block, origin, direction)) return;
      drawRange.start = slot * BLOCK_INDICES;
      drawRange.count = BLOCK_INDICES;
      super.raycast(raycaster, found);
    });
    drawRange.start = start;
    drawRange.count = count;
  }
}
