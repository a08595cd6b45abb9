import * as THREE from 'three';

const matrix = new THREE.Matrix4();
const sphere = new THREE.Sphere();

/** Where the camera stands and what it sees, taken once per frame. Without a camera all is near and in sight. */
export class FrameView {
  /** Counts the frames. */
  frame = 0;
  readonly #eye = new THREE.Vector3();
  readonly #frustum = new THREE.Frustum();
  #hasEye = false;
  #hasFrustum = false;

  begin(camera: THREE.Camera | null | undefined, withFrustum: boolean): void {
    this.frame++;
    this.#hasEye = !!camera;
    this.#hasFrustum = this.#hasEye && withFrustum;
    if (!camera) return;
    // What the renderer keeps is the last frame's.
    camera.updateWorldMatrix(true, false);
    this.#eye.setFromMatrixPosition(camera.matrixWorld);
    if (!withFrustum) return;
    matrix.copy(camera.matrixWorld).invert().premultiply(camera.projectionMatrix);
    this.#frustum.setFromProjectionMatrix(matrix);
  }

  /** Whether a sphere, so high above a place, reaches into the view. */
  touches({ x, y, z }: THREE.Vector3Like, lift: number, radius: number): boolean {
    if (!this.#hasFrustum) return true;
    sphere.center.set(x, y, z + lift);
    sphere.radius = radius;
    return this.#frustum.intersectsSphere(sphere);
  }

  distanceSqTo(place: THREE.Vector3): number {
    return this.#hasEye ? this.#eye.distanceToSquared(place) : 0;
  }
}
