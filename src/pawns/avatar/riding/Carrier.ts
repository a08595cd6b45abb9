import * as THREE from 'three';
import { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import { AnimationData } from '#src/loaders/models/AnimationData';
import type { DummySkeleton, SkeletonData } from '#src/loaders/models/SkeletonData';
import type { Pawn } from '../../Pawn';

/** The body of a cart or a creature under its rider: a skeleton of its own, on which one clip loops at a time. */
export class Carrier {
  /** Under the pawn's root, and never moved: its space is the rider's, but for the scale. */
  readonly root = new THREE.Object3D();
  readonly skel: DummySkeleton;
  playing: SkeletonAnimator | null = null;
  /** Loads that land after the end find this set. */
  isGone = false;
  readonly #pawn: Pawn;
  readonly #animators = new Map<string, SkeletonAnimator>();
  #askedPath = '';

  constructor(pawn: Pawn, skeleton: SkeletonData) {
    this.#pawn = pawn;
    this.skel = skeleton.create(this.root);
    // Its parts move far from where they rest, which is all that the renderer would go by.
    this.root.addEventListener('childadded', ({ child }) => {
      child.frustumCulled = false;
    });
    pawn.rootObj.add(this.root);
  }

  /** The last request wins; one for the clip that was asked for already does nothing. */
  play(path: string, whenBegun?: () => void): void {
    if (path === this.#askedPath) return;
    this.#askedPath = path;
    const begin = (data: AnimationData) => {
      if (this.isGone || path !== this.#askedPath) return;
      const animator = this.#animators.get(path) ?? this.#makeAnimator(path, data);
      if (this.playing !== animator) this.playing?.stop();
      if (!animator.isPlaying) animator.play();
      this.playing = animator;
      whenBegun?.();
    };
    AnimationData.load(path, begin, { priority: true });
  }

  destroy(): void {
    this.isGone = true;
    this.playing?.stop();
    this.root.removeFromParent();
    this.skel.dispose();
  }

  #makeAnimator(path: string, data: AnimationData): SkeletonAnimator {
    const animator = new SkeletonAnimator(this.skel, data);
    animator.cullHost = this.#pawn;
    animator.on('event', (code) => SoundEvents.motionEvent(this.#pawn, code));
    this.#animators.set(path, animator);
    return animator;
  }
}
