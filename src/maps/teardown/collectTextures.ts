import type * as THREE from 'three';

const SLOTS = ['map', 'lightMap', 'specularMap', 'alphaMap', 'envMap'] as const;

/** Notes the textures that everything under a node draws with, and answers how many materials it came by. */
export function collectTextures(root: THREE.Object3D, textures: Set<unknown>): number {
  let count = 0;
  root.traverse((node) => {
    const { material } = node as Partial<THREE.Mesh>;
    for (const each of Array.isArray(material) ? material : [material]) {
      if (!each) continue;
      count++;
      for (const slot of SLOTS) {
        const texture = (each as unknown as Record<string, unknown>)[slot];
        if (texture) textures.add(texture);
      }
      const { uniforms = {} } = each as Partial<THREE.ShaderMaterial>;
      for (const name in uniforms) {
        const { value } = uniforms[name];
        if (value?.isTexture) textures.add(value);
      }
    }
  });
  return count;
}
