/*
 * Carries one scene and camera through to a submitted command buffer. The walk fills the lists and
 * prepares each item, then the records are packed and flushed, and only then are the draws
 * encoded, since they rely on those records. The lists belong to the walk and are emptied at the
 * end of each call, whichever way it ends.
 */
import type * as THREE from 'three';
import { GROUP } from '../Gpu';
import type { Stores } from '../Stores';
import type { Surface } from '../Surface';
import { ChunkBundles } from './ChunkBundles';
import { DrawEncoder } from './DrawEncoder';
import type { DrawList } from './DrawList';
import { SceneWalk } from './SceneWalk';

const SWEEP_EVERY_PASSES = 240;

/** Draws one scene through one camera: a walk, the records of what it found, and a render pass that is sent at once. */
export class ScenePass {
  readonly encoder: DrawEncoder;
  readonly chunks: ChunkBundles;
  readonly #stores: Stores;
  readonly #surface: Surface;
  readonly #walk: SceneWalk;
  readonly #finished: GPUCommandBuffer[] = [];
  #passes = 0;

  constructor(stores: Stores, surface: Surface) {
    this.#stores = stores;
    this.#surface = surface;
    this.encoder = new DrawEncoder(stores);
    this.chunks = new ChunkBundles(stores, this.encoder);
    this.#walk = new SceneWalk(stores, this.encoder, this.chunks);
  }

  renderScene(root: THREE.Object3D, camera: THREE.Camera): void {
    // Counts passes, not frames: the sweep runs on the 240th call, the 480th and so on, whatever
    // root is being drawn.
    if (++this.#passes % SWEEP_EVERY_PASSES === 0) this.chunks.sweepChunks(globalThis.scene);
    if (root.matrixWorldAutoUpdate) root.updateMatrixWorld();
    // A camera with a parent gets its matrices when the tree above it is updated, so only a loose
    // one is updated here.
    if (!camera.parent && camera.matrixWorldAutoUpdate) camera.updateMatrixWorld();

    const walk = this.#walk;
    const { pending } = this.#surface;
    try {
      // Must precede the walk, which already calls prepare on the encoder.
      this.encoder.nextPass();
      walk.walk(root, camera, root === globalThis.scene);
      const isEmpty = walk.bundleCount + walk.opaque.count + walk.transparent.count === 0;
      // With nothing to draw the pass is still sent if a colour or depth is pending.
      if (isEmpty && !pending.color && !pending.depth) return;
      this.#writeRecords(camera);
      this.#submit();
    } finally {
      walk.clear();
    }
  }

  /** Writes reach the card in their order with the passes, so that all passes of a frame can share these buffers. */
  #writeRecords(camera: THREE.Camera): void {
    const { frame, ring, skins, slots } = this.#stores;
    const { opaque, transparent } = this.#walk;
    frame.writeFrame(camera, this.#surface);
    // An upper bound, as items with a slot skip the ring: 10 opaque items, 7 of them with slots,
    // and 2 transparent ones without give begin(12) but 5 packs.
    ring.begin(opaque.count + transparent.count);
    skins.begin();
    this.#pack(opaque);
    this.#pack(transparent);
    ring.flush();
    skins.flush();
    slots.flushSlots();
  }

  #pack(list: DrawList): void {
    const { ring, skins, slots } = this.#stores;
    for (let i = 0; i < list.count; i++) {
      const item = list.at(i);
      if (item.slot) slots.syncSlot(item.slot, item.object);
      else ring.pack(item);
      if (item.program.skinned) item.skinOffset = skins.packSkin((item.object as THREE.SkinnedMesh).skeleton);
    }
  }

  #submit(): void {
    const { gpu, frame } = this.#stores;
    const { bundles, bundleCount, bundledCalls, opaque, transparent } = this.#walk;
    const commands = gpu.device.createCommandEncoder();
    const pass = this.#surface.beginPass(commands);
    if (pass) {
      if (bundleCount > 0) {
        // The array may be longer from an earlier pass. With 5 bundles then and 3 now, the last 2
        // would be drawn again if they weren't cut off.
        bundles.length = bundleCount;
        pass.executeBundles(bundles);
        this.encoder.calls += bundledCalls;
      }
      // Executing bundles resets the pass's pipeline, bind groups and buffers, so the frame's
      // group is bound after them.
      pass.setBindGroup(GROUP.FRAME, frame.group);
      this.encoder.forgetBound();
      for (let i = 0; i < opaque.count; i++) this.encoder.encodeItem(pass, opaque.at(i));
      for (let i = 0; i < transparent.count; i++) this.encoder.encodeItem(pass, transparent.at(i));
      pass.end();
    }
    this.#finished[0] = commands.finish();
    gpu.queue.submit(this.#finished);
  }
}
