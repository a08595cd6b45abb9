import * as THREE from 'three';

/**
 * A node that puts its meshes into the world itself, whenever the scene's matrices are computed: for crowds that the
 * library's own walk would be slow with.
 */
export class PlacedGroup extends THREE.Object3D {
  readonly #place: (world: THREE.Matrix4) => void;

  constructor(place: (world: THREE.Matrix4) => void) {
    super();
    this.#place = place;
  }

  override updateMatrixWorld(force?: boolean): void {
    this.updateWorldMatrix(false, false, force);
    this.#place(this.matrixWorld);
  }
}

/** A mesh in such a group. Only its world matrix counts. */
export class PlacedMesh<Material extends THREE.Material> extends THREE.Mesh<THREE.BufferGeometry, Material> {
  override matrixAutoUpdate = false;

  override updateMatrixWorld(): void {}
}
