/*
 * Hands out one DrawItem per node and reuses it until the node's material or geometry is swapped.
 * A lookup tries the stored item first, then the stored refusal, and only then classifies the
 * node. World nodes also take a slot from the shared ObjectSlots, which forget gives back.
 */
import type * as THREE from 'three';
import type { Drawable } from '#src/platform/scene/drawRules';
import { classify } from '../classify';
import type { Gpu } from '../Gpu';
import type { ObjectSlots } from '../records/ObjectSlots';
import { DrawItem } from './DrawItem';

/** The draw item of each node. It keeps no node alive. */
export class DrawItems {
  readonly #gpu: Gpu;
  readonly #slots: ObjectSlots;
  readonly #items = new WeakMap<Drawable, DrawItem>();
  /** With the material that they were refused for. */
  readonly #refused = new WeakMap<Drawable, THREE.Material>();

  constructor(gpu: Gpu, slots: ObjectSlots) {
    this.#gpu = gpu;
    this.#slots = slots;
  }

  /** Nothing for a node that can't be drawn. */
  itemFor(node: Drawable): DrawItem | undefined {
    const known = this.#items.get(node);
    if (known?.material === node.material && known.geometry === node.geometry) return known;
    if (known) this.forget(node);
    // Spares a refused node from being classified on every walk; a different material gets it
    // another try.
    if (this.#refused.get(node) === node.material) return undefined;

    const found = classify(node);
    if ('warning' in found) {
      this.#refused.set(node, node.material);
      this.#gpu.warnOnce(found.key, found.warning);
      if (found.failure) this.#gpu.fail(found.failure);
      return undefined;
    }
    const item = new DrawItem(node, found, found.isWorld ? this.#slots.allocSlot(node) : undefined);
    this.#items.set(node, item);
    return item;
  }

  forget(node: Drawable): void {
    const item = this.#items.get(node);
    if (!item) return;
    this.#items.delete(node);
    // Whoever still holds the item can tell by this flag that its slot may soon serve another
    // node.
    item.isDropped = true;
    if (item.slot) this.#slots.releaseSlot(item.slot);
  }
}
