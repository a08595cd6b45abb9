import type * as THREE from 'three';
import { BUCKET, BUCKETS, MATRIX } from './stroke';

/** A vertex that is turned by less than this part of the amplitude never reaches the spine. */
const LEAST_WEIGHT = 0.001;

/** One mesh of a pair of wings: measured once as it came, and posed from that into its own buffers. */
export class Wing {
  readonly mesh: THREE.Mesh;
  readonly count: number;
  /** The least and the greatest distance from the spine. */
  readonly near: number = Infinity;
  readonly far: number = 0;
  /** The outermost vertex of each side, and its z. */
  readonly tipPos: number = 0;
  readonly tipPosZ: number = -Infinity;
  readonly tipNeg: number = 0;
  readonly tipNegZ: number = Infinity;
  /** By vertex: where the matrix of the bucket below it begins, and how far it lies towards the next. */
  readonly mat: Uint16Array;
  readonly blend: Float32Array;
  readonly position: THREE.BufferAttribute;
  readonly normal: THREE.BufferAttribute | undefined;
  readonly baseP: Float32Array;
  readonly baseN: Float32Array | undefined;

  constructor(mesh: THREE.Mesh) {
    const { attributes, boundingSphere } = mesh.geometry;
    this.mesh = mesh;
    this.position = attributes.position as THREE.BufferAttribute;
    this.normal = attributes.normal as THREE.BufferAttribute | undefined;
    this.baseP = new Float32Array(this.position.array);
    this.baseN = this.normal && new Float32Array(this.normal.array);
    this.count = Math.floor(this.baseP.length / 3);
    this.mat = new Uint16Array(this.count);
    this.blend = new Float32Array(this.count);

    let reach = 0;
    for (let i = 0; i < this.count; i++) {
      const z = this.baseP[3 * i + 2];
      this.near = Math.min(this.near, Math.abs(z));
      this.far = Math.max(this.far, Math.abs(z));
      reach = Math.max(reach, Math.hypot(this.baseP[3 * i], this.baseP[3 * i + 1], z));
      if (z > this.tipPosZ) [this.tipPos, this.tipPosZ] = [i, z];
      if (z < this.tipNegZ) [this.tipNeg, this.tipNegZ] = [i, z];
    }
    // Everything turns about the origin, so this sphere holds every pose.
    if (boundingSphere) {
      boundingSphere.center.set(0, 0, 0);
      boundingSphere.radius = reach;
    }
  }

  /** Sorts the vertices along the whole item's span. Answers the amplitude at which the first would cross the spine. */
  calibrate(near: number, span: number, stiffness: number): number {
    let ceiling = Infinity;
    for (let i = 0; i < this.count; i++) {
      const height = this.baseP[3 * i];
      const z = this.baseP[3 * i + 2];
      const along = (Math.abs(z) - near) / span;
      const bucket = Math.min(Math.floor(along * (BUCKETS - 1)), BUCKETS - 2);
      this.mat[i] = bucket * BUCKET + (z < 0 ? MATRIX : 0);
      this.blend[i] = along * (BUCKETS - 1) - bucket;
      const weight = along ** stiffness;
      if (weight >= LEAST_WEIGHT && height > 0) ceiling = Math.min(ceiling, Math.atan(Math.abs(z) / height) / weight);
    }
    return ceiling;
  }

  /** Takes the table of `strokeMatrices`. */
  pose(matrices: Float32Array): void {
    const { baseP, baseN, mat, blend, count } = this;
    const places = this.position.array;
    const normals = this.normal?.array;
    for (let i = 0; i < count; i++) {
      const at = 3 * i;
      const part = blend[i];
      for (let row = 0, o = mat[i]; row < 3; row++, o += 3) {
        const a = matrices[o] + (matrices[o + BUCKET] - matrices[o]) * part;
        const b = matrices[o + 1] + (matrices[o + 1 + BUCKET] - matrices[o + 1]) * part;
        const c = matrices[o + 2] + (matrices[o + 2 + BUCKET] - matrices[o + 2]) * part;
        places[at + row] = a * baseP[at] + b * baseP[at + 1] + c * baseP[at + 2];
        if (normals && baseN) normals[at + row] = a * baseN[at] + b * baseN[at + 1] + c * baseN[at + 2];
      }
    }
    this.position.needsUpdate = true;
    if (this.normal) this.normal.needsUpdate = true;
  }

  /** Where a vertex is in the world, as posed now and as last drawn. */
  locate(vertex: number, target: THREE.Vector3): THREE.Vector3 {
    return target.fromBufferAttribute(this.position, vertex).applyMatrix4(this.mesh.matrixWorld);
  }
}
