import * as THREE from 'three';
import { BLOCKS } from '../const';

/** Along a block's side. */
export const BLOCK_SQUARES = 4;
const BLOCK_SAMPLES = BLOCK_SQUARES + 1;

export const BLOCK_VERTICES = BLOCK_SAMPLES ** 2;
export const BLOCK_INDICES = BLOCK_SQUARES ** 2 * 6;

/** The triangles of a whole chunk's blocks. A mesh of fewer blocks draws the first of them. */
export function createTerrainIndices(): THREE.BufferAttribute {
  const indices = new Uint16Array(BLOCKS ** 2 * BLOCK_INDICES);
  let at = 0;
  for (let block = 0; block < BLOCKS ** 2; block++) {
    for (let y = 0; y < BLOCK_SQUARES; y++) {
      for (let x = 0; x < BLOCK_SQUARES; x++) {
        const southWest = block * BLOCK_VERTICES + y * BLOCK_SAMPLES + x;
        const northWest = southWest + BLOCK_SAMPLES;
        indices.set([southWest, southWest + 1, northWest, northWest + 1, northWest, southWest + 1], at);
        at += 6;
      }
    }
  }
  return new THREE.BufferAttribute(indices, 1);
}
