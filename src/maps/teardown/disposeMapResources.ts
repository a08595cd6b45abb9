import type * as THREE from 'three';
import { WorldChunk } from '../chunk/WorldChunk';
import { collectTextures } from './collectTextures';
import { isSharedTexture } from './isSharedTexture';

/**
 * Frees what a map holds on the graphics card, but for what the whole game shares. The renderer forgets its materials
 * too, or it would keep them, and with them the pixels of all their textures, for as long as the page lives.
 */
export function disposeMapResources(root: THREE.Object3D): void {
  const freed = new Set<THREE.BufferGeometry>();
  root.traverse((node) => {
    const { geometry } = node as Partial<THREE.Mesh>;
    if (!geometry?.dispose || geometry.__sharedAcrossMaps || freed.has(geometry)) return;
    // Else the list that all ground is drawn by would go with it.
    if (geometry.index && geometry.index === WorldChunk.indicesBuffer) geometry.setIndex(null);
    geometry.dispose();
    freed.add(geometry);
  });

  const reached = new Set<unknown>();
  const materials = collectTextures(root, reached);
  for (const material of materials) material.dispose();
  let textureCount = 0;
  for (const [path, texture] of TextureManager._cachedTextures) {
    if (!reached.has(texture) || isSharedTexture(path, texture)) continue;
    texture.dispose();
    TextureManager._cachedTextures.delete(path);
    textureCount++;
  }
  console.log(
    `[map] released ${freed.size} geometries and ${textureCount} textures (${materials.length} materials walked)`,
  );
}
