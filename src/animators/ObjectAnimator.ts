import type { AnimationData } from '../loaders/AnimationData';
import { type AnimatedNode, Animator } from './Animator';

/** Moves one node: an effect, a mill's wheel, a thing that drops to the ground. */
export class ObjectAnimator extends Animator {
  constructor(object: AnimatedNode, animationData: AnimationData) {
    super([object], animationData);
  }
}

declare global {
  var ObjectAnimator: typeof import('./ObjectAnimator').ObjectAnimator;
}
globalThis.ObjectAnimator = ObjectAnimator;
