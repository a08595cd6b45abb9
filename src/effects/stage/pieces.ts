import * as THREE from 'three';

/** Something that is drawn, with a geometry and a material of its own. */
export type Piece = THREE.Object3D & { geometry: THREE.BufferGeometry; material: THREE.Material };

/** The node under which a scene hangs. Nothing collides with it, and no click hits it. */
export function createStageRoot(name = ''): THREE.Object3D {
  return Object.assign(new THREE.Object3D(), { name, rayCollisionSkip: true });
}

/** Room for points that are rewritten in place. */
export const triples = (count: number) => new THREE.BufferAttribute(new Float32Array(3 * count), 3);

/** An open cone that stands on the ground, for flames. */
export function standingCone(foot: number, top: number, height: number, sides: number): THREE.BufferGeometry {
  return new THREE.CylinderGeometry(top, foot, height, sides, 1, true).rotateX(Math.PI / 2).translate(0, 0, height / 2);
}

/** Its texture stays, which may be everybody's. */
export function freePiece(piece: Piece): void {
  piece.removeFromParent();
  piece.geometry.dispose();
  piece.material.dispose();
}
