import * as THREE from 'three';
import type { Effect } from '#src/effects/Effect';

/** Its row of the effect table. */
const CLICK_EFFECT = 296;

/** The glint on the ground where the player has clicked; there is one at a time. */
export class ClickMarker {
  readonly #node = new THREE.Object3D();
  #effect: Effect | null = null;

  plant(point: THREE.Vector3): void {
    this.remove();
    this.#node.position.copy(point);
    // One that was removed while it loaded answers with nothing.
    this.#effect = EffectManager.loadEffectByIdx(CLICK_EFFECT, (effect) => {
      if (!effect) return;
      scene.add(this.#node.add(effect.rootObj, effect.rootObj2));
      effect.on('finish', () => this.remove());
      effect.play();
    });
  }

  remove(): void {
    this.#effect?.dispose();
    this.#effect = null;
    this.#node.removeFromParent();
  }
}
