import * as THREE from 'three';
import type { Animator } from '../animators/Animator';
import type { ObjectAnimator } from '../animators/ObjectAnimator';

export const STATE = { READY_TO_PLAY: 0, PLAYING: 1, STOPPED: 2 } as const;

/** What the two kinds of an effect's parts share: a place, a start delay, and a motion that may carry the part along. */
export abstract class EffectPart {
  /** The part's top node; the motion moves it. */
  rootObj = new THREE.Object3D();
  /** With a motion, the node below that has the part's own place. */
  subRootObj: THREE.Object3D | null = null;
  animation: ObjectAnimator | null = null;
  state: number = STATE.READY_TO_PLAY;
  /** Seconds left before the part starts, and those that it waits in every run. */
  startDelay = 0;
  fullDelay = 0;
  /** The passes that each motion began with: it counts them down. */
  readonly #passes = new Map<Animator, Animator['loop']>();

  /** Where the part's content hangs. */
  get content(): THREE.Object3D {
    return this.subRootObj ?? this.rootObj;
  }

  /** Whether there is anything to show. */
  protected abstract readonly filled: boolean;
  protected abstract start(): void;
  /** Runs in every frame while the part plays. */
  protected abstract run(delta: number): void;
  /** Frees what the graphics card holds for the part. */
  abstract dispose(): void;

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (this.state === STATE.READY_TO_PLAY) {
      this.startDelay -= delta;
      if (this.startDelay > 0) return;
      this.state = STATE.PLAYING;
      this.start();
      // What is left of the frame after the delay.
      delta = -this.startDelay;
    }
    if (this.state === STATE.PLAYING) this.run(delta);
  }

  pause(): void {
    this.state = STATE.STOPPED;
  }

  stop(): void {
    this.state = STATE.STOPPED;
    this.animation?.stop();
  }

  setResting(isResting: boolean): void {
    for (const motion of this.#passes.keys()) motion.setResting(isResting);
  }

  /** Makes the part ready for another run; one whose files are missing stays out. */
  rewind(): void {
    if (!this.filled) return;
    for (const [motion, passes] of this.#passes) {
      motion.stop();
      motion.loop = passes;
    }
    this.startDelay = this.fullDelay;
    this.state = STATE.READY_TO_PLAY;
  }

  /** Plays a motion from its beginning. */
  protected begin(motion: Animator | null, onFinish?: () => void): void {
    if (!motion) return;
    if (onFinish && !this.#passes.has(motion)) motion.on('finish', onFinish);
    this.#passes.set(motion, motion.loop);
    motion.play();
  }
}
