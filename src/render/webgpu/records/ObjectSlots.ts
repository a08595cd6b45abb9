import * as THREE from 'three';
import { type Drawable, isSolid } from '#src/platform/scene/drawRules';
import type { Gpu } from '../Gpu';

/** Bindings of uniform buffers begin at multiples of this. */
const SLOT_BYTES = 256;
const SLOT_FLOATS = SLOT_BYTES / 4;
const PAGE_SLOTS = 1024;

/** Where each field of `Slot` begins after its matrix, in floats. */
const AT = { LM_OFFSET: 16, LM_SCALE: 18, OPACITY: 20, SOLID: 21, GLOWS: 22, END: 24 } as const;

const WHOLE_LIGHTMAP = { offset: new THREE.Vector2(0, 0), scale: new THREE.Vector2(1, 1) };

const wanted = new Float32Array(AT.END);

interface Page {
  readonly buf: GPUBuffer;
  readonly data: Float32Array<ArrayBuffer>;
  used: number;
  /** The first and the last slot that the graphics card doesn't have yet. */
  lo: number;
  hi: number;
}

export interface Slot {
  readonly page: Page;
  readonly index: number;
  readonly bg: GPUBindGroup;
}

/** A lasting record for each part of the world, so that a recorded draw of it stays right when the part moves. */
export class ObjectSlots {
  readonly #gpu: Gpu;
  readonly #pages: Page[] = [];
  readonly #free: Slot[] = [];
  /** Takes back the slots of nodes that the game has dropped. */
  readonly #reaper = new FinalizationRegistry<Slot>((slot) => this.#free.push(slot));

  constructor(gpu: Gpu) {
    this.#gpu = gpu;
  }

  get freeCount(): number {
    return this.#free.length;
  }

  get count(): number {
    return this.#pages.reduce((sum, { used }) => sum + used, 0);
  }

  allocSlot(node: Drawable): Slot {
    const slot = this.#free.pop() ?? this.#newSlot();
    this.#reaper.register(node, slot, slot);
    return slot;
  }

  releaseSlot(slot: Slot): void {
    if (this.#reaper.unregister(slot)) this.#free.push(slot);
  }

  /** Notes what has changed of the part. */
  syncSlot({ page, index }: Slot, { matrixWorld, material }: Drawable): void {
    const { data } = page;
    const start = index * SLOT_FLOATS;
    const { uniforms, opacity } = material as THREE.ShaderMaterial;
    const offset: THREE.Vector2 = uniforms.vLmOffset?.value ?? WHOLE_LIGHTMAP.offset;
    const scale: THREE.Vector2 = uniforms.vLmScale?.value ?? WHOLE_LIGHTMAP.scale;
    const { elements } = matrixWorld;
    for (let i = 0; i < 16; i++) wanted[i] = elements[i];
    wanted[AT.LM_OFFSET] = offset.x;
    wanted[AT.LM_OFFSET + 1] = offset.y;
    wanted[AT.LM_SCALE] = scale.x;
    wanted[AT.LM_SCALE + 1] = scale.y;
    wanted[AT.OPACITY] = opacity;
    wanted[AT.SOLID] = isSolid(material) ? 1 : 0;
    wanted[AT.GLOWS] = uniforms.worldTint === WorldEnv.worldTintUniform ? 0 : 1;

    let same = 0;
    while (same <= AT.GLOWS && data[start + same] === wanted[same]) same++;
    if (same > AT.GLOWS) return;
    data.set(wanted, start);
    page.lo = Math.min(page.lo, index);
    page.hi = Math.max(page.hi, index);
  }

  /** Uploads what was noted, with one write for each page. */
  flushSlots(): void {
    for (let i = 0; i < this.#pages.length; i++) {
      const page = this.#pages[i];
      const { buf, data, lo, hi } = page;
      if (hi < 0) continue;
      this.#gpu.queue.writeBuffer(buf, lo * SLOT_BYTES, data, lo * SLOT_FLOATS, (hi + 1 - lo) * SLOT_FLOATS);
      page.lo = PAGE_SLOTS;
      page.hi = -1;
    }
  }

  #newSlot(): Slot {
    let page = this.#pages.at(-1);
    if (!page || page.used === PAGE_SLOTS) {
      const buf = this.#gpu.buffer(PAGE_SLOTS * SLOT_BYTES, GPUBufferUsage.UNIFORM);
      page = { buf, data: new Float32Array(PAGE_SLOTS * SLOT_FLOATS), used: 0, lo: PAGE_SLOTS, hi: -1 };
      this.#pages.push(page);
    }
    const index = page.used++;
    const range = { buffer: page.buf, offset: index * SLOT_BYTES, size: 4 * AT.END };
    return { page, index, bg: this.#gpu.bindGroup(this.#gpu.layouts.uniform, range) };
  }
}
