import type * as THREE from 'three';

const SLOTS = ['map', 'lightMap', 'specularMap', 'alphaMap', 'envMap'] as const;

/** Notes the textures that everything under a node draws with, and answers the materials that it came by. */
export function collectTextures(root: THREE.Object3D, textures: Set<unknown>): THREE.Material[] {
  const materials: THREE.Material[] = [];
  root.traverse((node) => {
    const { material } = node as Partial<THREE.Mesh>;
    for (const each of Array.isArray(material) ? material : [material]) {
      if (!each) continue;
      materials.push(each);
      for (const slot of SLOTS) {
        const texture = (each as Partial<THREE.MeshPhongMaterial>)[slot];
        if (texture) textures.add(texture);
      }
      const { uniforms = {} } = each as Partial<THREE.ShaderMaterial>;
      for (const name in uniforms) {
        const { value } = uniforms[name];
        if (value?.isTexture) textures.add(value);
      }
    }
  });
  return materials;
}
