import * as THREE from 'three';

const ray = new THREE.Ray();

/** From the camera through a pixel of the page; the ray is only lent. */
export function rayThrough(x: number, y: number): THREE.Ray {
  camera.getWorldPosition(ray.origin);
  ray.direction.set((2 * x) / innerWidth - 1, 1 - (2 * y) / innerHeight, 0.5).unproject(camera);
  ray.direction.sub(ray.origin).normalize();
  return ray;
}
