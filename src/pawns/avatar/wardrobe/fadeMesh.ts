import * as THREE from 'three';

export const STEALTH_OPACITY = 0.35;
const PLAIN_KINDS = [THREE.MeshLambertMaterial, THREE.MeshPhongMaterial, THREE.MeshBasicMaterial];

/** What each faded mesh is drawn with otherwise. */
const ownMaterials = new WeakMap<THREE.Mesh, THREE.Material>();

/** A faded mesh is drawn with a copy of its own, for its material is that of everybody who wears the same. */
export function fadeMesh(mesh: THREE.Mesh<THREE.BufferGeometry, THREE.Material>, faded: boolean): void {
  const own = ownMaterials.get(mesh);
  if (own && !faded) {
    mesh.material.dispose();
    mesh.material = own;
    ownMaterials.delete(mesh);
  } else if (faded && !own && PLAIN_KINDS.some((kind) => mesh.material instanceof kind)) {
    ownMaterials.set(mesh, mesh.material);
    mesh.material = mesh.material.clone();
    mesh.material.transparent = true;
    mesh.material.opacity *= STEALTH_OPACITY;
    // The test sees the faded opacity, and would cut everything away.
    mesh.material.alphaTest *= STEALTH_OPACITY;
  }
}
