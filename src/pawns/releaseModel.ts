import type { Object3D } from 'three';

/** Ends the motions and effects of a model that `createForStatic` built, those still on their way included. */
export function releaseModel(model: Object3D): void {
  model.__released = true;
  for (const animator of model.__animators?.splice(0) ?? []) animator.stop();
  for (const effect of model.__effects?.splice(0) ?? []) effect.dispose();
}
