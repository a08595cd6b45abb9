import { config } from '../config';
import type { Effect } from './Effect';

/** Of one row; more are seldom seen at once. */
const MOST_SPARES = 32;

/** By row of the effect file table. */
const shelves = new Map<number, Effect[]>();
/** Where each effect that was lent goes back to. */
let homes = new WeakMap<Effect, Effect[]>();

/** Sparks and bolts are played again, not built anew: a fight asks for dozens a second, each with its own materials. */
export const SpareEffects = {
  /** Answers as `EffectManager.loadEffectByIdx` does, and with null while the page is hidden: only frames end an effect. */
  borrow(index: number, callback: (effect: Effect | null) => void): void {
    if (document.hidden) {
      callback(null);
      return;
    }
    const shelf = shelves.get(index) ?? [];
    shelves.set(index, shelf);
    if (shelf.length > 0 && !config.noeffects && Settings.get('showEffects')) {
      callback(shelf.pop()!);
      return;
    }
    const homesThen = homes;
    EffectManager.loadEffectByIdx(index, (effect) => {
      if (effect) homesThen.set(effect, shelf);
      callback(effect);
    });
  },

  /** In the place of `dispose`, which is what becomes of an effect that wasn't borrowed. Its user lets go of it. */
  giveBack(effect: Effect): void {
    const shelf = homes.get(effect);
    if (!shelf || shelf.length >= MOST_SPARES) {
      effect.dispose();
      return;
    }
    effect.stop();
    effect.clearEventListeners();
    effect.endParticlesWithPath = false;
    for (const node of [effect.rootObj, effect.rootObj2]) {
      node.removeFromParent();
      node.position.set(0, 0, 0);
      node.rotation.set(0, 0, 0);
    }
    shelf.push(effect);
  },

  /** With the map, which takes their textures along. Those still in use don't come back. */
  clear(): void {
    for (const shelf of shelves.values()) for (const effect of shelf) effect.dispose();
    shelves.clear();
    homes = new WeakMap();
  },
};
