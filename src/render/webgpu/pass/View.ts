import * as THREE from 'three';
import { boundsOf, type Drawable } from '#src/platform/scene/drawRules';

/** Numbers of a box in a list of boxes: its least corner, then its greatest. */
export const BOX = 6;
const PLANES = 6;

/** What a camera sees. */
export class View {
  /** Of the node that was last looked at: the depth of its middle, in clip space. */
  z = 0;
  readonly #projScreen = new THREE.Matrix4();
  /** Each plane's normal and its distance. */
  readonly #planes = new Float64Array(4 * PLANES);

  /** Each plane is the matrix's last row, plus or minus another. The library's frustum makes garbage of these numbers. */
  set(camera: THREE.Camera): void {
    const m = this.#projScreen.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse).elements;
    const planes = this.#planes;
    for (let i = 0, at = 0; i < PLANES; i++, at += 4) {
      const row = i >> 1;
      for (let k = 0; k < 4; k++) planes[at + k] = m[4 * k + 3] + (i % 2 ? 1 : -1) * m[4 * k + row];
      const length = Math.sqrt(planes[at] ** 2 + planes[at + 1] ** 2 + planes[at + 2] ** 2);
      for (let k = 0; k < 4; k++) planes[at + k] /= length;
    }
  }

  /** Whether a node must be drawn, by its bounding sphere. */
  sees(node: Drawable, isCulled: boolean): boolean {
    const { center, radius } = boundsOf(node);
    const m = node.matrixWorld.elements;
    const x = m[0] * center.x + m[4] * center.y + m[8] * center.z + m[12];
    const y = m[1] * center.x + m[5] * center.y + m[9] * center.z + m[13];
    const z = m[2] * center.x + m[6] * center.y + m[10] * center.z + m[14];
    if (isCulled) {
      const scaleSq = Math.max(
        m[0] * m[0] + m[1] * m[1] + m[2] * m[2],
        m[4] * m[4] + m[5] * m[5] + m[6] * m[6],
        m[8] * m[8] + m[9] * m[9] + m[10] * m[10],
      );
      const reach = radius * Math.sqrt(scaleSq);
      const planes = this.#planes;
      for (let i = 0; i < 4 * PLANES; i += 4) {
        if (planes[i] * x + planes[i + 1] * y + planes[i + 2] * z + planes[i + 3] < -reach) return false;
      }
    }
    const p = this.#projScreen.elements;
    this.z = p[2] * x + p[6] * y + p[10] * z + p[14];
    return true;
  }

  /** Whether any of a box lies on the inner side of every plane. */
  seesBox(boxes: Float32Array, at: number): boolean {
    const planes = this.#planes;
    for (let i = 0; i < 4 * PLANES; i += 4) {
      const x = boxes[planes[i] > 0 ? at + 3 : at];
      const y = boxes[planes[i + 1] > 0 ? at + 4 : at + 1];
      const z = boxes[planes[i + 2] > 0 ? at + 5 : at + 2];
      if (planes[i] * x + planes[i + 1] * y + planes[i + 2] * z + planes[i + 3] < 0) return false;
    }
    return true;
  }
}
