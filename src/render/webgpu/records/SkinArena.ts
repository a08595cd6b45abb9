import type * as THREE from 'three';
import type { Gpu } from '../Gpu';

/** Floats: bindings of storage buffers begin at multiples of 256 bytes. */
const SKIN_ALIGN = 64;
const MATRIX_FLOATS = 16;
const LEAST_WINDOW = 64 * MATRIX_FLOATS;
const LEAST_FLOATS = 4096;

/** The bone matrices of all skeletons of a pass, each worked out once however many meshes it moves. */
export class SkinArena {
  group!: GPUBindGroup;
  /** Skeletons in this pass. */
  count = 0;
  readonly #gpu: Gpu;
  readonly #places = new WeakMap<THREE.Skeleton, { offset: number; pass: number }>();
  #buffer: GPUBuffer | undefined;
  #data = new Float32Array();
  /** Floats that a draw sees from its offset on. */
  #window = 0;
  #used = 0;
  #pass = 0;

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
  }

  begin(): void {
    this.#pass++;
    this.#used = this.count = 0;
  }

  /** Answers where its matrices lie, in bytes. */
  packSkin(skeleton: THREE.Skeleton): number {
    let place = this.#places.get(skeleton);
    if (!place) this.#places.set(skeleton, (place = { offset: 0, pass: 0 }));
    if (place.pass === this.#pass) return place.offset;

    skeleton.update();
    const matrices = skeleton.boneMatrices!;
    // The library pads the list once it has drawn with it.
    const floats = skeleton.bones.length * MATRIX_FLOATS;
    this.#makeRoom(Math.max(matrices.length, this.#window, LEAST_WINDOW));
    this.#data.set(matrices, this.#used);
    place.pass = this.#pass;
    place.offset = 4 * this.#used;
    this.#used += Math.ceil(floats / SKIN_ALIGN) * SKIN_ALIGN;
    this.count++;
    return place.offset;
  }

  flush(): void {
    if (this.#used > 0) this.#gpu.queue.writeBuffer(this.#buffer!, 0, this.#data, 0, this.#used);
  }

  /** The window must fit behind the last skeleton too. */
  #makeRoom(window: number): void {
    const needed = this.#used + window + SKIN_ALIGN;
    if (window <= this.#window && needed <= this.#data.length) return;
    const data = new Float32Array(Math.max(LEAST_FLOATS, this.#data.length, 2 ** Math.ceil(Math.log2(needed))));
    data.set(this.#data);
    this.#data = data;
    this.#window = window;
    this.#buffer?.destroy();
    this.#buffer = this.#gpu.buffer(data.byteLength, GPUBufferUsage.STORAGE);
    this.group = this.#gpu.bindGroup(this.#gpu.layouts.bones, { buffer: this.#buffer, size: 4 * window });
  }
}
