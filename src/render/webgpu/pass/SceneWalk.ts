/*
 * Sorts a scene graph into opaque items, transparent items and chunk bundles for one camera. The
 * walk descends from the root, handing down the order of the nearest group, and nodes that pass
 * the view test and the encoder's preparation land in one of the two lists. With bundle mode on, a
 * chunk root is handled from its record instead of by descent. The results stay valid until clear,
 * which has to run before the next walk, because the lists and the bundle count only grow.
 */
import type * as THREE from 'three';
import {
  childrenInSight,
  type Drawable,
  isDrawable,
  painter,
  reversePainter,
  type SceneNode,
} from '#src/platform/scene/drawRules';
import type { Stores } from '../Stores';
import { type ChunkBundles, isChunkRoot } from './ChunkBundles';
import type { DrawEncoder } from './DrawEncoder';
import { DrawList } from './DrawList';
import { BOX, View } from './View';

/** Finds what a camera sees of a scene, ready to be drawn and in the order to draw it. */
export class SceneWalk {
  readonly opaque = new DrawList(painter);
  readonly transparent = new DrawList(reversePainter);
  /** Those of the chunks in sight come first in this list. */
  readonly bundles: GPURenderBundle[] = [];
  bundleCount = 0;
  /** Draws in those bundles. */
  bundledCalls = 0;

  readonly #stores: Stores;
  readonly #encoder: DrawEncoder;
  readonly #chunks: ChunkBundles;
  readonly #view = new View();
  #camera!: THREE.Camera;

  constructor(stores: Stores, encoder: DrawEncoder, chunks: ChunkBundles) {
    this.#stores = stores;
    this.#encoder = encoder;
    this.#chunks = chunks;
  }

  walk(root: THREE.Object3D, camera: THREE.Camera, bundleMode: boolean): void {
    this.#camera = camera;
    this.#view.set(camera);
    this.#stores.frame.forgetLights();
    this.#project(root, 0, bundleMode);
    this.opaque.sort();
    this.transparent.sort();
  }

  clear(): void {
    this.opaque.clear();
    this.transparent.clear();
    this.bundleCount = this.bundledCalls = 0;
  }

  /**
   * An invisible node hides its whole subtree. A group's renderOrder replaces the one handed down
   * and isn't added to it: a group of order 0 inside one of order 5 gives its children 0.
   */
  #project(node: SceneNode, groupOrder: number, bundleMode: boolean): void {
    if (!node.visible) return;
    let children: readonly SceneNode[];
    let order = groupOrder;
    // The most common kinds first.
    if (node.isBone) children = node.children;
    else if (this.#take(node, order)) children = node.children;
    else if (bundleMode && isChunkRoot(node)) {
      this.#projectChunk(node, order);
      return;
    } else {
      if (node.isGroup) order = node.renderOrder;
      children = childrenInSight(node, this.#camera);
    }
    for (let i = 0; i < children.length; i++) this.#project(children[i], order, bundleMode);
  }

  /** Takes note of the node itself; false for one that only holds others. */
  #take(node: SceneNode, groupOrder: number): boolean {
    // The answer is true even if the node was culled or refused, so that its children are still
    // visited.
    if (isDrawable(node)) this.#consider(node, groupOrder);
    else if (node.isLight) this.#stores.frame.collectLight(node as THREE.Light);
    else return false;
    return true;
  }

  #consider(node: Drawable & SceneNode, groupOrder: number): void {
    const { material } = node;
    if (node.__tbMergedAway || material.visible === false) return;
    // A sprite may hang by its edge, far from its bounds.
    if (!this.#view.sees(node, node.frustumCulled && !node.isSprite)) return;
    // Asked for only after the view test, so a node out of sight gets no item and no slot on its
    // account.
    const item = this.#stores.items.itemFor(node);
    if (!item || !this.#encoder.prepare(item)) return;
    item.groupOrder = groupOrder;
    item.renderOrder = node.renderOrder;
    // The view holds the depth of the node it last accepted, so it is read before another node is
    // tested. The sort at the end of the walk relies on these fields.
    item.z = this.#view.z;
    (material.transparent ? this.transparent : this.opaque).push(item);
  }

  /**
   * Dynamic roots and the other listed nodes are tried before the chunk's box is tested; without a
   * box, or with it out of sight, the still roots and the bundle are skipped. Nested calls pass
   * false, so nothing below is treated as a chunk root again.
   */
  #projectChunk(root: SceneNode, groupOrder: number): void {
    const view = this.#view;
    const { box, bundle, calls, others, dynRoots, stillRoots, stillBoxes } = this.#chunks.recordFor(root, view);
    // Smoke may rise into sight from a chunk that isn't.
    for (let i = 0; i < dynRoots.length; i++) {
      if (effectivelyVisible(dynRoots[i], root)) this.#project(dynRoots[i], groupOrder, false);
    }
    for (let i = 0; i < others.length; i++) if (effectivelyVisible(others[i], root)) this.#take(others[i], groupOrder);
    if (!box || !view.seesBox(box, 0)) return;

    for (let i = 0; i < stillRoots.length; i++) {
      // Six numbers to a box, so the box of root 2 starts at 12.
      if (view.seesBox(stillBoxes, i * BOX)) this.#project(stillRoots[i], groupOrder, false);
    }
    this.bundles[this.bundleCount++] = bundle;
    this.bundledCalls += calls;
  }
}

/**
 * Recorded nodes are reached without passing their parents, so the visibility of those in between
 * is checked here. A hidden node or the top of the tree ends the climb short of stop. The
 * visibility of stop itself doesn't count; #project has already checked it.
 */
function effectivelyVisible(node: THREE.Object3D, stop: THREE.Object3D): boolean {
  let above: THREE.Object3D | null = node;
  while (above?.visible && above !== stop) above = above.parent;
  return above === stop;
}
