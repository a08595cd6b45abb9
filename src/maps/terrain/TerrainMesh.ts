/*
 * Draws a group of like blocks as one mesh over an index that other meshes use too, so the draw
 * range ends after this mesh's own blocks. Blocks, vertices and draw range share one order: the
 * block in slot n owns the nth run of indices. Picking relies on that, narrowing the range to one
 * slot at a time and handing each to three.js. The module's scratch objects are overwritten by
 * each raycast.
 */
import * as THREE from 'three';
import { BLOCK_SIZE } from '../const';
import { passesOver } from '../passesOver';
import { BLOCK_INDICES } from './terrainIndices';
import { ATTRIBUTES, type BlockPlace, type TerrainVertices } from './terrainVertices';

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
      // Slot 2 covers indices 192 to 287, as a block has 96.
      drawRange.start = slot * BLOCK_INDICES;
      drawRange.count = BLOCK_INDICES;
      super.raycast(raycaster, found);
    });
    // Rendering uses the same range; without this, just the block tested last would be drawn.
    drawRange.start = start;
    drawRange.count = count;
  }
}
