import * as THREE from 'three';
import { damp } from '#src/util/damp';
import { Bat } from './Bat';

const BAT_COUNT = 3;
/** A long frame must not fling the bats away; seconds. */
const LONGEST_STEP = 0.1;
/** The bats circle the place where the player will be after so many seconds. */
const LEAD_SECONDS = 1.5;
/** Nobody runs that fast: who does was carried off. Metres a second. */
const WARP_SPEED = 40;
/** How quickly the bats learn of a change of the player's course; a second. */
const FOLLOW_RATE = 3;

/** The bats around the local player. */
class Flock {
  readonly rootObj = new THREE.Object3D();
  #bats = Array.from({ length: BAT_COUNT }, () => new Bat());
  #lastFeet: THREE.Vector3 | null = null;
  /** Of the player, on the ground, smoothed. */
  readonly #velocity = new THREE.Vector2();
  readonly #home = new THREE.Vector3();

  constructor() {
    this.rootObj.name = 'HalloweenBats';
    this.rootObj.rayCollisionSkip = true;
    this.rootObj.add(...this.#bats.map(({ rootObj }) => rootObj));
  }

  /** Takes the frame's time in seconds, and where the player stands. */
  update(delta: number, feet: THREE.Vector3Like): void {
    const step = Math.min(Math.max(delta || 0, 0), LONGEST_STEP);
    if (!this.#lastFeet) {
      this.#lastFeet = new THREE.Vector3().copy(feet);
      for (const bat of this.#bats) bat.spawn(feet);
    }
    if (step > 0) this.#follow((feet.x - this.#lastFeet.x) / step, (feet.y - this.#lastFeet.y) / step, step);
    this.#lastFeet.copy(feet);
    const { x, y } = this.#velocity;
    this.#home.set(feet.x + x * LEAD_SECONDS, feet.y + y * LEAD_SECONDS, feet.z);
    for (const bat of this.#bats) bat.update(step, feet, this.#home);
  }

  destroy(): void {
    this.rootObj.removeFromParent();
    this.#bats = [];
  }

  #follow(x: number, y: number, step: number): void {
    if (x * x + y * y > WARP_SPEED ** 2) {
      this.#velocity.set(0, 0);
      return;
    }
    this.#velocity.set(damp(this.#velocity.x, x, FOLLOW_RATE, step), damp(this.#velocity.y, y, FOLLOW_RATE, step));
  }
}

export const HalloweenBats = { Flock, Bat };

declare global {
  var HalloweenBats: typeof import('./HalloweenBats').HalloweenBats;
}
globalThis.HalloweenBats = HalloweenBats;
