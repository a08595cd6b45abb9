import * as THREE from 'three';

/** A canvas as it is, without smaller copies: for pictures that are drawn at about their own size. */
export function plainTexture(canvas: HTMLCanvasElement): THREE.CanvasTexture {
  return Object.assign(new THREE.CanvasTexture(canvas), { generateMipmaps: false, minFilter: THREE.LinearFilter });
}
