import * as THREE from 'three';

/** A mouse event and a touch are both one. */
export interface ScreenPoint {
  readonly clientX: number;
  readonly clientY: number;
}

const caster = new THREE.Raycaster();
const onScreen = new THREE.Vector2();

/** From the camera through a pixel of the page. Always the same ray: good until the next call. */
export function rayThrough({ clientX, clientY }: ScreenPoint): THREE.Raycaster {
  camera.updateMatrixWorld();
  caster.setFromCamera(onScreen.set((clientX / innerWidth) * 2 - 1, 1 - (clientY / innerHeight) * 2), camera);
  return caster;
}
