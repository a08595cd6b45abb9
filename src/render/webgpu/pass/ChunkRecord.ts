import * as THREE from 'three';
import { boundsOf, isDrawable, isSolid, painter, type SceneNode } from '#src/platform/scene/drawRules';
import { DEPTH_FORMAT, GROUP } from '../Gpu';
import type { VertexInput } from '../resources/Geometries';
import type { MaterialGroup } from '../resources/MaterialGroups';
import type { Stores } from '../Stores';
import type { DrawEncoder } from './DrawEncoder';
import type { DrawItem, PipelineChoice } from './DrawItem';

declare module 'three/src/core/Object3D.js' {
  // The parameter must read as in the library.
  interface Object3D<TEventMap extends THREE.Object3DEventMap = THREE.Object3DEventMap> {
    /** On a chunk's root, while the WebGPU renderer has a recording of it. */
    __wgpuChunk?: ChunkRecord;
    /** The branch is walked in every frame: what it gains and loses is nothing to that recording. */
    __wgpuDyn?: boolean;
  }
}

/** A draw in the bundle, and all that went into it. */
interface Part {
  readonly item: DrawItem;
  readonly input: VertexInput | undefined;
  readonly pipe: PipelineChoice | undefined;
  readonly group: MaterialGroup | undefined;
  readonly start: number;
  readonly count: number;
}

/** The most that a branch has to offer. */
const NOTHING = 0;
const DRAWABLE = 1;
const RECORDABLE = 2;

/** One recording of a chunk: its solid parts as a bundle, and where to find all else that is drawn of it. */
export class ChunkRecord {
  readonly root: SceneNode;
  readonly bundle: GPURenderBundle;
  /** Draws in the bundle. */
  readonly calls: number;
  /** Drawn one by one, without what hangs on them. */
  readonly others: SceneNode[] = [];
  /** Branches with nothing to record. */
  readonly dynRoots: SceneNode[] = [];
  /** The same where they never move, and the box of each. */
  readonly stillRoots: SceneNode[] = [];
  readonly stillBoxes: Float32Array;
  /** Around the bundle and the still branches; none without any. */
  readonly box: Float32Array | undefined;
  /** Something was added or removed, or a part's pipeline wasn't ready. */
  dirty = false;

  readonly #stores: Stores;
  readonly #encoder: DrawEncoder;
  readonly #parts: Part[] = [];
  readonly #hidden: SceneNode[] = [];
  /** The recorded nodes, and those that they hang on. */
  readonly #watch: SceneNode[] = [];

  constructor(root: SceneNode, stores: Stores, encoder: DrawEncoder) {
    this.root = root;
    this.#stores = stores;
    this.#encoder = encoder;

    const offers = new Map<SceneNode, number>();
    const items: DrawItem[] = [];
    const rooms: THREE.Box3[] = [];
    for (const child of root.children) {
      this.#survey(child, offers);
      this.#gather(child, child.__stillIn, offers, items, rooms);
    }
    const { calls } = encoder;
    this.bundle = this.#record(items.sort((a, b) => (painter(a, b) ? -1 : 1)));
    this.calls = encoder.calls - calls;
    encoder.calls = calls;

    const whole = new THREE.Box3();
    for (const room of [...rooms, ...items.map(roomOf)]) whole.union(room);
    this.stillBoxes = listBoxes(rooms);
    this.box = whole.isEmpty() ? undefined : listBoxes([whole]);
    root.__wgpuChunk = this;
  }

  /** Why it must be recorded anew, of the reasons that need no look at its parts. */
  staleCheap(): string | undefined {
    if (this.dirty) return 'marked';
    for (let i = 0; i < this.#hidden.length; i++) if (this.#hidden[i].visible) return 'shown';
  }

  /** The other reasons. Where there is none, the slots of its parts are up to date. */
  stale(): string | undefined {
    for (let i = 0; i < this.#watch.length; i++) if (!this.#watch[i].visible) return 'hidden';
    for (let i = 0; i < this.#parts.length; i++) {
      const part = this.#parts[i];
      const { item } = part;
      const { object, material, geometry } = item;
      if (object.material !== material || item.isDropped) return 'material';
      if (object.geometry !== geometry) return 'geometry';
      if (object.__tbMergedAway) return 'merged';
      if (!material.visible) return 'hidden';
      this.#encoder.prepare(item);
      if (item.group !== part.group) return 'textures';
      // The old buffers are destroyed: to replay them would be an error of the device.
      if (item.input !== part.input) return 'buffers';
      if (geometry.drawRange.start !== part.start || geometry.drawRange.count !== part.count) return 'range';
      if (item.pipe !== part.pipe) return 'state';
      this.#stores.slots.syncSlot(item.slot!, object);
    }
  }

  /** Takes its marks off the scene. */
  unmark(): void {
    this.root.__wgpuChunk = undefined;
    for (const branch of this.dynRoots) branch.__wgpuDyn = false;
  }

  #survey(node: SceneNode, offers: Map<SceneNode, number>): number {
    let offer = DRAWABLE;
    if (node.visible) {
      offer = this.#recordable(node) ? RECORDABLE : isDrawn(node) ? DRAWABLE : NOTHING;
      for (const child of node.children) offer = Math.max(offer, this.#survey(child, offers));
    }
    offers.set(node, offer);
    return offer;
  }

  #gather(
    node: SceneNode,
    room: THREE.Box3 | undefined,
    offers: Map<SceneNode, number>,
    items: DrawItem[],
    rooms: THREE.Box3[],
  ): void {
    if (!node.visible) this.#hidden.push(node);
    else if (offers.get(node) === DRAWABLE) {
      if (room) {
        // Not marked: what a still thing gains has come late, and may reach beyond its box.
        this.stillRoots.push(node);
        rooms.push(room);
      } else {
        node.__wgpuDyn = true;
        this.dynRoots.push(node);
      }
    } else if (offers.get(node) === RECORDABLE) {
      this.#watch.push(node);
      const item = this.#recordable(node);
      if (item) items.push(item);
      else if (isDrawn(node)) this.others.push(node);
      for (const child of node.children) this.#gather(child, room, offers, items, rooms);
    }
  }

  /** The item of a part of the world that looks the same whenever it is drawn among the solid things. */
  #recordable(node: SceneNode): DrawItem | undefined {
    if (!isDrawable(node) || node.__tbMergedAway || node.renderOrder !== 0) return undefined;
    const { material } = node;
    if (!material.visible || !isSolid(material) || !material.depthTest || !material.depthWrite) return undefined;
    const item = this.#stores.items.itemFor(node);
    return item?.slot && node.geometry.attributes.position ? item : undefined;
  }

  #record(items: readonly DrawItem[]): GPURenderBundle {
    const { gpu, frame, slots } = this.#stores;
    const encoder = this.#encoder;
    const bundle = gpu.device.createRenderBundleEncoder({
      colorFormats: [gpu.format],
      depthStencilFormat: DEPTH_FORMAT,
      sampleCount: gpu.samples,
    });
    bundle.setBindGroup(GROUP.FRAME, frame.group);
    encoder.forgetBound();
    for (const item of items) {
      if (!encoder.prepare(item)) {
        this.dirty = true;
        continue;
      }
      slots.syncSlot(item.slot!, item.object);
      encoder.encodeItem(bundle, item);
      const { input, pipe, group } = item;
      this.#parts.push({ item, input, pipe, group, ...item.geometry.drawRange });
    }
    return bundle.finish();
  }
}

function isDrawn(node: SceneNode): boolean {
  return node.isLight === true || (isDrawable(node) && !node.__tbMergedAway);
}

function roomOf({ object }: DrawItem): THREE.Box3 {
  return boundsOf(object).clone().applyMatrix4(object.matrixWorld).getBoundingBox(new THREE.Box3());
}

function listBoxes(boxes: readonly THREE.Box3[]): Float32Array {
  return new Float32Array(boxes.flatMap(({ min, max }) => [...min, ...max]));
}
