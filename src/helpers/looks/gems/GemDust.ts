import type * as THREE from 'three';
import { Dust } from '../specks/Dust';
import type { SpeckCloud } from '../specks/SpeckCloud';

const MAX_PARTICLES = 64;
const MOST_IN_A_FRAME = 8;

/** The golden trail of a weapon that holds an Enchanted stone. */
export class GemDust {
  /** Specks a second. */
  static EMIT_RATE = 26;
  /** `DustKind` explains these. */
  static LIFETIME = 1.1;
  static PARTICLE_SIZE = 0.06;
  static SPAWN_JITTER = 0.06;
  static DRIFT_DOWN = 0.26;
  static DRIFT_SCATTER = 0.14;
  static FALL_ACCEL = 0.5;
  static DRAG = 1.6;

  #dust: Dust | undefined;

  static isEnabled(): boolean {
    return Settings.get('showEffects');
  }

  /** None before the first speck. */
  get cloud(): SpeckCloud | undefined {
    return this.#dust?.cloud;
  }

  /** Sheds at a point of the world; without one, what is in the air finishes. */
  update(delta: number, point: THREE.Vector3 | null, parentObj: THREE.Object3D): void {
    if (point && GemDust.isEnabled()) {
      this.#dust ??= new Dust(GemDust, MAX_PARTICLES, parentObj);
      for (let left = this.#dust.due(GemDust.EMIT_RATE * delta, MOST_IN_A_FRAME); left > 0; left--) {
        this.#dust.shed(point);
      }
    }
    this.#dust?.advance(delta);
  }

  clear(): void {
    this.#dust?.clear();
  }
}

declare global {
  var GemDust: typeof import('./GemDust').GemDust;
}
globalThis.GemDust = GemDust;
