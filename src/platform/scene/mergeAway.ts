import type * as THREE from 'three';

/** Another mesh draws this one from now on. On no layer the library leaves it out, and still draws what hangs on it. */
export function mergeAway(mesh: THREE.Mesh): void {
  mesh.__tbMergedAway = true;
  mesh.layers.disableAll();
}
