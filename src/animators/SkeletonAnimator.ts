import type { Skeleton } from 'three';
import type { AnimationData } from '../loaders/models/AnimationData';
import { Animator } from './Animator';

/** Poses a body's bones. Their Euler angles go stale: read their quaternions. */
export class SkeletonAnimator extends Animator {
  override readonly quietQuaternions = true;

  constructor(skeleton: Skeleton, animationData: AnimationData) {
    super(skeleton.bones, animationData);
  }
}

declare global {
  var SkeletonAnimator: typeof import('./SkeletonAnimator').SkeletonAnimator;
}
globalThis.SkeletonAnimator = SkeletonAnimator;
