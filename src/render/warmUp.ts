import type * as THREE from 'three';

/**
 * Draws all that is in the world once, also what lies behind the camera, so that its programs are compiled and its meshes
 * and textures uploaded now, and not when the player first turns round. For the time behind a load screen.
 */
export function warmUp(): void {
  const culled: THREE.Object3D[] = [];
  scene.traverseVisible((node) => {
    if (node.frustumCulled) culled.push(node);
  });
  for (const node of culled) node.frustumCulled = false;
  try {
    renderer.render(scene, camera);
  } finally {
    for (const node of culled) node.frustumCulled = true;
  }
}
