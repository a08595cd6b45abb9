import * as THREE from 'three';
import { AnimationHandler } from '../platform/scene/AnimationHandler';
import { EventEmitter } from '../util/EventEmitter';
import { type EffectPart, STATE } from './EffectPart';
import { MeshPart } from './MeshPart';
import { ParticlePart } from './ParticlePart';

/**
 * One playable instance of an effect file. Its owner hangs its two nodes into the scene, plays it, hears `finish` when
 * nothing of it runs any more, and disposes of it in the end. It may be played as often as one likes.
 */
export class Effect extends EventEmitter<{ finish: [] }> {
  static readonly STATE = STATE;
  static readonly Particle = ParticlePart;
  static readonly Animation = MeshPart;

  /** Parent of the parts that follow the effect's carrier; its sound is heard from here. */
  readonly rootObj = new THREE.Object3D();
  /** Parent of all other parts. */
  readonly rootObj2 = new THREE.Object3D();
  /** The effect's file. */
  path = '';
  isPlaying = false;
  isDisposed = false;
  readonly particleEffects: ParticlePart[] = [];
  readonly animations: MeshPart[] = [];
  soundPath: string | null = null;
  /** 0 is without end. */
  soundLoopCount = 0;
  _soundHandle: { stop(): void } | null = null;
  /** For effects that are shown once: particles that ride on a path end with it. */
  endParticlesWithPath = false;
  /** The next run begins anew. */
  #hasEnded = false;

  play(): void {
    if (this.isPlaying || this.isDisposed) return;
    if (this.#hasEnded) this.#forEachPart((part) => part.rewind());
    this.#hasEnded = false;
    this.isPlaying = true;
    AnimationHandler.play(this);
    // Whoever plays again at every `finish` would start it in each frame, were there nothing to show.
    if (this.soundPath && !this._soundHandle && this.#isLive()) {
      this._soundHandle = SoundManager.attachLoop(this.rootObj, this.soundPath, this.soundLoopCount);
    }
  }

  /** Leaves everything where it is: the owner takes the nodes away. */
  stop(): void {
    AnimationHandler.stop(this);
    this.#end();
    this.#forEachPart((part) => part.stop());
  }

  /** While it rests it costs no frame anything; then it goes on where it was. */
  setResting(isResting: boolean): void {
    if (isResting) AnimationHandler.stop(this);
    else if (this.isPlaying) AnimationHandler.play(this);
    this.#forEachPart((part) => part.setResting(isResting));
  }

  /** Ends the effect for good, takes its nodes out of the scene and frees what the graphics card holds for it. */
  dispose(): void {
    this.stop();
    this.isDisposed = true;
    this.rootObj.removeFromParent();
    this.rootObj2.removeFromParent();
    this.#forEachPart((part) => part.dispose());
  }

  resetBlendWeights(): void {}

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    if (!this.isPlaying) return;
    const { particleEffects, animations } = this;
    for (let i = 0; i < particleEffects.length; i++) {
      // Not once at the start: emitters may join later.
      particleEffects[i].endWithPath = this.endParticlesWithPath;
      particleEffects[i].update(delta);
    }
    for (let i = 0; i < animations.length; i++) animations[i].update(delta);
    if (this.#isLive()) return;
    this.#end();
    this.emit('finish');
  }

  #isLive(): boolean {
    return this.particleEffects.some(isLive) || this.animations.some(isLive);
  }

  #end(): void {
    this.isPlaying = false;
    this.#hasEnded = true;
    this._soundHandle?.stop();
    this._soundHandle = null;
  }

  #forEachPart(act: (part: EffectPart) => void): void {
    this.particleEffects.forEach(act);
    this.animations.forEach(act);
  }
}

function isLive({ state }: EffectPart): boolean {
  return state !== STATE.STOPPED;
}
