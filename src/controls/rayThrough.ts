import * as THREE from 'three';
import type { ScreenPoint } from '../types/ScreenPoint';

const caster = new THREE.Raycaster();
const onScreen = new THREE.Vector2();

/** From the camera through a pixel of the page. Always the same ray: good until the next call. */
export function rayThrough({ clientX, clientY }: ScreenPoint): THREE.Raycaster {
  camera.updateMatrixWorld();
  caster.setFromCamera(onScreen.set((clientX / innerWidth) * 2 - 1, 1 - (clientY / innerHeight) * 2), camera);
  return caster;
}
