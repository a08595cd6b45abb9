/*
 * Keeps both cameras and the canvas at the window's size after each resize.
 */
import { fitSpriteCam } from './sprites/fitSpriteCam';

export function onWindowResize(): void {
  camera.aspect = innerWidth / innerHeight;
  camera.updateProjectionMatrix();
  fitSpriteCam();
  renderer.setSize(innerWidth, innerHeight);
}

addEventListener('resize', onWindowResize);
