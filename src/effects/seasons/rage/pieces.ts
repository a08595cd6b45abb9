import * as THREE from 'three';
import { rageTextures } from './rageTextures';

const FLAME_SEGMENTS = 12;

/** The body that an aura stands around, in the model's own units. */
export interface Girth {
  readonly height: number;
  readonly radius: number;
}

export type Sheet = THREE.Mesh<THREE.BufferGeometry, THREE.MeshBasicMaterial>;
export type Piece =
  Sheet | THREE.Points<THREE.BufferGeometry, THREE.Material> | THREE.Line<THREE.BufferGeometry, THREE.Material>;

/** What every piece's material is like. */
export const LIGHT = { transparent: true, blending: THREE.AdditiveBlending, depthWrite: false } as const;

/** Flames on an open cone that stands on the ground. Only its far side is drawn, which halves the pixels to fill. */
export function flameShell(foot: number, top: number, height: number, color: number, opacity: number): Sheet {
  const cone = new THREE.CylinderGeometry(top, foot, height, FLAME_SEGMENTS, 1, true);
  cone.rotateX(Math.PI / 2).translate(0, 0, height / 2);
  const map = rageTextures().flame;
  return new THREE.Mesh(cone, new THREE.MeshBasicMaterial({ ...LIGHT, color, opacity, map, side: THREE.BackSide }));
}

export function groundRing(side: number, lift: number, color: number, opacity: number): Sheet {
  const map = rageTextures().ring;
  const material = new THREE.MeshBasicMaterial({ ...LIGHT, color, opacity, map, side: THREE.DoubleSide });
  material.forceSinglePass = true;
  const ring = new THREE.Mesh(new THREE.PlaneGeometry(side, side), material);
  ring.position.z = lift;
  return ring;
}

/** Room for places that change all the time, somewhere about the body. */
export function looseGeometry(count: number, { height, radius }: Girth): THREE.BufferGeometry {
  const places = new THREE.BufferAttribute(new Float32Array(3 * count), 3).setUsage(THREE.DynamicDrawUsage);
  const geometry = new THREE.BufferGeometry().setAttribute('position', places);
  geometry.boundingSphere = new THREE.Sphere(new THREE.Vector3(0, 0, height / 2), height + radius);
  return geometry;
}

export function freePiece(piece: Piece): void {
  piece.removeFromParent();
  piece.geometry.dispose();
  piece.material.dispose();
}
