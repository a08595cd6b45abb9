import type { Object3D, Vector3 } from 'three';
import type { Effect } from '../effects/Effect';
import { SpareEffects } from '../effects/SpareEffects';

/** An effect on a body, from the moment it is asked for. It may be stopped at any time, and more than once. */
export class EffectHandle {
  /** Once it has come, and for as long as it plays. */
  effect: Effect | null = null;
  stopped = false;
  readonly #whenStopped: () => void;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(whenStopped: () => void) {
    this.#whenStopped = whenStopped;
  }

  stop(): void {
    if (this.stopped) return;
    this.stopped = true;
    clearTimeout(this.#timer);
    if (this.effect) SpareEffects.giveBack(this.effect);
    this.effect = null;
    this.#whenStopped();
  }

  /** For effects that might loop. */
  stopAfter(milliseconds: number): void {
    if (!this.stopped) this.#timer = setTimeout(() => this.stop(), milliseconds);
  }
}

/** The effects on one body. Each ends by itself, by its handle, or with the body. */
export class BodyEffects {
  readonly #open = new Set<EffectHandle>();
  #isOver = false;

  /** Takes a row of the effect file table, or a file. With `oneShot`, particles that ride on a path end with it. */
  play(source: number | string, parent: Object3D, place?: Vector3, oneShot = false): EffectHandle {
    const handle = new EffectHandle(() => this.#open.delete(handle));
    this.#open.add(handle);
    if (this.#isOver) handle.stop();

    const position = place?.clone();
    const hang = (effect: Effect | null) => {
      if (!effect || handle.stopped) {
        if (effect) SpareEffects.giveBack(effect);
        handle.stop();
        return;
      }
      handle.effect = effect;
      if (position) effect.rootObj.position.copy(position);
      parent.add(effect.rootObj, effect.rootObj2);
      effect.endParticlesWithPath = oneShot;
      effect.on('finish', () => handle.stop());
      effect.play();
    };
    if (typeof source === 'string') EffectManager.loadEffect(source, hang);
    // On a hidden page there is nothing to borrow.
    else if (oneShot || document.hidden) SpareEffects.borrow(source, hang);
    else EffectManager.loadEffectByIdx(source, hang);
    return handle;
  }

  /** For good: what is asked for later never shows. */
  stopAll(): void {
    this.#isOver = true;
    for (const handle of this.#open) handle.stop();
  }
}
