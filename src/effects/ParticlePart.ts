import { EffectPart } from './EffectPart';
import type { ParticleEmitter } from './particles/ParticleEmitter';

/** The emitters of one particle file, which a motion may carry along a path. */
export class ParticlePart extends EffectPart {
  /** The particle file. */
  path = '';
  readonly emitters: ParticleEmitter[] = [];
  /** The part ends when its path does, even if its emitters never would. */
  endWithPath = false;

  protected get filled(): boolean {
    return this.emitters.length > 0;
  }

  deleteAllParticles(): void {
    for (const emitter of this.emitters) emitter.deleteAllParticles();
  }

  override rewind(): void {
    super.rewind();
    for (const emitter of this.emitters) emitter.restart();
  }

  dispose(): void {
    for (const emitter of this.emitters) emitter.dispose();
  }

  protected start(): void {
    this.begin(this.animation);
  }

  protected run(delta: number): void {
    const { emitters, animation } = this;
    let running = false;
    for (let i = 0; i < emitters.length; i++) if (emitters[i].update(delta)) running = true;
    if (animation && (!animation.isPlaying || (this.endWithPath && animation.isPaused))) running = false;
    if (running) return;
    // Its path too: nothing rides on it any more.
    this.stop();
    this.deleteAllParticles();
  }
}
