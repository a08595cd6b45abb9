import type { Gpu } from '../Gpu';
import type { DrawItem } from '../pass/DrawItem';
import { packDyn } from './packDyn';

export const DYN_BYTES = 512;
const DYN_FLOATS = DYN_BYTES / 4;
/** Bytes of a record that a program reads. */
const DYN_SIZE = 496;
const LEAST_RECORDS = 1024;

/** One record for each draw of a pass that has no slot. All share one bind group, and differ in its offset. */
export class DrawRing {
  group!: GPUBindGroup;
  /** By record; a draw hands over a piece of this list, and needs none of its own. */
  offsets = new Uint32Array();
  readonly #gpu: Gpu;
  #buffer: GPUBuffer | undefined;
  #data = new Float32Array();
  #used = 0;

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
    this.begin(LEAST_RECORDS);
  }

  get capacity(): number {
    return this.offsets.length;
  }

  /** Starts a pass that has so many records at most. */
  begin(count: number): void {
    this.#used = 0;
    if (count <= this.capacity) return;
    const capacity = 2 ** Math.ceil(Math.log2(count));
    this.#buffer?.destroy();
    this.#buffer = this.#gpu.buffer(capacity * DYN_BYTES, GPUBufferUsage.UNIFORM);
    this.group = this.#gpu.bindGroup(this.#gpu.layouts.ring, { buffer: this.#buffer, size: DYN_SIZE });
    this.#data = new Float32Array(capacity * DYN_FLOATS);
    this.offsets = new Uint32Array(capacity).map((_, i) => i * DYN_BYTES);
  }

  pack(item: DrawItem): void {
    item.rec = this.#used++;
    packDyn(item, this.#data, item.rec * DYN_FLOATS);
  }

  flush(): void {
    if (this.#used > 0) this.#gpu.queue.writeBuffer(this.#buffer!, 0, this.#data, 0, this.#used * DYN_FLOATS);
  }
}
