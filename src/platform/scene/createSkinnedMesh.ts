import * as THREE from 'three';

const REST = new THREE.Matrix4();

/**
 * A mesh that a skeleton moves, whatever pose that is in now: left to itself the library takes the present pose for the
 * rest pose, and measures every vertex for the mesh's bounds.
 */
export function createSkinnedMesh(
  geometry: THREE.BufferGeometry,
  material: THREE.Material,
  skeleton: THREE.Skeleton,
): THREE.SkinnedMesh {
  const mesh = new THREE.SkinnedMesh(geometry, material);
  mesh.bind(skeleton, REST);
  mesh.boundingSphere = geometry.boundingSphere;
  return mesh;
}
