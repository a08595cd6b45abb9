import type { Object3D } from 'three';
import type { AnimationData } from '../loaders/models/AnimationData';
import { Animator } from './Animator';

/** Moves one node: an effect, a mill's wheel, a thing that drops to the ground. */
export class ObjectAnimator extends Animator {
  constructor(object: Object3D, animationData: AnimationData) {
    super([object], animationData);
  }
}

declare global {
  var ObjectAnimator: typeof import('./ObjectAnimator').ObjectAnimator;
}
globalThis.ObjectAnimator = ObjectAnimator;
