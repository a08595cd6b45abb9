import type * as THREE from 'three';
import { isDrawable, type SceneNode } from '#src/platform/scene/drawRules';
import { watchChildren } from '#src/platform/scene/watchChildren';
import type { Stores } from '../Stores';
import { ChunkRecord } from './ChunkRecord';
import type { DrawEncoder } from './DrawEncoder';
import type { View } from './View';

export function isChunkRoot({ name }: THREE.Object3D): boolean {
  return name.startsWith('CHUNK_');
}

/** The solid world of each chunk is recorded once and replayed in every frame, until something of it changes. */
export class ChunkBundles {
  recorded = 0;
  swept = 0;
  /** How often each reason has cost a recording. */
  readonly staleWhy: Record<string, number> = {};
  readonly #stores: Stores;
  readonly #encoder: DrawEncoder;
  readonly #chunks = new Map<SceneNode, ChunkRecord>();
  readonly #unwatch = watchChildren(markChunk);

  constructor(stores: Stores, encoder: DrawEncoder) {
    this.#stores = stores;
    this.#encoder = encoder;
  }

  get count(): number {
    return this.#chunks.size;
  }

  /** The recording of a chunk, good for this pass. The parts of one that is out of sight aren't looked at. */
  recordFor(root: SceneNode, view: View): ChunkRecord {
    const known = this.#chunks.get(root);
    if (known) {
      const reason = known.staleCheap() ?? (known.box && view.seesBox(known.box, 0) ? known.stale() : undefined);
      if (!reason) return known;
      this.staleWhy[reason] = (this.staleWhy[reason] ?? 0) + 1;
      known.unmark();
    }
    const record = new ChunkRecord(root, this.#stores, this.#encoder);
    this.#chunks.set(root, record);
    this.recorded++;
    return record;
  }

  /** Forgets the chunks that have left the world, and takes back the slots of their parts. */
  sweepChunks(world: THREE.Object3D): void {
    for (const [root, record] of this.#chunks) {
      let top = root;
      while (top.parent) top = top.parent;
      if (top === world) continue;
      this.#chunks.delete(root);
      this.swept++;
      record.unmark();
      root.traverse((node) => isDrawable(node) && this.#stores.items.forget(node));
    }
  }

  invalidateBundles(): void {
    for (const record of this.#chunks.values()) record.unmark();
    this.#chunks.clear();
  }

  destroy(): void {
    this.#unwatch();
    this.invalidateBundles();
  }
}

function markChunk(parent: THREE.Object3D): void {
  for (let node: THREE.Object3D | null = parent; node && !node.__wgpuDyn; node = node.parent) {
    if (node.__wgpuChunk) node.__wgpuChunk.dirty = true;
  }
}
