import * as THREE from 'three';
import { BOTH_FACES, GLOWING } from '../../stage/materials';
import { standingCone, triples } from '../../stage/pieces';
import { rageTextures } from './rageTextures';

const FLAME_SEGMENTS = 12;

/** The body that an aura stands around, in the model's own units. */
export interface Girth {
  readonly height: number;
  readonly radius: number;
}

export type Sheet = THREE.Mesh<THREE.BufferGeometry, THREE.MeshBasicMaterial>;

/** Flames on an open cone that stands on the ground. Only its far side is drawn, which halves the pixels to fill. */
export function flameShell(foot: number, top: number, height: number, color: number, opacity: number): Sheet {
  const cone = standingCone(foot, top, height, FLAME_SEGMENTS);
  const map = rageTextures().flame;
  return new THREE.Mesh(cone, new THREE.MeshBasicMaterial({ ...GLOWING, color, opacity, map, side: THREE.BackSide }));
}

export function groundRing(side: number, lift: number, color: number, opacity: number): Sheet {
  const map = rageTextures().ring;
  const material = new THREE.MeshBasicMaterial({ ...GLOWING, ...BOTH_FACES, color, opacity, map });
  const ring = new THREE.Mesh(new THREE.PlaneGeometry(side, side), material);
  ring.position.z = lift;
  return ring;
}

/** Room for places that change all the time, somewhere about the body. */
export function looseGeometry(count: number, { height, radius }: Girth): THREE.BufferGeometry {
  const places = triples(count).setUsage(THREE.DynamicDrawUsage);
  const geometry = new THREE.BufferGeometry().setAttribute('position', places);
  geometry.boundingSphere = new THREE.Sphere(new THREE.Vector3(0, 0, height / 2), height + radius);
  return geometry;
}
