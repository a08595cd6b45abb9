import { SkeletonData } from '#src/loaders/models/SkeletonData';

/**
 * A rider's skeleton: the bones that the riding motions were made for, with the points that worn things hang on, and
 * after those the points where a vehicle meets the body. Both rigs number their bones alike.
 */
export function mergeRideSkeleton(standing: SkeletonData, riding?: SkeletonData | null): SkeletonData {
  if (riding?.bones?.length !== standing.bones.length) {
    console.warn('CharPawn: ride skeleton unusable, riding on the standing rig');
    return standing;
  }
  return Object.assign(new SkeletonData(), { bones: riding.bones, dummies: [...standing.dummies, ...riding.dummies] });
}
