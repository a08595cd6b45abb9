import * as THREE from 'three';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import type { Effect } from './Effect';
import { SpareEffects } from './SpareEffects';

/** Seconds. At arm's length a bolt would otherwise come and go within one frame. */
const MIN_FLIGHT_TIME = 0.15;
/** Metres. */
const ARRIVED = 0.05;

/** Whatever a projectile flies at; its pawn may go away meanwhile. */
interface BulletTarget {
  readonly pawn?: {
    readonly rootObj: THREE.Object3D;
    /** In the pawn's own frame. */
    getBodyCentre(target: THREE.Vector3): THREE.Vector3;
  } | null;
}

const way = new THREE.Vector3();

/** A projectile in flight. It follows its target, and always lands. */
class _Bullet {
  finished = false;
  /** World metres. */
  readonly pos: THREE.Vector3;
  /** Where the target was last. */
  readonly lastDest: THREE.Vector3;
  /** Seconds in flight. */
  elapsed = 0;
  /** Metres a second. */
  speed: number;
  readonly effect: Effect;
  readonly targetObj: BulletTarget;
  readonly onArrive?: () => void;

  constructor(effect: Effect, startPos: THREE.Vector3, targetObj: BulletTarget, speed: number, onArrive?: () => void) {
    this.effect = effect;
    this.targetObj = targetObj;
    this.onArrive = onArrive;
    this.pos = startPos.clone();
    this.lastDest = startPos.clone();
    const distance = this._destination().distanceTo(this.pos);
    const isTooFast = speed > 0 && distance > 0 && distance / speed < MIN_FLIGHT_TIME;
    this.speed = isTooFast ? distance / MIN_FLIGHT_TIME : speed;

    this.#moveNodes();
    scene.add(effect.rootObj, effect.rootObj2);
    // The effect registers first, so its parts advance before the bullet moves them.
    effect.play();
    AnimationHandler.play(this);
  }

  resetBlendWeights(): void {}

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (this.finished) return;
    this.elapsed += delta;
    const { pos, effect } = this;
    const destination = this._destination();
    const distance = destination.distanceTo(pos);
    const step = this.speed * delta;
    if (distance > step && distance >= ARRIVED) {
      way.subVectors(destination, pos).multiplyScalar(step / distance);
      pos.add(way);
      this.#moveNodes();
      effect.rootObj.rotation.z = Math.atan2(way.y, way.x);
    } else if (this.elapsed < MIN_FLIGHT_TIME) {
      pos.copy(destination);
      this.#moveNodes();
    } else {
      this._arrive();
    }
  }

  /** The middle of the target's body, or where that was last. */
  _destination(): THREE.Vector3 {
    const { pawn } = this.targetObj;
    pawn?.rootObj.localToWorld(pawn.getBodyCentre(this.lastDest));
    return this.lastDest;
  }

  _arrive(): void {
    this.finished = true;
    AnimationHandler.stop(this);
    SpareEffects.giveBack(this.effect);
    this.onArrive?.();
  }

  #moveNodes(): void {
    this.effect.rootObj.position.copy(this.pos);
    this.effect.rootObj2.position.copy(this.pos);
  }
}

export const BulletEffect = {
  /**
   * Lets an effect of the effect file table fly from a world position to an object, at metres a second. Where there is
   * no effect to be had, it counts as arrived at once.
   */
  fire(
    effectIdx: number,
    startPos: THREE.Vector3,
    targetObj: BulletTarget,
    speed: number,
    onArrive?: () => void,
  ): void {
    const start = startPos.clone();
    SpareEffects.borrow(effectIdx, (effect) => {
      if (effect) new _Bullet(effect, start, targetObj, speed, onArrive);
      else onArrive?.();
    });
  },
};

declare global {
  var BulletEffect: typeof import('./BulletEffect').BulletEffect;
}
globalThis.BulletEffect = BulletEffect;
